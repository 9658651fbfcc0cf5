/*
 * Gives Color access by index, text, the sRGB curve and the way to HSV and back. RGBToHSV picks
 * the strongest channel and leaves the arithmetic to RGBToHSVHelper. HSVToRGB goes the other way,
 * with the hue as a fraction of a circle of six sectors.
 */
#include "framework/utility/Color.h"

#include "engine/core/Format.h"

#include <stdexcept>

namespace KorvaneFramework::Runtime::Utility {

float& Color::operator[](int channel) {
    switch (channel) {
    case 0:
        return r;
    case 1:
        return g;
    case 2:
        return b;
    case 3:
        return a;
    }
    throw std::out_of_range("Invalid Vector3 index!");
}

std::string Color::ToString(std::string_view format) const {
    const auto text = [&](float channel) { return Engine::FormatValue(channel).ToString(format); };
    return Engine::Format("RGBA({0}, {1}, {2}, {3})", text(r), text(g), text(b), text(a));
}

Color Color::linear() const {
    // A straight line near black and a power above it; alpha is no light and stays as it is.
    const auto convert = [](float c) { return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f); };
    return {convert(r), convert(g), convert(b), a};
}
Color Color::gamma() const {
    const auto convert = [](float c) { return c <= 0.0031308f ? c * 12.92f : 1.055f * std::pow(c, 1 / 2.4f) - 0.055f; };
    return {convert(r), convert(g), convert(b), a};
}

void Color::RGBToHSV(Color color, float& H, float& S, float& V) {
    const auto [r, g, b, a] = color;
    // Offsets 0, 2 and 4 place red, green and blue on the circle. On a tie red goes before green
    // and green before blue, so greys land in the red case.
    if (b > g && b > r) return RGBToHSVHelper(4, b, r, g, H, S, V);
    if (g > r) return RGBToHSVHelper(2, g, b, r, H, S, V);
    RGBToHSVHelper(0, r, g, b, H, S, V);
}

// {0.5, 1, 0} comes with offset 2 and gives V = 1, delta = 1, hue = -0.5 and H = 1.5 / 6 = 0.25.
void Color::RGBToHSVHelper(float offset, float dominant, float one, float two, float& H, float& S, float& V) {
    V = dominant;
    H = S = 0;
    if (V == 0) return;
    const float delta = V - std::min(one, two);
    float hue = one - two;
    if (delta != 0) {
        S = delta / V;
        hue /= delta;
    }
    H = (hue + offset) / 6;
    // Red with more blue than green falls below 0: {1, 0, 0.5} gives about -0.083, which wraps to
    // 0.917.
    if (H < 0) H += 1;
}

Color Color::HSVToRGB(float H, float S, float V, bool hdr) {
    const auto clamped = [hdr](Color c) {
        return hdr ? c : Color(Engine::Clamp01(c.r), Engine::Clamp01(c.g), Engine::Clamp01(c.b));
    };
    if (S == 0) return {V, V, V};
    if (V == 0) return black;
    // H = 0.25 with S = V = 1 gives sector 1 and f = 0.5, so q = 0.5, p = 0 and the colour is
    // {0.5, 1, 0}.
    const float sector = std::floor(H * 6), f = H * 6 - sector;
    const float p = V * (1 - S), q = V * (1 - S * f), t = V * (1 - S * (1 - f));
    switch (Engine::FloorToInt(sector)) {
    case 0:
    // H = 1 lands here with f = 0 and gives the same colour as H = 0.
    case 6:
        return clamped({V, t, p});
    case 1:
        return clamped({q, V, p});
    case 2:
        return clamped({p, V, t});
    case 3:
        return clamped({p, q, V});
    case 4:
        return clamped({t, p, V});
    case 5:
    // A hue slightly below 0 wraps: -0.1 gives f = 0.4, as 0.9 does.
    case -1:
        return clamped({V, p, q});
    }
    return black;
}

} // namespace KorvaneFramework::Runtime::Utility
