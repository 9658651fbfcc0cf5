#include "levels/touch/VirtualCamera.h"

#include "battle/render/CameraControl.h"
#include "engine/core/Time.h"

namespace Dusktide {
namespace {

std::vector<VirtualCamera*> s_Cameras;

float Confined(float at, float min, float max, float half) {
    return max - min <= 2 * half ? (min + max) / 2 : std::clamp(at, min + half, max - half);
}

} // namespace

void VirtualCamera::OnEnable() {
    s_Cameras.push_back(this);
    m_Jumps = true;
}

void VirtualCamera::OnDisable() { std::erase(s_Cameras, this); }

void VirtualCamera::Snap() { m_Jumps = true; }

Float2 VirtualCamera::Confine(Float2 at, Float2 halfView) const {
    if (!IsConfined || Confiner == Rect()) return at;
    const Float2 min = Confiner.Min(), max = Confiner.Max();
    return {Confined(at.X, min.X, max.X, halfView.X), Confined(at.Y, min.Y, max.Y, halfView.Y)};
}

void VirtualCamera::OnLateUpdate() {
    Camera* camera = Camera::Main();
    if (!camera || s_Cameras.back() != this) return;
    constexpr float haste = 18; // a second; follows a finger closely, but without jerks
    const float step = std::exchange(m_Jumps, false) ? 1 : 1 - std::exp(-haste * Time::RealDelta());
    camera->OrthographicSize = Lerp(camera->OrthographicSize, OrthographicSize, step);

    Object& object = camera->Owner();
    const Float3 from = object.WorldPosition();
    const Float2 at =
        Confine(Lerp(from.Xy(), (Follow ? *Follow : Owner()).WorldPosition().Xy(), step), camera->HalfView());
    object.SetWorldPosition({at.X, at.Y, from.Z});
    CameraControl::RefreshCameraRect();
}

} // namespace Dusktide
