#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "engine/scene/Ease.h"

#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

namespace Engine {

enum class TweenClock { Game, Real, Manual }; // Manual moves only by AdvanceManualTweens

// A value on its way. All setters may be chained after the call that makes it:
//
//     TweenValue(this, 0, 1, 0.4f, [this](float v) { m_Icon->SetAlpha(v); }).SetEase(Ease::OutBack);
//
// A tween is dropped with its owner, without a word. Handles stay valid when it is over, and may be empty.
class Tween {
public:
    struct State;

    Tween& SetEase(Ease ease); // OutQuad unless set
    Tween& SetEase(std::function<float(float)> curve);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, bool thereAndBack = false); // -1: for ever
    Tween& SetClock(TweenClock clock);
    Tween& OnStart(std::function<void()> callback); // after the delay
    Tween& OnUpdate(std::function<void()> callback);
    Tween& OnComplete(std::function<void()> callback);
    // next waits until this one, and what was chained to it before, is complete. It never starts if this one is killed.
    Tween& Then(Tween next);

    bool IsRunning() const; // also while it waits or is paused
    void Pause() const;
    void Play() const;     // goes on after a pause; runs again, delay included, when it was over
    void Kill() const;     // where it is, without its callbacks
    void Complete() const; // jumps to the end and calls back

    std::shared_ptr<State> Data;
};

// What all tweens are made of: `begin` runs once, when it starts; `apply` gets the eased way from 0 to 1.
Tween TweenSteps(const Tracked* owner, float seconds, std::function<void()> begin, std::function<void(float)> apply);

// Starts in the next tween step; a duration of 0 completes there. Without an owner it runs until it is over.
Tween TweenValue(const Tracked* owner, float from, float to, float seconds, std::function<void(float)> apply);
template <class T>
requires(!std::is_integral_v<T> && !std::is_same_v<T, float>) Tween
    TweenValue(const Tracked* owner, T from, T to, float seconds, std::type_identity_t<std::function<void(T)>> apply) {
    return TweenValue(owner, 0.0f, 1.0f, seconds, [=](float t) { apply(t == 1 ? to : Lerp<T>(from, to, t)); });
}

// From what `read` gives when the tween starts; until then the target may still move.
template <class T>
requires(!std::is_integral_v<T>) Tween
    TweenTo(const Tracked* owner, std::type_identity_t<std::function<T()>> read, T to, float seconds,
            std::type_identity_t<std::function<void(T)>> write) {
    auto from = std::make_shared<T>();
    return TweenSteps(
        owner, seconds, [=] { *from = read(); }, [=](float t) { write(t == 1 ? to : Lerp<T>(*from, to, t)); });
}

// Any field of an object or component, which then owns the tween:
//
//     TweenField(rectangle, &RectTransform::AnchoredPosition, {0, 180}, 0.2f);
template <class Target, class Class, class T>
Tween TweenField(Target& target, T Class::*field, std::type_identity_t<T> to, float seconds) {
    return TweenTo<T>(
        &target, [&target, field] { return target.*field; }, to, seconds,
        [&target, field](T value) { target.*field = value; });
}

// Steps one after the other; the tweens of one step run side by side. A tween that was killed counts as over.
//
//     TweenSequence(this, {{TweenScale(stamp, {1, 1, 1}, 0.3f)}, {ShakeRotation(card, 1, {4.5f, 15, 0})}});
Tween TweenSequence(const Tracked* owner, std::vector<std::vector<Tween>> steps);

// Tweens of an object belong to it.
class Object;
Tween TweenScale(Object& object, Float3 to, float seconds);
Tween TweenLocalPosition(Object& object, Float3 to, float seconds);
Tween PunchScale(Object& object, Float3 strength, float seconds, int vibrato = 10, float elasticity = 1);
Tween ShakeRotation(Object& object, float seconds, Float3 strengthDegrees, int vibrato = 10, float randomness = 90,
                    bool fadeOut = true);
Tween JumpLocal(Object& object, Float3 to, float height, int jumps, float seconds);

void KillTweens(const Tracked* owner, bool complete = false); // an object's, those of its components too
void AdvanceTweens(float gameSeconds, float realSeconds);     // by the frame loop
void AdvanceManualTweens(float seconds);

} // namespace Engine
