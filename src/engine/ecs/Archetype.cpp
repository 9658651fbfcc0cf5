#include "engine/ecs/Archetype.h"

#include <algorithm>
#include <mutex>
#include <set>

namespace Engine {

Archetype::Archetype(ComponentSet types) {
    std::erase_if(types, [](ComponentId type) { return ComponentType::Of(type).IsRare; }); // they get those later
    std::sort(types.begin(), types.end());
    types.erase(std::unique(types.begin(), types.end()), types.end());
    static std::mutex lock; // loops may make archetypes too
    static std::set<ComponentSet> all;
    std::scoped_lock guard(lock);
    m_Types = &*all.insert(std::move(types)).first;
}

} // namespace Engine
