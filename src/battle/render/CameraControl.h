#pragma once

#include "engine/draw/Camera.h"
#include "framework/core/MonoSingleton.h"

namespace Dusktide {

using namespace Engine;

// The battle's camera: how much it shows, and how it shakes. It stands on the object of an Engine::Camera.
class CameraControl final : public KorvaneFramework::Runtime::MonoSingleton<CameraControl> {
public:
    static inline float CameraRectWidth = 0, CameraRectHeight = 0; // half of what the main camera sees, in world units
    static void RefreshCameraRect();

    void ShakeCamera(float intensity, float shakeTime); // fades evenly until the time is over
    float Amplitude() const {
        return TotalCameraShakeTime > 0 ? CameraShakeIntensity * CameraShakeTime / TotalCameraShakeTime : 0;
    }

protected:
    void OnUpdate() override;

private:
    float CameraShakeTime = 0, TotalCameraShakeTime = 0;
    float CameraShakeIntensity = 0;
};
REFLECT_DERIVED(CameraControl, Component)

} // namespace Dusktide
