/*
 * Drives tweens by hand with exact time steps and compares values and callbacks. Tweens live in a
 * global list and belong to an owner, through which they can be killed, completed or dropped when
 * it goes. The fixture makes linear tweens on local floats, so each expected value is a plain
 * proportion, and callbacks append to a string that shows their order. Later tests cover the
 * ready-made tweens for scene objects and the easing curves.
 */
#include "engine/scene/Tween.h"

#include "engine/scene/Frames.h"
#include "engine/ui/Text.h"
#include "engine/ui/TweenUi.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

// Being Tracked is what lets a tween notice that its owner is gone.
struct Owner : Tracked {};

// Tweens outlive a test that fails half way, so each has its own owner.
struct TweenTest : testing::Test {
    Owner Me;
    std::string Heard;
    std::function<void()> Hear(std::string what) {
        return [this, what] { Heard += what; };
    }
    // Takes value by reference, so the variable must outlive the tween or the tween must be killed
    // first.
    Tween Move(float& value, float to, float seconds) {
        return TweenTo(
                   &Me, [&value] { return value; }, to, seconds, [&value](float v) { value = v; })
            .SetEase(Ease::Linear);
    }
    // The tweens hold references to locals of the test, so none may be left when the next test
    // advances the global list.
    void TearDown() override { KillTweens(&Me); }
};
// Game time and real time move by the same step.
void Pass(float seconds) { AdvanceTweens(seconds, seconds); }

TEST_F(TweenTest, WaitsMovesAndCallsBackInOrder) {
    float x = 0;
    Tween tween = Move(x, 10, 1).SetDelay(0.5f).OnStart(Hear("start ")).OnUpdate(Hear(".")).OnComplete(Hear(" end"));
    Pass(0.25f);
    EXPECT_EQ(Heard, "");
    x = 2; // it sets out from where the target is when the delay is over
    Pass(0.75f);
    // One second has passed, half of it as delay, so the tween is half way from 2 to 10.
    EXPECT_FLOAT_EQ(x, 6);
    Pass(5);
    // Nothing more may be called after the end: the two dots come from the step to 6 and the step
    // that finishes.
    Pass(5);
    EXPECT_EQ(x, 10);
    EXPECT_EQ(Heard, "start .. end");
    EXPECT_FALSE(tween.IsRunning());
}

TEST_F(TweenTest, LoopsThereAndBack) {
    float x = 0, endless = 0;
    Move(x, 10, 1).SetLoops(2, true).OnComplete(Hear("end"));
    Move(endless, 10, 1).SetLoops(-1, true);
    Pass(0.75f);
    Pass(0.5f);
    // After 1.25 seconds the way back is a quarter done, 10 - 2.5.
    EXPECT_FLOAT_EQ(x, 7.5f);
    Pass(1);
    EXPECT_EQ(x, 0);
    EXPECT_EQ(Heard, "end");
    Pass(1000);
    // In all 1002.25 seconds: each there and back takes 2, which leaves 0.25 on a way there.
    EXPECT_FLOAT_EQ(endless, 2.5f);
}

TEST_F(TweenTest, ChainsAndSequencesKeepTimeAcrossTheirParts) {
    float x = 0, y = 0, z = 0;
    // Tweens within inner braces run side by side and the next group waits for the longest, so the
    // second begins at 0.3.
    TweenSequence(&Me, {{Move(x, 1, 0.3f), Move(y, 1, 0.1f)}, {Move(x, 3, 0.2f).OnStart(Hear("second "))}})
        .OnComplete(Hear("sequence "));
    Move(z, 1, 0.1f).Then(Move(z, 2, 0.1f)).Then(Move(z, 3, 0.1f).OnComplete(Hear("chain ")));
    Pass(0.15f);
    EXPECT_FLOAT_EQ(x, 0.5f);
    // At 0.15 the first link is over and the second is half way from 1 to 2; the time left over
    // from one part goes into the next.
    EXPECT_FLOAT_EQ(z, 1.5f);
    Pass(0.25f);
    // At 0.4 the second group has run for 0.1 of its 0.2 seconds, half way from 1 to 3.
    EXPECT_FLOAT_EQ(x, 2);
    EXPECT_EQ(z, 3);
    Pass(0.2f);
    EXPECT_EQ(x, 3);
    EXPECT_EQ(Heard, "second chain sequence ");
}

TEST_F(TweenTest, ASequenceGoesOnWhenAPartIsKilledAndRunsItsRounds) {
    float x = 0, y = 0;
    Owner target;
    // Lasts ten seconds and belongs to another owner, so it holds up the first group until that
    // owner's tweens are killed.
    Tween lost = TweenValue(&target, 0, 1, 10, [](float) {});
    TweenSequence(&Me, {{lost, Move(x, 1, 0.1f)}, {Move(y, 1, 0.1f).OnComplete(Hear("round "))}})
        .SetLoops(2)
        .OnComplete(Hear("end"));
    Pass(0.1f);
    KillTweens(&target);
    for (int i = 0; i < 10; ++i) Pass(0.1f);
    EXPECT_EQ(Heard, "round ");
    KillTweens(&target); // the second round plays the killed part again
    for (int i = 0; i < 10; ++i) Pass(0.1f);
    EXPECT_EQ(Heard, "round round end");
}

