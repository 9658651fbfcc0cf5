#pragma once

#include <bit>
#include <cstdint>

namespace Engine {

// The battle's generator: 32-bit xorshift. Every draw returns a value from the current state and then steps it.
struct Random {
    uint32_t State = 0x6E624EB7u;

    Random() = default;
    // 0 would stay 0 for ever, so it is replaced.
    explicit constexpr Random(uint32_t seed) : State(seed ? seed : 0x6E624EB7u) { Next(); }

    // For whatever is drawn outside of battle loops. The program seeds it: by the clock, or as a script says.
    static Random& Shared() {
        static Random shared;
        return shared;
    }

    constexpr uint32_t Next() {
        const uint32_t drawn = State;
        State ^= State << 13;
        State ^= State >> 17;
        State ^= State << 5;
        return drawn;
    }
    constexpr bool Coin() { return Next() & 1; }
    constexpr float Float() { return std::bit_cast<float>(0x3F800000u | (Next() >> 9)) - 1; } // [0, 1)
    constexpr float Float(float min, float max) { return Float() * (max - min) + min; }
    constexpr int Int(int min, int max) { // [min, max)
        const auto span = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
        return static_cast<int>(min + static_cast<int64_t>((Next() * span) >> 32));
    }
    constexpr bool Percent(int chance) { return Int(0, 100) < chance; }
};

} // namespace Engine
