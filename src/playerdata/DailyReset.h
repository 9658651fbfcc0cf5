#pragma once

#include "engine/core/DateTime.h"
#include "playerdata/QvComics.h"
#include "tables/player/Currency.h"

namespace Dusktide {

struct QvComicDaily {
    bool HasGetReward = false;
};
REFLECT(QvComicDaily, HasGetReward)

enum class CombatSpecialType { CdReduce };
ENUM_NAMES(CombatSpecialType, CdReduce)

// What counts from one real day to the next. The numbers say how often each offer has been taken.
struct DailyReset {
    Engine::DateTime LastResetTime;
    int RemainFreeDiamondClaimCount = 5;
    std::map<std::string, int> Count; // whatever else is counted, by its name
    std::map<ChallengeLevelStyle, QvComicDaily> QvComicDailies;
    std::string DailySurpriseLimit5Diamond;
    std::vector<std::string> DailySurprise75Off;
    int MaxPopAdsCount = 5; // for each offer
    std::map<CurrencyType, int> DailySurpriseMaterialRewardCount, DailySurpriseCombatEnhancementRewardCount;
    std::map<CombatSpecialType, int> DailySurpriseCombatEnhancementSpecialRewardCount;
    std::map<std::string, int> DailySurpriseItemProductRewardCount; // by product
    int DailySurpriseLimitLevelRewardCount = 0;
    int DailySurpriseBlackMarketRefreshCount = 0;
    int DailySurpriseDrawIdeaResetCdCount = 0;
    bool DailySurpriseCanGetDoubleAttendanceReward = true;

    void StartDay(Engine::DateTime now) { // nothing is counted any more, if it is another day than the last time
        if (LastResetTime.Date() >= now.Date()) return;
        const int limit = MaxPopAdsCount;
        *this = {};
        MaxPopAdsCount = limit;
        LastResetTime = now;
    }

    int GetMaterialAdsRemainingTime(CurrencyType currency) const {
        const auto used = DailySurpriseMaterialRewardCount.find(currency);
        return MaxPopAdsCount - (used == DailySurpriseMaterialRewardCount.end() ? 0 : used->second);
    }
    void CostMaterialAdsCount(CurrencyType currency) {
        if (GetMaterialAdsRemainingTime(currency) > 0) ++DailySurpriseMaterialRewardCount[currency];
    }
    int GetCount(const std::string& name) const {
        const auto counted = Count.find(name);
        return counted == Count.end() ? 0 : counted->second;
    }
};
REFLECT(DailyReset, LastResetTime, RemainFreeDiamondClaimCount, Count, QvComicDailies, DailySurpriseLimit5Diamond,
        DailySurprise75Off, MaxPopAdsCount, DailySurpriseMaterialRewardCount, DailySurpriseCombatEnhancementRewardCount,
        DailySurpriseCombatEnhancementSpecialRewardCount, DailySurpriseItemProductRewardCount,
        DailySurpriseLimitLevelRewardCount, DailySurpriseBlackMarketRefreshCount, DailySurpriseDrawIdeaResetCdCount,
        DailySurpriseCanGetDoubleAttendanceReward)

} // namespace Dusktide
