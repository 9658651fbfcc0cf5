/*
 * Lays mines, grenades, black holes, oil and fire among units that cannot move or do damage
 * themselves, and checks who is affected. The fixture runs a whole Battle at time speed 1, so a
 * frame is a thirtieth of a second and frame counts translate directly into fuses and burning
 * times. Most cases place units just inside and just outside a limit, which may be a distance or
 * the border of a cell.
 */
#include "battle/Battle.h"
#include "battle/GameSystemStatus.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/BlackHole.h"
#include "battle/hazards/FireTerrain.h"
#include "battle/hazards/Landmine.h"
#include "battle/hazards/OilTerrainSystem.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct Hazards : testing::Test {
    Dusktide::Battle Battle;

    Hazards() { TimeSystem::DefaultTimeSpeed = 1; }
    ~Hazards() override { TimeSystem::DefaultTimeSpeed = 1.1f; }
    // Whatever is laid belongs to the human team and deals 50, which is the loss the tests look
    // for.
    template <class T> Entity Lay(Float2 at, const T& bomb) {
        AttackData attack;
        attack.BasicAtk = 50;
        return Battle.World.Create(bomb, attack, TeamId{Constant::HumanTeamId}, Translation{{at.X, at.Y, 0}});
    }
    Entity Standing(bool isZombie, Float2 at) {
        // With no speed and no attack, units stay where they are put and any loss of health comes
        // from the hazard.
        const Fighter fighter{.At = at, .Speed = 0, .Atk = 0};
        return isZombie ? Battle.Zombie(fighter) : Battle.Human(fighter);
    }
    // Holds only for units that start with 100 health, as those from Standing do.
    float Loss(Entity unit) { return 100 - Battle.Hp(unit); }
};

TEST_F(Hazards, AMineWaitsForAVictimAndHurtsAllAround) {
    const Entity careful = Standing(true, {5.5f, 5.5f}), human = Standing(false, {5.7f, 5.5f});
    // Exactly 1 away, which is the radius of the mine: the edge itself is outside, so this zombie
    // neither sets the mine off nor is hurt.
    const Entity onTheEdge = Standing(true, {6.5f, 5.5f});
    Battle.World.Add(careful, MinePrevention{});
    const Entity mine = Lay({5.5f, 5.5f}, Landmine{{}, false, 1});
    Battle.Run(10);
    EXPECT_TRUE(Battle.World.Exists(mine));
    const Entity victim = Standing(true, {5.9f, 5.5f}), other = Standing(true, {5.5f, 6.4f});
    Battle.Run(10);
    EXPECT_FALSE(Battle.World.Exists(mine));
    for (const Entity hurt : {victim, other}) EXPECT_EQ(Loss(hurt), 50);
    for (const Entity spared : {careful, human, onTheEdge}) EXPECT_EQ(Loss(spared), 0);
}

TEST_F(Hazards, AClaymoreSparesOnlyItsOwner) {
    const Entity owner = Standing(false, {5.5f, 5.5f});
    const Entity mine = Lay({5.5f, 5.5f}, Landmine{owner, true, 1});
    Battle.Run(10);
    EXPECT_TRUE(Battle.World.Exists(mine));
    // The flag in the mine makes it go off for its own team too, so a human is enough to trigger
    // it.
    const Entity comrade = Standing(false, {5.9f, 5.5f});
    Battle.Run(10);
    EXPECT_EQ(Loss(comrade), 50);
    EXPECT_EQ(Loss(owner), 0);
}

TEST_F(Hazards, AGrenadeWaitsForItsFuse) {
    const Entity zombie = Standing(true, {5.5f, 5.5f}), human = Standing(false, {5.5f, 6.5f});
    Lay({5.5f, 6}, Grenade{human, 1.5f, 3});
    // The fuse of 1.5 seconds is 45 frames long. After 44 nothing may have happened, and after 49
    // it must have.
    Battle.Run(44);
    EXPECT_EQ(Loss(zombie), 0);
    Battle.Run(5);
    EXPECT_EQ(Loss(zombie), 50);
    EXPECT_EQ(Loss(human), 0);
}

