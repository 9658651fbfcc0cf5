/*
 * Carries out requests to change sides: the number in SetTeamId goes into TeamId and the request
 * is removed, so each counts once; it waits while the map is invalid or time stands still.
 */
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"

namespace Dusktide {

class SetTeamIdSystem final : public System {
    void OnUpdate() override {
        if (!MapSystem::DataValid || TimeSystem::DeltaTime() <= 0) return;
        ForEach(Without<Dead>, [](Entity entity, TeamId& team, const SetTeamId& change) {
            team.Value = change.TeamId;
            Commands().Remove<SetTeamId>(entity);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::SetTeamIdSystem)
