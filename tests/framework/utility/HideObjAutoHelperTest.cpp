/*
 * Checks that an object hides itself after its chosen wait, in real or in scaled time. Frames are
 * run by hand up to just before and just after one second.
 */
#include "framework/utility/HideObjAutoHelper.h"

#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace KorvaneUtility::Runtime {

TEST(HideObjAutoHelper, HidesOnItsOwnClock) {
    Engine::TestScene scene;
    // The selector is set before the tree joins the scene, so the wait can't begin with another
    // one.
    const auto shown = [&](WaitForSelector selector) {
        auto tree = Engine::Object::Prepare("Hint");
        tree->Add<HideObjAutoHelper>().selector = selector;
        return &scene.Top.Adopt(std::move(tree));
    };
    const Engine::Object* real = shown(WaitForSelector::Second_1_r);
    Engine::Object* game = shown(WaitForSelector::Second_1);
    // Scaled time stands still now, so the two waits come apart.
    Engine::Time::Scale = 0;
    Engine::RunFrames(31);
    EXPECT_TRUE(real->IsActive());
    Engine::RunFrames(2);
    Engine::Time::Scale = 1;
    EXPECT_FALSE(real->IsActive());
    EXPECT_TRUE(game->IsActive());

    Engine::RunFrames(33);
    EXPECT_FALSE(game->IsActive());
    game->SetActive(true);
    // Had the old wait counted on, the object would be gone by now.
    Engine::RunFrames(30);
    EXPECT_TRUE(game->IsActive());
}

TEST(HideObjAutoHelper, StaysHiddenWhenItsParentIsShownAgain) {
    Engine::TestScene scene;
    Engine::Object& hint = scene.Top.AddChild("Hint");
    hint.Add<HideObjAutoHelper>();
    scene.Top.SetActive(false);
    scene.Top.SetActive(true);
    // No frame has run, so switching the parent off and on has hidden it by itself.
    EXPECT_FALSE(hint.IsActive());
}

} // namespace KorvaneUtility::Runtime
