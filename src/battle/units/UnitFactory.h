#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/World.h"

#include <span>

namespace Dusktide {

using namespace Engine;

// Units, from their rows of the table. Nobody appears for an id that has none.
struct UnitFactory {
    static Entity SpawnUnitEntity(int teamId, int unitId, Float3 at);
    static std::vector<Entity> SpawnUnitEntities(int teamId, int unitId, int count, std::span<const Float3> at);
    static Entity HandleEntity(int teamId, Entity entity, World& world, int unitId); // makes a unit of an entity

    // Gives a unit a weapon, held at `pos` from its feet; the secondary one is carried on its back.
    static void EquipWeapon(Entity entity, int weaponId, Float3 pos, int totalBullet, bool isSecondary);
    static void EquipWeapon(Entity entity, int weaponId, Float3 pos, bool isSecondary); // with bullets without end

    static void KillAllZombies(); // the player's
};

} // namespace Dusktide
