/*
 * Sends a unit after a prey that stands still and checks when its speed doubles. One test moves
 * the unit by hand to meet the trigger distance exactly, the other measures the ground it really
 * covers. The sprint needs a standing attack order and ends when that order is removed.
 */
#include "battle/Battle.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Tracker, RunsTheLastStretch) {
    Battle battle;
    const Entity dog = battle.Human({.At = {1.5f, 5.5f}, .Speed = 0.001f});
    const Entity prey = battle.Zombie({.At = {6.5f, 5.5f}, .Speed = 0});
    const auto pace = [&] { return battle.Get<SpeedData>(dog).Value() / 0.001f; };
    battle.Give(dog, R"({"Class": "TrackerLogicVariable", "Value": {"TriggerDistance": 3, "SpeedScale": 2}})");
    battle.Attack(dog, prey);
    battle.Run(5);
    EXPECT_FLOAT_EQ(pace(), 1);
    EXPECT_EQ(battle.Get<UnitData>(dog).UnitAnimType, UnitAnimType::Move);

    // The gap shrinks from 5 to 3, equal to TriggerDistance, so the limit itself counts as near.
    battle.World.Edit<Translation>(dog)->Value.X = 3.5f; // exactly there
    battle.Run(2);
    EXPECT_FLOAT_EQ(pace(), 2);
    EXPECT_EQ(battle.Get<UnitData>(dog).UnitAnimType, UnitAnimType::CustomSkill0);

    battle.World.Remove<AttackAction>(dog);
    battle.Run(2);
    EXPECT_FLOAT_EQ(pace(), 1);
}

TEST(Tracker, CoversItAsFastAsItsFeetSay) {
    Battle battle;
    const Entity dog = battle.Human({.At = {2.5f, 5.5f}});
    const Entity prey = battle.Zombie({.At = {8.5f, 5.5f}, .Speed = 0});
    battle.Give(dog, R"({"Class": "TrackerLogicVariable", "Value": {"TriggerDistance": 6, "SpeedScale": 2}})");
    battle.Attack(dog, prey);
    // The prey starts at the trigger distance of 6; this first half second stays out of the
    // measured stretch.
    battle.RunFor(0.5f, Battle::UsualFrame);
    const float from = battle.At(dog).X;
    battle.RunFor(1, Battle::UsualFrame);
    EXPECT_NEAR(battle.At(dog).X - from, 2 * TimeSystem::DefaultTimeSpeed, 0.3f);
}

} // namespace
} // namespace Dusktide
