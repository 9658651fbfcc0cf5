/*
 * Builds, retypes and scales rewards while keeping Type and the alternative held by Para in step,
 * which those who hand rewards out rely on.
 */
#include "levels/GoalReward.h"

#include "engine/core/Math.h"

#include <stdexcept>

namespace Dusktide {

using namespace Engine;

GoalReward GoalReward::GetGoalReward(CurrencyType currency, int64_t count) {
    return {GoalRewardType::Currency, CurrencyReward{currency, count}};
}

GoalReward GoalReward::GetGoalReward(int zombieId, int exp) {
    return {GoalRewardType::ZombieExp, ZombieExpReward{zombieId, exp}};
}

// Expects Type to be set already and replaces Para with a fresh value, so amounts entered for the
// former type are lost. Three types share the plain int, which holds an id.
void GoalReward::OnTypeChanged() {
    switch (Type) {
    case GoalRewardType::Currency:
        Para = CurrencyReward();
        return;
    case GoalRewardType::UnlockZombie:
    case GoalRewardType::Skill:
    case GoalRewardType::Item:
        Para = 0;
        return;
    case GoalRewardType::SoulFragment:
        Para = SoulFragmentReward();
        return;
    case GoalRewardType::ZombieExp:
        Para = ZombieExpReward();
        return;
    case GoalRewardType::ZombieSkin:
        Para = ZombieSkinReward();
        return;
    }
    throw std::out_of_range("Type");
}

void GoalReward::Ratio(float ratio) {
    // The product is cut to the amount's own type: 15 at a ratio of 0.5 gives 7. Rewards that hold
    // only an id or a skin stay as they are.
    const auto scale = [ratio]<class T>(T& amount) { amount = Truncate<T>(static_cast<float>(amount) * ratio); };
    if (auto* currency = std::get_if<CurrencyReward>(&Para); currency && Type == GoalRewardType::Currency)
        scale(currency->Count);
    else if (auto* soul = std::get_if<SoulFragmentReward>(&Para); soul && Type == GoalRewardType::SoulFragment)
        scale(soul->Count);
    else if (auto* exp = std::get_if<ZombieExpReward>(&Para); exp && Type == GoalRewardType::ZombieExp)
        scale(exp->Value);
}

} // namespace Dusktide
