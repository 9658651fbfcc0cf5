/*
 * Defines a colour value whose operators work on all four channels, mostly by way of
 * Engine::Float4, to and from which it converts implicitly. The operators clamp nothing, so
 * results may leave the range from 0 to 1. Two kinds of equality live side by side: Equals is
 * exact, while == allows for rounding.
 */
#pragma once

#include "engine/core/Math.h"

#include <string>
#include <string_view>

namespace KorvaneFramework::Runtime::Utility {

// Red, green, blue and alpha, nominally from 0 to 1. Colours that only move from content to the screen are
// Engine::Color; this one calculates.
struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    constexpr Color(Engine::Float4 v) : r(v.X), g(v.Y), b(v.Z), a(v.W) {}
    constexpr operator Engine::Float4() const { return {r, g, b, a}; }

    float& operator[](int channel); // r, g, b, a; throws for others
    // The shared operator only reads the channel, and a copy is returned, so a const Color can't
    // be changed through it.
    float operator[](int channel) const { return const_cast<Color&>(*this)[channel]; }
    std::string ToString(std::string_view format = "F3") const;

    // Alpha is kept here, while operator* scales it too.
    constexpr Color RGBMultiplied(float m) const { return {r * m, g * m, b * m, a}; }
    constexpr Color RGBMultiplied(Color m) const { return {r * m.r, g * m.g, b * m.b, a}; }
    constexpr Color AlphaMultiplied(float m) const { return {r, g, b, a * m}; }

    // The weights add up to 1, so white gives 1 and a grey its own value.
    constexpr float grayscale() const { return static_cast<float>(0.299 * r + 0.587 * g + 0.114 * b); }
    constexpr float maxColorComponent() const { return std::max({r, g, b}); }
    Color linear() const; // from the sRGB curve to linear light
    Color gamma() const;  // and back

    constexpr bool Equals(Color other) const { // exactly; what is no number equals its like
        const auto same = [](float x, float y) { return x == y || (x != x && y != y); };
        return same(r, other.r) && same(g, other.g) && same(b, other.b) && same(a, other.a);
    }
    // The limit is a distance of about 0.00001 over all channels together: 0.5 and 0.501 in one
    // channel have a squared distance of 0.000001 and are unequal. With a NaN this is false, where
    // Equals can be true. Two colours that each equal a third needn't equal each other.
    friend constexpr bool operator==(Color a, Color b) { // nearly
        const Engine::Float4 d = Engine::Float4(a) - Engine::Float4(b);
        return d.X * d.X + d.Y * d.Y + d.Z * d.Z + d.W * d.W < 9.9999994e-11f;
    }
    friend constexpr Color operator+(Color a, Color b) { return Engine::Float4(a) + Engine::Float4(b); }
    friend constexpr Color operator-(Color a, Color b) { return Engine::Float4(a) - Engine::Float4(b); }
    friend constexpr Color operator*(Color a, Color b) { return Engine::Float4(a) * Engine::Float4(b); }
    friend constexpr Color operator*(Color a, float b) { return Engine::Float4(a) * b; }
    friend constexpr Color operator*(float a, Color b) { return b * a; }
    friend constexpr Color operator/(Color a, float b) { return {a.r / b, a.g / b, a.b / b, a.a / b}; }

    // Beyond 0 and 1 it goes on along the line: from 0.2 to 0.6 at t = 1.5 gives 0.8.
    static constexpr Color LerpUnclamped(Color a, Color b, float t) { return a + (b - a) * t; }
    static constexpr Color Lerp(Color a, Color b, float t) { return LerpUnclamped(a, b, Engine::Clamp01(t)); }

    static void RGBToHSV(Color color, float& H, float& S, float& V); // all from 0 to 1
    // The caller passes the largest channel as dominant, then the other two in the cycle red,
    // green, blue: for green that is blue, red.
    static void RGBToHSVHelper(float offset, float dominant, float one, float two, float& H, float& S, float& V);
    // Unless S is 0, a hue below -1/6 or from 7/6 upwards gives black.
    static Color HSVToRGB(float H, float S, float V, bool hdr = true);

    // Color is still incomplete here, so these can't be constexpr inside the class; their
    // definitions below are.
    static const Color red, green, blue, white, black, yellow, cyan, magenta, gray, grey, clear;
};

// gray must stay before grey, which copies its value.
inline constexpr Color Color::red{1, 0, 0}, Color::green{0, 1, 0}, Color::blue{0, 0, 1}, Color::white{1, 1, 1},
    Color::black{0, 0, 0}, Color::yellow{1, 0.92156863f, 0.015686275f}, Color::cyan{0, 1, 1}, Color::magenta{1, 0, 1},
    Color::gray{0.5f, 0.5f, 0.5f}, Color::grey = Color::gray, Color::clear{0, 0, 0, 0};

} // namespace KorvaneFramework::Runtime::Utility
