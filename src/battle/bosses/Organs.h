#pragma once

#include "engine/ecs/Entity.h"

namespace Dusktide {

// What bosses grow around them. Each such thing weakens its boss when it is destroyed.

struct ExistenceNodeTag {
    Engine::Entity ParentEntity; // the statue it feeds
    float ReduceDurable;
};
struct ReduceSilentStatueDurable { // buffer of the statue
    float ReduceDurable;
};

enum class OrganStyle { Lump, Eye, Mouth, SpecialMouth, Sprout };
struct SproutData {
    Engine::Entity ParentOrganEntity;
    int Level, MaxLevel;
    Dusktide::OrganStyle OrganStyle;
    bool IsCanUpgrade;
    float ReduceBodyStability;
};
struct ParentOrgan { // on a unit that an organ has brought forth
    Engine::Entity OrganEntity;
    float ReduceBodyStability;
};

// Buffers of the boss.
struct MotherBodyStabilityEvent {
    float ModifyBodyStability;
};
struct MotherHpEvent {
    float ModifyHp;
};

} // namespace Dusktide
