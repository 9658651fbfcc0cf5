/*
 * Offers a pair of ints whose arithmetic has a defined result even on overflow. The operators
 * compute in 64 bits, where a sum or product of two ints fits, and Wrap() keeps the low 32:
 * INT_MAX + 1 becomes INT_MIN. Negation and scaling reuse the operators for two vectors and so
 * wrap in the same way.
 */
#pragma once

#include "engine/core/Format.h"
#include "engine/core/Math.h"

#include <cstdint>

namespace KorvaneFramework::Runtime::Utility {

// Whole coordinates. Sums and products beyond the range of an int wrap round.
struct Vector2Int {
    int x = 0, y = 0;

    constexpr Vector2Int() = default;
    constexpr Vector2Int(int x, int y) : x(x), y(y) {}
    constexpr Vector2Int(Engine::Int2 v) : x(v.X), y(v.Y) {}

    constexpr int sqrMagnitude() const { return Wrap(Square()); }
    // Takes the root before any wrapping, so (50000, 0) gives 50000 although its square doesn't
    // fit sqrMagnitude().
    float magnitude() const { return static_cast<float>(std::sqrt(static_cast<double>(Square()))); }
    std::string ToString() const { return Engine::Format("({0}, {1})", x, y); }

    friend constexpr Vector2Int operator-(Vector2Int a) { return Vector2Int() - a; }
    friend constexpr Vector2Int operator+(Vector2Int a, Vector2Int b) {
        return {Wrap(int64_t{a.x} + b.x), Wrap(int64_t{a.y} + b.y)};
    }
    friend constexpr Vector2Int operator-(Vector2Int a, Vector2Int b) {
        return {Wrap(int64_t{a.x} - b.x), Wrap(int64_t{a.y} - b.y)};
    }
    // Coordinate by coordinate; this is no dot product.
    friend constexpr Vector2Int operator*(Vector2Int a, Vector2Int b) {
        return {Wrap(int64_t{a.x} * b.x), Wrap(int64_t{a.y} * b.y)};
    }
    friend constexpr Vector2Int operator*(Vector2Int a, int b) { return a * Vector2Int(b, b); }
    friend constexpr Vector2Int operator*(int a, Vector2Int b) { return b * a; }
    friend constexpr Vector2Int operator/(Vector2Int a, int b) { // by 0: (0, 0)
        // INT_MIN / -1 would overflow an int; here it is 2147483648 and wraps back to INT_MIN.
        return b ? Vector2Int(Wrap(int64_t{a.x} / b), Wrap(int64_t{a.y} / b)) : Vector2Int();
    }
    friend constexpr bool operator==(Vector2Int, Vector2Int) = default;

private:
    constexpr uint64_t Square() const {
        // Each square is at most 2^62, but two of them can reach 2^63, which needs the unsigned
        // sum.
        return static_cast<uint64_t>(int64_t{x} * x) + static_cast<uint64_t>(int64_t{y} * y);
    }
    static constexpr int Wrap(auto value) { return static_cast<int>(static_cast<uint32_t>(value)); }
};

} // namespace KorvaneFramework::Runtime::Utility
