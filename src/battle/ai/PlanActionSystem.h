#pragma once

#include "battle/ai/Action.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// Lets every unit do what it scored highest, but nothing for less than five frames.
class PlanActionSystem final : public System {
public:
    // Ends one action for another at once; the planner chooses again five frames later.
    template <class TFrom, class TTo> static void NextAction(Entity entity) {
        Commands().Remove<TFrom>(entity);
        RemoveCurrent(entity);
        Commands().Add<TTo>(entity, TTo{});
        Commands().Set<AI::ActionHub>(entity, {0, ActionType::None, IdOf<TTo>(), 0, ActionType::None});
    }

private:
    void OnUpdate() override;
    template <class Evaluate> void Compare();
    static void Switch(Entity entity, int index, AI::ActionHub& hub, Random& random);
    static void RemoveCurrent(Entity entity);
};

} // namespace Dusktide
