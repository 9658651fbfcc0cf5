#pragma once

#include "tables/player/Currency.h"

#include <variant>

namespace Dusktide {

enum class GoalRewardType { Currency, UnlockZombie, Skill, Item, SoulFragment, ZombieExp, ZombieSkin };
ENUM_NAMES(GoalRewardType, Currency, UnlockZombie, Skill, Item, SoulFragment, ZombieExp, ZombieSkin)

// The persons of the draw-idea game.
enum class DrawIdeaPerson { Girl, Witch, Robot };
ENUM_NAMES(DrawIdeaPerson, Girl, Witch, Robot)

struct SoulFragmentReward {
    DrawIdeaPerson Type = DrawIdeaPerson::Girl;
    int64_t Count = 0;
};
REFLECT(SoulFragmentReward, Type, Count)

struct ZombieExpReward {
    int ZombieId = 0;
    int Value = 0;

    std::string GetDesc() const; // "15 XP"
};
REFLECT(ZombieExpReward, ZombieId, Value)

struct ZombieSkinReward {
    int ZombieId = 0;
    int SkinId = 0;
};
REFLECT(ZombieSkinReward, ZombieId, SkinId)

// Whatever the game gives, in battle and in shops. GoalComponent::InvokeReward hands it out.
struct GoalReward {
    // int: the id of the zombie, skill or item. What doesn't fit the type grants nothing.
    using Parameter = std::variant<CurrencyReward, int, SoulFragmentReward, ZombieExpReward, ZombieSkinReward>;

    GoalRewardType Type = GoalRewardType::Currency;
    Parameter Para;

    static GoalReward GetGoalReward(CurrencyType currency, int64_t count);
    static GoalReward GetGoalReward(int zombieId, int exp);

    void OnTypeChanged(); // Para starts afresh
    void Ratio(float ratio);
    std::string GetRewardDesc() const { return GetRewardDesc(Type, Para); }
    static std::string GetRewardDesc(GoalRewardType type, const Parameter& para);
};
REFLECT(GoalReward, Type, Para)

} // namespace Dusktide
