/*
 * Opens dialogs on a test canvas, runs the application frame by frame, and checks when they count
 * as open and when they take a tap. Opening and closing may need some frames, so Frames is called
 * between an action and its check. StoryLock is tested without a canvas, by the lifetimes of
 * nested locks alone.
 */
#include "ui/PlacementTipDialog.h"

#include "engine/app/Application.h"
#include "engine/app/MainThread.h"
#include "engine/ui/TestCanvas.h"
#include "ui/StoryLock.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// Each frame stands for a thirtieth of a second, whatever the real time, so 9 frames are always
// 0.3 seconds.
void Frames(int count) {
    while (count-- > 0) {
        MainThread::WaitForExpected();
        Application::Frame(1.0f / 30, false);
    }
}

// Has nothing to show, so opening it can't succeed.
struct NowhereDialog final : Dialog {};

} // namespace
REFLECT_DERIVED(NowhereDialog, Dialog)
namespace {

// A story or a battle stands still until its dialog is gone.
TEST(Dialog, WhoeverWaitsForItsEndGoesOnHoweverItEnds) {
    const TestCanvas canvas;
    Object& parent = canvas.Top.AddChild("Parent");
    Ref<PlacementTipDialog> opened;
    // The handle is returned because it can still be asked for IsOpen once the dialog itself is
    // gone.
    const auto open = [&] {
        const DialogHandle dialog =
            Dialog::OpenDialog<PlacementTipDialog>(parent, {}, [&](auto& tip) { opened = &tip; });
        Frames(5);
        EXPECT_TRUE(*dialog.IsOpen);
        return dialog;
    };
    const DialogHandle disposed = open();
    ASSERT_TRUE(opened);
    // Dispose has to clear IsOpen at once: no frame runs before the check.
    opened->Dispose();
    EXPECT_FALSE(*disposed.IsOpen);

    const DialogHandle destroyed = open();
    // Here the dialog isn't closed itself but goes down with its parent, which gets two frames to
    // take effect. The parent can't be used after this, so the last dialog opens on the canvas.
    parent.Destroy();
    Frames(2);
    EXPECT_FALSE(*destroyed.IsOpen);

    const DialogHandle missing = Dialog::OpenDialog<NowhereDialog>(canvas.Top);
    Frames(5);
    // A dialog that never came up must not leave its caller waiting for ever.
    EXPECT_FALSE(*missing.IsOpen);
}

// It may come up under a finger that is tapping something else. Whoever was only too quick can tap again at once.
TEST(Dialog, IsntTouchedWhileItOpens) {
    // With 0 the finger is lifted before another frame runs; with 10 it stays down for a third of
    // a second while the dialog goes on opening.
    for (const int held : {0, 10}) {
        const TestCanvas canvas;
        Ref<Button> exit;
        Dialog::OpenDialog<PlacementTipDialog>(canvas.Top, {}, [&](PlacementTipDialog& tip) { exit = tip.ExitBtn; });
        Frames(5);
        ASSERT_TRUE(exit);
        // Switched on by hand, so that a press without effect can't be put down to a disabled
        // button.
        exit->Interactable = true;
        EventSystem::Press(0, {540, 960});
        Frames(held);
        EventSystem::Release(0, {540, 960});
        Frames(9);
        // The Ref turns empty when the button is destroyed, which is how the test sees whether the
        // dialog has closed.
        EXPECT_TRUE(exit) << held;
        canvas.Tap({540, 960});
        Frames(2);
        EXPECT_FALSE(exit) << held;
    }
}

TEST(StoryLock, TheNewestOneDecidesAndNothingStaysLocked) {
    {
        const StoryLock story;
        EXPECT_TRUE(StoryLock::Holds(StoryLock::Touch));
        {
            StoryLock guide(StoryLock::Hud);
            EXPECT_FALSE(StoryLock::Holds(StoryLock::Touch)) << "the guide asks for a tap on the field";
            // The older lock still holds Hud, but isn't asked while a newer one lives. Once guide
            // is gone, its word counts again.
            guide.Set(StoryLock::Hud, false);
            EXPECT_FALSE(StoryLock::Holds(StoryLock::Hud));
        }
        EXPECT_TRUE(StoryLock::Holds(StoryLock::Hud));
    }
    EXPECT_FALSE(StoryLock::Holds(StoryLock::Everything));
}

} // namespace
} // namespace Dusktide
