/*
 * Places bullets, boomerangs, stars and vehicles by hand among units and checks who is hurt, flung
 * or spared. What is thrown is built from bare components, so the tests choose its position, speed
 * and direction exactly. Tests that shoot run the battle for two frames first, so that the units
 * are known before a bullet looks for them. Several repeat the same scene with frames of different
 * lengths, because hits must depend on the path covered and not on the places where a frame
 * happens to end.
 */
#include "battle/Battle.h"

#include "battle/ai/ActionSystem.h"
#include "battle/bosses/Projectiles.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/BulletData.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/map/BuildingData.h"
#include "battle/movement/VehicleData.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

Entity Shoot(Battle& battle, Float3 from, float speed, int hits = 1) {
    // Flies to the right for the humans' team, so zombies are its victims. The start is given
    // twice, as Translation and to SpeedData; whoever moves one afterwards leaves the other
    // behind.
    return battle.World.Create(BulletData{.Atk = 10, .MaxPenetrateCount = hits, .MaxDistance = -1},
                               Buffer<EntityBuffer>(), AttackBuffData{}, TeamId{Constant::HumanTeamId},
                               Translation{from}, SpeedData(speed, from), DirectionData{{1, 0, 0}});
}

TEST(Collision, BulletsHitBodiesOfOneUnitWidthAndHeight) {
    const struct {
        Float3 From;
        bool Hits;
    } cases[] = {{{5.5f, 6, 0}, true},     {{5, 6, 0}, false},      {{6, 6, 0}, false},
                 {{5.5f, 5.5f, 0}, false}, {{5.1f, 6.4f, 0}, true}, {{5.5f, 6.5f, 0}, false}};
    for (const auto& test : cases) {
        Battle battle;
        const Entity zombie = battle.Zombie({.At = {5.5f, 5.5f}});
        battle.Run(2);
        // With speed 0 the bullet tests a single point instead of a path.
        const Entity bullet = Shoot(battle, test.From, 0);
        battle.Run(2);
        EXPECT_EQ(battle.Hp(zombie) < 100, test.Hits) << test.From.X << ", " << test.From.Y;
        EXPECT_EQ(battle.World.Exists(bullet), !test.Hits);
    }
}

TEST(Collision, ABulletHurtsEachOnceUntilItIsSpent) {
    for (const int hits : {1, 2, 9}) {
        Battle battle;
        std::vector<Entity> row;
        for (int i = 0; i < 3; ++i) row.push_back(battle.Zombie({.At = {4.5f + static_cast<float>(i) * 2, 5.5f}}));
        battle.Run(2);
        Shoot(battle, {2, 6, 0}, 3, hits);
        battle.Run(120);
        // The bullet covers about 0.11 units a frame and so spends some nine frames in a body;
        // still it takes 10 from it once. With two hits the third zombie keeps its 100, and hits
        // left over change nothing.
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(battle.Hp(row[static_cast<size_t>(i)]), i < hits ? 90 : 100) << hits << " hits, " << i;
    }
}

TEST(Collision, WallsStopBulletsAndTheQuickDodgeThem) {
    // Chances of 0 and 1 leave nothing to luck, so a single shot decides.
    for (const float dodges : {0.0f, 1.0f}) {
        Battle battle;
        const Entity zombie = battle.Zombie();
        battle.World.Add(zombie, AvoidBulletData{dodges});
        battle.Run(2);
        Shoot(battle, {2, 6, 0}, 3);
        battle.Run(120);
        EXPECT_EQ(battle.Hp(zombie), dodges ? 100 : 90);
    }
    for (const float speed : {6.0f, 40.0f}) { // the second is farther each frame than the wall is thick
        Battle battle("....#....\n"
                      "....#....\n");
        // Its body spans y from 0.5 to 1.5, and the shot flies at y = 1, so without the wall it
        // would be hit.
        const Entity zombie = battle.Zombie({.At = {6.5f, 0.5f}});
        const Entity bullet = Shoot(battle, {1.2f, 1, 0}, speed);
        battle.Run(60);
        EXPECT_EQ(battle.Hp(zombie), 100) << speed;
        EXPECT_FALSE(battle.World.Exists(bullet));
    }
}

