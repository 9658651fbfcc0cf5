/*
 * Gives the player fresh daily counts on each new real day and tells whether an offer is left.
 * TimeCheck looks every two seconds; StartDay compares the last reset with the network time and,
 * on a new day, lets Reset replace the record.
 */
#include "playerdata/DailyReset.h"

#include "framework/net/ServerComponent.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"

#include <algorithm>

namespace Dusktide {

using namespace Engine;

Routine DailyReset::TimeCheck() {
    while (true) {
        const auto* server = Game::Server;
        // Without a synchronized network time or a loaded player the round is skipped and tried
        // again later.
        if (server && server->HasSynchronizeWebTime() && UserData::HasInstance()) {
            UserWorld& world = UserData::Instance().UserWorld;
            if (world.DailyReset.StartDay(server->NetworkTime())) world.UpdateApplicationData();
        }
        co_await Seconds(2);
    }
}

bool DailyReset::IsNewDay(DateTime last, DateTime now) {
    constexpr int roundTheWorld = 26; // hours between the calendars of its first and its last island
    // A last time 25 hours ahead of now starts no new day, but one 27 hours ahead does.
    return last.Date() < now.Date() || last - now > TimeSpan::Hours(roundTheWorld);
}

bool DailyReset::StartDay(DateTime now) {
    if (!IsNewDay(LastResetTime, now)) return false;
    Reset();
    LastResetTime = now;
    return true;
}

void DailyReset::Reset() {
    DailyReset fresh;
    // Only what is copied here outlives the day; any other field returns to its default from the
    // header.
    fresh.LastResetTime = LastResetTime;
    fresh.MaxPopAdsCount = MaxPopAdsCount;
    *this = std::move(fresh);
}

bool DailyReset::IsHasCount(PopAdsStyle style) const {
    const auto anyLeft = [this](const auto& counts) {
        return std::ranges::any_of(counts, [this](const auto& used) { return used.second < MaxPopAdsCount; });
    };
    constexpr size_t materials = 6, enhancements = 3;
    switch (style) {
    case PopAdsStyle::Material:
        // An offer enters the map when it is first taken, so fewer than six keys mean an untouched
        // one. With all six there, one has to be below the maximum.
        return DailySurpriseMaterialRewardCount.size() < materials || anyLeft(DailySurpriseMaterialRewardCount);
    case PopAdsStyle::LimitLevel:
        return GetLimitLevelRemainingTime() > 0;
    case PopAdsStyle::CombatEnhancement:
        return DailySurpriseCombatEnhancementRewardCount.size() < enhancements ||
               DailySurpriseCombatEnhancementSpecialRewardCount.size() < EnumValues<CombatSpecialType>().size() ||
               anyLeft(DailySurpriseCombatEnhancementRewardCount) ||
               anyLeft(DailySurpriseCombatEnhancementSpecialRewardCount);
    case PopAdsStyle::BlackMarketRefresh:
        return GetBlackMarketRemainingTime() > 0;
    case PopAdsStyle::ItemProduct:
        return DailySurpriseItemProductRewardCount.empty() || anyLeft(DailySurpriseItemProductRewardCount);
    case PopAdsStyle::DrawIdea:
        return GetDrawIdeaResetCdRemainingTime() > 0;
    }
    return true;
}

} // namespace Dusktide
