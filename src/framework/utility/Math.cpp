#include "framework/utility/Math.h"

#include "engine/core/Format.h"

namespace KorvaneFramework::Runtime::Utility {
namespace {

// For a value divided so many times by 1000: K, M, B, T, AA … ZZ, AAA … ZZZ, A4 … Z4, A5 … Z5.
std::string NumberSuffix(int divisions) {
    if (divisions == 0) return "";
    if (divisions < 5) return std::string(1, "KMBT"[divisions - 1]);
    const int run = (divisions - 5) / 26;
    const char letter = static_cast<char>('A' + (divisions - 5) % 26);
    if (run < 2) return std::string(static_cast<std::size_t>(run) + 2, letter);
    return letter + std::to_string(run + 2);
}

std::string WholePart(double x) { return Engine::FormatValue(std::trunc(x)).ToString("F0"); }

} // namespace

std::string Math::ClassicNotation(double x) {
    int divisions = 0;
    for (; x >= 1000 && std::isfinite(x); x /= 1000) ++divisions;
    const std::string digits = x >= 100 ? WholePart(x) : Engine::FormatValue(x).ToString(x >= 10 ? "F1" : "F2");
    return digits + NumberSuffix(divisions);
}

std::string Math::GetDoubleString(double x) {
    if (std::isinf(x)) return "INF";
    if (std::isnan(x)) return "NaN";
    if (x < 0) {
        if (x > -1) return "0";
        // A debt that misses a whole number by a hair is shown as that number.
        const bool isHairAbove = x > -1000 && std::trunc(x - 0.00001) < std::trunc(x);
        return "-" + GetDoubleString(isHairAbove ? -x + 0.00001 : -x);
    }
    return x < 1000 ? WholePart(x) : ClassicNotation(x);
}

float Math::Vector2ToAngle(Engine::Float2 v) { return std::fmod(std::atan2(v.Y, v.X) * 57.29578f - 90 + 360, 360.0f); }

int Math::MinMaxControl(int value, int min, int max) { return value < min ? min : std::min(value, max); }
float Math::MinMaxControl(float value, float min, float max) { return value < min ? min : std::min(value, max); }

std::span<int> Math::BubbleSort(std::span<int> array) {
    for (auto place = array.begin(); place != array.end(); ++place)
        for (auto later = place; later != array.end(); ++later)
            if (*later < *place) std::swap(*place, *later);
    return array;
}

} // namespace KorvaneFramework::Runtime::Utility
