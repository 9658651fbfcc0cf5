/*
 * Steers the level's camera for the commands of a flowchart. Movements are routines that Begin
 * starts on the flowchart: Follow asks for its place again each frame, while Travel asks once and
 * glides there. Both watch for a skip themselves, so they end early even if no command waits for
 * them. The remaining commands change a setting at once.
 */
#include "story/flowchart/CameraCommands.h"

#include "engine/core/Time.h"
#include "engine/ecs/Transform.h"
#include "levels/scene/SceneObjectPath.h"
#include "levels/touch/SpawnQuad.h"
#include "story/flowchart/EntityVariable.h"
#include "story/flowchart/Flowchart.h"

#include <optional>

namespace Dusktide {
namespace {

using Place = std::function<std::optional<Float3>()>;

// While the place is unknown the camera isn't moved, but the time runs on. With 0.5 seconds and
// frames of 0.2 there are three rounds, at 0.5, 0.3 and 0.1 left.
Routine Follow(Place place, float seconds, const Flowchart& flow) {
    for (; seconds > 0 && !flow.IsSkipped; seconds -= Engine::Time::Delta()) {
        if (const auto at = place()) SpawnQuad::Instance().MoveTargetTo(*at, 0);
        co_await EndOfFrame();
    }
}

Routine Travel(Place place, float seconds, const Flowchart& flow) {
    const auto at = place();
    if (!at) co_return;
    Tween way = SpawnQuad::Instance().MoveTargetTo(*at, flow.IsSkipped ? 0 : seconds);
    const auto isThere = [&] {
        // A skip on the way completes the tween rather than stopping it, so the camera isn't left
        // halfway.
        if (flow.IsSkipped) way.Complete();
        return !way.IsRunning();
    };
    co_await Until(isThere);
}

// Starts it, and waits for it only when the command says so.
Routine Begin(Flowchart& flow, Routine movement, bool waits) {
    if (waits) flow.ClearView();
    // The movement belongs to the flowchart and not to this routine, so it goes on after Begin has
    // ended without waiting.
    const RoutineHandle moving = flow.Start(std::move(movement));
    if (waits) co_await Ended(moving);
}

Place PlaceOf(const std::string& target) {
    // The path is copied and resolved at each call, so an object that is missing or has gone gives
    // an empty place instead of a stale pointer.
    return [target]() -> std::optional<Float3> {
        const Object* object = SceneObjectPath{target}.GetSceneObject();
        if (!object) return {};
        return object->WorldPosition();
    };
}

} // namespace

// Not a coroutine itself: the members are read right now and handed on by value, so the movement
// doesn't depend on the command later.
Routine CameraFollowTarget::Enter(Flowchart& flow) const {
    return Begin(flow, Follow(PlaceOf(Target), Time, flow), WaitUntilFinished);
}

Routine CameraFollowEntityTarget::Enter(Flowchart& flow) const {
    // The entity is looked up once, on entering, but its position is read at each call. Without a
    // Translation the place is empty.
    const auto place = [entity = EntityVariable::Find(TargetEntity)]() -> std::optional<Float3> {
        const Translation* at = TryGet<Translation>(entity);
        if (!at) return {};
        return at->Value;
    };
    return Begin(flow, Follow(place, Time, flow), WaitUntilFinished);
}

Routine MoveCameraTo::Enter(Flowchart& flow) const {
    return Begin(flow, Travel(PlaceOf(Target), Time, flow), WaitUntilFinished);
}

Routine MoveCameraToPos::Enter(Flowchart& flow) const {
    return Begin(flow, Travel([at = Position] { return at; }, Time, flow), WaitUntilFinished);
}

Routine SetCameraOrthographicSize::Enter(Flowchart&) const {
    SpawnQuad::Instance().SetVirtualCameraOrthographicSize(FinallySize);
    co_return;
}

Routine SetControlCameraEnable::Enter(Flowchart& flow) const {
    // The lock says what is forbidden, so Enable is turned round: false sets the Touch lock, true
    // lifts it.
    flow.Lock().Set(StoryLock::Touch, !Enable);
    co_return;
}

Routine SetCameraConfinerEnable::Enter(Flowchart&) const {
    SpawnQuad::Instance().SetCameraConfinerEnable(Enable);
    co_return;
}

Routine SetMainCameraActive::Enter(Flowchart&) const {
    SpawnQuad::Instance().VirtualCamera->SetEnabled(Active);
    co_return;
}

Routine SetMovieCameraActive::Enter(Flowchart&) const {
    const SpawnQuad& touch = SpawnQuad::Instance();
    // The size is set before the movie camera is switched on, so that it doesn't start with an old
    // one. Switching off leaves the size alone.
    if (Active)
        touch.MovieVirtualCamera->OrthographicSize =
            UseCurrentCameraOrthographicSize ? touch.VirtualCamera->OrthographicSize : CustomCameraOrthographicSize;
    touch.MovieVirtualCamera->Owner().SetActive(Active);
    co_return;
}

} // namespace Dusktide
