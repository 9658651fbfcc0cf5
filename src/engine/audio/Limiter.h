#pragma once

#include <array>
#include <cstddef>

namespace Engine {

// Turns a mix down where it would get louder than the ceiling. It looks one block ahead, so it is in time for every
// peak and never bends a wave; the mix comes out one block (3 ms) late.
class Limiter {
public:
    static constexpr size_t Frames = 128;
    using Block = std::array<float, Frames * 2>; // left, right, left, …

    explicit Limiter(float ceiling) : m_Ceiling(ceiling) {}
    void Process(Block& block); // in: the next block; out: the one before, limited

private:
    float m_Ceiling;
    float m_Gain = 1;
    float m_Allowed = 1; // the highest gain that the held block bears
    Block m_Held{};
};

} // namespace Engine
