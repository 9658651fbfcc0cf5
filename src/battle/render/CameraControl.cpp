/*
 * Shakes the camera by laying a small, shrinking offset over its view matrix each frame.
 * ShakeCamera starts the countdown anew, even during a shake.
 */
#include "battle/render/CameraControl.h"

#include "engine/core/Time.h"

namespace Dusktide {

void CameraControl::RefreshCameraRect() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const Float2 half = camera->HalfView();
    CameraRectWidth = half.X;
    CameraRectHeight = half.Y;
}

void CameraControl::ShakeCamera(float intensity, float shakeTime) {
    CameraShakeIntensity = intensity;
    CameraShakeTime = TotalCameraShakeTime = shakeTime;
}

void CameraControl::OnUpdate() {
    Camera* camera = Get<Camera>();
    if (!camera || CameraShakeTime <= 0) return;
    CameraShakeTime = std::max(CameraShakeTime - Time::Delta(), 0.0f);
    // Comes first, so that offsets don't add up and the last frame leaves none behind.
    camera->ResetViewMatrix();
    if (CameraShakeTime == 0) return;

    // Two swings that never meet look like chance.
    constexpr float reach = 0.1f; // world units at an intensity of 1
    // Intensity 2 with half the time left gives 1, so 0.1 units.
    const float way = Amplitude() * reach;
    const Float3 offset{way * std::sin(CameraShakeTime * 61), way * std::cos(CameraShakeTime * 47)};
    camera->SetViewMatrix(Float4x4::Trs(offset, {}, {1, 1, 1}) * camera->ViewMatrix());
}

} // namespace Dusktide
