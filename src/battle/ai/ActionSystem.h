#pragma once

#include "battle/world/EcsEvent.h"
#include "engine/core/Math.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// On a vehicle: who sits in it, and where they can get out, as seen from the vehicle.
struct Passenger {
    int UnitId;
    bool Deploy;    // it may leave
    bool AddToGoal; // nothing follows from it yet
};
struct VehicleExitPoint {
    Float3 Value;
};

// A body flung through the air by a vehicle.
struct FlyingBody {
    Float3 FlyingDir;
};

// Carries out what the planner has chosen, except for attacks, protection and scripts, which have systems of their own.
class ActionSystem final : public System {
public:
    struct DeployPassengerEvent {
        int UnitId;
        Float3 Pos;
        bool AddToGoal;
        void Action() const;
    };

private:
    void OnUpdate() override;
    void Idle(float dt);
    void Escape();
    void Obey();
    void DeployPassengers();
    void FlyBodies(float dt);

    EcsEvent<DeployPassengerEvent> m_OnDeployPassengerEvents;
};

} // namespace Dusktide
