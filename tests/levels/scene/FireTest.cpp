/*
 * Kills one pump of the filling station and follows what comes of it in time: first the harm to a
 * near and a far unit, then the fire that reaches the next pump and goes out.
 */
#include "battle/hazards/Explosive.h"
#include "battle/hazards/FireTerrain.h"
#include "battle/units/UnitFactory.h"
#include "levels/LevelGame.h"

namespace Dusktide {
namespace {

TEST(FillingStation, APumpBlowsUpAndItsOilCarriesTheFireToTheNext) {
    LevelGame game;
    game.Level.Scene = "Scene/Level/FillingStation.scene";
    game.AddGoal("pumps", {{"pumps", "", GoalType::KillTarget, {}}, {"tanker", "", GoalType::KillTarget, {}}});
    game.Start();
    World& world = World::Current();
    const auto at = [](Entity entity) { return Get<Translation>(entity).Value.Xy(); };
    const std::vector<Entity> pumps = world.Entities(With<Explosive>);
    // The smallest X + Y picks the same pump in whatever order the entities come, so the offsets
    // used below keep their meaning.
    const auto pump = std::ranges::min_element(pumps, {}, [&](Entity entity) { return at(entity).X + at(entity).Y; });
    const Float2 place = at(*pump);
    const auto spawn = [&](Float2 from) {
        return UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, 10000,
                                            {place.X + from.X, place.Y + from.Y, 0});
    };
    const Entity near = spawn({0, -1}), far = spawn({0, -6});
    game.Kill({*pump});
    game.Frames(3);
    const auto health = [](Entity unit) {
        const HPData* hp = TryGet<HPData>(unit);
        // A dead unit, or one without HPData, counts as 0, so the near one also passes as harmed
        // if the blast killed it.
        return hp && !Has<Dead>(unit) ? hp->Hp.CurrentValue / hp->Hp.OriginalValue : 0;
    };
    EXPECT_LT(health(near), 1) << "friends too";
    EXPECT_EQ(health(far), 1);
    const auto isBurning = [&](Float2 there) {
        const auto fires = world.Entities(With<FireTerrain>);
        return std::ranges::any_of(fires, [&](Entity fire) { return Distance(at(fire), there) < 1; });
    };
    const Float2 nextPump = place + Float2{1, 6};
    // Just after the blast there must be no fire here yet, which shows that it travels.
    EXPECT_FALSE(isBurning(nextPump));
    game.Seconds(3);
    EXPECT_TRUE(isBurning(nextPump));
    game.Seconds(12);
    EXPECT_FALSE(isBurning(nextPump)) << "oil burns once";
}

} // namespace
} // namespace Dusktide
