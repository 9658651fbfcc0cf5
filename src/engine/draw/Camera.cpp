/*
 * Converts between world and canvas points through one view matrix, which follows the camera's
 * object unless another is set.
 */
#include "engine/draw/Camera.h"

#include "engine/app/Screen.h"

namespace Engine {
namespace {

// Those that are active, in the order in which they became so.
std::vector<Camera*> s_Cameras;

} // namespace

Camera* Camera::Main() {
    for (Camera* camera : s_Cameras)
        if (camera->Owner().Tag == "MainCamera") return camera;
    return nullptr;
}

void Camera::OnEnable() { s_Cameras.push_back(this); }
void Camera::OnDisable() { std::erase(s_Cameras, this); }

float Camera::Aspect() {
    const Int2 pixels = Screen::Pixels();
    return static_cast<float>(pixels.X) / static_cast<float>(pixels.Y);
}

Float4x4 Camera::ViewMatrix() const {
    if (m_View) return *m_View;
    // The inverse brings the world into the object's space; mirroring z afterwards turns a look
    // along +z into OpenGL's look along -z.
    return Float4x4::Trs({}, {}, {1, 1, -1}) * InverseAffine(Owner().WorldMatrix());
}

Float4x4 Camera::ViewProjection() const {
    const Float2 half = HalfView();
    return Float4x4::Orthographic(-half.X, half.X, -half.Y, half.Y, -1000, 1000) * ViewMatrix();
}

Float3 Camera::ScreenToWorld(Float2 screen) const {
    // Both axes are divided by the canvas height. With OrthographicSize 11 and a canvas 1080 high,
    // y 810 becomes 810 / 1080 * 22 - 11 = 5.5 above the middle.
    const Float2 half = HalfView(), inView = screen / Screen::CanvasSize().Y * (half.Y * 2) - half;
    const Float3 world = TransformPoint(InverseAffine(ViewMatrix()), {inView.X, inView.Y, 0});
    return {world.X, world.Y, 0};
}

Float2 Camera::WorldToScreen(Float3 world) const {
    const Float2 half = HalfView(), inView = TransformPoint(ViewMatrix(), world).Xy();
    return (inView + half) * (Screen::CanvasSize().Y / (half.Y * 2));
}

} // namespace Engine
