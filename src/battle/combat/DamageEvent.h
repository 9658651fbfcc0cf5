#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/Entity.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

using namespace Engine;

// Every hit is told to its victim as one of these, in a buffer; only the damage system applies them.
struct DamageEvent {
    Entity Attacker; // none when nobody is to be credited
    Float3 AttackerPos;
    float Damage = 0;
    float LeechLife = 0; // the part of the damage that heals the attacker
    float RepulseForce = 0;
    float MissProbability = 0;
};
REFLECT(DamageEvent, AttackerPos, Damage, LeechLife, RepulseForce, MissProbability)

// Buffer: hit points to give back.
struct RestoreHpEvent {
    float Value;
};

} // namespace Dusktide
