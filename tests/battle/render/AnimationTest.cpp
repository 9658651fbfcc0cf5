/*
 * Drives sprite animators through a small world and reads back which frame or which transform
 * offset results. The tests build animators in a database of their own, attach them to entities,
 * ask for animations through the static request table and step time by hand. The systems read
 * static state, so the fixture sets it up before each test and puts it back afterwards.
 */
#include "battle/render/SpriteSheetAnimationSystem.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "battle/render/SpriteSheetMatrixSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/Transform.h"

#include <gtest/gtest.h>

namespace EcsSpriteSheetRender {
class SpriteTransformSystem;
}

namespace Dusktide {
namespace {

using enum SpriteSheetWrapMode;

struct Animation : testing::Test {
    // Declared before the world so that it is destroyed after it, since entities are set up with
    // pointers to animators in here.
    SpriteSheetDatabase Sprites;
    World Battle{Frame{Step<SpriteSheetAnimationSystem>(), Step<EcsSpriteSheetRender::SpriteTransformSystem>()}};

    Animation() {
        TimeSystem::DefaultTimeSpeed = 1;
        // The request table is static, so leftovers of another test would otherwise be played
        // here.
        SpriteSheetAnimationSystem::PlayAnimRequests.Clear();
        ReadOnlySpriteData::SpriteSheetDatabase = &Sprites;
    }
    ~Animation() override {
        TimeSystem::DefaultTimeSpeed = 1.1f;
        TimeSystem::Resume();
        // The database dies with the fixture, so the static pointer to it has to go as well.
        ReadOnlySpriteData::SpriteSheetDatabase = nullptr;
        ReadOnlySpriteData::TranslationArray = ReadOnlySpriteData::RotationArray = ReadOnlySpriteData::ScaleArray = {};
    }

