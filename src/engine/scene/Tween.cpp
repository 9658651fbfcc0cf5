/*
 * Moves values over time: one list holds running and waiting tweens, and each call of
 * AdvanceTweens or AdvanceManualTweens is one numbered pass over it. Advance takes off the delay,
 * then hands plain tweens to AdvanceValue and sequences to AdvanceSequence. A finished tween
 * releases its follower with the time left over, so a chain doesn't lose part of a frame. Parts
 * know nothing of their sequence, which looks on its own turn whether they are over. Callbacks may
 * kill, complete or make tweens, hence the copies of the list and the repeated Alive checks.
 */
#include "engine/scene/Tween.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Object.h"

#include <algorithm>
#include <optional>

namespace Engine {

struct Tween::State {
    using Ptr = std::shared_ptr<State>;

    // Empty when the tween never had an owner, which differs from an owner that is gone: only the
    // latter ends it.
    std::optional<Ref<const Tracked>> Owner;
    float Duration = 0, Delay = 0;
    int Loops = 1;
    bool ThereAndBack = false;
    TweenClock Clock = TweenClock::Game;
    std::function<float(float)> Curve = [](float t) { return EaseValue(Ease::OutQuad, t); };
    std::function<void()> Begin, Start, Update, Complete;
    std::function<void(float)> Apply;
    std::vector<std::vector<Ptr>> Steps; // of a sequence
    Ptr Next;                            // of a chain

    bool Held = false; // by the chain or sequence it waits in
    // Rewind clears Started but not Begun, so the start value that Begin read is kept for later
    // runs.
    bool Paused = false, Begun = false, Started = false, Over = false, Listed = false;
    double Elapsed = 0; // the delay included
    double Surplus = 0; // how much of the last step came after the end: what follows starts that much earlier
    size_t Step = 0;
    int LoopsDone = 0;
    // The last pass in which it moved. It moves at most once in each, even when it is released in
    // the middle of one.
    int64_t Pass = 0;
    bool IsPunch = false;

