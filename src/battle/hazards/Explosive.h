#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// A thing that explodes when it is destroyed. It hurts everybody near, friend and foe, and the ground burns for a
// while.
struct Explosive {
    using Rare = void;
    float Radius, Damage;
    float BurnTime, BurnAtk; // seconds, and damage a second
};
REFLECT(Explosive, Radius, Damage, BurnTime, BurnAtk)

} // namespace Dusktide
