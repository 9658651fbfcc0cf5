/*
 * Watches whether anything worth seeing is on the screen, and acts after three seconds without it.
 * If enemies remain elsewhere, it hints that the view can be dragged; otherwise, once the player
 * has also rested for three seconds, the camera glides to a goal's target not shown before. Two
 * clocks drive this: a touch resets m_Rest, and a fight in view sets back m_Empty.
 */
#include "levels/touch/Lookout.h"

#include "battle/combat/Dead.h"
#include "battle/render/CameraControl.h"
#include "battle/units/UnitData.h"
#include "engine/app/Screen.h"
#include "engine/core/Time.h"
#include "engine/ecs/Transform.h"
#include "engine/ui/EventSystem.h"
#include "levels/GoalComponent.h"
#include "levels/touch/SpawnQuad.h"
#include "levels/touch/SpawnTipComponent.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/GameUtility.h"
#include "tables/Words.h"

#include <algorithm>

namespace Dusktide {

namespace {

// The target must have a LocalToWorld; Targets leaves out those without one.
Float3 PlaceOf(Entity target) { return World::Current().Get<LocalToWorld>(target).Value.Position(); }

// Counters and team cover a quarter of the picture; what is left lies around the camera's target.
bool IsOnScreen(Float3 at) {
    // Distances are measured from the middle, both ways: with a CameraRectHeight of 8, what is
    // less than 6 above or below counts as seen.
    constexpr float uncovered = 0.75f;
    const Float3 away = at - SpawnQuad::Instance().CameraTarget->WorldPosition();
    return std::abs(away.X) < CameraControl::CameraRectWidth &&
           std::abs(away.Y) < CameraControl::CameraRectHeight * uncovered;
}

bool IsAnyEnemyOnScreen() {
    bool any = false;
    World::Current().ForEachInOrder(With<UnitData>, Without<Dead>, [&any](const TeamId& team, const Translation& at) {
        any = any || (GameUtility::IsPlayerEnemy(team.Value) && IsOnScreen(at.Value));
    });
    return any;
}

// What is still to be destroyed for the victory.
std::vector<Entity> Targets() {
    // Only unfinished main goals count, and of these only the parts that ask for a kill.
    std::vector<Entity> targets;
    for (const RunTimeGoalPtr& goal : Game::Goal->CurrentGoalDataList) {
        if (goal->IsFinish || goal->Goal->LevelGoalType != LevelGoalType::Main) continue;
        for (const GoalBindDataPtr& subGoal : goal->SubGoalBindDataList) {
            if (subGoal->SubGoal->GoalType != GoalType::KillTarget) continue;
            for (const EntityGoal& target : subGoal->EntityGoals)
                if (!GoalBindData::CheckDestroy(target.Entity) && TryGet<LocalToWorld>(target.Entity))
                    targets.push_back(target.Entity);
        }
    }
    return targets;
}

} // namespace

void Lookout::OnUpdate() {
    const LevelAttempt& battle = LevelAttempt::Current();
    // Another attempt is another battle: what was shown or hinted in the last one says nothing
    // about it.
    if (m_Battle.Get() != &battle) {
        m_Battle = &LevelAttempt::Current();
        m_Shown.clear();
        m_HasHinted = false;
        m_Rest = m_Empty = 0;
    }
    // Stands before the check for the start, so that a finger takes the camera back from a glide
    // at any time.
    if (!EventSystem::Touches().empty()) {
        m_Rest = 0;
        m_Gliding.Kill();
    }
    if (!battle.IsLevelStart || !Camera::Main()) return;
    m_Rest += Time::Delta();
    m_Empty += Time::Delta();
    constexpr float patience = 3;
    if (m_Empty < patience) return;

    const std::vector<Entity> targets = Targets();
    const auto isSeen = [](Entity target) { return IsOnScreen(PlaceOf(target)); };
    if (std::ranges::any_of(targets, isSeen) || IsAnyEnemyOnScreen()) {
        // Leaves the clock at 2.5 seconds, so the next look comes half a second later; until then
        // the search through targets and enemies is spared.
        m_Empty = patience - 0.5f; // looks again soon
        return;
    }
    // These enemies are neither on the screen nor is a target, so there is still a fight to find,
    // and the player is to find it himself.
    if (battle.EnemyCount > 0) return HintAtDragging();
    // The first in the order of the goals that hasn't been shown in this battle.
    const auto next =
        std::ranges::find_if(targets, [this](Entity target) { return std::ranges::count(m_Shown, target) == 0; });
    if (next == targets.end() || m_Rest < patience) return;
    m_Shown.push_back(*next);
    constexpr float speed = 14;
    // At 14 units a second, a target 28 units away is reached in two seconds.
    m_Gliding = SpawnQuad::Instance().MoveTargetToWithSpeed(PlaceOf(*next), speed);
}

void Lookout::HintAtDragging() {
    // At most once in a battle, and never again once SpawnQuad has noted that the player dragged
    // the view.
    if (m_HasHinted || UserData::Instance().AnalyzeData.GetBool(SpawnQuad::HasLookedAround)) return;
    m_HasHinted = true;
    Game::SpawnTip->Hint(Screen::CanvasSize() / 2, Words("[SpawnQuad.LookAround]"));
}

} // namespace Dusktide
