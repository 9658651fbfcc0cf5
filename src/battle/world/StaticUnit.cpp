/*
 * Builds the archetype for static units, with health, sprite and transform components, on the
 * first call, and returns the same one from then on.
 */
#include "battle/world/StaticUnit.h"

#include "battle/render/SpriteData.h"
#include "battle/world/UnitData.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

const Engine::Archetype& StaticUnitEntityArchetype() {
    static const Archetype archetype = Archetype::Of<HPData, StaticUnit, SpriteMatrix, SpriteColor, SpriteUv,
                                                     SpriteTransform, Translation, Rotation, Scale, LocalToWorld>();
    return archetype;
}

} // namespace Dusktide
