#pragma once

#include "engine/ecs/Entity.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

// What bosses grow around them. Each such thing weakens its boss when it is destroyed.

enum class NodeGrade { S, A, B, C }; // the best first
ENUM_NAMES(NodeGrade, S, A, B, C)

struct ExistenceNodeTag {
    Engine::Entity ParentEntity; // the statue it feeds
    float ReduceDurable;
};
struct ReduceSilentStatueDurable { // buffer of the statue
    float ReduceDurable;
};

enum class OrganStyle { Lump, Eye, Mouth, SpecialMouth, Sprout };
ENUM_NAMES(OrganStyle, Lump, Eye, Mouth, SpecialMouth, Sprout)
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
