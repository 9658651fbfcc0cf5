/*
 * Picks whichever ends first, a timed goal or the night, and shows its name and seconds once the
 * end is near. It has no update of its own: calls to Refresh both hide it and bring it back.
 */
#include "levels/hud/Countdown.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "levels/GoalComponent.h"
#include "tables/Words.h"

#include <cmath>

namespace Dusktide {

void Countdown::Refresh(const GoalComponent& goals) {
    constexpr float lastOfGoal = 10, lastOfNight = 30;
    float left = lastOfGoal;
    std::string end;
    for (const RunTimeGoalPtr& goal : goals.CurrentGoalDataList) {
        const GoalBindData* time = goal->TimeGoalData.get();
        // left is the limit and also the best so far: after a goal with 8 seconds, only one with
        // less than 8 replaces it.
        if (!time || goal->IsFinish || goal->Goal->NeedHide || time->RemainTime.CurrentValue >= left) continue;
        end = time->SubGoal->Name;
        left = time->RemainTime.CurrentValue;
    }
    // With no goal to show, the night appears below 30 seconds; otherwise it must end before the
    // goal.
    if (const auto night = goals.LeftOfNight(); night && *night < (end.empty() ? lastOfNight : left)) {
        end = Words("[Countdown.Night]");
        left = *night;
    }
    Owner().SetActive(!end.empty() && left > 0);
    // Rounded up, so the last 0.3 seconds still show as 1.
    const int seconds = static_cast<int>(std::ceil(left));
    if (!Owner().IsActive() || seconds == std::exchange(m_Shown, seconds)) return;
    Label->Content = end;
    Time->Content = Format("0:{0:00}", seconds);
    KillTweens(&Owner(), true);
    PunchScale(Owner(), {0.12f, 0.12f, 0}, 0.4f, 1);
}

} // namespace Dusktide
