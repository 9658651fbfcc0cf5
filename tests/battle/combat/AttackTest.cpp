/*
 * Orders units to attack, lets the battle run at thirty frames a second and judges the outcome by
 * the frames in which the victim loses hit points, by positions and by the action components left
 * on the attacker. The first test needs no battle and checks the arithmetic of intervals and reach
 * alone. The clock runs faster than the frames here, at the usual 1.1, so a second of battle takes
 * about 27 frames. The level's enemy count is shared between tests and has to be set back.
 */
#include "battle/Battle.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/world/LevelAttempt.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// Frames in which the victim loses hit points, counted from the first call.
std::vector<int> Blows(Battle& battle, Entity victim, int frames) {
    std::vector<int> blows;
    for (int frame = 0; frame < frames; ++frame) {
        // Compares before and after a single frame, so several blows in one frame count as one.
        const float before = battle.Hp(victim);
        battle.Run(1);
        if (battle.Hp(victim) < before) blows.push_back(frame);
    }
    return blows;
}

TEST(Attack, IntervalsAndReachComeFromTheWeaponElseFromTheHands) {
    AttackData attack;
    attack.BasicAttackInterval = 2;
    attack.BasicAttackDistance = 0.7f;
    EXPECT_EQ(attack.AttackDistance(), 0.7f);
    // A ratio divides the interval by one plus itself, 2 / (1 + 1) = 1, and a constant is added, 2
    // + 0.5 = 2.5. A ratio of -1 would divide by zero; the result of 20 is what a divisor held at
    // 0.1 gives.
    attack.AttackIntervalFixValue = {1, 0};
    EXPECT_EQ(attack.AttackInterval(), 1);
    attack.AttackIntervalFixValue = {0, 0.5f};
    EXPECT_EQ(attack.AttackInterval(), 2.5f);
    attack.AttackIntervalFixValue = {-1, 0};
    EXPECT_EQ(attack.AttackInterval(), 20) << "however much it is slowed, it strikes again";
    attack.AttackIntervalFixValue = {};
    // Once set, the weapon's values replace the basic ones of 2 and 0.7 instead of adding to them.
    attack.WeaponAttackInterval = attack.WeaponAttackDistance = 3;
    EXPECT_EQ(attack.AttackInterval(), 3);
    EXPECT_EQ(attack.AttackDistance(), 3);
}

TEST(Attack, GoesToItsPreyAndStrikesUntilItFalls) {
    Battle battle;
    const Entity zombie = battle.Zombie({.At = {1.5f, 5.5f}, .Atk = 40}), human = battle.Human({.At = {5.5f, 5.5f}});
    battle.Attack(zombie, human);
    // Of the 4 units between them 0.7 is reach, so 3.3 are walked, which takes 3 seconds at a
    // clock speed of 1.1. Blows of 40 bring 100 hit points down with the third, and ten seconds
    // leave room for a fourth that must not come.
    const std::vector<int> blows = Blows(battle, human, 10 * 30);
    ASSERT_EQ(blows.size(), 3u);
    EXPECT_NEAR(blows[0] / 30.0f, 3, 0.5f) << "one unit a second";
    EXPECT_NEAR(blows[2] - blows[1], 28, 1) << "a second of the battle's clock";
    EXPECT_NEAR(Distance(battle.At(zombie), battle.At(human)), 0.7f, 0.1f);
    EXPECT_EQ(battle.Get<Scale>(zombie).Value.X, -1) << "looks at it";
    EXPECT_TRUE(battle.World.Has<Dead>(human));
    EXPECT_FALSE(battle.World.Has<AttackAction>(zombie));
    EXPECT_TRUE(battle.World.Has<IdleAction>(zombie));
}

