/*
 * Plays the barracks scene and checks what hangs on its generator. Killing that one unit has to
 * take the floodlights with it and leave the humans likely to miss.
 */
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/units/StaticUnit.h"
#include "engine/ecs/Transform.h"
#include "levels/LevelGame.h"

namespace Dusktide {
namespace {

TEST(Barracks, WithoutTheGeneratorTheLightsGoOutAndGunsMiss) {
    LevelGame game;
    game.Level.Scene = "Scene/Level/Barracks.scene";
    game.AddGoal("barracks",
                 {{"generator", "", GoalType::KillTarget, {}}, {"ammunition", "", GoalType::KillTarget, {}}});
    game.Start();
    World& world = World::Current();
    // Listed before the kill, so that those that are gone can be counted afterwards.
    const std::vector<Entity> things = world.Entities(With<StaticUnit>);
    std::vector<Entity> generator;
    // The generator is known by its place in the scene, so moving it there means changing this
    // point too.
    for (const Entity thing : things)
        if (Distance(Get<Translation>(thing).Value.Xy(), {-5.5f, 6.5f}) < 0.6f) generator.push_back(thing);
    ASSERT_EQ(generator.size(), 1u);
    game.Kill(generator);
    game.Frames(4);
    EXPECT_EQ(std::ranges::count_if(things, [&](Entity thing) { return !world.Exists(thing); }), 5)
        << "the generator and four floodlights";
    for (const Entity human : game.Humans()) EXPECT_GT(Get<Blinding>(human).MissProbability, 0.5f);
}

} // namespace
} // namespace Dusktide
