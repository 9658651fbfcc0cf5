#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// The zombies that the player takes into battle; -1: an empty slot.
struct Team {
    static constexpr int Slots = 6;
    std::string Name; // by the player; without one it goes by its number
    std::vector<int> UnitIds = std::vector<int>(Slots, -1);
};
REFLECT(Team, Name, UnitIds)

} // namespace Dusktide
