#include "levels/hud/Countdown.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"

#include <cmath>

namespace Dusktide {

void Countdown::Refresh(const std::vector<RunTimeGoalPtr>& goals) {
    float left = 10;
    const GoalBindData* nearest = nullptr;
    for (const RunTimeGoalPtr& goal : goals) {
        const GoalBindData* time = goal->TimeGoalData.get();
        if (!time || goal->Goal->NeedHide || time->RemainTime.CurrentValue >= left) continue;
        nearest = time;
        left = time->RemainTime.CurrentValue;
    }
    Owner().SetActive(nearest && left > 0);
    const int seconds = static_cast<int>(std::ceil(left));
    if (!Owner().IsActive() || seconds == std::exchange(m_Shown, seconds)) return;
    Label->Content = nearest->SubGoal->Name;
    Time->Content = Format("0:{0:00}", seconds);
    KillTweens(&Owner(), true);
    PunchScale(Owner(), {0.12f, 0.12f, 0}, 0.4f, 1);
}

} // namespace Dusktide
