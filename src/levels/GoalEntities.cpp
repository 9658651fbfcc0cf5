#include "levels/GoalEntities.h"

#include "battle/world/QuadrantData.h"
#include "levels/GoalComponent.h"
#include "shell/control/Game.h"

namespace Dusktide {

void EntityGoalSystem::CompleteGoalEvent::Action() const { KorvaneGame::Game::Goal->SetDirty(GoalId); }

void EntityGoalSystem::OnUpdate() {
    ForEach(With<KillGoalData>, [this](Entity target, const GoalTarget& goal, const HPData& hp) {
        if (hp.Hp.CurrentValue > 0) return;
        Commands().Remove<KillGoalData>(target);
        Commands().Remove<GoalTarget>(target);
        m_OnCompleteGoalEvents.Add({goal.GoalId});
    });
    ForEach(With<CollectGoalData>, [this](Entity target, const GoalTarget& goal, const HPData& hp) {
        if (hp.Hp.CurrentValue == hp.Hp.OriginalValue) return;
        Commands().Remove<CollectGoalData>(target);
        Commands().Remove<GoalTarget>(target);
        m_OnCompleteGoalEvents.Add({goal.GoalId});
    });
}

} // namespace Dusktide
