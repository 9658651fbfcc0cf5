/*
 * Turns fingers on the ground into zombies and camera movements. Events handle taps, drags and
 * scrolling and note in Resting where each finger came down; OnUpdate looks at the touches of each
 * frame and tells a long hold from a pinch. A hold pours out zombies and sets IsHold, which keeps
 * drags from moving the view. Panning moves CameraTarget, while zooming changes the size of
 * VirtualCamera, both within the area from SetMapRect.
 */
#include "levels/touch/SpawnQuad.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/Screen.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Collider2D.h"
#include "levels/hud/ChallengeHud.h"
#include "levels/map/LevelScene.h"
#include "levels/touch/SpawnTipComponent.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/StoryLock.h"

#include <algorithm>
#include <cmath>

namespace Dusktide {
namespace {

constexpr float NearestView = 7;

// Writes the event only the first time, so callers may call it in every frame.
void Learn(const char* what) {
    AnalyzeData& history = UserData::Instance().AnalyzeData;
    if (!history.GetBool(what)) history.EventKey(what, true);
}

bool CanControl() { return !StoryLock::Holds(StoryLock::Touch); }

// On a 30 × 20 map the view may grow to 9, one less than the smaller half. The nearest view wins
// over the farthest: if half the height is 6, the limit of 5 is raised to 7.
float ClampSize(float size) {
    constexpr float farthestOnMap = 15;
    const float farthest =
        LevelScene::IsLevelMapVisible() ? farthestOnMap : std::min(SpawnQuad::HalfWidth, SpawnQuad::HalfHeight) - 1;
    // Written as a negation so that a size that is not a number ends up here too.
    if (!(size <= farthest)) size = farthest;
    return size >= NearestView ? size : NearestView;
}

} // namespace

// Makes the whole map touchable and the camera's limit. The halves have to be set before the last
// line, where a change of 0 fits the present size to the new map.
void SpawnQuad::SetMapRect(Rect area, Float3 cameraPosition) {
    const Float2 middle = (area.Min() + area.Max()) / 2;
    constexpr float behindEverything = 100;
    Owner().SetWorldPosition({middle.X, middle.Y, behindEverything});
    Width = area.Width;
    Height = area.Height;
    HalfWidth = Width / 2;
    HalfHeight = Height / 2;
    Owner().GetOrAdd<BoxCollider2D>().Size = {Width, Height};
    CameraTarget->SetWorldPosition(cameraPosition);
    VirtualCamera->Confiner = area;
    VirtualCamera->SetEnabled(true);
    VirtualCamera->Snap();
    ScaleScreen(0);
}

void SpawnQuad::ScaleScreen(float value) {
    if (CanControl()) SetVirtualCameraOrthographicSize(VirtualCamera->OrthographicSize + value);
}

// Unlike ScaleScreen, this doesn't ask whether the player may touch, so the view can be set while
// a story holds him.
void SpawnQuad::SetVirtualCameraOrthographicSize(float size) { VirtualCamera->OrthographicSize = ClampSize(size); }

// Only the end is clamped; the steps on the way are set as they are.
Tween SpawnQuad::MoveVirtualCameraOrthographicSizeTo(float size, float time) {
    return TweenValue(this, VirtualCamera->OrthographicSize, ClampSize(size), time,
                      [this](float value) { VirtualCamera->OrthographicSize = value; });
}

Tween SpawnQuad::MoveTargetTo(Float3 point, float duration, std::function<void()> onComplete) {
    const Float3 from = CameraTarget->WorldPosition();
    Tween tween = TweenValue(this, from, {point.X, point.Y, 0}, duration,
                             [this](Float3 at) { CameraTarget->SetWorldPosition(at); });
    if (onComplete) tween.OnComplete(std::move(onComplete));
    return tween;
}

// Ten units a second, but never longer than one second: 5 units take half a second, 40 units take
// one.
Tween SpawnQuad::MoveTargetTo(Float3 point) {
    return MoveTargetTo(point, std::clamp(Distance(point) / 10, 0.0f, 1.0f));
}
// The speed divides the distance and must be above 0.
Tween SpawnQuad::MoveTargetToWithSpeed(Float3 point, float speed) {
    return MoveTargetTo(point, Distance(point) / speed);
}
// Depth is left out, as it would lengthen the time of a movement across the map.
float SpawnQuad::Distance(Float3 point) const {
    return Engine::Distance(CameraTarget->WorldPosition().Xy(), point.Xy());
}

bool SpawnQuad::Handles(PointerEventKind kind) const {
    using enum PointerEventKind;
    return kind == Down || kind == Up || kind == Click || kind == Drag || kind == Scroll;
}

void SpawnQuad::OnPointer(PointerEventKind kind, PointerEvent& event) {
    switch (kind) {
    case PointerEventKind::Down:
        Resting[event.Pointer] = {event.Position};
        // With the pair forgotten, the next Pinch only measures the distance and doesn't zoom.
        PinchingFingers = {0, 0};
        return;
    case PointerEventKind::Up: {
        Resting.erase(event.Pointer);
        // Of a quick pinch, most may lie behind the last frame.
        const std::vector<EventSystem::Touch> touches = EventSystem::Touches();
        if (touches.size() >= 2) Pinch(touches[0], touches[1]);
        return;
    }
    case PointerEventKind::Click:
        if (!event.Dragging && CanControl() && LevelAttempt::Current().IsInLevel) Tap(event.Position);
        return;
    // Each finger sends its own drag, so each counts for its share: two fingers that both move by
    // 10 add 5 each, and the ground moves by 10.
    case PointerEventKind::Drag:
        // Two fingers move the ground together, by the way of their middle.
        if (!IsHold && CanControl())
            Pan(event.Delta / static_cast<float>(std::max<size_t>(EventSystem::Touches().size(), 1)));
        return;
    case PointerEventKind::Scroll:
        return ScaleScreen(-event.Scroll);
    default:
        return;
    }
}

// Whoever has energy for a crowd and calls one after the other hasn't found out yet, nor whoever lost them one by one.
void SpawnQuad::Tap(Float2 at) {
    UserData& player = UserData::Instance();
    const Currency& energy = player.GetCurrency(CurrencyType::Energy);
    const LevelAttempt& attempt = LevelAttempt::Current();
    constexpr int several = 8, alone = 2;
    // This and the next are taken before SpawnZombie, so they tell how things stood when the
    // player tapped.
    const bool isFull = energy.Value >= energy.MaxLimitValue;
    const bool fellAlone = attempt.LevelAnalyzeData.SummonCount >= several && attempt.ZombieCount <= alone;
    if (SpawnZombie(at) && (isFull || fellAlone) && !player.AnalyzeData.GetBool(HasHeld))
        Game::SpawnTip->Hint(at, Words("[SpawnQuad.KeepFingerDown]"));
}

void SpawnQuad::OnUpdate() {
    // Lasts for one frame: Hold sets it again as long as the finger pours, and after that drags
    // move the view again.
    IsHold = false;
    const std::vector<EventSystem::Touch> touches = EventSystem::Touches();
    if (touches.size() < 2) {
        // While the battle waits, a finger may rest: before it drags, or under the menu that the other thumb has
        // opened. Only a race that waits for nothing but its start lets the player place his dead.
        const bool isPlacing = ChallengeHud::IsWaitingForStart() && TimeSystem::Holds() == 1;
        const bool maySummon = LevelAttempt::Current().IsLevelStart && (TimeSystem::GameTimeScale() > 0 || isPlacing);
        if (!touches.empty() && maySummon) Hold(touches[0]);
        return;
    }
    // A new finger may bring a pair that was known before, whose last distance is out of date.
    if (touches[0].JustBegan || touches[1].JustBegan) PinchingFingers = {0, 0};
    Pinch(touches[0], touches[1]);
}

// When one of three fingers is lifted, the other two begin anew.
void SpawnQuad::Pinch(const EventSystem::Touch& a, const EventSystem::Touch& b) {
    // Zooms only if the same two fingers were measured last time. Fingers that move 50 further
    // apart make the size smaller by 1, which brings the view closer.
    const float distance = Engine::Distance(a.Position, b.Position);
    const std::pair fingers(a.Pointer, b.Pointer);
    if (fingers == std::exchange(PinchingFingers, fingers))
        ScaleScreen((distance - LastFrameDistanceBetweenTwoFinger) * -0.02f);
    LastFrameDistanceBetweenTwoFinger = distance;
}

// The other thumb may have tapped meanwhile, or have summoned before.
void SpawnQuad::Hold(const EventSystem::Touch& finger) {
    const auto found = Resting.find(finger.Pointer);
    // A finger that has moved away or zoomed is no longer listed and can't summon until it comes
    // down anew.
    if (found == Resting.end()) return;
    // References into Resting: the time grows in the map itself, and neither may be used after the
    // entry is erased.
    auto& [downPos, downTime] = found->second;
    const Float2 at = finger.Position;
    constexpr float patience = 1; // seconds
    if (finger.HasZoomed) {
        Resting.erase(found);
    } else if (downTime > patience) {
        IsHold = true;
        // A frame of 0.1 seconds makes three calls; short frames still make one. The loop ends at
        // the first zombie that can't be summoned, and only a success counts as learned.
        const long calls = std::max(std::lround(30 * Time::Delta()), 1L); // a slow phone pours out as many
        for (int call = 0; call < calls && CanControl() && SpawnZombie(at, call); ++call) Learn(HasHeld);
    } else if (Engine::Distance(at, downPos) < EventSystem::DragThreshold) { // no finger keeps quite still
        // Measured from where the finger came down, not from the last frame, so a slow drift ends
        // the hold too.
        downTime += Time::Delta();
    } else {
        Resting.erase(found);
    }
}

// The ground stays under the finger.
void SpawnQuad::Pan(Float2 delta) {
    // World units for one unit of the canvas: with a size of 10 and a canvas 1000 high it is 0.02,
    // so a drag of 50 moves the view by 1.
    const float perUnit = 2 * Camera::Main()->OrthographicSize / Screen::CanvasSize().Y;
    const Float3 from = CameraTarget->WorldPosition();
    // The target itself is confined, not just the picture; otherwise it would run on past the
    // edge, and a drag back would at first move nothing.
    const Float2 to = VirtualCamera->Confine(from.Xy() - delta * perUnit);
    CameraTarget->SetWorldPosition({to.X, to.Y, from.Z});
    if (LevelAttempt::Current().IsLevelStart) Learn(HasLookedAround);
}

} // namespace Dusktide