TEST(Collision, BulletsPassAsManyCornersHoweverFewFramesThereAre) {
    constexpr int shots = 400;
    constexpr float hp = 100'000, speed = 14;
    const auto hits = [&](float frame) {
        Battle battle("....##....\n"
                      "....##....\n"
                      "..........\n"
                      "....##....\n"
                      "....##....\n");
        std::vector<Entity> behind;
        // Five bodies of height one, standing at y = 0 to 4, close the whole height behind the
        // gap, so what gets through meets one of them.
        for (float y = 0; y < 5; ++y) behind.push_back(battle.Zombie({.At = {8.5f, y}, .Speed = 0, .Hp = hp}));
        for (const Entity zombie : behind) battle.World.Remove<Buffer<ForceBuffer>>(zombie);
        battle.Run(2);
        for (int i = 0; i < shots; ++i) {
            const float part = static_cast<float>(i) / shots;
            // While the chest moves up the map once, the aim sweeps the gap from y = 2 to 3 twenty
            // times, with twenty shots to a sweep. Shot 30 starts at y = 0.375 and aims at 2.5.
            const Float3 chest{2.5f, 5 * part, 0}, gap{5, 2 + std::fmod(part * 20, 1.0f), 0};
            const Float3 direction = NormalizeSafe(gap - chest);
            const Entity bullet = Shoot(battle, chest, speed);
            battle.World.Set(bullet, DirectionData{direction});
            // SpeedData still holds the chest, while the bullet itself stands 0.6 further on and
            // 0.2 higher. That shift takes it off the aimed line, so some shots meet the corners.
            battle.World.Set(bullet, Translation{chest + direction * 0.6f + Float3{0, 0.2f, 0}}); // the muzzle
        }
        battle.RunFor(2, frame);
        float lost = 0;
        for (const Entity zombie : behind) lost += hp - battle.Hp(zombie);
        // A hit costs 10, so this is the number of hits.
        return lost / 10;
    };
    const float usual = hits(Battle::UsualFrame);
    // More than 40 hits must get through, or the comparison of the two frame lengths would say
    // little.
    EXPECT_GT(usual, 0.1f * shots);
    EXPECT_NEAR(hits(Battle::SlowFrame), usual, 0.05f * usual);
}

TEST(Collision, BoomerangsHurtAsMuchOnEveryScreen) {
    for (const int framesASecond : {15, 30, 60, 120}) {
        Battle battle;
        const Entity zombie = battle.Zombie();
        battle.Run(2);
        battle.World.Create(MicBoomerang{{}, 1, false}, Translation{{5.5f, 6, 0}}, TeamId{Constant::HumanTeamId});
        // One frame more than a second's worth. The loss of about 30 must not follow the number of
        // frames, which differs eightfold between the first case and the last.
        for (int i = 0; i <= framesASecond; ++i) battle.World.Update(1.0f / static_cast<float>(framesASecond));
        EXPECT_NEAR(battle.Hp(zombie), 70, 4) << framesASecond;
    }
}

