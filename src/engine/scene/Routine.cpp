/*
 * Keeps a list of suspended coroutines and resumes each when what it waits for has come. Start
 * runs the first step at once; after that a co_await stores a Wait through await_transform, and
 * Step asks IsReady and resumes at the matching point of the frame. A routine that returns, throws
 * or is stopped is marked Over, but its record stays in the list until Step erases it. Handles
 * share that record, so they can still ask about a routine whose frame is destroyed.
 */
#include "engine/scene/Routine.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Engine {

struct RoutineState {
    std::coroutine_handle<Routine::promise_type> Frame;
    std::shared_ptr<void> Closure; // a lambda's captures live in it, not in the frame
    const Component* Host;
    Wait Waiting;
    int64_t WaitsSince = 0;
    bool Stepping = false;
    bool Over = false;
};

namespace {

std::vector<std::shared_ptr<RoutineState>>& All() {
    static auto& all = *new std::vector<std::shared_ptr<RoutineState>>;
    return all;
}

bool s_AnyEnded = false;

// A frame can't be destroyed while it runs: one that is stopped from inside goes when its step returns.
void End(RoutineState& routine) {
    routine.Over = true;
    s_AnyEnded = true;
    if (routine.Stepping) return;
    if (const auto frame = std::exchange(routine.Frame, {})) frame.destroy();
    routine.Closure.reset();
    routine.Waiting = {};
}

void Resume(RoutineState& routine) {
    routine.Stepping = true;
    routine.Frame.resume();
    routine.Stepping = false;
    if (routine.Over || routine.Frame.done()) End(routine);
}

bool IsReady(RoutineState& routine, Wait::Point point) {
    const Wait& wait = routine.Waiting;
    // When isn't looked at here, so this wait can end at either point, even in the same Step as
    // the routine it is for.
    if (wait.For) return wait.For->Over;
    if (wait.When != point) return false;
    // A wait that began earlier in this frame, say in OnUpdate, must not end in it; so even
    // Seconds(0) lasts until the next frame.
    if (point == Wait::Point::Update && routine.WaitsSince == Time::Frame()) return false;
    if (!wait.Ready) return true;
    bool ready = false;
    routine.Stepping = true; // the condition is part of it, and may stop it
    if (!Guard("condition of a routine", [&] { ready = wait.Ready(); })) routine.Over = true;
    routine.Stepping = false;
    if (routine.Over) End(routine);
    return ready && !routine.Over;
}

} // namespace

bool RoutineHandle::IsRunning() const { return State && !State->Over; }
void RoutineHandle::Stop() const {
    if (IsRunning()) End(*State);
}

Wait NextFrame() { return {}; }
Wait EndOfFrame() { return {Wait::Point::EndOfFrame, {}, {}}; }
Wait Seconds(float seconds) {
    return {Wait::Point::Update, [until = Time::Now() + seconds] { return Time::Now() >= until; }, {}};
}
Wait RealSeconds(float seconds) {
    return {Wait::Point::Update, [until = Time::RealNow() + seconds] { return Time::RealNow() >= until; }, {}};
}
// A handle without a State, as Start returns for an inactive host, leaves Ready and For empty,
// which makes this the same as NextFrame.
Wait Ended(const RoutineHandle& routine) { return {Wait::Point::Update, {}, routine.State}; }

void Routine::promise_type::unhandled_exception() {
    Guard("routine of " + State->Host->Owner().Path(), [] { throw; });
}

Routine::promise_type::Awaiter Routine::promise_type::await_transform(Wait wait) {
    // There is no need to suspend for a routine that has ended. One that was itself stopped does
    // suspend, so that Resume gets control back and destroys the frame.
    if (wait.For && wait.For->Over && !State->Over) return {true};
    State->Waiting = std::move(wait);
    State->WaitsSince = Time::Frame();
    return {false};
}

RoutineHandle Routines::Start(Component& host, Routine routine, std::shared_ptr<void> closure) {
    if (host.IsGone()) return {};
    if (!host.Owner().IsActiveInHierarchy()) {
        EngineLog::Warning("A routine was not started: " + host.Owner().Path() + " is not active.");
        return {};
    }
    host.m_HasRoutines = true;
    const auto state = std::make_shared<RoutineState>();
    state->Frame = std::exchange(routine.m_Frame, {});
    state->Closure = std::move(closure);
    state->Host = &host;
    state->Frame.promise().State = state.get();
    // Listed before its first step, so that a StopAll from inside that step finds it.
    All().push_back(state);
    Resume(*state);
    return {state};
}

void Routines::StopAll(Component& host) {
    if (!std::exchange(host.m_HasRoutines, false)) return;
    for (std::size_t i = 0; i < All().size(); ++i)
        if (const auto routine = All()[i]; routine->Host == &host && !routine->Over) End(*routine);
}

void Routines::Step(Wait::Point point) {
    // One that starts now has had its step, so only those that were there before are asked.
    const std::size_t count = All().size();
    const auto step = [point](RoutineState& routine) {
        if (!routine.Over && IsReady(routine, point)) Resume(routine);
    };
    for (std::size_t i = 0; i < count; ++i) step(*All()[i]);
    // One end can bring about another: when A waits for B and B for C, the end of C lets B go on,
    // and if B ends too, A follows in this round or the next.
    while (std::exchange(s_AnyEnded, false))
        for (std::size_t i = 0; i < All().size(); ++i)
            if (All()[i]->Waiting.For) step(*All()[i]);
    std::erase_if(All(), [](const auto& routine) { return routine->Over; });
}

} // namespace Engine