TEST(Attack, ACrowdSurroundsItsPreyAndComesToRest) {
    Battle battle;
    // Must neither walk off nor die within the twenty seconds, or the crowd would have nothing to
    // settle around.
    const Entity human = battle.Human({.At = {6.5f, 6.5f}, .Speed = 0, .Hp = 1e6f});
    std::vector<Entity> zombies;
    for (int i = 0; i < 12; ++i) {
        zombies.push_back(
            battle.Zombie({.At = {1.2f + 0.3f * static_cast<float>(i % 4), 5.5f + 0.3f * static_cast<float>(i / 4)}}));
        battle.Attack(zombies.back(), human);
    }
    battle.Run(20 * 30);
    int beyond = 0;
    for (Entity zombie : zombies) {
        const Float2 at = battle.At(zombie);
        beyond += at.X > 6.6f;
        EXPECT_LT(battle.Get<SpeedData>(zombie).SpeedTest, 0.1f);
        // A zombie is at distance 0 from itself, so that pair is let through first.
        for (Entity other : zombies) EXPECT_TRUE(other == zombie || Distance(at, battle.At(other)) > 0.2f);
    }
    EXPECT_GE(beyond, 3) << "they came from the left";
}

TEST(Attack, AHordeFillsTheStreetAndStrikesAWideThingAllAlong) {
    std::string street;
    // Walls leave a street seven cells wide, from x = 4 to 11, with the van across its far end.
    for (int y = 0; y < 30; ++y) street += "####.......####\n";
    Battle battle(street);
    const Float2 middle{7.5f, 26};
    const Entity van = battle.World.Create(HPData{Value(1e9f)}, Buffer<DamageEvent>(), TeamId{Constant::HumanTeamId},
                                           Translation{{middle.X, middle.Y, 0}}, Rotation{}, LocalToWorld{},
                                           BoundsData{BoundsType::Box, 0, {4, 1}, {0.5f, 0}});
    std::vector<Entity> horde;
    for (int i = 0; i < 30; ++i)
        horde.push_back(battle.Zombie(
            {.At = {7.3f + 0.1f * static_cast<float>(i % 5), 1 + 0.2f * static_cast<float>(i / 5)}, .Speed = 2}));
    battle.Run(2);
    for (const Entity zombie : horde) battle.Attack(zombie, van);
    const auto width = [&] {
        // Both start beyond the opposite edge of the street, so the first zombie replaces them.
        float left = 100, right = 0;
        for (const Entity zombie : horde) {
            left = std::min(left, battle.At(zombie).X);
            right = std::max(right, battle.At(zombie).X);
        }
        return right - left;
    };
    LevelAttempt::Current().EnemyCount = 1; // or it would soon break
    battle.Run(5 * 30);
    EXPECT_GT(width(), 3) << "on the way";
    battle.Run(20 * 30);
    const auto strikes = [&](Entity zombie) {
        // An attacker may have lost its action, hence the null check before the status is read.
        const auto* attack = battle.World.TryGet<AttackAction>(zombie);
        return attack && attack->AttackStatus == AttackStatus::AttackTarget;
    };
    EXPECT_GT(std::ranges::count_if(horde, strikes), 20);
    // The count is static and would otherwise reach the next test.
    LevelAttempt::Current().EnemyCount = 0;
}

TEST(Attack, ABlowIsStruckInOneFrameAlsoByThoseWhoAreStunnedInIt) {
    Battle battle;
    const Entity zombie = battle.Zombie({.At = {5.0f, 5.5f}});
    battle.Attack(zombie, battle.Human({.At = {5.5f, 5.5f}, .Speed = 0}));
    // Stops right after the frame that begins a blow, so that the stun falls between this frame
    // and the next. The limit of 90 keeps a zombie that does not strike from hanging the test; the
    // assertion then reports it.
    for (int frame = 0; frame < 90 && !battle.Get<AttackAction>(zombie).IsAttack; ++frame) battle.Run();
    ASSERT_TRUE(battle.Get<AttackAction>(zombie).IsAttack);
    battle.World.Add(zombie, Dizziness{.Time = 5});
    battle.Run();
    EXPECT_FALSE(battle.Get<AttackAction>(zombie).IsAttack);
}

