#pragma once

#include <coroutine>
#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

namespace Engine {

class Component;
struct RoutineState; // the scheduler's record of one running routine

// What a running routine is known by outside: it can be stopped, asked and awaited.
class RoutineHandle {
public:
    bool IsRunning() const;
    void Stop() const; // one that stops itself ends at its next co_await
    std::shared_ptr<RoutineState> State;
};

// What a routine waits for.
struct Wait {
    enum class Point { Update, EndOfFrame } When = Point::Update;
    std::function<bool()> Ready;       // asked once a frame when that point is reached; none: go on there
    std::shared_ptr<RoutineState> For; // go on as soon as this routine has ended
};

Wait NextFrame();
Wait EndOfFrame();           // after drawing
Wait Seconds(float seconds); // of game time; never shorter than to the next frame
Wait RealSeconds(float seconds);
Wait Ended(const RoutineHandle& routine);

// First asked in the next frame.
template <class Condition> Wait Until(Condition&& condition) {
    static_assert(std::is_lvalue_reference_v<Condition> || std::is_trivially_destructible_v<Condition>,
                  "g++ 12 frees the captures of this lambda twice. Name it first: auto done = [=] { … }; "
                  "co_await Until(done);");
    return {Wait::Point::Update, std::forward<Condition>(condition), {}};
}

// A function that runs over many frames. `co_await` stands as a statement of its own:
//
//     Routine Blink(Ref<Image> image) {
//         co_await Seconds(0.5f);
//         if (image) image->SetEnabled(false);
//     }
//
// Parameters are taken by value. Started by Component::Start; what must outlive a scene starts on a component that
// does.
class Routine {
public:
    struct promise_type {
        RoutineState* State = nullptr;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; } // the scheduler knows it before its first step
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception();

        struct Awaiter {
            bool Over;
            bool await_ready() const noexcept { return Over; }
            void await_suspend(std::coroutine_handle<>) const noexcept {}
            void await_resume() const noexcept {}
        };
        Awaiter await_transform(Wait wait);
    };

    Routine(Routine&& other) noexcept : m_Frame(std::exchange(other.m_Frame, {})) {}
    ~Routine() {
        if (m_Frame) m_Frame.destroy();
    }

private:
    friend struct Routines;
    explicit Routine(std::coroutine_handle<promise_type> frame) : m_Frame(frame) {}
    std::coroutine_handle<promise_type> m_Frame;
};

// Steps the routines of all components.
struct Routines {
    static RoutineHandle Start(Component& host, Routine routine, std::shared_ptr<void> closure = {});
    static void StopAll(Component& host);
    static void Step(Wait::Point point); // by the frame loop
};

} // namespace Engine
