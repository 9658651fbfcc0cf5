#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>

namespace Engine {

// A handle. The version tells the entity from earlier ones in the same place, so an old handle never means a new
// entity.
struct Entity {
    int Index = 0, Version = 0; // both 0: no entity

    constexpr explicit operator bool() const { return Version != 0; }
    friend constexpr bool operator==(Entity, Entity) = default;
};

} // namespace Engine

template <> struct std::hash<Engine::Entity> {
    size_t operator()(Engine::Entity entity) const noexcept {
        return (static_cast<uint64_t>(entity.Version) << 32 | static_cast<uint32_t>(entity.Index)) *
               0x9E3779B97F4A7C15u;
    }
};
