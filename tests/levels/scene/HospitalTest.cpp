#include "battle/combat/WeaponData.h"
#include "battle/units/AntiZombieSquad.h"
#include "levels/LevelGame.h"

namespace Dusktide {
namespace {

// How many ward guards have bullets again a minute after all of them ran dry.
int SuppliedAfterAMinute(bool medicsGetThrough) {
    LevelGame game;
    game.Level.Scene = "Scene/Level/Hospital.scene";
    game.AddGoal("wards", {{"wards", "", GoalType::KillTarget, {}}, {"blood", "", GoalType::KillTarget, {}}});
    game.Start();
    World& world = World::Current();
    const std::vector<Entity> guards = world.Entities(With<AntiZombieSquad>);
    const auto supply = [&](Entity guard) { return world.Edit<TotalBullet>(Get<LinkWeaponData>(guard).WeaponEntity); };
    const auto sendOthersHome = [&] { // the killed might rise again
        for (const Entity other : world.Entities(With<HumanData>, Without<SetDestroy, AntiZombieSquad>))
            world.Add(other, SetDestroy{});
        game.Frames();
    };
    sendOthersHome();
    for (const Entity guard : guards) supply(guard)->Count = 0;
    for (int quarter = 0; quarter < 240; ++quarter) {
        if (!medicsGetThrough) sendOthersHome();
        game.Seconds(0.25f);
    }
    return static_cast<int>(std::ranges::count_if(guards, [&](Entity guard) { return supply(guard)->Count > 0; }));
}

TEST(Hospital, ItsWardsRunDryUnlessMedicsGetThrough) {
    constexpr int besideTheirDoor = 15; // whom a medic may reach before he falls
    EXPECT_LT(SuppliedAfterAMinute(false), besideTheirDoor);
    EXPECT_GT(SuppliedAfterAMinute(true), besideTheirDoor);
}

} // namespace
} // namespace Dusktide
