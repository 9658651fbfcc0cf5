#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

#include <functional>
#include <memory>
#include <string>

namespace Engine {

enum class Ease {
    Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart,
    InSine, OutSine, InOutSine, InBack, OutBack, InOutBack, OutElastic, OutBounce
};
float EaseValue(Ease ease, float t); // t from 0 to 1

enum class TweenClock { Game, Real, Manual }; // Manual moves only by AdvanceManualTweens

// A value on its way. All setters may be chained after the call that makes it:
//
//     TweenValue(this, 0, 1, 0.4f, [this](float v) { m_Icon->SetAlpha(v); }).SetEase(Ease::OutBack);
//
// A tween is dropped with its owner, without a word.
class Tween {
public:
    struct State;

    Tween& SetEase(Ease ease);
    Tween& SetEase(std::function<float(float)> curve);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, bool thereAndBack = false); // -1: for ever
    Tween& SetClock(TweenClock clock);
    Tween& OnStart(std::function<void()> callback);
    Tween& OnUpdate(std::function<void()> callback);
    Tween& OnComplete(std::function<void()> callback);
    Tween& Then(Tween next); // next waits until this one is complete

    bool IsRunning() const;
    void Kill() const;     // where it is, without its callbacks
    void Complete() const; // jumps to the end and calls back

    std::shared_ptr<State> Data;
};

// Starts in the next frame's tween step; a duration of 0 completes there.
Tween TweenValue(const Tracked* owner, float from, float to, float seconds, std::function<void(float)> apply);
template <class T>
Tween TweenValue(const Tracked* owner, T from, T to, float seconds, std::function<void(T)> apply) {
    return TweenValue(owner, 0.0f, 1.0f, seconds, [=](float t) { apply(Lerp(from, to, t)); });
}

class Object;
Tween TweenScale(Object& object, Float3 to, float seconds);
Tween TweenLocalPosition(Object& object, Float3 to, float seconds);
Tween PunchScale(Object& object, Float3 strength, float seconds, int vibrato = 10, float elasticity = 1);
Tween ShakeRotation(Object& object, float seconds, Float3 strengthDegrees, int vibrato = 10, float randomness = 90,
                    bool fadeOut = true);
Tween JumpLocal(Object& object, Float3 to, float height, int jumps, float seconds);

void KillTweens(const Tracked* owner, bool complete = false);
void AdvanceTweens(float gameSeconds, float realSeconds); // by the frame loop
void AdvanceManualTweens(float seconds);

} // namespace Engine
