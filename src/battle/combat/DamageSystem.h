#pragma once

#include "battle/combat/DamageEvent.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/MultiMap.h"
#include "engine/ecs/System.h"

namespace Dusktide {

struct CallForHelp {
    Entity BeAttack; // the wounded
    Float3 WorldPos;
};

// Applies the frame's hits, which are DamageEvents: what armour, shields and buffs leave of them hurts units and
// things.
class DamageSystem final : public System {
public:
    // Who has called in the last frame, by the coarse cells of QuadrantSystem.
    static inline MultiMap<int, CallForHelp> CallForHelpMultiHashMap;

    // A blow with hands, a weapon or a bullet. Blinded attackers may miss.
    static void Strike(Entity target, DamageEvent blow);
    // How many frames this one counts for. What hurts "in each frame" hurts as much as at 30 frames a second.
    static float Frames() { return TimeSystem::DeltaTime() / TimeSystem::UsualFrame; }

private:
    struct SpawnBlood {
        Float3 WorldPos;
        int Count;
        void Action() const;
    };
    struct OnOpenBuildingEvent {
        Entity Building, Door;
        void Action() const;
    };

    void OnUpdate() override;
    void OnDestroy() override { CallForHelpMultiHashMap.Clear(); }
    void Heal(float dt);
    void ShowHits();
    void AbsorbHits(float dt);
    void HurtUnits();
    void HurtThings();

    EcsEvent<OnOpenBuildingEvent> m_OnOpenBuildingEvents;
    EcsEvent<SpawnBlood> m_SpawnBloods;
};

} // namespace Dusktide
