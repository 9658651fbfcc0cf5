#pragma once

#include "engine/core/Signal.h"
#include "engine/draw/Camera.h"

#include <functional>
#include <map>

namespace KorvaneUtility::Runtime {

struct ShakeCameraConfig {
    int numberOfShakes = 2;          // full swings
    Engine::Float3 shakeAmount;      // how far along each axis
    Engine::Float3 rotationAmount;   // and about it, in degrees
    int speed = 100;                 // radians a second of game time
    double decay = 0.2;              // the part of its strength that each swing loses
    bool multiplyByTimeScale = true; // a slow game shakes less
};
REFLECT(ShakeCameraConfig, numberOfShakes, shakeAmount, rotationAmount, speed, decay, multiplyByTimeScale)

// Shakes the view of one or more cameras without moving them. Of several shakes at once the average is seen.
class CameraShake final : public Engine::Component {
public:
    std::vector<Engine::Ref<Engine::Camera>> cameras; // none: the one on its own object, or the main camera
    ShakeCameraConfig shakeConfig;

    Engine::Signal<> cameraShakeStarted;
    Engine::Signal<> allCameraShakesCompleted; // of a camera, unless they were cancelled

    // `callback` is called once for each camera when its shake ends.
    void DoShake(std::function<void()> callback = {}) { DoShake(shakeConfig, std::move(callback)); }
    void DoShake(const ShakeCameraConfig& config, std::function<void()> callback = {});
    void DoCancelShake();           // at once
    void DoCancelShake(float time); // fades out over so many seconds of game time
    bool IsShaking() const { return shaking; }
    bool IsCancelling() const { return cancelling; }

    void SaveData() { shakeConfig.decay = std::trunc(shakeConfig.decay * 100) / 100; }

protected:
    void OnEnable() override;
    void OnDisable() override { Reset(); }

private:
    struct ShakeState { // one shake's part in what the camera shows
        Engine::Float3 shakePosition;
        Engine::Quaternion shakeRotation;
    };
    Engine::Routine Shake(Engine::Ref<Engine::Camera> camera, ShakeCameraConfig config, Engine::Float3 directions,
                          std::function<void()> callback);
    Engine::Routine FadeOut(std::vector<std::pair<Engine::Ref<Engine::Camera>, ShakeState>> last, float time);
    ShakeState Average(const Engine::Camera* camera) const;
    static void Show(Engine::Camera& camera, const ShakeState& state);
    void Reset();

    std::map<const Engine::Camera*, std::vector<const ShakeState*>> states; // of the shakes that run
    bool shaking = false, cancelling = false;
};
REFLECT_DERIVED(CameraShake, Engine::Component, cameras, shakeConfig)

} // namespace KorvaneUtility::Runtime
