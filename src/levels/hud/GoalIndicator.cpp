/*
 * Keeps an arrow near the edge of the screen for a target of a goal. After the camera has given
 * the target's place on screen, PlaceOnScreen moves it within the margins, and the arrow is hidden
 * if the target is in view or an earlier arrow is close by. Init must run before the first late
 * update, which destroys an indicator without a goal.
 */
#include "levels/hud/GoalIndicator.h"

#include "battle/render/CameraControl.h"
#include "engine/draw/Camera.h"
#include "engine/ecs/Transform.h"
#include "levels/hud/Main.h"
#include "tables/Game.h"

#include <algorithm>

namespace Dusktide {

void GoalIndicator::Init(const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal, Entity target) {
    m_Goal = goal;
    m_SubGoal = subGoal;
    m_Target = target;
}

// On a canvas of 1080 by 1920 the point (1500, 300) becomes (980, 550). The lower bound is applied
// last and wins when the canvas is too small for both.
Float2 GoalIndicator::PlaceOnScreen(Float2 point, Float2 canvas) {
    return {std::max(std::min(point.X, canvas.X - 100), 100.0f), std::max(std::min(point.Y, canvas.Y - 230), 550.0f)};
}

bool GoalIndicator::IsOver() const {
    const auto isDecided = [](GoalStatus status) {
        return status == GoalStatus::Complete || status == GoalStatus::Failed;
    };
    return isDecided(m_Goal->GoalStatus) || isDecided(m_SubGoal->GoalStatus) || !TryGet<LocalToWorld>(m_Target);
}

// One arrow is enough for a crowd.
bool GoalIndicator::IsAnotherAt(Float2 place) const {
    constexpr float room = 150;
    for (const Object* other : Owner().Parent()->Children()) {
        // Stops at itself: only earlier siblings can hide an arrow, so two neighbours never hide
        // each other.
        if (other == &Owner()) return false;
        const auto* group = other->Get<CanvasGroup>();
        if (group && group->Alpha > 0 && Distance(other->Rectangle->AnchoredPosition, place) < room) return true;
    }
    return false;
}

void GoalIndicator::OnLateUpdate() {
    if (!m_Goal || IsOver()) return Owner().Destroy();
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const Float3 target = World::Current().Get<LocalToWorld>(m_Target).Value.Position();
    const Float3 away = target - camera->Owner().WorldPosition();
    const Float2 plates{0, Game::MainHUD->HeroHpHUDRoot->Rectangle->Size().Y}; // of bosses, below the counters
    const Float2 canvas = Owner().Rectangle->Parent()->Size() - plates, point = camera->WorldToScreen(target);
    const Float2 place = PlaceOnScreen(point, canvas);
    // A target above the highest allowed place lies behind the bars and counts as out of view.
    const bool isCovered = point.Y > place.Y;
    const bool isInView = std::abs(away.X) < CameraControl::CameraRectWidth &&
                          std::abs(away.Y) < CameraControl::CameraRectHeight && !isCovered;
    const bool isShown = !isInView && !IsAnotherAt(place);
    // Neighbours read this alpha in IsAnotherAt, so a hidden arrow takes no room.
    Owner().Get<CanvasGroup>()->Alpha = isShown ? 1 : 0;
    if (!isShown) return;
    Owner().Rectangle->AnchoredPosition = place;
    const Float2 direction = place - canvas / 2;
    Arrow->Owner().LocalRotation = Quaternion::RotateZ(std::atan2(direction.Y, direction.X));
}

} // namespace Dusktide
