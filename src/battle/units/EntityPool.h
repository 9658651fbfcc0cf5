#pragma once

#include "engine/ecs/Entity.h"

namespace Dusktide {

// Leads from the scene objects that a level's designer placed to the entities they became, by Object::Id(). Scripted
// scenes speak of their actors in this way.
namespace EntityPool {

void Add(int key, Engine::Entity entity); // a key that is taken stays as it is
Engine::Entity GetEntity(int key);        // none when it never became one, or the battle is over
void Clear();

} // namespace EntityPool
} // namespace Dusktide
