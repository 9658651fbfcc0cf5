/*
 * Shakes cameras by replacing their view matrix each frame. DoShake starts a Shake routine for
 * each camera; the routine lists its own ShakeState in states, updates it each frame and shows the
 * average of those listed for its camera. These states live inside the routines, so whoever stops
 * the routines must clear states before it is read again. A timed cancel copies the averages,
 * stops the shakes and lets FadeOut lead the views back.
 */
#include "framework/utility/CameraShake.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "framework/debug/Log.h"

namespace KorvaneUtility::Runtime {

using namespace Engine;
using KorvaneFramework::Log;

namespace {

// Forwards along an axis only when chance is strongly for it: most shakes begin the same way.
Float3 DrawDirections() {
    Random& random = Random::Shared();
    Float3 inSphere;
    // Points outside the unit sphere are drawn again. {0.6, 0.2, -0.3} passes with a squared
    // length of 0.49 and becomes {1, -1, -1}.
    do inSphere = {random.Float(-1, 1), random.Float(-1, 1), random.Float(-1, 1)};
    while (LengthSq(inSphere) > 1);
    const auto direction = [](float value) { return value > 0.5f ? 1.0f : -1.0f; };
    return {direction(inSphere.X), direction(inSphere.Y), direction(inSphere.Z)};
}

Quaternion Normalized(Quaternion q) {
    const float length = std::sqrt(q.X * q.X + q.Y * q.Y + q.Z * q.Z + q.W * q.W);
    return length > 0.0001f ? Quaternion{q.X / length, q.Y / length, q.Z / length, q.W / length} : Quaternion{};
}

// The result isn't of unit length; callers pass it through Normalized.
Quaternion Sum(Quaternion a, Quaternion b, float weight) {
    if (a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W < 0)
        weight = -weight; // the same rotation, written near the other
    return {a.X + b.X * weight, a.Y + b.Y * weight, a.Z + b.Z * weight, a.W + b.W * weight};
}

} // namespace

void CameraShake::OnEnable() {
    if (!cameras.empty()) return;
    Camera* camera = Get<Camera>() ? Get<Camera>() : Camera::Main();
    if (camera)
        cameras.emplace_back(camera);
    else
        Log::Error("Camera Shake: No cameras assigned in the inspector!");
}

void CameraShake::DoShake(const ShakeCameraConfig& config, std::function<void()> callback) {
    if (!IsRunning()) return;
    // Without a positive speed the angle would never pass a full turn, and no swing would end.
    if (config.speed <= 0) return Log::Error("A camera can't shake at a speed of {0}", config.speed);
    const Float3 directions = DrawDirections();
    for (const Ref<Camera>& camera : cameras)
        if (camera) Start(Shake(camera, config, directions, callback));
}

Routine CameraShake::Shake(Ref<Camera> camera, ShakeCameraConfig config, Float3 directions,
                           std::function<void()> callback) {
    constexpr float weakest = 0.001f, degrees = Pi / 180;
    if (cancelling) co_await NextFrame();
    // Serves as the key even after the camera is gone and the Ref is null, so that the entry can
    // still be erased.
    const Camera* const key = camera.Get();
    ShakeState state;
    states[key].push_back(&state);
    if (!std::exchange(shaking, true)) cameraShakeStarted.Raise();
    if (!shaking) co_return; // a listener didn't want it

    const float scale = config.multiplyByTimeScale ? Time::Scale : 1;
    // Amounts of zero show nothing, so such a shake isn't cut short for weakness: it runs its full
    // number of swings before the callback.
    const bool isVisible = config.shakeAmount != Float3() || config.rotationAmount != Float3();
    double start = Time::Now();
    float strength = 1;
    for (int left = config.numberOfShakes; camera && left > 0 && !(isVisible && strength <= weakest);) {
        // At a speed of 100 a swing of 2 pi takes about 0.063 seconds and ends on the first frame
        // after that.
        const float angle = static_cast<float>((Time::Now() - start) * config.speed);
        const float s = std::sin(angle), c = std::cos(angle);
        const Float3 reach = directions * (strength * scale);
        // Y starts at full reach while X and Z start at 0; the rotation does the reverse.
        state.shakePosition = reach * config.shakeAmount * Float3{s, c, s};
        state.shakeRotation = Quaternion::Euler(reach * config.rotationAmount * Float3{c, s, c} * degrees);
        Show(*camera, Average(key));
        if (angle > 2 * Pi) {
            start = Time::Now();
            // A decay of 0.2 gives strengths of 1, 0.8, 0.64 and so on; a decay of 1 ends a
            // visible shake after one swing. The clamp keeps a negative decay from making it grow.
            strength *= 1 - Clamp01(static_cast<float>(config.decay));
            --left;
        }
        co_await NextFrame();
    }

    // The state dies with this routine, so its pointer must go first.
    std::erase(states[key], &state);
    if (states[key].empty()) {
        states.erase(key);
        shaking = false;
        if (camera) camera->ResetViewMatrix();
        allCameraShakesCompleted.Raise();
    }
    if (callback) callback();
}

CameraShake::ShakeState CameraShake::Average(const Camera* camera) const {
    const auto found = states.find(camera);
    if (found == states.end() || found->second.empty()) return {};
    // Starts from a quaternion of zeros, as a real rotation would weigh in the average.
    ShakeState sum{{}, {0, 0, 0, 0}};
    for (const ShakeState* state : found->second) {
        sum.shakePosition += state->shakePosition;
        sum.shakeRotation = Sum(sum.shakeRotation, state->shakeRotation, 1);
    }
    return {sum.shakePosition / static_cast<float>(found->second.size()), Normalized(sum.shakeRotation)};
}

void CameraShake::Show(Camera& camera, const ShakeState& state) {
    // The shake is applied in the camera's own space, once the world has been brought there. The
    // position is negated because a camera going right sees the world go left.
    camera.SetViewMatrix(Float4x4::Trs(-state.shakePosition, state.shakeRotation, {1, 1, -1}) *
                         InverseAffine(camera.Owner().WorldMatrix()));
}

// Leaves a running fade to finish; OnDisable goes straight to Reset and cuts it off.
void CameraShake::DoCancelShake() {
    if (shaking && !cancelling) Reset();
}

void CameraShake::DoCancelShake(float time) {
    if (!shaking || cancelling) return;
    std::vector<std::pair<Ref<Camera>, ShakeState>> last;
    // Averages are read before StopRoutines ends the routines that hold the states. FadeOut is
    // started after it, or it would be stopped as well.
    for (const Ref<Camera>& camera : cameras)
        if (camera) last.emplace_back(camera, Average(camera.Get()));
    StopRoutines();
    states.clear();
    cancelling = true;
    Start(FadeOut(std::move(last), time));
}

Routine CameraShake::FadeOut(std::vector<std::pair<Ref<Camera>, ShakeState>> last, float time) {
    // With a time of 0 or less the loop is skipped, so nothing is divided by 0 and the views are
    // simply reset.
    for (float passed = 0; passed < time; passed += Time::Delta()) {
        const float left = 1 - passed / time;
        for (const auto& [camera, state] : last)
            if (camera)
                Show(*camera,
                     {state.shakePosition * left, Normalized(Sum({0, 0, 0, 1 - left}, state.shakeRotation, left))});
        co_await NextFrame();
    }
    cancelling = false;
    shaking = !states.empty(); // another may have begun meanwhile
    for (const auto& [camera, state] : last)
        if (camera && !states.contains(camera.Get())) camera->ResetViewMatrix();
}

void CameraShake::Reset() {
    StopRoutines();
    states.clear();
    for (const Ref<Camera>& camera : cameras)
        if (camera) camera->ResetViewMatrix();
    shaking = cancelling = false;
}

} // namespace KorvaneUtility::Runtime
