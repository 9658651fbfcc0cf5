#pragma once

#include "engine/ecs/Buffer.h"
#include "engine/ecs/Entity.h"

namespace Engine {

// Hides an entity from all queries that don't ask for templates. A clone doesn't have it.
struct TemplateEntity {};

// In a buffer: entities that are destroyed and cloned together with this one, itself included.
struct LinkedEntity {
    Entity Value;
};

} // namespace Engine
