/*
 * Plays states read from XML on a small tree and follows both the values they set and the calls
 * they make. The fixture builds a panel with an icon and a text below the object that carries the
 * animator, and collects animation events and finished states in one string in the order they
 * come. Frames last 1/32 of a second, so 16 of them are half a second of a state. Reading the
 * string empties it.
 */
#include "engine/scene/StateAnimator.h"

#include "engine/scene/Frames.h"
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

struct Ears : Component, AnimationListener {
    std::string Heard;
    void OnAnimationEvent(std::string_view call, std::string_view with) override {
        Heard += std::string(call) + "(" + std::string(with) + ") ";
    }
};

struct StateAnimatorTest : testing::Test {
    TestScene Scene;
    Object& Icon = Scene.Top.AddChild("Panel").AddChild("Icon");
    Text& Label = Icon.Add<Text>();
    Ears& Listener = Scene.Top.Add<Ears>();
    StateAnimator& Animator = Scene.Top.Add<StateAnimator>();

    StateAnimatorTest() {
        Animator.States = std::make_shared<AnimationStates>(AnimationStates::Read(R"(<Animation>
            <State name="Open" seconds="1" next="Idle">
              <Track object="Panel/Icon" scale="0:0 0.5:2 1:1" color.w="0:0 1:1" rotation="0:0 1:90"/>
              <Track object="Panel/Icon" content="0:closed 0.5:open" richText="0:true 0.5:false"/>
              <Event at="0" call="Sound" with="Start"/>
              <Event at="0.5" call="Sound" with="Half"/>
              <Event at="1" call="Sound" with="End"/>
            </State>
            <State name="Idle" seconds="0.25" loop="true"><Event at="0.25" call="Tick"/></State>
            <State name="Away" seconds="1"><Track object="Panel" active="0:true 0.5:false"/></State>
        </Animation>)"));
        // Finished states go into the same string as the events, marked with a dash, so that their
        // order among each other can be compared.
        Animator.Finished.Add(nullptr, [this](const std::string& state) { Listener.Heard += "-" + state + " "; });
        // Lets the start hooks of the new components pass before a test plays anything.
        RunFrames();
    }
    std::string Heard() { return std::exchange(Listener.Heard, {}); }
};

TEST_F(StateAnimatorTest, MovesItsObjectsAndCallsOnTheWay) {
    Animator.Play("Open");
    // Play sets the values of the starting point at once, without waiting for a frame.
    EXPECT_EQ(Icon.LocalScale.X, 0);
    EXPECT_EQ(Label.Content, "closed");
    RunFrames(16);
    // A key with a single number goes to all three axes, hence the look at Z.
    EXPECT_FLOAT_EQ(Icon.LocalScale.Z, 2);
    // Half way from 0 to 1, while content and richText have no values in between and jump at their
    // key.
    EXPECT_FLOAT_EQ(Label.Color.W, 0.5f);
    EXPECT_EQ(Label.Color.X, 1);
    EXPECT_EQ(Label.Content, "open");
    EXPECT_FALSE(Label.RichText);
    EXPECT_EQ(Heard(), "Sound(Start) Sound(Half) ");
    RunFrames(16);
    // A turn of 90 degrees about Z gives a quaternion whose Z is sin(45°), the root of one half.
    EXPECT_NEAR(Icon.LocalRotation.Z, std::sqrt(0.5f), 1e-6f);
    EXPECT_EQ(Animator.Playing(), "Idle");
    EXPECT_EQ(Heard(), "Sound(End) -Open ");
    RunFrames(20);
    // Idle lasts 0.25 seconds or 8 frames, so 20 frames pass its end twice. A looping state goes
    // round without being reported as finished.
    EXPECT_EQ(Heard(), "Tick() Tick() ");
}

TEST_F(StateAnimatorTest, EveryPlayFinishesOnceWhateverComes) {
    Animator.Play("Away");
    RunFrames(3);
    Animator.Play("Open");
    // The state that is replaced finishes at once, but the event at 0 of the new one waits for a
    // frame. That is why "Sound(Start)" is also absent when the tree is switched off next.
    EXPECT_EQ(Heard(), "-Away ");
    Scene.Top.SetActive(false);
    EXPECT_EQ(Heard(), "-Open ");
    Scene.Top.SetActive(true);
    // A state that doesn't exist finishes too, so whoever waits for its end isn't left hanging.
    Animator.Play("Missing");
    RunFrames(2);
    EXPECT_EQ(Heard(), "-Missing ");
    Animator.Play("Away");
    RunFrames(50);
    EXPECT_FALSE(Icon.IsActiveInHierarchy());
    EXPECT_EQ(Heard(), "-Away ");
}

TEST_F(StateAnimatorTest, StandsAtAPointWhenItHasNoSpeed) {
    Animator.Speed = 0;
    Animator.Play("Open", 0.75f);
    RunFrames(10);
    // Between the keys 0.5:2 and 1:1 the point 0.75 lies half way, which gives 1.5. Events before
    // the starting point are skipped, and with no speed none follow.
    EXPECT_FLOAT_EQ(Icon.LocalScale.X, 1.5f);
    EXPECT_EQ(Heard(), "");
}

TEST(AnimationStates, SayWhatIsWrong) {
    // A key without a time, a key with an unknown word as its third part, and an element that is
    // left open.
    for (const char* wrong : {R"(<Animation><State><Track scale="1"/></State></Animation>)",
                              R"(<Animation><State><Track scale="0:1:Slowly"/></State></Animation>)", "<Animation>"})
        EXPECT_THROW(AnimationStates::Read(wrong), std::runtime_error) << wrong;
}

} // namespace
} // namespace Engine
