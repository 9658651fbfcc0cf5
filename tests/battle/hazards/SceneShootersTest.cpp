/*
 * Tests shooters that live as objects in the scene but act on units in the battle: a missile, a
 * sniper's sight and a shooting range. Scene and battle have separate updates, so the fixture
 * steps both together, the scene first.
 */
#include "battle/Battle.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/hazards/MissileController.h"
#include "battle/hazards/ShootingRange.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Template.h"
#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct SceneShooters : testing::Test {
    Dusktide::Battle Battle;
    TestScene Scene;

    void Run(int frames) {
        while (frames-- > 0) {
            RunFrames();
            Battle.Run();
        }
    }
    bool IsDead(Entity unit) { return Battle.World.Has<Dead>(unit); }
};

TEST_F(SceneShooters, AMissileKillsAllAroundItsTargetOnce) {
    // Both flights are 4 long. The human stands 1 from the target, within the radius of 2, and the
    // last unit stands 4 away.
    for (const Float3 start : {Float3{5.5f, 9.5f, 0}, Float3{1.5f, 5.5f, 0}}) { // from above, and level
        const Entity zombie = Battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0}),
                     human = Battle.Human({.At = {6.5f, 5.5f}, .Speed = 0}),
                     outside = Battle.Human({.At = {9.5f, 5.5f}, .Speed = 0, .Atk = 0});
        Object& object = Scene.Top.AddChild("Missile");
        object.LocalPosition = start;
        auto& missile = object.Add<MissileController>();
        missile.StartPoint = start;
        missile.AttackPoint = {5.5f, 5.5f, 0};
        missile.Radius = 2;
        int explosions = 0;
        missile.OnExplosion.Add(nullptr, [&] { ++explosions; });
        // Still in flight: damage must come with the explosion and not with the launch.
        Run(10);
        EXPECT_FALSE(IsDead(human));
        Run(40);
        EXPECT_EQ(explosions, 1);
        EXPECT_TRUE(IsDead(zombie) && IsDead(human));
        EXPECT_FALSE(IsDead(outside));
        // Clears the field, so that the second missile meets only the units of its own round.
        Battle.World.DestroyAll();
    }
}

TEST_F(SceneShooters, ASightKillsOneZombieAfterTheOther) {
    AssetStore::Load("Effect/Sniper.prefab").As<Template>()->Instantiate(Scene.Top);
    const Entity human = Battle.Human({.At = {1.5f, 1.5f}, .Speed = 0, .Atk = 0});
    for (const float x : {4.5f, 9.5f}) Battle.Zombie({.At = {x, 9.5f}, .Speed = 0});
    // A killed zombie still exists as an entity for a while, so those marked Dead have to be left
    // out.
    const auto alive = [&] { return Battle.World.Count(With<ZombieData>, Without<Dead>); };
    Run(10);
    EXPECT_EQ(alive(), 2) << "it has a way to go";
    Run(80);
    EXPECT_EQ(alive(), 1) << "and has to load again";
    Run(150);
    EXPECT_EQ(alive(), 0);
    EXPECT_FALSE(IsDead(human));
}

TEST_F(SceneShooters, OnTheRangeOnlyGunsAreFired) {
    auto& range = Scene.Top.AddChild("Range").Add<ShootingRange>();
    range.Shooter = Battle.Human({.Interval = 0.2f});
    // Shooting is ordered while the shooter has no weapon, which must do no harm. The order isn't
    // repeated once the gun is linked, and UseWeapon then appears on the gun, not on the shooter.
    range.Shoot(1);
    range.ShootOnce();
    Run(10);
    const Entity gun = Battle.World.Create(GunData(1, 1, 8, 1, 0, {}, NoParticle));
    Battle.World.Add(range.Shooter, LinkWeaponData{gun, {}});
    Run(10);
    EXPECT_TRUE(Battle.World.Has<UseWeapon>(gun));
    Run(30);
    EXPECT_FALSE(range.IsShoot);
}

} // namespace
} // namespace Dusktide