TEST(Collision, MovingVehiclesFlingWhoeverStandsInTheirWay) {
    Battle battle;
    const Entity zombie = battle.Zombie({.At = {5, 5.5f}}), human = battle.Human({.At = {6, 6.2f}});
    // Stands within the car's reach like the first two, so AntiFlying alone spares it; the other
    // is out of the way, 2.5 above the car's centre.
    const Entity heavy = battle.Human({.At = {5.5f, 5}}), beside = battle.Human({.At = {5.5f, 8}});
    battle.World.Add(heavy, AntiFlying{});
    const Entity door = battle.World.Create(DoorData{.AttackWorldPos = {5.5f, 5.5f, 0}}, Translation{{5.5f, 5.5f, 0}},
                                            LocalToWorld{}, TeamId{1}, BoundsData{}, Rotation{});
    const Entity car = battle.World.Create(VehicleData{}, ColliderData{{}, {3, 2}}, Translation{{5.5f, 5.5f, 0}},
                                           SpeedData(0, {5.5f, 5.5f, 0}), DirectionData{{1, 0, 0}});
    const auto flies = [&](Entity entity) { return battle.World.Has<FlyingBody>(entity); };
    battle.Run(3);
    TimeSystem::Pause();
    battle.Run(3);
    EXPECT_FALSE(flies(zombie) || flies(human)) << "a parked car hurts nobody, paused or not";
    TimeSystem::Resume();
    // The car is still in the same place over the same units; from here on it is its speed that
    // makes the difference.
    battle.World.Edit<SpeedData>(car)->BasicValue = Value(2);
    battle.Run(3);
    EXPECT_TRUE(flies(zombie) && flies(human));
    EXPECT_TRUE(battle.World.Has<Dead>(zombie));
    EXPECT_FALSE(flies(heavy) || flies(beside) || flies(door));
}

TEST(Collision, FastVehiclesJumpOverNobodyHoweverFewFramesThereAre) {
    for (const float frame : {Battle::UsualFrame, Battle::SlowFrame}) {
        Battle battle;
        std::vector<Entity> row;
        // Eight zombies, one unit apart from y = 2.5 to 9.5. At a speed of 15 the car passes them
        // well within the second, and a check of its final place in each frame could skip some.
        for (float y = 2.5f; y < 10; ++y) row.push_back(battle.Zombie({.At = {5.5f, y}, .Speed = 0}));
        const Entity aside = battle.Zombie({.At = {8.5f, 5.5f}, .Speed = 0});
        battle.World.Create(VehicleData{}, ColliderData{{0, 0.5f}, {2, 1}}, Translation{{5.5f, 0.5f, 0}},
                            SpeedData(15, {5.5f, 0.5f, 0}), DirectionData{{0, 1, 0}});
        battle.RunFor(1, frame);
        for (const Entity zombie : row) EXPECT_TRUE(battle.World.Has<Dead>(zombie)) << frame << battle.At(zombie).Y;
        EXPECT_FALSE(battle.World.Has<Dead>(aside));
    }
}

TEST(Collision, StarsHurtTheirVictimAloneAndBoomerangsAllOnTheirWay) {
    Battle battle;
    const Entity victim = battle.Zombie({.At = {5.5f, 5.5f}}), other = battle.Zombie({.At = {5.6f, 5.5f}});
    const Entity thrower = battle.Human({.At = {2, 2}});
    battle.Run(2);
    const TeamId team{Constant::HumanTeamId};
    battle.World.Create(FireStar{victim, 30}, Translation{{5.5f, 6, 0}}, team);
    battle.Run(3);
    // The other stands 0.1 away, well inside the place that was struck, but the star is bound to
    // its victim.
    EXPECT_EQ(battle.Hp(victim), 70);
    EXPECT_EQ(battle.Hp(other), 100);

    const Entity boomerang = battle.World.Create(MicBoomerang{thrower, 5, false}, Translation{{5.5f, 6, 0}}, team);
    battle.Run(3);
    // Two blows of 5 within the three frames, on both alike.
    EXPECT_FLOAT_EQ(battle.Hp(victim), 60);
    EXPECT_FLOAT_EQ(battle.Hp(other), 90);
    // Brought to its thrower, it stays as long as CanRecovery is false and vanishes once it is
    // true.
    battle.World.Set(boomerang, Translation{{2, 2.5f, 0}});
    battle.Run(3);
    EXPECT_TRUE(battle.World.Exists(boomerang));
    battle.World.Edit<MicBoomerang>(boomerang)->CanRecovery = true;
    battle.Run(2);
    EXPECT_FALSE(battle.World.Exists(boomerang));
}

} // namespace
} // namespace Dusktide
