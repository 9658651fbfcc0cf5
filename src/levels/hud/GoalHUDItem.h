#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "levels/RunTimeGoal.h"

namespace Dusktide {

// A sub-goal's row on the screen of the battle.
class GoalHUDItem final : public Component {
public:
    Ref<Image> Icon;
    Ref<Text> Label, Progress, Time;
    Ref<Image> CompleteLine;

    void Init(const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal);
    void UpdateData();
    bool IsOver() const;                                          // nothing is left to do for it
    bool IsBeingStruck() const { return m_Striking.IsRunning(); } // the player shall see that it is done

private:
    RunTimeGoalPtr m_Goal;
    GoalBindDataPtr m_SubGoal;
    Tween m_Striking;
};
REFLECT_DERIVED(GoalHUDItem, Component, Icon, Label, Progress, Time, CompleteLine)

std::string ProgressText(const GoalBindData& subGoal); // "3/8", "60%"; empty where there is nothing to count

} // namespace Dusktide