TEST_F(TweenTest, KillingAndCompleting) {
    float killed = 0, completed = 0;
    Move(killed, 1, 1).OnComplete(Hear("never"));
    Pass(0.5f);
    KillTweens(&Me);
    Move(completed, 1, 1).OnComplete(Hear("first ")).Then(Move(completed, 5, 1).OnComplete(Hear("second")));
    // Completing runs through the chain as well: the tween behind Then starts and finishes within
    // this call.
    KillTweens(&Me, true);
    Pass(1);
    EXPECT_EQ(killed, 0.5f);
    EXPECT_EQ(completed, 5);
    EXPECT_EQ(Heard, "first second");
}

TEST_F(TweenTest, DropsWhatBelongsToAGoneOwner) {
    auto owner = std::make_unique<Owner>();
    Owner* address = owner.get();
    TweenValue(address, 0, 1, 0.1f, [&](float) { Heard += "value"; }).OnComplete(Hear("end"));
    // With no duration this one fires in the first step and deletes the owner while the list is
    // being advanced, with one of its tweens before it and one after.
    TweenValue(&Me, 0, 1, 0, [&](float) { owner.reset(); });
    TweenValue(address, 0, 1, 0.1f, [&](float) { Heard += "late"; });
    Pass(0.01f);
    // The first tween may rightly have moved before its owner went, so just what comes afterwards
    // counts.
    Heard.clear();
    Pass(1);
    EXPECT_EQ(Heard, "");
}

TEST_F(TweenTest, PlaysAgainAndPauses) {
    float x = 0;
    const Tween tween = Move(x, 1, 1);
    tween.Pause();
    Pass(1);
    EXPECT_EQ(x, 0);
    tween.Play();
    Pass(1);
    EXPECT_EQ(x, 1);
    tween.Play();
    Pass(0.25f);
    // Playing a finished tween starts over from its old starting value 0; from the present value
    // of 1 it would stay at 1.
    EXPECT_FLOAT_EQ(x, 0.25f);
}

TEST_F(TweenTest, EachClockMovesItsOwn) {
    float game = 0, real = 0, manual = 0;
    Move(game, 1, 1);
    Move(real, 1, 1).SetClock(TweenClock::Real);
    Move(manual, 1, 1).SetClock(TweenClock::Manual);
    AdvanceTweens(0, 0.5f); // the game is paused
    AdvanceManualTweens(0.03f);
    EXPECT_EQ(game, 0);
    EXPECT_FLOAT_EQ(real, 0.5f);
    EXPECT_FLOAT_EQ(manual, 0.03f);
}

TEST(ObjectTweens, MoveFieldsAndReturnFromPunchesAndShakes) {
    TestScene scene;
    Text& text = scene.Top.Add<Text>();
    TweenField(text, &Text::Size, 60, 1).SetEase(Ease::Linear);
    TweenAlpha(text, 0, 1);
    TweenText(text, "<b>Hello</b>", 1);
    PunchScale(scene.Top, {0.2f, 0.2f, 0.2f}, 1, 0, 0);
    ShakeRotation(scene.Top, 1, {4.5f, 15, 0}, 4);
    JumpLocal(scene.Top, {}, 10, 5, 1).SetEase(Ease::Linear);
    // Set before the first step, so the size runs from 40 to 60 and stands at 50 half way.
    text.Size = 40;
    Pass(0.5f);
    EXPECT_FLOAT_EQ(text.Size, 50);
    // Half of the five letters, rounded down. The tags don't count, or it would be 6 of 12.
    EXPECT_EQ(text.VisibleLetters, 2);
    EXPECT_FLOAT_EQ(scene.Top.LocalScale.X, 1.2f);
    // Five jumps in one second take 0.2 each, so 0.5 is the middle of the third, at its full
    // height of 10.
    EXPECT_FLOAT_EQ(scene.Top.LocalPosition.Y, 10);
    EXPECT_NE(scene.Top.LocalRotation, Quaternion());
    KillTweens(&scene.Top, true); // its components' too
    EXPECT_EQ(text.Size, 60);
    EXPECT_EQ(text.Color.W, 0);
    EXPECT_EQ(text.VisibleLetters, -1);
    EXPECT_EQ(scene.Top.LocalScale, (Float3{1, 1, 1}));
    EXPECT_EQ(scene.Top.LocalRotation, Quaternion());
    EXPECT_EQ(scene.Top.LocalPosition, Float3());
}

// Whoever buys twice in a hurry.
TEST(ObjectTweens, PunchesThatOverlapLeaveNothingBehind) {
    TestScene scene;
    for (int punch = 0; punch < 3; ++punch) {
        // Each punch begins half way through the last one. If it took the scale of that moment as
        // its resting place, the object would end up larger than it began.
        PunchScale(scene.Top, {0.25f, 0.25f, 0}, 0.4f, 3);
        Pass(0.2f);
        EXPECT_GT(scene.Top.LocalScale.X, 1);
    }
    Pass(1);
    EXPECT_EQ(scene.Top.LocalScale, (Float3{1, 1, 1}));
}

TEST(Eases, RunFromZeroToOneWithoutJumps) {
    for (int ease = 0; ease <= static_cast<int>(Ease::OutBounce); ++ease) {
        float last = 0;
        for (int i = 0; i <= 1000; ++i) {
            const float value = EaseValue(static_cast<Ease>(ease), static_cast<float>(i) / 1000);
            // Steps of 0.001 may change the value by 0.02 at most, so steep curves pass and jumps
            // don't. The first value is compared with 0, which checks the start too.
            EXPECT_NEAR(value, last, 0.02f) << "ease " << ease << " at " << i;
            last = value;
        }
        EXPECT_EQ(last, 1);
    }
}

} // namespace
} // namespace Engine
