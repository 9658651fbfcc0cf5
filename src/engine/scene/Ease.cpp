/*
 * Computes how far a movement has come at a given share of its time. EaseValue picks the curve;
 * the Out and InOut forms are derived from the In curves by mirroring, so only those have formulas
 * of their own, besides OutElastic and OutBounce.
 */
#include "engine/scene/Ease.h"

#include "engine/core/Math.h"

namespace Engine {
namespace {

constexpr float Overshoot = 1.70158f; // a tenth of the way beyond the target

float In(float t, int power) {
    float value = t;
    for (int i = 1; i < power; ++i) value *= t;
    return value;
}
// Dips below 0 before it rises: at t = 0.5 it is about -0.088.
float InBack(float t) { return t * t * ((Overshoot + 1) * t - Overshoot); }

// Out runs the curve backwards and upside down; InOut joins a half-size In to a half-size Out.
// With the square, Out(0.25) is 1 - 0.75² = 0.4375, InOut(0.25) is 0.125 and InOut(0.75) is 0.875.
template <class Curve> float Out(float t, Curve in) { return 1 - in(1 - t); }
template <class Curve> float InOut(float t, Curve in) { return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; }

// Four parabolas, each a quarter as high as the one before.
float OutBounce(float t) {
    // The steepness is 2.75², so the first parabola reaches exactly 1 at t = width. The later ones
    // touch 1 at both ends and bottom out at `floor`.
    constexpr float steepness = 7.5625f, width = 1 / 2.75f;
    if (t < width) return steepness * t * t;
    const float middle = t < 2 * width ? 1.5f * width : t < 2.5f * width ? 2.25f * width : 2.625f * width;
    const float floor = t < 2 * width ? 0.75f : t < 2.5f * width ? 0.9375f : 0.984375f;
    return steepness * (t - middle) * (t - middle) + floor;
}

} // namespace

float EaseValue(Ease ease, float t) {
    // Makes both ends exact, which OutElastic by itself doesn't reach at 1. In between, the Back
    // and Elastic curves may leave the range from 0 to 1.
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    const auto power = [](int n) { return [n](float v) { return In(v, n); }; };
    const auto sine = [](float v) { return 1 - std::cos(v * Pi / 2); };
    switch (ease) {
    case Ease::Linear:
        return t;
    case Ease::InQuad:
        return In(t, 2);
    case Ease::OutQuad:
        return Out(t, power(2));
    case Ease::InOutQuad:
        return InOut(t, power(2));
    case Ease::InCubic:
        return In(t, 3);
    case Ease::OutCubic:
        return Out(t, power(3));
    case Ease::InOutCubic:
        return InOut(t, power(3));
    case Ease::InQuart:
        return In(t, 4);
    case Ease::OutQuart:
        return Out(t, power(4));
    case Ease::InOutQuart:
        return InOut(t, power(4));
    case Ease::InSine:
        return sine(t);
    case Ease::OutSine:
        return Out(t, sine);
    case Ease::InOutSine:
        return InOut(t, sine);
    case Ease::InBack:
        return InBack(t);
    case Ease::OutBack:
        return Out(t, InBack);
    case Ease::InOutBack:
        return InOut(t, InBack);
    case Ease::OutElastic:
        // Swings around 1 with a period of 0.3, and the swing halves with every 0.1 of t.
        return 1 + std::exp2(-10 * t) * std::sin((t * 10 - 0.75f) * 2 * Pi / 3);
    case Ease::OutBounce:
        return OutBounce(t);
    }
    return t;
}

} // namespace Engine
