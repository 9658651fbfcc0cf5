/*
 * Raises a signal whose first listener removes the second, destroys the third one's owner and adds
 * a new one. None of these may be heard in that round, and a listener that throws must not silence
 * the last.
 */
#include "engine/core/Signal.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

struct Owner : Tracked {};

TEST(Signal, ListenersMayChangeTheListWhileItIsRaised) {
    Signal<> signal;
    std::string heard;
    auto owner = std::make_unique<Owner>();
    int second = 0;
    signal.Add(nullptr, [&] {
        heard += "a";
        signal.Remove(second);
        owner.reset();
        signal.Add(nullptr, [&] { heard += "new"; });
    });
    second = signal.Add(nullptr, [&] { heard += "removed"; });
    signal.Add(owner.get(), [&] { heard += "ownerless"; });
    signal.Add(nullptr, [&] { throw std::runtime_error("a listener that fails"); });
    signal.Add(nullptr, [&] { heard += "b"; });

    signal.Raise();
    EXPECT_EQ(heard, "ab");
}

} // namespace
} // namespace Engine