TEST(Attack, WallsStandBetweenAllButThoseWhoTouch) {
    const struct {
        const char* What;
        Float2 Zombie, Human;
        bool CanStrike;
    } cases[] = {{"free", {1.5f, 0.5f}, {2.4f, 0.5f}, true},
                 {"through a wall", {1.9f, 1.5f}, {3.1f, 1.5f}, false},
                 {"round a corner", {1.9f, 1.1f}, {2.1f, 0.9f}, true}};
    for (const auto& test : cases) {
        Battle battle("......\n"
                      "..#...\n"
                      "......\n");
        // Without speed the zombie cannot walk around the wall and strike from there.
        const Entity zombie = battle.Zombie({.At = test.Zombie, .Speed = 0, .Reach = 1.3f});
        const Entity human = battle.Human({.At = test.Human});
        battle.Attack(zombie, human);
        EXPECT_EQ(!Blows(battle, human, 10).empty(), test.CanStrike) << test.What;
    }
}

TEST(Attack, LeavesAloneWhomItCannotOrMayNotHurt) {
    const struct {
        const char* What;
        void (*Prepare)(World&, Entity);
    } cases[] = {
        {"dead", [](World& world, Entity human) { world.Add(human, Dead{}); }},
        {"unseen", [](World& world, Entity human) { world.Add(human, ZombieStealth{}); }},
        {"neutral", [](World& world, Entity human) { world.Set(human, TeamId{Constant::StaticTeamId}); }},
        {"gone", [](World& world, Entity human) { world.Destroy(human); }},
    };
    for (const auto& test : cases) {
        Battle battle;
        const Entity zombie = battle.Zombie(), human = battle.Human({.At = {6, 5.5f}});
        battle.Attack(zombie, human);
        // Happens after the order but before a frame has run, so the attack exists and has to be
        // given up.
        test.Prepare(battle.World, human);
        battle.Run(1);
        EXPECT_FALSE(battle.World.Has<AttackAction>(zombie)) << test.What;
    }
}

TEST(Attack, TurnsFromTheInvulnerableToTheNextBestTarget) {
    Battle battle;
    const Entity zombie = battle.Zombie(), holy = battle.Human({.At = {6, 5.5f}}),
                 other = battle.Human({.At = {5.1f, 5.5f}});
    battle.World.Add(holy, LockHp{});
    battle.Attack(zombie, holy);
    battle.Run(5);
    // No second order is given: the new choice is written where the attacker looks for its best
    // target, and it must take it up by itself.
    battle.World.Edit<AttackEvaluate>(zombie)->Target = other;
    battle.World.Edit<AttackEvaluate>(zombie)->Pos = {5, 5};
    EXPECT_FALSE(Blows(battle, other, 60).empty());
}

TEST(Attack, StunnedFightersLoseNoTimeButStrikeNobody) {
    Battle battle;
    const Entity zombie = battle.Zombie(), human = battle.Human({.At = {6, 5.5f}, .Hp = 1000});
    battle.Attack(zombie, human);
    ASSERT_EQ(Blows(battle, human, 10).size(), 1u);
    battle.World.Add(zombie, Dizziness{100});
    // Sixty frames are more than two intervals, so without the stun there would be blows.
    EXPECT_TRUE(Blows(battle, human, 60).empty());
    battle.World.Remove<Dizziness>(zombie);
    const std::vector<int> blows = Blows(battle, human, 40);
    ASSERT_FALSE(blows.empty());
    // At most ten of some 28 frames had passed since the first blow. Had the interval gone on
    // during the stun, the next blow would come at once.
    EXPECT_GT(blows[0], 15) << "goes on where it stopped";
}

} // namespace
} // namespace Dusktide
