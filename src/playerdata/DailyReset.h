#pragma once

#include "engine/core/DateTime.h"
#include "engine/scene/Routine.h"
#include "playerdata/phone/QvComics.h"
#include "tables/player/Currency.h"

namespace Dusktide {

struct QvComicDaily {
    bool HasGetReward = false;
};
REFLECT(QvComicDaily, HasGetReward)

enum class CombatSpecialType { CdReduce };
ENUM_NAMES(CombatSpecialType, CdReduce)

// What is offered for watching a film.
enum class PopAdsStyle { Material, LimitLevel, CombatEnhancement, BlackMarketRefresh, ItemProduct, DrawIdea };
ENUM_NAMES(PopAdsStyle, Material, LimitLevel, CombatEnhancement, BlackMarketRefresh, ItemProduct, DrawIdea)

// What counts from one real day to the next. The numbers say how often each offer has been taken.
struct DailyReset {
    Engine::DateTime LastResetTime; // network time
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

    // Since something was done on a real day. A time far ahead was never: a time server was wrong then.
    static bool IsNewDay(Engine::DateTime last, Engine::DateTime now);
    static Engine::Routine TimeCheck();  // begins each new day of the player, for ever
    bool StartDay(Engine::DateTime now); // false when it is the day of the last time, or an earlier one
    void Reset();

    void AddCount(const std::string& name, int count) { Count[name] += count; }
    int GetCount(const std::string& name) const { return Used(Count, name); }

    // Offers that each have their own count. What is used up is counted no further.
    void CostMaterialAdsCount(CurrencyType currency) { Use(DailySurpriseMaterialRewardCount, currency); }
    void CostCombatEnhancementAdsCount(CurrencyType currency) {
        Use(DailySurpriseCombatEnhancementRewardCount, currency);
    }
    void CostCombatEnhancementSpecialAdsCount(CombatSpecialType type) {
        Use(DailySurpriseCombatEnhancementSpecialRewardCount, type);
    }
    void CostItemProductAdsCount(const std::string& guid) { Use(DailySurpriseItemProductRewardCount, guid); }

    int GetMaterialAdsRemainingTime(CurrencyType currency) const {
        return MaxPopAdsCount - Used(DailySurpriseMaterialRewardCount, currency);
    }
    int GetCombatEnhancementAdsRemainingTime(CurrencyType currency) const {
        return MaxPopAdsCount - Used(DailySurpriseCombatEnhancementRewardCount, currency);
    }
    int GetCombatEnhancementSpecialAdsRemainingTime(CombatSpecialType type) const {
        return MaxPopAdsCount - Used(DailySurpriseCombatEnhancementSpecialRewardCount, type);
    }
    int GetItemProductAdsRemainingTime(const std::string& guid) const {
        return MaxPopAdsCount - Used(DailySurpriseItemProductRewardCount, guid);
    }

    // Offers with one count, which their takers keep.
    void CostLimitLevelCount() { ++DailySurpriseLimitLevelRewardCount; }
    void CostBlackMarketCount() { ++DailySurpriseBlackMarketRefreshCount; }
    void CostDrawIdeaResetCdCount() { ++DailySurpriseDrawIdeaResetCdCount; }
    int GetLimitLevelRemainingTime() const { return MaxPopAdsCount - DailySurpriseLimitLevelRewardCount; }
    int GetBlackMarketRemainingTime() const { return MaxPopAdsCount - DailySurpriseBlackMarketRefreshCount; }
    int GetDrawIdeaResetCdRemainingTime() const { return MaxPopAdsCount - DailySurpriseDrawIdeaResetCdCount; }

    bool IsHasCount(PopAdsStyle style) const; // at least one offer of that kind is left today

private:
    template <class Key> static int Used(const std::map<Key, int>& counts, const Key& key) {
        const auto found = counts.find(key);
        return found == counts.end() ? 0 : found->second;
    }
    template <class Key> void Use(std::map<Key, int>& counts, const Key& key) const {
        if (Used(counts, key) < MaxPopAdsCount) ++counts[key];
    }
};
REFLECT(DailyReset, LastResetTime, RemainFreeDiamondClaimCount, Count, QvComicDailies, DailySurpriseLimit5Diamond,
        DailySurprise75Off, MaxPopAdsCount, DailySurpriseMaterialRewardCount, DailySurpriseCombatEnhancementRewardCount,
        DailySurpriseCombatEnhancementSpecialRewardCount, DailySurpriseItemProductRewardCount,
        DailySurpriseLimitLevelRewardCount, DailySurpriseBlackMarketRefreshCount, DailySurpriseDrawIdeaResetCdCount,
        DailySurpriseCanGetDoubleAttendanceReward)

} // namespace Dusktide
