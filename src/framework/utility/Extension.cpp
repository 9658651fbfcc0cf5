#include "framework/utility/Extension.h"

#include "engine/core/Format.h"
#include "framework/utility/Random.h"

namespace KorvaneFramework::Runtime {

int Extension::Random(Engine::Int2 range) { return Utility::Random::GetRandomInclusive(range.X, range.Y); }
float Extension::Random(Engine::Float2 range) { return Utility::Random::GetRandom(range.X, range.Y); }

bool Extension::IsYesterday(Engine::DateTime d1, Engine::DateTime d2) { return d2.Date() < d1.Date(); }

std::string Extension::ToHex(Engine::Color color) {
    const auto byte = [](float channel) { return std::lrint(Engine::Clamp01(channel) * 255); };
    return Engine::Format("#{0:x2}{1:x2}{2:x2}", byte(color.X), byte(color.Y), byte(color.Z));
}

} // namespace KorvaneFramework::Runtime
