#include "ui/hud/Guide.h"

#include "engine/app/Screen.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"

#include <cmath>

namespace Dusktide {

void Guide::UseMask() {
    Float3 corners[4];
    Target->WorldCorners(corners);
    const Camera& camera = *Camera::Main();
    const Float2 lowerLeft = camera.WorldToScreen(corners[0]), upperRight = camera.WorldToScreen(corners[2]);
    Cut((lowerLeft + upperRight) / 2, Length(upperRight - lowerLeft) / 2);
}

void Guide::UseMask(Float3 centerMask, float radius) {
    centerMask.Z = 0;
    Cut(Camera::Main()->WorldToScreen(centerMask), radius);
}

void Guide::ResetMaterial() {
    Cut({}, 0);
    m_Current = 0;
    ShowHole();
}

void Guide::Cut(Float2 center, float radius) {
    Get<Image>()->OwnMaterial().Values["_Center"] = {center.X, center.Y, 0, 0};
    const Float2 screen = Screen::CanvasSize();
    const Float2 farthest{std::max(center.X, screen.X - center.X), std::max(center.Y, screen.Y - center.Y)};
    m_Diameter = radius;
    m_Current = IsPlayAnim ? Length(farthest) : radius;
    m_YVelocity = 0;
    ShowHole();
}

void Guide::ShowHole() { Get<Image>()->OwnMaterial().Values["_Silder"] = {m_Current, 0, 0, 0}; }

// A critically damped spring: it arrives soft and never swings back.
void Guide::OnUpdate() {
    constexpr float stiffness = 2 / 0.1f;
    if (m_Current == m_Diameter) return;
    const float seconds = Time::Delta(), way = m_Current - m_Diameter;
    const float push = (m_YVelocity + stiffness * way) * seconds, left = std::exp(-stiffness * seconds);
    m_YVelocity = (m_YVelocity - stiffness * push) * left;
    m_Current = m_Diameter + (way + push) * left;
    if (std::abs(m_Current - m_Diameter) < 0.1f) m_Current = m_Diameter;
    ShowHole();
}

} // namespace Dusktide
