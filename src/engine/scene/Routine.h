#pragma once

#include "engine/core/Ref.h"

#include <coroutine>
#include <functional>
#include <memory>

namespace Engine {

struct RoutineState; // the scheduler's record of one running routine

// What a running routine is known by outside: it can be stopped, asked and awaited.
class RoutineHandle {
public:
    bool IsRunning() const;
    void Stop() const;
    std::shared_ptr<RoutineState> State;
};

// A function that runs over many frames. `co_await` stands as a statement of its own:
//
//     Routine Blink(Ref<Image> image) {
//         co_await Seconds(0.5f);
//         if (image) image->SetEnabled(false);
//     }
//
// Parameters are taken by value. Started by Component::Start, or by a host that outlives the scene.
class Routine {
public:
    struct promise_type;
    Routine(Routine&& other) noexcept : m_Frame(std::exchange(other.m_Frame, {})) {}
    ~Routine();

private:
    friend class RoutineHost;
    explicit Routine(std::coroutine_handle<promise_type> frame) : m_Frame(frame) {}
    std::coroutine_handle<promise_type> m_Frame;
};

// What a routine waits for. `Ready` is asked once a frame at the point of the frame that the wait names.
struct Wait {
    enum class Point { Update, EndOfFrame } When = Point::Update;
    std::function<bool()> Ready; // none: the next time that point is reached
};

Wait NextFrame();
Wait EndOfFrame();              // after drawing
Wait Seconds(float seconds);     // of game time; never shorter than to the next frame
Wait RealSeconds(float seconds);
Wait Until(std::function<bool()> condition); // first asked in the next frame
Wait Ended(RoutineHandle routine);

} // namespace Engine