    bool Alive() const { return !Over && (!Owner || *Owner); }
};

namespace {

using State = Tween::State;
using StatePtr = std::shared_ptr<State>;

std::vector<StatePtr> s_Tweens;
int64_t s_Pass = 0;

void List(const StatePtr& tween) {
    if (std::exchange(tween->Listed, true)) return;
    s_Tweens.push_back(tween);
}

void Call(const std::function<void()>& callback) {
    if (callback) Guard("tween", callback);
}

// Goes down the whole tree without callbacks. Followers die even if the tween itself was over
// already, so a handle to the head still stops a chain that has moved on.
void Kill(const StatePtr& tween) {
    tween->Over = true;
    if (tween->Next) Kill(tween->Next);
    for (const auto& step : tween->Steps)
        for (const StatePtr& part : step) Kill(part);
}

void Rewind(const StatePtr& tween, bool held);

void RewindParts(const StatePtr& tween) {
    for (const auto& step : tween->Steps)
        for (const StatePtr& part : step) Rewind(part, true);
}

// Back to the start. Parts and followers wait for their turn again.
void Rewind(const StatePtr& tween, bool held) {
    tween->Held = held;
    tween->Started = tween->Over = tween->Paused = false;
    // Pass stays as it is, so a tween that has already moved in this pass waits for the next one.
    tween->Elapsed = 0;
    tween->Step = 0;
    tween->LoopsDone = 0;
    List(tween);
    if (tween->Next) Rewind(tween->Next, true);
    RewindParts(tween);
}

const StatePtr& LastOf(const StatePtr& tween) { return tween->Next ? LastOf(tween->Next) : tween; }

// A part with followers is done only when the last of them is. A killed one counts too, as Kill
// takes its followers along.
bool ChainOver(const StatePtr& tween) { return !tween->Alive() && (!tween->Next || ChainOver(tween->Next)); }

void Advance(const StatePtr& tween, double seconds);

void Release(const StatePtr& tween, double surplus) {
    tween->Held = false;
    Advance(tween, surplus);
}

void Finish(const StatePtr& tween, double surplus) {
    tween->Over = true;
    tween->Surplus = surplus;
    Call(tween->Complete);
    if (tween->Next) Release(tween->Next, surplus);
}

void Start(const StatePtr& tween) {
    tween->Started = true;
    if (!std::exchange(tween->Begun, true)) Call(tween->Begin);
    Call(tween->Start);
}

void Apply(const StatePtr& tween, float way) {
    if (tween->Apply) Guard("tween", [&] { tween->Apply(tween->Curve(way)); });
    if (tween->Alive()) Call(tween->Update);
}

// There and back twice ends at 0, three times at 1.
float EndOfWay(const State& tween) { return tween.ThereAndBack && tween.Loops > 0 && tween.Loops % 2 == 0 ? 0 : 1; }

void AdvanceValue(const StatePtr& tween, double time) {
    const double end = tween->Duration * static_cast<double>(std::max(tween->Loops, 1));
    const bool endless = tween->Loops < 0 && tween->Duration > 0;
    // A duration of 0 ends here whatever Loops says, so the division below never meets 0. Loops of
    // 0 count as 1.
    if (!endless && time >= end) {
        Apply(tween, EndOfWay(*tween));
        if (tween->Alive()) Finish(tween, time - end);
        return;
    }
    // With a duration of 0.5 and a time of 0.8, loops is 1.6 and way 0.6; there and back, the
    // second round runs backwards and gives 0.4.
    const double loops = time / tween->Duration;
    const double way = loops - std::floor(loops);
    const bool back = tween->ThereAndBack && std::fmod(std::floor(loops), 2) == 1;
    Apply(tween, static_cast<float>(back ? 1 - way : way));
}

void BeginStep(const StatePtr& tween, double surplus) {
    if (tween->Step >= tween->Steps.size()) return;
    const auto parts = tween->Steps[tween->Step];
    for (const StatePtr& part : parts) Release(part, surplus);
}

// Several short steps may pass in one call: with steps of 0.1 and a frame of 0.25, the first
// leaves 0.15, the second 0.05, and the third starts that far in. A step without parts is over at
// once.
void AdvanceSequence(const StatePtr& tween) {
    while (tween->Step < tween->Steps.size()) {
        const auto& parts = tween->Steps[tween->Step];
        if (!std::all_of(parts.begin(), parts.end(), ChainOver)) break;
        for (const StatePtr& part : parts) {
            const StatePtr& last = LastOf(part);
            // The part that ended last leaves the least time, and the next step can't start before
            // it is over. Parts of 0.3 and 0.35 at time 0.4 leave 0.1 and 0.05, so 0.05 counts.
            // Parts that didn't move in this pass hold an old surplus and are passed over.
            if (last->Pass == s_Pass) tween->Surplus = std::min(tween->Surplus, last->Surplus);
        }
        ++tween->Step;
        BeginStep(tween, tween->Surplus);
        if (!tween->Alive()) return;
    }
    Call(tween->Update);
    if (!tween->Alive() || tween->Step < tween->Steps.size()) return;
    if (++tween->LoopsDone == std::max(tween->Loops, 1)) return Finish(tween, tween->Surplus);
    tween->Step = 0;
    RewindParts(tween);
    BeginStep(tween, 0); // they move from the next frame on, so a round without length can't hang
}

void Advance(const StatePtr& tween, double seconds) {
    if (tween->Held || tween->Paused || tween->Over || tween->Pass == s_Pass) return;
    tween->Pass = s_Pass;
    if (!tween->Alive()) return Kill(tween);
    tween->Elapsed += seconds;
    // Negative during the delay. What goes beyond the delay counts already: a delay of 0.1 and a
    // first frame of 0.25 start the tween 0.15 in.
    const double time = tween->Elapsed - tween->Delay;
    if (time < 0) return;
    const bool starts = !tween->Started;
    if (starts) Start(tween);
    if (!tween->Alive()) return;
    if (tween->Steps.empty()) return AdvanceValue(tween, time);
    if (starts) BeginStep(tween, time);
    tween->Surplus = seconds;
    if (tween->Alive()) AdvanceSequence(tween);
}

// A tween that hasn't started is started first, because apply needs the value that Begin reads. In
// a sequence, the followers of each part are completed too; the tween's own follower is only
// released.
void Complete(const StatePtr& tween) {
    if (!tween->Alive()) return;
    tween->Held = false;
    if (!tween->Started) Start(tween);
    for (const auto& step : tween->Steps)
        for (const StatePtr& part : step)
            for (StatePtr link = part; link; link = link->Next) Complete(link);
    if (tween->Alive()) Apply(tween, EndOfWay(*tween));
    if (tween->Alive()) Finish(tween, 0);
}

template <class Chosen> void AdvanceAll(Chosen secondsOf) {
    ++s_Pass;
    const auto tweens = s_Tweens; // callbacks make new ones
    for (const StatePtr& tween : tweens)
        if (const float seconds = secondsOf(tween->Clock); seconds > 0) Advance(tween, seconds);
    std::erase_if(s_Tweens, [](const StatePtr& tween) {
        if (tween->Alive()) return false;
        // Its owner is gone. Followers and parts have to go with it, or they would wait for a
        // release that never comes.
        if (!tween->Over) Kill(tween);
        tween->Listed = false;
        return true;
    });
}

// Reaches parts at any depth, but not followers, which keep the clock they have.
void SetClockOfAll(const StatePtr& tween, TweenClock clock) {
    tween->Clock = clock;
    for (const auto& step : tween->Steps)
        for (const StatePtr& part : step) SetClockOfAll(part, clock);
}

// Both callbacks share one stored value, which is filled when the tween starts, not when it is
// made. The plain pointer holds because the object owns the tween, and a tween isn't advanced once
// its owner is gone.
template <class Value>
Tween TweenObject(Object& object, float seconds, Value Object::*field, std::function<Value(Value from, float t)> at) {
    auto from = std::make_shared<Value>();
    Object* target = &object;
    return TweenSteps(
        target, seconds,
        [=] {
            target->LocalMatrix(); // a layout writes the position when it is asked
            *from = target->*field;
        },
        [=](float t) { target->*field = at(*from, t); });
}

// Swings out to 1 and back, to the other side as far as the elasticity says, and dies away.
float Punch(float t, int swings, float elasticity) {
    if (t >= 1) return 0;
    const float phase = t * static_cast<float>(swings);
    const int swing = static_cast<int>(phase);
    // With 4 swings, t = 0.375 gives phase 1.5: swing 1, height 0.75 and sine -1, so -0.75 times
    // the elasticity.
    const float height = 1 - static_cast<float>(swing) / static_cast<float>(swings);
    return std::sin(phase * Pi) * height * (swing % 2 ? elasticity : 1);
}

bool Belongs(const Tracked* one, const Tracked* owner) {
    if (one == owner) return true;
    const auto* component = dynamic_cast<const Component*>(one);
    return component && &component->Owner() == owner;
}

} // namespace

Tween& Tween::SetEase(Ease ease) {
    return SetEase([ease](float t) { return EaseValue(ease, t); });
}
Tween& Tween::SetEase(std::function<float(float)> curve) {
    if (Data && curve) Data->Curve = std::move(curve);
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    if (Data) Data->Delay = seconds > 0 ? seconds : 0;
    return *this;
}
Tween& Tween::SetLoops(int count, bool thereAndBack) {
    if (!Data) return *this;
    Data->Loops = count;
    Data->ThereAndBack = thereAndBack;
    return *this;
}
Tween& Tween::SetClock(TweenClock clock) {
    if (Data) SetClockOfAll(Data, clock);
    return *this;
}
Tween& Tween::OnStart(std::function<void()> callback) {
    if (Data) Data->Start = std::move(callback);
    return *this;
}
Tween& Tween::OnUpdate(std::function<void()> callback) {
    if (Data) Data->Update = std::move(callback);
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> callback) {
    if (Data) Data->Complete = std::move(callback);
    return *this;
}
Tween& Tween::Then(Tween next) {
    if (!Data || !next.Data) return *this;
    const StatePtr last = LastOf(Data);
    // If the last one is already over, nobody will release the follower, so it isn't held.
    next.Data->Held = !last->Over;
    last->Next = next.Data;
    return *this;
}

bool Tween::IsRunning() const { return Data && Data->Alive(); }
void Tween::Pause() const {
    if (Data) Data->Paused = true;
}
void Tween::Play() const {
    if (!Data) return;
    // Also after a Kill: the whole chain is rewound, and only its head is free to move.
    if (Data->Over) Rewind(Data, false);
    Data->Paused = false;
}
void Tween::Kill() const {
    if (Data) Engine::Kill(Data);
}
void Tween::Complete() const {
    if (Data) Engine::Complete(Data);
}

Tween TweenSteps(const Tracked* owner, float seconds, std::function<void()> begin, std::function<void(float)> apply) {
    Tween tween{std::make_shared<State>()};
    if (owner) tween.Data->Owner = owner;
    tween.Data->Duration = seconds > 0 ? seconds : 0;
    tween.Data->Begin = std::move(begin);
    tween.Data->Apply = std::move(apply);
    List(tween.Data);
    return tween;
}

Tween TweenValue(const Tracked* owner, float from, float to, float seconds, std::function<void(float)> apply) {
    return TweenSteps(owner, seconds, {}, [=](float t) { apply(t == 1 ? to : Lerp(from, to, t)); });
}

Tween TweenSequence(const Tracked* owner, std::vector<std::vector<Tween>> steps) {
    Tween tween = TweenSteps(owner, 0, {}, {});
    for (const auto& step : steps) {
        auto& parts = tween.Data->Steps.emplace_back();
        for (const Tween& part : step) {
            if (!part.Data) continue;
            part.Data->Held = true;
            parts.push_back(part.Data);
        }
    }
    return tween;
}

Tween TweenScale(Object& object, Float3 to, float seconds) {
    return TweenObject<Float3>(object, seconds, &Object::LocalScale,
                               [=](Float3 from, float t) { return Lerp(from, to, t); });
}

Tween TweenLocalPosition(Object& object, Float3 to, float seconds) {
    return TweenObject<Float3>(object, seconds, &Object::LocalPosition,
                               [=](Float3 from, float t) { return Lerp(from, to, t); });
}

// A second punch would take the size in the middle of the first one for the size at rest, and stay there.
Tween PunchScale(Object& object, Float3 strength, float seconds, int vibrato, float elasticity) {
    const auto tweens = s_Tweens;
    // Completing puts the size back at rest, since Punch gives 0 at the end. Owner can be read
    // unchecked: punches are made by TweenObject, which sets it.
    for (const StatePtr& tween : tweens)
        if (tween->IsPunch && tween->Alive() && tween->Owner->Get() == &object) Complete(tween);

    const int swings = std::max(1, static_cast<int>(static_cast<float>(vibrato) * seconds));
    Tween punch = TweenObject<Float3>(object, seconds, &Object::LocalScale, [=](Float3 from, float t) {
        return from + strength * Punch(t, swings, elasticity);
    });
    punch.Data->IsPunch = true;
    return punch.SetEase(Ease::Linear);
}

Tween ShakeRotation(Object& object, float seconds, Float3 strengthDegrees, int vibrato, float randomness,
                    bool fadeOut) {
    static Random random; // only looks depend on it
    const int turns = std::max(2, static_cast<int>(static_cast<float>(vibrato) * seconds));
    std::vector<Float3> stops(static_cast<size_t>(turns) + 1); // the first and the last are rest
    // With 10 turns, the stops 1 to 9 change sides and fade from 1 to 0.2. A randomness of 90
    // draws each axis from 0.5 to 1 of that.
    for (int i = 1; i < turns; ++i) {
        const float fade = fadeOut ? 1 - static_cast<float>(i - 1) / static_cast<float>(turns) : 1;
        const float side = i % 2 ? fade : -fade;
        const auto any = [&] { return side * random.Float(1 - Clamp01(randomness / 180), 1); };
        const Float3 share{any(), any(), any()};
        stops[static_cast<size_t>(i)] = strengthDegrees * (Pi / 180) * share;
    }
    return TweenObject<Quaternion>(object, seconds, &Object::LocalRotation,
                                   [=](Quaternion from, float t) {
                                       // At 1 the index would be that of the last stop, and the
                                       // one after it would lie outside stops.
                                       if (t >= 1) return from;
                                       const float at = t * static_cast<float>(turns);
                                       const auto stop = static_cast<size_t>(at);
                                       const float way = EaseValue(Ease::InOutSine, at - static_cast<float>(stop));
                                       return from * Quaternion::Euler(Lerp(stops[stop], stops[stop + 1], way));
                                   })
        .SetEase(Ease::Linear);
}

Tween JumpLocal(Object& object, Float3 to, float height, int jumps, float seconds) {
    // Each jump is a parabola, 0 at both ends and `height` in the middle: with 2 jumps, t = 0.25
    // gives way 0.5, and 4 * 0.5 * 0.5 is 1 times the height.
    return TweenObject<Float3>(object, seconds, &Object::LocalPosition, [=](Float3 from, float t) {
        const float jump = t * static_cast<float>(std::max(jumps, 1));
        const float way = jump - std::floor(jump);
        return Lerp(from, to, t) + Float3{0, 4 * height * way * (1 - way), 0};
    });
}

// Tweens without an owner are not picked, but Kill takes followers and parts along, whoever owns
// them.
void KillTweens(const Tracked* owner, bool complete) {
    const auto tweens = s_Tweens;
    for (const StatePtr& tween : tweens) {
        if (!tween->Alive() || !tween->Owner || !Belongs(tween->Owner->Get(), owner)) continue;
        complete ? Complete(tween) : Kill(tween);
    }
}

void AdvanceTweens(float gameSeconds, float realSeconds) {
    AdvanceAll([=](TweenClock clock) {
        return clock == TweenClock::Game ? gameSeconds : clock == TweenClock::Real ? realSeconds : 0;
    });
}

void AdvanceManualTweens(float seconds) {
    AdvanceAll([=](TweenClock clock) { return clock == TweenClock::Manual ? seconds : 0; });
}

} // namespace Engine
