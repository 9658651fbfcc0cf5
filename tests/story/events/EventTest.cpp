/*
 * Checks how a list of events is run one by one, with small events that write a letter after some
 * frames or throw. The letters in the shared string show the order.
 */
#include "tables/Event.h"

#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct Narrator : Component {};

struct Spelling : Event {
    std::string* Told;
    char Letter;
    int Frames;
    Spelling(std::string& told, char letter, int frames) : Told(&told), Letter(letter), Frames(frames) {}
    Routine Invoke() const override {
        // With 0 frames the letter is written without any wait.
        for (int i = 0; i < Frames; ++i) co_await NextFrame();
        *Told += Letter;
    }
};
struct Fail : Event {
    Routine Invoke() const override {
        co_await NextFrame();
        throw std::runtime_error("the actor is ill");
    }
};

TEST(Event, StepsFollowOneAnotherHoweverLongTheyTake) {
    TestScene scene;
    Narrator& narrator = scene.Top.Add<Narrator>();
    std::string told;
    const auto slow = std::make_shared<Spelling>(told, 'a', 3), quick = std::make_shared<Spelling>(told, 'b', 0);
    narrator.Start(Event::RunEvent({slow, quick, std::make_shared<Fail>(), slow}, [&] { told += '.'; }));
    EXPECT_EQ(told, "");
    // Three frames bring the "a", and "b" follows at once. The failing step and the second "a"
    // need about four more, well within the eight below.
    RunFrames(4);
    EXPECT_EQ(told, "ab");
    RunFrames(8);
    EXPECT_EQ(told, "aba.") << "a failing step ends alone, and an event may run twice";
}

TEST(Event, AnEmptyListIsOverAtOnce) {
    TestScene scene;
    int over = 0;
    scene.Top.Add<Narrator>().Start(Event::RunEvent({}, [&] { ++over; }));
    // No frame has run, so the callback was called within Start.
    EXPECT_EQ(over, 1);
}

} // namespace
} // namespace Dusktide
