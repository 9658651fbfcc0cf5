#pragma once

#include "engine/ecs/Archetype.h"

namespace Dusktide {

// A thing of the map: car, door, item, tree or wall.
struct StaticUnit {};

// What such things, and the remains of broken ones, are made of.
const Engine::Archetype& StaticUnitEntityArchetype();

} // namespace Dusktide