    SpriteSheetAnimator& AddAnimator(std::vector<SpriteSheetAnimation> animations) {
        return Sprites.SpriteSheetAnimators.emplace_back(SpriteSheetAnimator{.Animations = std::move(animations)});
    }
    // Ten samples a second make a frame last 0.1 s. The mode matters when time runs past the last
    // frame.
    static SpriteSheetAnimation Frames(int count, SpriteSheetWrapMode mode = Loop) {
        SpriteSheetAnimation animation{.Samples = 10, .WrapMode = mode};
        animation.SpriteAnimationData.emplace().Sprites.resize(static_cast<size_t>(count));
        return animation;
    }
    Entity Add(const SpriteSheetAnimator& animator) {
        const Entity entity = Battle.Create(Translation{}, Rotation{}, Scale{{1, 1, 1}}, SpriteTransform{});
        SpriteSheetAnimationSystem::AddSpriteSheetAnimatorComponent(Battle, entity, &animator);
        return entity;
    }
    // The update of zero seconds lets the system take up the request without moving the animation
    // on, so the next call of Shown starts counting from the first frame.
    void Request(Entity entity, int animation) {
        SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(entity, {animation, 1});
        Battle.Update(0);
    }
    // The default step is a hair longer than one frame, so that rounding can't hold a frame back
    // for one more update. Animations need fewer than ten frames here, or the digits run out.
    std::string Shown(Entity entity, int updates, float dt = 0.1001f) { // frames, one digit each
        std::string shown;
        for (int i = 0; i < updates; ++i) {
            Battle.Update(dt);
            shown += static_cast<char>('0' + Battle.Get<SpriteIndex>(entity).Value);
        }
        return shown;
    }
};

TEST_F(Animation, EveryWrapModeStaysWithinItsFrames) {
    const struct {
        SpriteSheetWrapMode Mode;
        // One digit for each of eight updates, taken after the step, so the starting frame 0 is
        // not among them. With three frames Loop repeats 1, 2, 2, while the other modes, PingPong
        // included, stay on frame 2.
        const char* Shown;
    } cases[] = {{Loop, "12212212"}, {Once, "12222222"}, {Default, "12222222"}, {PingPong, "12222222"}};
    for (const auto& test : cases) {
        Sprites = {};
        const Entity entity = Add(AddAnimator({Frames(3, test.Mode)}));
        EXPECT_EQ(Shown(entity, 8), test.Shown) << EnumName(test.Mode);
    }
}

TEST_F(Animation, ABackwardSpeedAPauseAndALockShowNoFrameThatIsNotThere) {
    const Entity entity = Add(AddAnimator({Frames(5)}));
    Battle.Edit<SpriteSheetAnimationData>(entity)->Speed = -3;
    EXPECT_EQ(Shown(entity, 3), "000");
    Battle.Edit<SpriteSheetAnimationData>(entity)->Speed = 1;
    // Three updates at speed -3 amount to about 0.9 s backwards, and eight steps of 0.05 s win
    // back just 0.4 s, so frame 0 is still showing.
    EXPECT_EQ(Shown(entity, 8, 0.05f).back(), '0') << "catches up first";
    TimeSystem::Pause();
    EXPECT_EQ(Shown(entity, 3), "000");
    TimeSystem::Resume();
    Battle.Add(entity, DisableAnimation{});
    EXPECT_EQ(Shown(entity, 3), "000");
}

TEST_F(Animation, SwitchesStartAfreshAndImpossibleOnesAreDropped) {
    const Entity entity = Add(AddAnimator({Frames(5), Frames(3, Once)}));
    EXPECT_EQ(Shown(entity, 2), "12");
    Request(entity, 1);
    EXPECT_EQ(Shown(entity, 4), "1222");
    Request(entity, 1);
    EXPECT_EQ(Shown(entity, 2), "12") << "the same once more";
    Request(entity, 0);
    EXPECT_EQ(Shown(entity, 1), "1");
    // The animator has animations 0 and 1, so 4 and -1 lie beyond either end. Animation 0 stood at
    // frame 1 and moves on to 2, as if nobody had asked.
    Request(entity, 4);
    Request(entity, -1);
    EXPECT_EQ(Shown(entity, 1), "2") << "goes on with what runs";
    // This entity has no animator. Nothing is expected of it but that the update gets through the
    // request.
    Request(Battle.Create(Translation{}), 0);
}

// Frames are made for a picture that looks left.
TEST_F(Animation, MovedFramesAreMirroredForThoseWhoLookRight) {
    SpriteSheetAnimation lunge;
    lunge.TransformAnimationData = {{{0.2f, 0.1f, 0}}, {{0, 0, 0.5f}}, {{1, 1, 1}}};
    // No baking takes place here, so the tables are filled by hand. The key has to be the one
    // under which animation 1 of this animator is looked up.
    ReadOnlySpriteData::TranslationArray.Push(1, lunge.TransformAnimationData->Position);
    ReadOnlySpriteData::RotationArray.Push(1, lunge.TransformAnimationData->Rotation);
    ReadOnlySpriteData::ScaleArray.Push(1, lunge.TransformAnimationData->Scale);
    const SpriteSheetAnimator& animator = AddAnimator({Frames(2), lunge});
    // A scale of -1 in X turns the sprite round. The offset 0.2 then becomes -0.2 and the turn 0.5
    // becomes -0.5, while the height 0.1 stays and the animated scale must not undo the sign.
    for (const float side : {1.0f, -1.0f}) {
        const Entity entity = Add(animator);
        Battle.Set(entity, Scale{{side, 1, 1}});
        Request(entity, 1);
        EXPECT_FALSE(Battle.Has<SpriteIndex>(entity));
        // The request's own update swaps the components; the offsets are read after one more.
        Battle.Update(0);
        EXPECT_EQ(Battle.Get<SpriteTransform>(entity).PosOffset, (Float3{side * 0.2f, 0.1f, 0}));
        EXPECT_EQ(Battle.Get<Rotation>(entity).Value, Quaternion::Euler({0, 0, side * 0.5f}));
        EXPECT_EQ(Battle.Get<Scale>(entity).Value, (Float3{side, 1, 1}));
        Request(entity, 0);
        EXPECT_FALSE(Battle.Has<TransformIndex>(entity));
    }
}

} // namespace
} // namespace Dusktide
