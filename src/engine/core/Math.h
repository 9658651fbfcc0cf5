/*
 * Vectors, a rectangle, a rotation and a matrix as plain values, with the arithmetic that the
 * engine does on them. Vectors are columns, so in a product of matrices or quaternions the right
 * factor acts first. Trs joins position, rotation and scale into a matrix, TransformPoint applies
 * one to a point and InverseAffine leads back. Length, Distance and their like are templates that
 * work for each vector type with a matching Dot.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace Engine {

inline constexpr float Pi = 3.14159265358979f;

struct Int2 {
    int X = 0, Y = 0;

    friend constexpr Int2 operator+(Int2 a, Int2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr Int2 operator-(Int2 a, Int2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr bool operator==(Int2, Int2) = default;
};

struct Float2 {
    float X = 0, Y = 0;

    friend constexpr Float2 operator+(Float2 a, Float2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend constexpr Float2 operator-(Float2 a, Float2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend constexpr Float2 operator*(Float2 a, Float2 b) { return {a.X * b.X, a.Y * b.Y}; }
    friend constexpr Float2 operator*(Float2 a, float b) { return {a.X * b, a.Y * b}; }
    friend constexpr Float2 operator/(Float2 a, float b) { return {a.X / b, a.Y / b}; }
    friend constexpr Float2 operator-(Float2 a) { return {-a.X, -a.Y}; }
    friend constexpr bool operator==(Float2, Float2) = default;
    constexpr Float2& operator+=(Float2 b) { return *this = *this + b; }
    constexpr Float2& operator-=(Float2 b) { return *this = *this - b; }
};

struct Float3 {
    float X = 0, Y = 0, Z = 0;

    constexpr Float2 Xy() const { return {X, Y}; }
    friend constexpr Float3 operator+(Float3 a, Float3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
    friend constexpr Float3 operator-(Float3 a, Float3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
    friend constexpr Float3 operator*(Float3 a, Float3 b) { return {a.X * b.X, a.Y * b.Y, a.Z * b.Z}; }
    friend constexpr Float3 operator*(Float3 a, float b) { return {a.X * b, a.Y * b, a.Z * b}; }
    friend constexpr Float3 operator/(Float3 a, float b) { return {a.X / b, a.Y / b, a.Z / b}; }
    friend constexpr Float3 operator-(Float3 a) { return {-a.X, -a.Y, -a.Z}; }
    friend constexpr bool operator==(Float3, Float3) = default;
    constexpr Float3& operator+=(Float3 b) { return *this = *this + b; }
    constexpr Float3& operator-=(Float3 b) { return *this = *this - b; }
};

// Also a colour: red, green, blue and alpha from 0 to 1. Written "#RRGGBB", "#RRGGBBAA" or "x,y,z,w" in content.
struct Float4 {
    float X = 0, Y = 0, Z = 0, W = 0;

    friend constexpr Float4 operator+(Float4 a, Float4 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z, a.W + b.W}; }
    friend constexpr Float4 operator-(Float4 a, Float4 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z, a.W - b.W}; }
    friend constexpr Float4 operator*(Float4 a, Float4 b) { return {a.X * b.X, a.Y * b.Y, a.Z * b.Z, a.W * b.W}; }
    friend constexpr Float4 operator*(Float4 a, float b) { return {a.X * b, a.Y * b, a.Z * b, a.W * b}; }
    friend constexpr bool operator==(Float4, Float4) = default;
};
using Color = Float4;
inline constexpr Color White{1, 1, 1, 1};

constexpr float Dot(Float2 a, Float2 b) { return a.X * b.X + a.Y * b.Y; }
constexpr float Dot(Float3 a, Float3 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; }
constexpr float Dot(Float4 a, Float4 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W; }
// Positive when b lies counterclockwise of a, with y pointing up: (1, 0) and (0, 1) give 1.
// Parallel vectors give 0.
constexpr float Det(Float2 a, Float2 b) { return a.X * b.Y - a.Y * b.X; }
template <class V> constexpr float LengthSq(V v) { return Dot(v, v); }
template <class V> float Length(V v) { return std::sqrt(Dot(v, v)); }
template <class V> float Distance(V a, V b) { return Length(a - b); }
// Saves the square root where distances are only compared; the other side must then be squared
// too.
template <class V> constexpr float DistanceSq(V a, V b) { return LengthSq(a - b); }

// Zero for vectors too short to have a direction.
template <class V> V NormalizeSafe(V v) {
    const float lengthSq = Dot(v, v);
    // The limit applies to the square, so vectors shorter than about 1e-19 come out as zero. NaN
    // fails the comparison and gives zero as well.
    return lengthSq > std::numeric_limits<float>::min() ? v * (1 / std::sqrt(lengthSq)) : V{};
}

// t isn't held to 0 to 1: from 0 to 10, a t of 1.5 gives 15.
template <class T> constexpr T Lerp(T a, T b, float t) { return a + (b - a) * t; }
// NaN fails v > 0 and becomes 0.
constexpr float Clamp01(float v) { return v > 0 ? (v < 1 ? v : 1) : 0; }

// Rounds down to a whole number; what is no number or out of range becomes the nearest int, never undefined.
inline int FloorToInt(float v) {
    // Negated so that NaN, which fails every such comparison, ends here too and not in the cast.
    if (!(v > -2147483648.0f)) return std::numeric_limits<int>::min();
    // Compares with 2^31, which a float holds exactly; the largest int itself would be rounded up
    // to it.
    if (v >= 2147483648.0f) return std::numeric_limits<int>::max();
    return static_cast<int>(std::floor(v));
}

// Cuts the fraction off, saturating where a plain cast would be undefined; no number becomes 0.
template <class To> To Truncate(double v) {
    if (v != v) return 0;
    if (v <= static_cast<double>(std::numeric_limits<To>::min())) return std::numeric_limits<To>::min();
    // For int64_t the limit becomes 2^63 as a double, one more than the type holds, so >= is
    // needed to keep 2^63 itself from the cast.
    if (v >= static_cast<double>(std::numeric_limits<To>::max())) return std::numeric_limits<To>::max();
    return static_cast<To>(v);
}

struct Rect {
    float X = 0, Y = 0, Width = 0, Height = 0; // X, Y: the lower left corner

    constexpr Float2 Min() const { return {X, Y}; }
    constexpr Float2 Max() const { return {X + Width, Y + Height}; }
    constexpr Float2 Size() const { return {Width, Height}; }
    constexpr Float2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    // The left and lower edges belong to the rectangle, the right and upper ones don't, so a point
    // on the border between two neighbours is in one only. Without a positive width and height it
    // contains nothing.
    constexpr bool Contains(Float2 p) const { return p.X >= X && p.X < X + Width && p.Y >= Y && p.Y < Y + Height; }
    friend constexpr bool operator==(Rect, Rect) = default;
};

// The default is no turn. Turning a vector and Trs both expect unit length and don't normalize.
struct Quaternion {
    float X = 0, Y = 0, Z = 0, W = 1;

    // Radians; turned about z first, then x, then y.
    static Quaternion Euler(Float3 r) {
        const Float3 s{std::sin(r.X / 2), std::sin(r.Y / 2), std::sin(r.Z / 2)};
        const Float3 c{std::cos(r.X / 2), std::cos(r.Y / 2), std::cos(r.Z / 2)};
        return {s.X * c.Y * c.Z + s.Y * s.Z * c.X, s.Y * c.X * c.Z - s.X * s.Z * c.Y, s.Z * c.X * c.Y - s.X * s.Y * c.Z,
                c.X * c.Y * c.Z + s.X * s.Y * s.Z};
    }
    // Half the angle, since the quaternion acts on a vector from both sides: a quarter turn has Z
    // and W of about 0.707.
    static Quaternion RotateZ(float radians) { return {0, 0, std::sin(radians / 2), std::cos(radians / 2)}; }
    // Turns (0, 1) to point along `way`, whose length doesn't matter: (1, 0) gives atan2(-1, 0), a
    // quarter turn clockwise.
    static Quaternion FromUpTo(Float2 way) { return RotateZ(std::atan2(-way.X, way.Y)); }

    // Turns by b first, then by a. The order matters except for turns about the same axis.
    friend constexpr Quaternion operator*(Quaternion a, Quaternion b) {
        return {a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y, a.W * b.Y + a.Y * b.W + a.Z * b.X - a.X * b.Z,
                a.W * b.Z + a.Z * b.W + a.X * b.Y - a.Y * b.X, a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z};
    }
    friend constexpr Float3 operator*(Quaternion q, Float3 v) {
        // With q as the vector (X, Y, Z), t is 2 (q × v) and the result v + W t + q × t. For unit
        // quaternions that equals q v q⁻¹ with fewer multiplications.
        const Float3 t{2 * (q.Y * v.Z - q.Z * v.Y), 2 * (q.Z * v.X - q.X * v.Z), 2 * (q.X * v.Y - q.Y * v.X)};
        return {v.X + q.W * t.X + q.Y * t.Z - q.Z * t.Y, v.Y + q.W * t.Y + q.Z * t.X - q.X * t.Z,
                v.Z + q.W * t.Z + q.X * t.Y - q.Y * t.X};
    }
    friend constexpr bool operator==(Quaternion, Quaternion) = default;
};

// Columns, as OpenGL takes them; C3 holds the translation.
struct Float4x4 {
    Float4 C0{1, 0, 0, 0}, C1{0, 1, 0, 0}, C2{0, 0, 1, 0}, C3{0, 0, 0, 1};

    constexpr Float3 Position() const { return {C3.X, C3.Y, C3.Z}; }

    // Scales first, then turns, then moves: each column is a turned axis times its scale. With
    // scale 2, a quarter turn about z and position (5, 0, 0), the point (1, 0, 0) goes to (5, 2,
    // 0).
    static constexpr Float4x4 Trs(Float3 at, Quaternion q, Float3 s) {
        const float xx = q.X * q.X * 2, yy = q.Y * q.Y * 2, zz = q.Z * q.Z * 2;
        const float xy = q.X * q.Y * 2, xz = q.X * q.Z * 2, yz = q.Y * q.Z * 2;
        const float wx = q.W * q.X * 2, wy = q.W * q.Y * 2, wz = q.W * q.Z * 2;
        return {{(1 - yy - zz) * s.X, (xy + wz) * s.X, (xz - wy) * s.X, 0},
                {(xy - wz) * s.Y, (1 - xx - zz) * s.Y, (yz + wx) * s.Y, 0},
                {(xz + wy) * s.Z, (yz - wx) * s.Z, (1 - xx - yy) * s.Z, 0},
                {at.X, at.Y, at.Z, 1}};
    }
    // Maps the box to -1 to 1 on each axis: with left 0 and right 800, x = 800 gives 2 - 1 = 1.
    // The view looks along -z, so z = -near becomes -1 and z = -far becomes 1. Opposite sides must
    // differ, or it divides by zero.
    static constexpr Float4x4 Orthographic(float left, float right, float bottom, float top, float near, float far) {
        return {{2 / (right - left), 0, 0, 0},
                {0, 2 / (top - bottom), 0, 0},
                {0, 0, -2 / (far - near), 0},
                {-(right + left) / (right - left), -(top + bottom) / (top - bottom), -(far + near) / (far - near), 1}};
    }

    friend constexpr Float4 operator*(const Float4x4& m, Float4 v) {
        return m.C0 * v.X + m.C1 * v.Y + m.C2 * v.Z + m.C3 * v.W;
    }
    // Sends each column of b through a, so the product applies b first.
    friend constexpr Float4x4 operator*(const Float4x4& a, const Float4x4& b) {
        return {a * b.C0, a * b.C1, a * b.C2, a * b.C3};
    }
    friend constexpr bool operator==(const Float4x4&, const Float4x4&) = default;
};

constexpr Float3 TransformPoint(const Float4x4& m, Float3 p) {
    // The 1 lets the translation count; a direction would need 0. The resulting W is dropped
    // without a division, so this suits affine matrices, not perspective ones.
    const Float4 r = m * Float4{p.X, p.Y, p.Z, 1};
    return {r.X, r.Y, r.Z};
}

// For matrices made of translation, rotation and scale. A flat axis (scale 0) gives zeros, not infinities.
Float4x4 InverseAffine(const Float4x4& m);

} // namespace Engine
