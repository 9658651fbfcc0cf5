/*
 * Moves the main camera towards what the deciding VirtualCamera asks for. Cameras enter s_Cameras
 * when enabled and leave when disabled, and only the last in it acts, after the frame's updates.
 * Aim and limits apply to the middle of the uncovered part of the screen, not to the camera's own
 * position.
 */
#include "levels/touch/VirtualCamera.h"

#include "battle/render/CameraControl.h"
#include "engine/app/Screen.h"
#include "engine/core/Time.h"

namespace Dusktide {
namespace {

std::vector<VirtualCamera*> s_Cameras;

float Confined(float at, float min, float max, float half) {
    // An area smaller than the view is centred, which also keeps the bounds of clamp in order.
    // From 0 to 30 with half 5, the result stays within 5 and 25.
    return max - min <= 2 * half ? (min + max) / 2 : std::clamp(at, min + half, max - half);
}

} // namespace

void VirtualCamera::OnEnable() {
    s_Cameras.push_back(this);
    m_Jumps = true;
}

void VirtualCamera::OnDisable() { std::erase(s_Cameras, this); }

void VirtualCamera::Snap() { m_Jumps = true; }

Rect VirtualCamera::View() const {
    const Float2 half = Camera::Main()->HalfView();
    Rect view{-half.X, -half.Y, 2 * half.X, 2 * half.Y};
    if (!Window || !Window->Owner().IsActiveInHierarchy()) return view;
    const float perUnit = view.Height / Screen::CanvasSize().Y;
    const float below = Window->OffsetMin().Y * perUnit, above = -Window->OffsetMax().Y * perUnit;
    view.Y += below;
    view.Height -= below + above;
    return view;
}

Float2 VirtualCamera::Confine(Float2 aim) const {
    if (!IsConfined || Confiner == Rect()) return aim;
    const Float2 min = Confiner.Min(), max = Confiner.Max(), half = View().Size() / 2;
    return {Confined(aim.X, min.X, max.X, half.X), Confined(aim.Y, min.Y, max.Y, half.Y)};
}

void VirtualCamera::OnLateUpdate() {
    Camera* camera = Camera::Main();
    if (!camera || s_Cameras.back() != this) return;
    constexpr float haste = 18; // a second; follows a finger closely, but without jerks
    // The exponent makes the pace independent of the frame rate: at 60 frames a second a step
    // covers about 26% of the way. A jump covers all of it, once.
    const float step = std::exchange(m_Jumps, false) ? 1 : 1 - std::exp(-haste * Time::RealDelta());
    const Float2 seen = camera->Owner().WorldPosition().Xy() + View().Center();
    camera->OrthographicSize = Lerp(camera->OrthographicSize, OrthographicSize * Screen::Tallness(), step);

    const Float2 aim = (Follow ? *Follow : Owner()).WorldPosition().Xy();
    const Float2 at = Confine(Lerp(seen, aim, step)) - View().Center();
    camera->Owner().SetWorldPosition({at.X, at.Y, camera->Owner().WorldPosition().Z});
    CameraControl::RefreshCameraRect();
}

} // namespace Dusktide
