/*
 * Follows sprites from their place in the world to the list of instances to be drawn, by way of
 * the transform, matrix and render systems in that order. The tests look at which sprites get into
 * the list, in what order and with what matrix. A last one checks that shaking the camera moves
 * the view for a while and then gives it back unchanged.
 */
#include "battle/render/SpriteSheetRenderSystem.h"

#include "battle/render/CameraControl.h"
#include "battle/render/SpriteSheetMatrixSystem.h"
#include "engine/app/Screen.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/Transform.h"
#include "engine/scene/Frames.h"
#include "tables/sprites/SpriteData.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// A view 20 units wide and 10 high around 0,0.
struct SpriteRender : testing::Test {
    TestScene Scene;
    // Taken before the constructor changes the screen, so that the destructor can restore it for
    // later tests.
    Int2 Pixels = Screen::Pixels();
    World Battle{Frame{Step<TransformSystem>(), Step<SpriteSheetMatrixSystem>(), Step<SpriteSheetRenderSystem>()}};

    SpriteRender() {
        Screen::SetPixels({200, 100});
        Scene.Top.Tag = "MainCamera";
        // Half the height of the view. With 200 by 100 pixels the width is twice the height, hence
        // 20 by 10.
        Scene.Top.Add<Camera>().OrthographicSize = 5;
    }
    ~SpriteRender() override { Screen::SetPixels(Pixels); }

    Entity Add(Float3 at, Float2 size = {2, 1}) {
        return Battle.Create(Translation{at}, LocalToWorld{}, SpriteUv{{}, {size.X, size.Y}}, SpriteColor{},
                             SpriteMatrix{}, SpriteTransform{});
    }
    // Each call runs a frame of 0.1 s first, so two calls in a row show two different frames. The
    // reference leads into the system's own list.
    const std::vector<SpriteInstance>& Visible() {
        Battle.Update(0.1f);
        return Battle.FindSystem<SpriteSheetRenderSystem>()->Visible();
    }
};

TEST_F(SpriteRender, DrawsWhatReachesIntoTheView) {
    // A sprite is 2 wide and 1 high and stands on its position, centred in X. At x = 10.9 its left
    // edge is at 9.9 and in view, at 11.1 it is at 10.1 and out. At y = -5.9 its top reaches -4.9,
    // at -6.1 just -5.1, and at y = 5 it begins where the view ends.
    const struct {
        Float2 At;
        bool IsSeen;
    } cases[] = {{{0, 0}, true},      {{-10.9f, 0}, true}, {{-11.1f, 0}, false}, {{10.9f, 0}, true},
                 {{11.1f, 0}, false}, {{0, -5.9f}, true},  {{0, -6.1f}, false},  {{0, 5}, false}};
    for (const auto& test : cases) {
        const Entity sprite = Add({test.At.X, test.At.Y});
        EXPECT_EQ(!Visible().empty(), test.IsSeen) << test.At.X << "," << test.At.Y;
        Battle.Destroy(sprite);
    }
}

TEST_F(SpriteRender, WhatIsNearerCoversWhatIsFarther) {
    for (const float z : {0.1f, -5.0f, 0.4f, -0.2f}) Add({0, 0, z});
    std::vector<float> order;
    for (const SpriteInstance& sprite : Visible()) order.push_back(sprite.Z);
    // A larger Z is farther away and comes first, so that nearer sprites are painted over it.
    EXPECT_EQ(order, (std::vector<float>{0.4f, 0.1f, -0.2f, -5.0f}));
}

TEST_F(SpriteRender, AShakenPictureIsBackInItsPlaceInTheNextFrame) {
    const Entity sprite = Add({3, 2, 0.4f}, {0.5f, 1.2f});
    for (int shakes = 0; shakes < 2; ++shakes) Battle.Edit<SpriteTransform>(sprite)->PosOffset += {0.1f, 0, 0};
    Battle.Edit<SpriteTransform>(sprite)->OriginalPosOffset = {0, 1, 0};
    // Both shakes add up to 0.2, which gives x = 3.2, and the original offset lifts y from 2 to 3.
    EXPECT_EQ(Visible().at(0).Matrix, (Float4x4{{0.5f, 0, 0, 0}, {0, 1.2f, 0, 0}, {0, 0, 0, 0}, {3.2f, 3, 0.4f, 1}}));
    // PosOffset was used up by the frame before, so x is 3 again, while OriginalPosOffset still
    // counts.
    EXPECT_EQ(Visible().at(0).Matrix.C3, (Float4{3, 3, 0.4f, 1}));
}

TEST_F(SpriteRender, ACameraShakeFadesAndLeavesTheViewAsItWas) {
    CameraControl& control = Scene.Top.Add<CameraControl>();
    const Float4x4 still = Scene.Top.Get<Camera>()->ViewMatrix();
    control.ShakeCamera(2, 0.5f);
    EXPECT_FLOAT_EQ(control.Amplitude(), 2);
    RunFrames(1, 0.1f);
    // The strength falls evenly: after 0.1 s of 0.5 s a fifth of 2 is gone.
    EXPECT_FLOAT_EQ(control.Amplitude(), 1.6f);
    EXPECT_NE(Scene.Top.Get<Camera>()->ViewMatrix(), still);
    RunFrames(5, 0.1f);
    EXPECT_EQ(control.Amplitude(), 0);
    EXPECT_EQ(Scene.Top.Get<Camera>()->ViewMatrix(), still);
}

} // namespace
} // namespace Dusktide
