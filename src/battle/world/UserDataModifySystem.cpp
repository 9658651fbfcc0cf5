/*
 * Once a frame, turns the rewards of fallen or destroyed entities into drop events, then empties
 * the queues that battle loops have filled and credits their sums to the player. The two ways are
 * separate: drop events raise signals and count statistics, but add no currency here. RatioOf
 * scales what is credited by the current level attempt, and CanEarn uses the same ratio to tell
 * whether earning more makes sense.
 */
#include "battle/world/UserDataModifySystem.h"

#include "battle/combat/Dead.h"
#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "tables/Constant.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

void UserDataModifySystem::OnUpdate() {
    ForEach(WithAny<Dead, DestroyTag>,
            [this](Entity fallen, const Buffer<DestroyRewardData>& rewards, const LocalToWorld& world) {
                for (const DestroyRewardData& reward : rewards)
                    m_OnCurrencyDropEvents.Add({reward.Value.Type, reward.Value.Count, world.Value.Position()});
                // Without its buffer the entity no longer matches this query, so one that stays
                // Dead for many frames pays only once.
                Commands().Remove<Buffer<DestroyRewardData>>(fallen);
            });

    ForEach(WithAny<Dead, DestroyTag>,
            [this](Entity fallen, const Buffer<DestroyRewardItem>& items, const LocalToWorld& world, Random& random) {
                for (const auto& [item] : items)
                    if (random.Float() < item.Probability)
                        m_OnItemRewardEvents.Add(
                            {item.Id, item.UseCustomPosition ? item.CustomPosition : world.Value.Position()});
                Commands().Remove<Buffer<DestroyRewardItem>>(fallen);
            });

    for (size_t i = 0; i < Currencies; ++i) {
        // Resets the last frame's result in place. The sum stays there unscaled for Result: with a
        // BloodRatio of 2, an earned 3 credits 6, while Result still tells 3.
        float& sum = s_CurrencyResultDictionary[i] = 0;
        s_CurrencyDictionary[i].Drain([&](float amount) { sum += amount; });
        const auto type = static_cast<CurrencyType>(i);
        if (sum > 0 && UserData::HasInstance()) UserData::Instance().AddCurrency(type, sum * RatioOf(type));
    }
}

int UserDataModifySystem::RatioOf(CurrencyType type) {
    const LevelDataConfig* level = LevelAttempt::Current().Level;
    // Outside a level, and for currencies other than Blood and Brain, the sum is credited as it
    // is.
    if (!level || (type != CurrencyType::Blood && type != CurrencyType::Brain)) return 1;
    if (level->LevelType == LevelType::EndLess) return 0; // waves without end would bring riches without end
    return type == CurrencyType::Blood ? LevelAttempt::Current().BloodRatio : LevelAttempt::Current().BrainRatio;
}

bool UserDataModifySystem::CanEarn(CurrencyType type) {
    const LevelDataConfig* level = LevelAttempt::Current().Level;
    if (type == CurrencyType::Energy) return !level || level->LevelType != LevelType::Challenge; // races begin with all
    if (level && level->Id == Constant::PrologueLevel) return false; // what is gained in there stays there
    const Currency& purse = UserData::Instance().GetCurrency(type);
    // In an endless level the ratio is 0, so Blood and Brain end here as false even with room in
    // the purse.
    return RatioOf(type) > 0 && purse.Value < purse.MaxLimitValue && UpgradeOffer::IsWanted(type);
}

void UserDataModifySystem::OnCurrencyDropEvent::Action() const {
    OnCurrencyDrop.Raise(CurrencyType, Count, Translation);
    UserData& player = UserData::Instance();
    // Both statistics count drops, not amounts: a drop with a Count of 5 still adds 1.
    if (CurrencyType == Dusktide::CurrencyType::Stardust) player.AnalyzeData.EventKey("StarDustDrop", 1);
    if (CurrencyType == Dusktide::CurrencyType::Diamond) ++player.UserWorld.DailyReset.Count["MinerDiamondCount"];
}

void UserDataModifySystem::OnItemRewardEvent::Action() const {
    // Asked when the event runs, not when the chance was rolled, so an item gained in between
    // raises nothing.
    if (!UserData::Instance().HasItem(Id)) OnItemDrop.Raise(Id, Position);
}

} // namespace Dusktide

SYSTEM(Dusktide::UserDataModifySystem)
