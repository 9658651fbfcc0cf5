/*
 * Gathers small helpers for random picks, dates, colours and layout that keep no state of their
 * own. Random with a range alone draws a number, while the overloads with an extra int map that
 * percentage onto the range. FloatProbability draws from the generator it is given.
 */
#include "framework/utility/Extension.h"

#include "engine/core/Format.h"
#include "engine/ui/RectTransform.h"
#include "framework/utility/Random.h"

#include <stdexcept>

namespace KorvaneFramework::Runtime {

int Extension::Random(Engine::Int2 range) { return Utility::Random::GetRandomInclusive(range.X, range.Y); }
float Extension::Random(Engine::Float2 range) { return Utility::Random::GetRandom(range.X, range.Y); }
// {10, 20} with 37 gives 13.7, cut to 13; 100 gives the upper end. Ends beyond 2^24 may lose
// precision as floats.
int Extension::Random(Engine::Int2 range, int random) {
    return static_cast<int>(Random(Engine::Float2{static_cast<float>(range.X), static_cast<float>(range.Y)}, random));
}
float Extension::Random(Engine::Float2 range, int random) {
    return range.X + (range.Y - range.X) * (static_cast<float>(random) / 100);
}

// True when the day of d2 lies before that of d1, by however many days; the time of day doesn't
// count.
bool Extension::IsYesterday(Engine::DateTime d1, Engine::DateTime d2) { return d2.Date() < d1.Date(); }

Engine::DateTime Extension::DateTimeParseYYYY_MM_DD(const std::string& text) {
    const auto day = Engine::DateTime::Parse(text);
    if (!day) throw std::invalid_argument("'" + text + "' is no day like 2036-06-01");
    return *day;
}

std::string Extension::ToHex(Engine::Color color) {
    // 0.5 makes 127.5, which rounds to 128 by default and prints as 80. Alpha is left out.
    const auto byte = [](float channel) { return std::lrint(Engine::Clamp01(channel) * 255); };
    return Engine::Format("#{0:x2}{1:x2}{2:x2}", byte(color.X), byte(color.Y), byte(color.Z));
}

void Extension::IphoneXAdapt(Engine::RectTransform& element, float offset) { element.AnchoredPosition.X += offset; }

bool EcsExtension::FloatProbability(Engine::Random& random, double value) {
    // Drawn in a statement of its own, which fixes the order of the two draws.
    const uint64_t high = random.Next();
    // The upper 52 of 64 bits become a number from 0 to just under 1, so a value of 0 never
    // succeeds and 1 always does.
    return static_cast<double>((high << 32 | random.Next()) >> 12) * 0x1p-52 < value;
}

} // namespace KorvaneFramework::Runtime
