#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/MonoSingleton.h"
#include "levels/touch/VirtualCamera.h"

#include <map>

namespace Dusktide {

// The battlefield under the player's fingers: a tap summons zombies, holding still goes on summoning, a drag moves the
// camera, and two fingers or the wheel zoom.
class SpawnQuad final : public KorvaneFramework::Runtime::MonoSingleton<SpawnQuad>, public PointerHandler {
public:
    Ref<Dusktide::VirtualCamera> VirtualCamera, MovieVirtualCamera; // the second is for scenes of the story
    Ref<Object> CameraTarget;                                       // what the camera follows

    // What the player has done once needs no hint.
    static constexpr const char *HasLookedAround = "HasLookedAround", *HasHeld = "HasHeldToSummon";
    static inline bool ExemptEnergyCost = false;                              // a cheat of test builds
    static inline float Width = 0, Height = 0, HalfWidth = 0, HalfHeight = 0; // of the map, in world units

    void SetMapRect(Rect area, Float3 cameraPosition);
    void ScaleScreen(float value); // more is seen with more
    void SetVirtualCameraOrthographicSize(float size);
    Tween MoveVirtualCameraOrthographicSizeTo(float size, float time);
    Tween MoveTargetTo(Float3 point, float duration, std::function<void()> onComplete = {});
    Tween MoveTargetTo(Float3 point);
    Tween MoveTargetToWithSpeed(Float3 point, float speed);
    void SetCameraConfinerEnable(bool enable) const { VirtualCamera->IsConfined = enable; }

    // False when nobody came. Those who have come there in this frame already stand in the middle.
    bool SpawnZombie(Float2 screen, int already = 0);

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnUpdate() override;

private:
    void Pan(Float2 delta);
    void Pinch(const EventSystem::Touch& a, const EventSystem::Touch& b);
    void Hold(const EventSystem::Touch& finger);
    void Tap(Float2 at);
    float Distance(Float3 point) const;

    struct Press {
        Float2 DownPos;
        float DownTime = 0; // seconds that the finger has been still
    };
    std::map<int, Press> Resting; // the fingers on the field, until they move
    bool IsHold = false;
    std::pair<int, int> PinchingFingers;
    float LastFrameDistanceBetweenTwoFinger = 0;
};
REFLECT_DERIVED(SpawnQuad, Component, VirtualCamera, MovieVirtualCamera, CameraTarget)

} // namespace Dusktide
