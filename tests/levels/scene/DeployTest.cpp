/*
 * Checks how people and buildings get into a level: crowds placed in an area, spawners that send
 * people in waves, and houses that open with their door. Place starts a battle whose goal is never
 * reached, so it goes on while the tests wait. Objects with spawners are prepared outside the
 * scene, filled in, and adopted last, because they begin to work with the data they then have.
 * Results are read from the entities, mostly as a difference to the number before, as the level
 * has humans of its own.
 */
#include "battle/ai/BehaviorSystem.h"
#include "battle/combat/WeaponData.h"
#include "battle/map/BuildingData.h"
#include "battle/map/MapSystem.h"
#include "engine/ecs/Transform.h"
#include "levels/LevelGame.h"
#include "levels/scene/DeployStaticUnit.h"
#include "levels/scene/Spawners.h"

namespace Dusktide {
namespace {

struct Place : LevelGame {
    Place() {
        AddGoal("never", {{"never", "", GoalType::Comment, {}}});
        Start();
    }
};

// A human counts as armed if he has LinkWeaponData; bare hands do not add it.
std::vector<Entity> Armed() {
    std::vector<Entity> armed;
    for (const Entity human : LevelGame::Humans())
        if (Has<LinkWeaponData>(human)) armed.push_back(human);
    return armed;
}

TEST(DeployBuilding, OpensWithItsDoor) {
    Place place;
    World& world = World::Current();
    const auto doors = world.Entities(With<DoorData, Buffer<ReleasePosBuffer>>);
    // Not every door belongs to a building, and those without one have nothing to open.
    const auto door =
        std::ranges::find_if(doors, [](Entity entity) { return bool(Get<DoorData>(entity).BelongBuilding); });
    ASSERT_NE(door, doors.end());
    const Entity building = Get<DoorData>(*door).BelongBuilding;
    const auto& cells = Get<Buffer<ReleasePosBuffer>>(*door);
    ASSERT_FALSE(cells.Empty());
    // Copied before the kill, since the buffer belongs to the door.
    const Int2 cell = cells[0].Pos;
    EXPECT_FALSE(Get<BuildingData>(building).IsOpen);
    EXPECT_FALSE(MapSystem::PathFindingGrid.GetGridObject(cell).IsWalkable);
    place.Kill({*door});
    EXPECT_TRUE(Get<BuildingData>(building).IsOpen);
    EXPECT_TRUE(MapSystem::PathFindingGrid.GetGridObject(cell).IsWalkable);
}

TEST(DeployUnitArea, ACrowdOnAScriptLeavesTogether) {
    Place place;
    World& world = World::Current();
    world.Destroy(place.Humans()); // the infected would break out of their houses
    const Float2 from{0.5f, -8}, to{0.5f, -11};
    // Lasts 1000, so that whoever gets here is still here at the check.
    const Entity end = world.Create(BehaviorTypeData{BehaviorType::Idle}, IdleBehaviorData{{}, 1000});
    auto& script = Object::Root().AddChild("Script").Add<CustomBehavior>();
    script.Owner().SetWorldPosition({from.X, from.Y, 0});
    // The first step leads to the second, end, after a wait of 15.
    script.Entity = world.Create(BehaviorTypeData{BehaviorType::Idle}, IdleBehaviorData{{end, to}, 15});
    UnitDeployController crowd;
    crowd.UnitDeployConfigs.resize(1);
    crowd.UnitDeployConfigs[0].Number = 24;
    const auto people =
        DeployUnitArea::Execute({from.X, from.Y + 5, 0}, {6, 3}, crowd, {&script, UnitLogicType::Follow});
    // Leaves 9 seconds for the walk besides the wait. Anybody who is held up in the crowd and does
    // not leave with the others would still be on the first step.
    place.Seconds(24); // they walk for a few, and wait for 15
    EXPECT_EQ(people.size(), 24u);
    for (const Entity person : people) EXPECT_EQ(Get<BehaviorEvaluate>(person).BehaviorElementEntity, end);
    script.Owner().Destroy();
}

TEST(DeployUnitArea, WeaponsAreHandedOutAsFarAsTheyGo) {
    Place place;
    const size_t humans = place.Humans().size(), armed = Armed().size();
    UnitDeployController crowd;
    crowd.UnitDeployConfigs.resize(1);
    crowd.UnitDeployConfigs[0].Number = 40;
    crowd.WeaponLibrary = "Citizens"; // bare hands as often as you like, and eight weapons
    DeployUnitArea::Execute({0.5f, -8, 0}, {4, 4}, crowd);
    EXPECT_EQ(place.Humans().size(), humans + 40);
    EXPECT_GT(Armed().size(), armed);
    // Forty people share eight weapons; the rest go with bare hands, and nobody is left out for
    // want of one.
    EXPECT_LE(Armed().size(), armed + 8);

    constexpr WaveGrowth endless{0, 1000};
    crowd.UnitDeployConfigs[0].Id = 0;
    crowd.WeaponLibrary.clear();
    DeployUnitArea::Execute({0.5f, -8, 0}, {4, 4}, crowd, {}, endless);
    // Counts everybody in the world, with the 40 from above, so the growth has to be limited well
    // below what it asks for.
    EXPECT_LT(place.Humans().size(), 2000u) << "waves that grow for ever must not fill the memory";
}

TEST(UnitSpawn, SendsCopiesWithEverythingTheyCarry) {
    Place place;
    auto tree = Object::Prepare("Spawner");
    auto& spawner = tree->Add<UnitSpawn>();
    spawner.UnitDeployConfigs.resize(1);
    spawner.UnitDeployConfigs[0].Id = 1; // a policeman with his gun
    spawner.UnitDeployConfigs[0].Number = 1;
    // Equal ends take chance out of the interval: people come at 0, 2 and 4 seconds, which makes
    // three in five.
    spawner.SpawnIntervalRange = {2, 2};
    tree->LocalPosition = {0.5f, -12, 0};
    const size_t armed = Armed().size();
    Object::Root().Adopt(std::move(tree));
    place.Seconds(5);
    EXPECT_EQ(Armed().size(), armed + 3) << "one at once, then one in two seconds";
    TimeSystem::Pause();
    place.Frames(90);
    TimeSystem::Resume();
    // Waiting during a pause must not count towards the interval, or another would have come by
    // now.
    EXPECT_EQ(Armed().size(), armed + 3);
}

TEST(UnitSpawnObject, SendsNobodyOnceTheBattleIsDecided) {
    Place place;
    auto gate = Object::Prepare("Gate");
    auto& waves = gate->Add<UnitSpawnObject>();
    waves.SpawnIntervalRange = {2, 2};
    waves.UnitCombinationWares.resize(1);
    waves.UnitCombinationWares[0].UnitDeploy.UnitDeployConfigs.resize(1);
    waves.UnitCombinationWares[0].UnitDeploy.UnitDeployConfigs[0].Number = 1;
    gate->LocalPosition = {0.5f, -12, 0};
    Object::Root().Adopt(std::move(gate));
    const size_t before = place.Humans().size();
    place.Seconds(3);
    EXPECT_EQ(place.Humans().size(), before + 1);
    // Set by hand while the battle still runs; five more seconds would be enough for further
    // waves.
    LevelAttempt::Current().IsDecided = true; // and the last talk is open
    place.Seconds(5);
    EXPECT_EQ(place.Humans().size(), before + 1);
}

TEST(UnitSpawn, SendsThemFromBesideTheThingThatItBelongsTo) {
    Place place;
    auto lorry = Object::Prepare("Lorry");
    lorry->Add<DeployStaticUnit>().AssetGuid = "crate";
    lorry->LocalPosition = {0.5f, -12, 0};
    auto& spawner = lorry->AddChild("Spawner").Add<UnitSpawn>();
    spawner.UnitDeployConfigs.resize(1);
    spawner.UnitDeployConfigs[0].Number = 1;
    // Relative to the lorry, so the place in the world is -12 - 1 = -13, beside the crate and not
    // inside it.
    spawner.Owner().LocalPosition = {0, -1, 0};
    const std::vector<Entity> before = place.Humans();
    Object::Root().Adopt(std::move(lorry));
    place.Frames(4);
    const std::vector<Entity> after = place.Humans();
    ASSERT_EQ(after.size(), before.size() + 1);
    for (const Entity human : after) {
        // Skips those who were there before, which leaves the one newcomer.
        if (std::ranges::find(before, human) != before.end()) continue;
        EXPECT_NEAR(Get<Translation>(human).Value.X, 0.5f, 1);
        EXPECT_NEAR(Get<Translation>(human).Value.Y, -13, 1);
    }
}

} // namespace
} // namespace Dusktide
