#pragma once

#include "engine/ecs/ComponentType.h"

#include <vector>

namespace Engine {

using ComponentSet = std::vector<ComponentId>; // sorted, each once

// The components that a kind of entity starts with, all of them zero. Belongs to no world: keep it in a static.
class Archetype {
public:
    template <class... T> static Archetype Of() { return Archetype({IdOf<T>()...}); }
    explicit Archetype(ComponentSet types);

    template <class... T> Archetype With() const {
        ComponentSet types = *m_Types;
        (types.push_back(IdOf<T>()), ...);
        return Archetype(std::move(types));
    }
    const ComponentSet& Types() const { return *m_Types; }

private:
    const ComponentSet* m_Types; // equal archetypes share one set
};

} // namespace Engine
