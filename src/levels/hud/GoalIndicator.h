#pragma once

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "levels/RunTimeGoal.h"

namespace Dusktide {

// Points from the edge of the screen at a target that is out of sight.
class GoalIndicator final : public Component {
public:
    Ref<Image> Arrow;

    void Init(const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal, Entity target);
    static Float2 PlaceOnScreen(Float2 point, Float2 canvas); // clear of the bars at the top and bottom

private:
    void OnLateUpdate() override;
    bool IsOver() const;
    bool IsAnotherAt(Float2 place) const;

    RunTimeGoalPtr m_Goal;
    GoalBindDataPtr m_SubGoal;
    Entity m_Target;
};
REFLECT_DERIVED(GoalIndicator, Component, Arrow)

} // namespace Dusktide
