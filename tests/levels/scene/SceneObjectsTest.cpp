/*
 * Starts levels whose single goal is a comment, puts objects of its own into them and lets frames
 * pass until these have been converted, picked up or heated. The tests cover lookup by path, items
 * on the ground, marks with colliders, and a core with its towers. What they look at is scene
 * objects, entities or goal values, whichever shows the effect.
 */
#include "levels/LevelGame.h"
#include "levels/scene/Props.h"
#include "levels/scene/SceneObjectPath.h"

#include "battle/world/LevelAttempt.h"
#include "engine/draw/Camera.h"
#include "engine/ecs/Conversion.h"
#include "engine/ui/Collider2D.h"
#include "engine/ui/EventSystem.h"
#include "framework/LogLines.h"
#include "game/cheats/DebugIndicator.h"
#include "levels/scene/Deploy.h"
#include "levels/touch/SpawnQuad.h"
#include "tables/ConfigComponent.h"
#include "tables/player/ItemDatabase.h"

namespace Dusktide {
namespace {

TEST(SceneObjects, AreFoundByNameOrPathOfTheLevel) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    Object& yard = LevelSystem::CurrentScene()->AddChild("Yard");
    Object& gate = yard.AddChild("Gate");
    Object& bolt = gate.AddChild("Bolt");
    // The first part of a longer path may be any word, and the rest is sought below the scene's
    // direct children, here Yard. So Level/Gate is found, but Level/Bolt is not, as Bolt lies one
    // step deeper. A lone name finds direct children only, hence nothing for Gate.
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
    // The Ref turns empty when the coin is destroyed, which is how the test sees that it was
    // picked up. A plain pointer would be left dangling.
    const Ref<Object> coin = &Object::Root().AddChild("Coin");
    coin->Add<Props>();
    coin->LocalScale = Float3{1, 1, 1} * 0.01f;
    game.Start();
    EXPECT_FALSE(LevelAttempt::Current().IsLevelStart);
    float largest = 0;
    // Until calls this over and over, so it also samples the scale while the coin is still there.
    // The largest is kept for the check at the end: 0.01 may grow to twice its size, 0.02, and no
    // further.
    const auto hasBegun = [&] {
        if (coin) largest = std::max(largest, coin->LocalScale.X);
        return LevelAttempt::Current().IsLevelStart;
    };
    EXPECT_TRUE(game.Until(hasBegun, 120));
    EXPECT_FALSE(coin);
    EXPECT_NEAR(largest, 0.02f, 0.001f) << "it must not cover the field";
}

TEST(SceneObjects, WhatIsPickedUpLeavesTheGroundToTheNextTap) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    game.Seconds(2);
    const Float3 place = SpawnQuad::Instance().CameraTarget->WorldPosition();
    Props::DropItem(ConfigComponent::Get<ItemDatabase>()->ItemConfigs.front()->Id, place);
    Props* thing = nullptr;
    // The assignment is intended: waiting ends with the first Props found, and thing keeps it.
    ASSERT_TRUE(game.Until([&] { return thing = LevelSystem::CurrentScene()->GetInChildren<Props>(); }));
    game.Seconds(1);
    // Worked out once, so both taps land on the same spot even if the item moves after the first.
    const Float2 at = Camera::Main()->WorldToScreen(thing->Owner().WorldPosition() + Float3{0, 0.5f, 0});
    const auto isTouched = [&] {
        const std::vector<Object*> there = EventSystem::ObjectsAt(at);
        return !there.empty() && there.front()->IsWithin(thing->Owner());
    };
    // No frame passes between press and release, nor between the two taps below. The summon count
    // tells whether a tap got through to the ground: the first must stop at the item, the second
    // must not.
    const auto tap = [at] {
        EventSystem::Press(0, at);
        EventSystem::Release(0, at);
        return LevelAttempt::Current().LevelAnalyzeData.SummonCount;
    };
    EXPECT_TRUE(isTouched());
    EXPECT_EQ(tap(), 0);
    EXPECT_FALSE(isTouched());
    EXPECT_GT(tap(), 0) << "however quick it is";
}

TEST(SceneObjects, AMarkOnTheFieldIsATargetButTakesNoTouches) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    Object& mark = LevelSystem::CurrentScene()->AddChild("Mark");
    auto& entity = mark.Add<ConversionMarker>();
    // The object has to outlive its conversion, because its collider is tested afterwards.
    entity.Mode = ConversionMode::ConvertAndKeep;
    mark.Add<GoalTargetAuthoring>().SubGoalId = 3;
    mark.Add<PolygonCollider2D>().Points = {{-1, -1}, {1, -1}, {0, 1}};
    // Other colliders may lie at the same place, so the mark itself is looked for.
    const auto canBeTouched = [&] {
        const auto there = Collider2D::ObjectsAt(mark.WorldPosition().Xy());
        return std::ranges::count(there, &mark) > 0;
    };
    game.Frames(3);
    EXPECT_TRUE(canBeTouched());
    // Added only after the first check, which proves that the collider did take touches until
    // then.
    mark.Add(*FindType("DisableColliderOnLoad"));
    game.Frames(3);
    EXPECT_FALSE(canBeTouched());
    ASSERT_TRUE(World::Current().Has<GoalTarget>(entity.Entity));
    EXPECT_EQ(World::Current().Get<GoalTarget>(entity.Entity).SubGoalId, 3);

    DebugIndicator& marker = mark.Add<DebugIndicator>();
    marker.SetPos({4, 7});
    const LogLines log;
    marker.PrintPos();
    EXPECT_EQ(log.back(), "(4, 7)");
}

TEST(SceneObjects, ACoreIsHeatedByItsTowers) {
    LevelGame game;
    game.AddGoal("never", {{"never", "", GoalType::Comment, {}}});
    game.Start();
    Object& scene = *LevelSystem::CurrentScene();
    scene.AddChild("Core").Add(*FindType("GhostCoreLogic"));
    std::vector<ConversionMarker*> towers;
    for (const char* name : {"Left", "Right"}) {
        Object& tower = scene.AddChild(name);
        towers.push_back(&tower.Add<ConversionMarker>());
        towers.back()->Mode = ConversionMode::ConvertAndKeep;
        tower.Add(*FindType("ElectricShockTowerAuthoring"));
    }
    const auto heat = [&] { return game.Goals().GetGoalValue("Fusion value"); };
    // Eight seconds would be enough for heat to appear, as the next wait shows, so 0 here means
    // that the core is really waiting.
    game.Seconds(8);
    EXPECT_EQ(heat(), 0) << "the level hasn't begun it yet";
    // The presence of this key is what lets the heating begin, even with the value 0.
    LevelAttempt::Current().CustomGoalValues["Fusion value"] = 0;
    game.Seconds(7.5f);
    EXPECT_EQ(heat(), 2);
    World::Current().Add(towers[0]->Entity, DestroyTag{});
    game.Seconds(1);
    EXPECT_EQ(heat(), 2 + 3) << "once, however long it falls";
    game.Seconds(7);
    // Both towers together brought 2 and the fall of one brought 3. The tower that is left adds 1
    // in this time, which makes 6.
    EXPECT_EQ(heat(), 2 + 3 + 1);
}

} // namespace
} // namespace Dusktide
