/*
 * Places a hole in the mask's shader over a target or a fixed point and lets its radius spring to
 * the wanted size. Both forms of UseMask settle centre and size first, because Begin derives the
 * starting radius from them; after that OnUpdate moves the radius and ShowHole hands it to the
 * material.
 */
#include "ui/hud/Guide.h"

#include "engine/app/Screen.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"

#include <cmath>

namespace Dusktide {

void Guide::UseMask() {
    LookAtTarget();
    Begin();
}

void Guide::UseMask(Float3 centerMask, float radius) {
    Target = nullptr;
    centerMask.Z = 0;
    m_Center = Camera::Main()->WorldToScreen(centerMask);
    m_Diameter = radius;
    m_Length = 0;
    Begin();
}

void Guide::ResetMaterial() {
    Target = nullptr;
    m_Center = {};
    m_Current = m_Diameter = m_Length = 0;
    ShowHole();
}

void Guide::LookAtTarget() {
    Float3 corners[4];
    Target->WorldCorners(corners);
    const Camera& camera = *Camera::Main();
    const Float2 lowerLeft = camera.WorldToScreen(corners[0]), upperRight = camera.WorldToScreen(corners[2]);
    m_Center = (lowerLeft + upperRight) / 2;
    const Float2 size = upperRight - lowerLeft;
    // A button of 300 by 100 gets a straight part of 100; the remaining 200 by 100 gives a radius
    // of about 112, half its diagonal. Up to twice as wide as high, the straight part is 0.
    m_Length = std::max(size.X - 2 * size.Y, 0.0f);
    m_Diameter = Length(size - Float2{m_Length, 0}) / 2;
}

void Guide::Begin() {
    const Float2 screen = Screen::CanvasSize();
    // The distance to the farthest corner lets the hole start around the whole screen: on 1000 by
    // 600 with the centre at 200, 100 it is about 943.
    const Float2 farthest{std::max(m_Center.X, screen.X - m_Center.X), std::max(m_Center.Y, screen.Y - m_Center.Y)};
    m_Current = IsPlayAnim ? Length(farthest) : m_Diameter;
    m_YVelocity = 0;
    ShowHole();
}

void Guide::ShowHole() {
    auto& values = Get<Image>()->OwnMaterial().Values;
    values["_Center"] = {m_Center.X, m_Center.Y, m_Length / 2, 0};
    values["_Silder"] = {m_Current, 0, 0, 0};
}

// A critically damped spring: it arrives soft and never swings back.
void Guide::OnUpdate() {
    constexpr float stiffness = 2 / 0.1f;
    if (Target) LookAtTarget(); // it may move
    const float seconds = Time::Delta(), way = m_Current - m_Diameter;
    // Solves the spring exactly for the elapsed time instead of adding up small steps, so a long
    // frame does not make it unstable.
    const float push = (m_YVelocity + stiffness * way) * seconds, left = std::exp(-stiffness * seconds);
    m_YVelocity = (m_YVelocity - stiffness * push) * left;
    m_Current = m_Diameter + (way + push) * left;
    if (std::abs(m_Current - m_Diameter) < 0.1f) m_Current = m_Diameter;
    ShowHole();
}

} // namespace Dusktide
