#pragma once

#include "battle/bosses/Boss.h"
#include "battle/bosses/Organs.h"
#include "battle/buffs/Buffs.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantData.h"
#include "tables/Constant.h"

namespace Dusktide {

// What the Mother and her organs share. Organs are pictures that live: lumps bear defenders and spread mud, eyes shoot,
// mouths blow spores, and one of them spits the sprouts that all others grow from.
struct Mother {
    using Rare = void;
    float Biomass = 0; // pays for better organs
    float BodyStability = 100;

    float CurrentWaitTime = 0; // asleep
    bool IsInSleepState = false;
    float SinceNode = 0; // since the last one was touched
};
REFLECT(Mother, Biomass, BodyStability)

struct MotherBiomassEvent { // her buffer
    float ModifyBiomass;
};
struct MotherNodeData {
    Dusktide::NodeGrade NodeGrade{};
    int CurrentActivationCount = 0;
    bool IsActivation = false;
};
REFLECT(MotherNodeData, NodeGrade)

struct SproutGoToSleep { // an organ rests
    using Rare = void;
    float CurrentWaitWakeUpTime;
};
struct CanUpgradeSign { // an organ grows to its next level
    using Rare = void;
    float CurrentWaitTime;
};

struct OrganLumpData {
    float CurrentWaitTime, ClodDown; // seconds between two births
};
struct LumpMeetMudUnit { // a lump's buffer
    Entity MeetMudEntity;
};
struct OrganLumpShrink { // its mud dries up and grows again, so many cells far
    using Rare = void;
    int Radius;
};
struct MeatMudData {
    Entity ParentOrganEntity, MotherEntity;
    float CurrentWaitTime;
};

struct OrganEyeData {};
struct OrganEyeNormalAttack {
    float CurrentTime;
};
struct OrganEyeLaserAttack {
    float CurrentTime;
};
struct OrganEyeSeal {
    float CurrentTime;
};
struct OrganMouthData {
    float CurrentWaitTime;
};
struct OrganSpecialMouthData {
    float CurrentTime;
};

bool IsMotherAwake(float dt); // false while the battle stands still, or has yet to begin

// Makes an organ of an entity: one that stands there from the start, and bears defenders sooner than those that grow.
void PlaceOrgan(World& world, Entity entity, Entity parent, OrganStyle style, int level, Float3 at);

// Nobody can hurt it, and nobody minds it.
template <class Changes> void Close(Changes& changes, Entity organ) {
    changes.Add(organ, LockHp{});
    changes.Add(organ, SetTeamId{Constant::StaticTeamId});
}

inline bool IsDue(float& timer, float dt, float interval) {
    timer += dt;
    if (timer < interval) return false;
    timer = 0;
    return true;
}

} // namespace Dusktide
