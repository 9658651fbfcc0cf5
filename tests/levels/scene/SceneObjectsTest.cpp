#include "levels/LevelGame.h"
#include "levels/scene/Props.h"
#include "levels/scene/SceneObjectPath.h"

#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {
namespace {

TEST(SceneObjects, AreFoundByNameOrPathOfTheLevel) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    Object& yard = LevelSystem::CurrentScene()->AddChild("Yard");
    Object& gate = yard.AddChild("Gate");
    Object& bolt = gate.AddChild("Bolt");
    const std::pair<const char*, Object*> cases[] = {{"Yard", &yard},
                                                     {"Gate", nullptr},
                                                     {"Level/Gate", &gate},
                                                     {"Anything/Gate/Bolt", &bolt},
                                                     {"Level/Bolt", nullptr}};
    for (const auto& [path, object] : cases) EXPECT_EQ(SceneObjectPath{path}.GetSceneObject(), object) << path;
}

TEST(SceneObjects, WhatLiesAboutIsPickedUpBeforeTheBattle) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    const Ref<Object> coin = &Object::Root().AddChild("Coin");
    coin->Add<Props>();
    game.Start();
    EXPECT_FALSE(LevelAttempt::Current().IsLevelStart);
    EXPECT_TRUE(game.Until([] { return LevelAttempt::Current().IsLevelStart; }, 120));
    EXPECT_FALSE(coin);
}

} // namespace
} // namespace Dusktide
