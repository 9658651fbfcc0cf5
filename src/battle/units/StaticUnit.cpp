/*
 * Builds the list of components for things of the map once, on the first call, and hands out the
 * same archetype ever after.
 */
#include "battle/units/StaticUnit.h"

#include "battle/units/UnitData.h"
#include "engine/ecs/Transform.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {

const Engine::Archetype& StaticUnitEntityArchetype() {
    static const Archetype archetype = Archetype::Of<HPData, StaticUnit, SpriteMatrix, SpriteColor, SpriteUv,
                                                     SpriteTransform, Translation, Rotation, Scale, LocalToWorld>();
    return archetype;
}

} // namespace Dusktide
