#pragma once

#include "battle/world/EcsEvent.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// On the targets of goals (GoalTarget): tell the goal at once when this one has fallen, or has lost a hit point.
struct KillGoalData {};
struct CollectGoalData {};

// Reports what happens to the targets, so that nobody has to ask them in every frame.
class EntityGoalSystem final : public System {
public:
    struct CompleteGoalEvent {
        int GoalId; // RunTimeGoal::RunTimeId
        void Action() const;
    };

private:
    void OnUpdate() override;

    EcsEvent<CompleteGoalEvent> m_OnCompleteGoalEvents;
};

} // namespace Dusktide
