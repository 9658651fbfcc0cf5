#include "engine/draw/Camera.h"

#include "engine/app/Screen.h"

namespace Engine {
namespace {

constexpr float Depth = 1000; // the view reaches this far before and behind the camera

std::vector<Camera*> s_Running;

} // namespace

void Camera::OnEnable() {
    Component::OnEnable();
    s_Running.push_back(this);
}

void Camera::OnDisable() {
    std::erase(s_Running, this);
    Component::OnDisable();
}

Camera* Camera::Main() {
    for (Camera* camera : s_Running)
        if (camera->Owner().Tag == "MainCamera") return camera;
    return nullptr;
}

float Camera::Aspect() {
    const Int2 pixels = Screen::Pixels();
    return static_cast<float>(pixels.X) / static_cast<float>(pixels.Y);
}

Float4x4 Camera::ViewProjection() const {
    const Float2 half = HalfView();
    return Float4x4::Orthographic(-half.X, half.X, -half.Y, half.Y, -Depth, Depth) *
           InverseAffine(Owner().WorldMatrix());
}

Float3 Camera::ScreenToWorld(Float2 screen) const {
    const Float2 canvas = Screen::CanvasSize(), half = HalfView();
    const Float2 from = (screen * 2 - canvas) * half;
    const Float3 at = TransformPoint(Owner().WorldMatrix(), {from.X / canvas.X, from.Y / canvas.Y, 0});
    return {at.X, at.Y, 0};
}

Float2 Camera::WorldToScreen(Float3 world) const {
    const Float3 at = TransformPoint(ViewProjection(), world);
    return (at.Xy() + Float2{1, 1}) * 0.5f * Screen::CanvasSize();
}

} // namespace Engine
