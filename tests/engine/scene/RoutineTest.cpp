/*
 * Exercises coroutines that a component starts and that go on frame by frame. A routine runs at
 * once up to its first wait, later frames resume it, and a handle tells whether it still runs. The
 * tests count frames per kind of wait, chain one routine to the end of another, and end routines
 * from outside and from within while watching that what they hold is released. An exception has to
 * end the one routine it came from and leave its neighbours going.
 */
#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

struct Host : Component {};

struct RoutineTest : testing::Test {
    TestScene Scene;
    Host& On = Scene.Top.AddChild("host").Add<Host>();
    std::string Steps;

    // The time scale is global, so it is put back for the tests that follow, even after a failure.
    ~RoutineTest() override { Time::Scale = 1; }
};

TEST_F(RoutineTest, WaitsEndWhenTheySay) {
    struct Case {
        const char* Name;
        std::function<Wait()> Waits;
        int Frames;
    };
    int asked = 0;
    for (const auto& [name, makeWait, frames] : std::initializer_list<Case>{
             {"next frame", [] { return NextFrame(); }, 1},
             {"no time at all", [] { return Seconds(0); }, 1},
             {"game time at half speed", [] { return Seconds(4.0f / 32); }, 8},
             {"real time", [] { return RealSeconds(4.0f / 32); }, 4},
             {"a condition", [&] { return Until([&asked] { return ++asked == 3; }); }, 3},
         }) {
        // A frame lasts 1/32 of a second. At half speed 4/32 of game time take 8 frames, while the
        // same span of real time takes 4. The condition is asked once a frame and first says yes
        // at the third time.
        Time::Scale = 0.5f;
        // The captures live in the lambda and not in the coroutine's frame, so the lambda has to
        // be kept for as long as the routine can still resume.
        const RoutineHandle routine = On.Start([wait = makeWait()]() -> Routine { co_await wait; });
        for (int i = 1; i <= frames; ++i) {
            EXPECT_TRUE(routine.IsRunning()) << name << " ended before frame " << i;
            RunFrames();
        }
        EXPECT_FALSE(routine.IsRunning()) << name;
    }
}

TEST_F(RoutineTest, StartsAtOnceAndTakesOneStepAFrame) {
    On.Start([this]() -> Routine {
        for (char step : {'a', 'b', 'c'}) {
            Steps += step;
            co_await EndOfFrame();
        }
    });
    // No frame has run yet: Start itself carries the routine to its first co_await.
    EXPECT_EQ(Steps, "a");
    RunFrames();
    EXPECT_EQ(Steps, "ab");
    RunFrames();
    EXPECT_EQ(Steps, "abc");
}

TEST_F(RoutineTest, GoesOnInTheFrameInWhichAnotherEnds) {
    On.Start([this]() -> Routine {
        const RoutineHandle inner = On.Start([this]() -> Routine {
            co_await NextFrame();
            Steps += "inner ";
        });
        co_await Ended(inner);
        Steps += "outer ";
        // Waiting for a routine that has ended costs no frame, so "again" is written within the
        // same RunFrames.
        co_await Ended(inner); // is over already
        Steps += "again";
    });
    RunFrames();
    EXPECT_EQ(Steps, "inner outer again");
}

// Everything a routine holds must go exactly once, whichever way it ends; the sanitizers watch.
TEST_F(RoutineTest, EndsWithItsHostAndByItsHandle) {
    using End = std::function<void(Host&, RoutineHandle&)>;
    const std::pair<const char*, End> ways[] = {
        {"stop", [](Host&, RoutineHandle& routine) { routine.Stop(); }},
        {"stop all", [](Host& host, RoutineHandle&) { host.StopRoutines(); }},
        {"parent deactivated", [this](Host&, RoutineHandle&) { Scene.Top.SetActive(false); }},
        {"component destroyed", [](Host& host, RoutineHandle&) { host.Destroy(); }},
    };
    for (const auto& [name, end] : ways) {
        for (const bool inside : {false, true}) {
            // One of the ways switches Top off, and routines need an active host, so each round
            // turns it on again.
            Scene.Top.SetActive(true);
            // Each round takes a new host, because one of the ways destroys it.
            Host& host = On.Owner().Add<Host>();
            const auto held = std::make_shared<int>(1);
            // Declared before it is assigned so that the lambda can refer to it. The body first
            // uses it after a wait, when Start has long returned the handle.
            RoutineHandle routine;
            // The text of 99 letters is too long for a string's inner buffer in the common
            // libraries, so it owns heap memory that a leak or a double release would reveal to
            // the sanitizers.
            routine = host.Start([held, inside, &end, &host, &routine, text = std::string(99, 'x')]() -> Routine {
                const auto local = held;
                co_await NextFrame();
                // Here the routine is ended while its own body is running, so its frame has to
                // last until the next co_await, from which it must not return.
                if (inside) end(host, routine);
                co_await NextFrame();
                ADD_FAILURE() << "went on";
            });
            if (inside)
                RunFrames();
            else
                end(host, routine);
            EXPECT_FALSE(routine.IsRunning()) << name;
            // One owner is left, the variable here, which shows that both the captured pointer and
            // the local copy in the coroutine are gone.
            EXPECT_EQ(held.use_count(), 1) << name;
            // One more frame would resume a routine that was merely marked as ended, and then
            // "went on" would fail the test.
            RunFrames();
        }
    }
}

TEST_F(RoutineTest, AnErrorEndsOnlyThatRoutine) {
    const RoutineHandle bad = On.Start([]() -> Routine {
        co_await NextFrame();
        throw std::runtime_error("bang");
    });
    const RoutineHandle worse = On.Start([]() -> Routine {
        // This throws where the condition is asked, outside the routine's own body, and must end
        // the routine just the same.
        auto condition = []() -> bool { throw std::runtime_error("bang"); };
        co_await Until(condition);
    });
    const RoutineHandle good = On.Start([]() -> Routine {
        co_await NextFrame();
        co_await NextFrame();
    });
    RunFrames();
    EXPECT_FALSE(bad.IsRunning());
    EXPECT_FALSE(worse.IsRunning());
    EXPECT_TRUE(good.IsRunning());
}

} // namespace
} // namespace Engine
