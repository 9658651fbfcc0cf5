/*
 * Watches the hit points of goal targets and has their goals checked soon after a change. The
 * event carries the RunTimeId to GoalComponent::SetDirty, and the decision itself is left to the
 * goal's next check. Component data for placing an effect over a target is defined here as well.
 */
#include "levels/GoalEntities.h"

#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantData.h"
#include "engine/ecs/Step.h"
#include "levels/GoalComponent.h"
#include "tables/ComponentData.h"
#include "tables/Game.h"
#include "tables/sprites/EffectDeployConfig.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {

void EntityGoalSystem::CompleteGoalEvent::Action() const { Game::Goal->SetDirty(GoalId); }

void EntityGoalSystem::OnUpdate() {
    ForEach(With<KillGoalData>, [this](Entity target, const GoalTarget& goal, const HPData& hp) {
        if (hp.Hp.CurrentValue > 0) return;
        // The tags go with the report, so a fallen target doesn't report again in later frames.
        Commands().Remove<KillGoalData>(target);
        Commands().Remove<GoalTarget>(target);
        m_OnCompleteGoalEvents.Add({goal.GoalId});
    });
    ForEach(With<CollectGoalData>, [this](Entity target, const GoalTarget& goal, const HPData& hp) {
        // Any difference from the original value counts, not only a loss.
        if (hp.Hp.CurrentValue == hp.Hp.OriginalValue) return;
        Commands().Remove<CollectGoalData>(target);
        Commands().Remove<GoalTarget>(target);
        m_OnCompleteGoalEvents.Add({goal.GoalId});
    });
}

// Puts a sign or an effect over an entity: a goal's result may do so for its targets.
struct GoalEffectComponentData : ComponentData {
    std::string EffectName; // of a SpriteSheetParticleValue
    float ZOffset = 0;

    void Add(World& world, Entity entity) const override {
        const auto id = EffectDeployConfig{EcsParticleType::SpriteSheet, EffectName, {}}.GetParticleId();
        // The height of the picture places the effect at the upper part of its parent, so an
        // entity without a picture gets none.
        const SpriteUv* picture = world.TryGet<SpriteUv>(entity);
        if (id == NoParticle || !picture) return;
        SpriteSheetParticleSystem::CreateParticle(
            world, {.Id = id, .Position = {0, picture->QuadScale.Y, ZOffset}, .Parent = entity});
    }
    void Remove(World&, Entity) const override {}
};
REFLECT_DERIVED(GoalEffectComponentData, ComponentData, EffectName, ZOffset)

} // namespace Dusktide

SYSTEM(Dusktide::EntityGoalSystem)
