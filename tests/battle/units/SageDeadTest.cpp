/*
 * Checks an armed zombie that falls once its gun is empty, and ghosts that fly from a point to an
 * enemy and poison him by a share of his health. The ghosts are called directly and need no unit
 * to send them, so the tests just set out possible victims and watch the poison or the particles.
 */
#include "battle/combat/WeaponData.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/units/SpecialUnits.h"
#include "battle/units/UnitSkills.h"

namespace Dusktide {
namespace {

using SageDead = SpecialUnits;

TEST_F(SageDead, LivesUntilItsWeaponIsGone) {
    constexpr int pistol = 0;
    const Entity veteran = Battle.Zombie();
    WeaponSystem::CreateWeapon(veteran, pistol, {}, 0, false);
    Battle.Give(veteran, R"({"Class": "SageDeadLogicVariable"})");
    Battle.Run(5);
    EXPECT_FALSE(IsDead(veteran));
    // The bullets are counted on the entity of the weapon, not on its bearer, so that is the one
    // to empty.
    Battle.World.Edit<GunData>(Battle.Get<LinkWeaponData>(veteran).WeaponEntity)->RemainBulletCount = 0;
    Battle.Run(5);
    EXPECT_TRUE(IsDead(veteran));
    EXPECT_EQ(Battle.Hp(veteran), 0);
}

TEST_F(SageDead, GhostsPoisonAnEnemyByItsOwnSize) {
    const Entity zombie = Battle.Zombie({.At = {1.5f, 3.5f}});
    const Entity giant = Battle.Human({.At = {5.5f, 5.5f}, .Speed = 0, .Hp = 1000});
    // Their locked health rules them out as victims. A blind choice among all 21 humans would miss
    // the giant 20 times out of 21.
    for (int i = 0; i < 20; ++i) Battle.World.Add(Battle.Human({.At = {9.5f, 9.5f}}), LockHp{}); // a waste of time
    FindEntityAddSkillEffect({2.5f, 5.5f, 0}, {.HpProportion = 0.1f, .ContinueTime = 1.4f});
    Battle.Run(15);
    EXPECT_FALSE(Battle.World.Has<Poison>(giant)) << "it is still on its way";
    Battle.Run(90);
    // Each dose is a tenth of his 1000 health. In 1.4 seconds they fall at 0, 0.5 and 1, so 3 *
    // 100 are lost.
    EXPECT_EQ(Battle.Hp(giant), 700); // at once and after each half second
    EXPECT_EQ(Battle.Hp(zombie), 100);
}

TEST_F(SageDead, GhostsWithoutAVictimVanish) {
    const auto ghosts = [&] { return Battle.World.Count(With<EcsParticleSystem::SpriteSheetParticleData>); };
    FindEntityAddSkillEffect({2.5f, 5.5f, 0}, {0.1f, 3});
    EXPECT_EQ(ghosts(), 1);
    Battle.Run(2);
    EXPECT_EQ(ghosts(), 0);

    const Entity human = Battle.Human({.At = {9.5f, 5.5f}});
    FindEntityAddSkillEffect({2.5f, 5.5f, 0}, {0.1f, 3});
    // Here there was a victim when the ghost set out, and he is gone before its first frame.
    Battle.World.Destroy(human);
    Battle.Run(2);
    EXPECT_EQ(ghosts(), 0);

    // Without map data the call itself must create nothing, so the count is taken before any frame
    // runs.
    MapSystem::DisposeData();
    FindEntityAddSkillEffect({2.5f, 5.5f, 0}, {0.1f, 3});
    EXPECT_EQ(ghosts(), 0) << "there is no battle";
}

} // namespace
} // namespace Dusktide