TEST_F(Hazards, ABlackHoleDrawsEverybodyButItsMaker) {
    const Entity maker = Standing(false, {5.5f, 5.5f}), human = Standing(false, {7.9f, 5.5f}),
                 zombie = Standing(true, {4.5f, 5.5f}), outside = Standing(true, {8, 5.5f});
    Battle.Run(2);
    const Entity hole = Battle.World.Create(BlackHole{maker, 2.5f, 10}, Buffer<BlackHoleDragResultEntity>(),
                                            AttackData{}, Translation{{5.5f, 5.5f, 0}});
    Battle.Run();
    // The human is 2.4 away and the zombie 1, both within 2.5. The maker is left out by name, and
    // the one at exactly 2.5 by distance.
    EXPECT_EQ(Battle.Get<Buffer<BlackHoleDragResultEntity>>(hole).Length(), 2);
    EXPECT_NEAR(Battle.Get<Buffer<ForceBuffer>>(human)[0].Value, 0.8f * 10 / 30, 1e-4f);
    Battle.Run(30);
    EXPECT_LT(Battle.At(human).X, 7.8f);
    EXPECT_GT(Battle.At(zombie).X, 4.5f);
    EXPECT_EQ(Battle.At(maker).X, 5.5f);
    EXPECT_EQ(Battle.At(outside).X, 8);

    // With the systems off nothing consumes the forces. The length can only stay the same if the
    // hole adds none either; otherwise the buffer would grow with every frame.
    SetGameSystemStatus(false);
    const int forces = Battle.Get<Buffer<ForceBuffer>>(human).Length();
    Battle.Run(5);
    EXPECT_EQ(Battle.Get<Buffer<ForceBuffer>>(human).Length(), forces) << "nobody uses them up";
}

TEST_F(Hazards, OilSlowsWhoStandsInItsCell) {
    Battle.World.Create(OilTerrain{0.3f}, TerrainData{3}, Translation{{5.5f, 5.5f, 0}});
    // Both are about 0.6 from the middle of the oil, but 5.1 lies in its cell and 6.1 in the next
    // one. The cell decides, not the distance.
    const Entity inside = Standing(true, {5.1f, 5.1f}), beside = Standing(false, {6.1f, 5.5f});
    Battle.Run(2);
    ASSERT_TRUE(Battle.World.Has<SlowDown>(inside));
    EXPECT_EQ(Battle.Get<SlowDown>(inside).FixValue, (FixValue{0.3f, 0}));
    EXPECT_FALSE(Battle.World.Has<SlowDown>(beside));
}

TEST_F(Hazards, OilEndsNoSlownessThatWouldLastForLife) {
    const Entity slow = Battle.Zombie({.At = {5.5f, 5.5f}, .Speed = 0});
    // A duration of -1 means without end. The oil must not replace it with its own short slowness,
    // which would run out once the oil is gone.
    Battle.World.Add(slow, SlowDown{slow, -1, {0.5f, 0}});
    const Entity oil = Battle.World.Create(OilTerrain{0.3f}, TerrainData{3}, Translation{{5.5f, 5.5f, 0}});
    Battle.Run(2);
    Battle.World.Destroy(oil);
    Battle.Run(40);
    EXPECT_TRUE(Battle.World.Has<SlowDown>(slow));
}

TEST_F(Hazards, FireBurnsItsCellAndLightsTheOilInIt) {
    const auto oil = [&](Float2 at) {
        return Battle.World.Create(OilTerrain{.OilVolume = 1}, TerrainData{0.2f}, Translation{{at.X, at.Y, 0}});
    };
    // Oil catches fire by nearness: the first patch is 0.1 from the fire, the second 0.64 although
    // it shares the cell, the third 0.51 and across the border. Units burn by cell, so the one
    // 0.57 away is hurt.
    const Entity near = oil({5.6f, 5.5f}), far = oil({5.95f, 5.95f}), inNextCell = oil({6.01f, 5.5f});
    const Entity inside = Standing(true, {5.1f, 5.1f}), beside = Standing(true, {6.2f, 6.2f});
    Battle.World.Create(FireTerrain{4}, TerrainData{0.3f}, Translation{{5.5f, 5.5f, 0}});
    Battle.Run(10);
    EXPECT_GT(Loss(inside), 0);
    EXPECT_EQ(Loss(beside), 0);
    EXPECT_TRUE(Battle.World.Has<FireTerrain>(near));
    for (const Entity dark : {far, inNextCell}) EXPECT_FALSE(Battle.World.Has<FireTerrain>(dark));
    Battle.Run(30);
    EXPECT_FALSE(Battle.World.Has<OilTerrain>(near)) << "burnt out";
    EXPECT_TRUE(Battle.World.Has<FireTerrain>(near)) << "which goes on burning";
}

} // namespace
} // namespace Dusktide
