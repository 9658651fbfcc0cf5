#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/Buffer.h"
#include "engine/ecs/Entity.h"

namespace Dusktide {

using namespace Engine;

struct BuildingData {
    Float2 AreaSize;
    float XMin, XMax, YMin, YMax;
    bool IsOpen; // one of its doors is broken

    bool IsInBuilding(Float3 at) const { return at.X > XMin && at.X < XMax && at.Y > YMin && at.Y < YMax; }
};

// Of everyone who isn't a zombie: the building they stand in, or none.
struct BelongBuilding {
    Entity Building;
    Dusktide::BuildingData BuildingData;
};

// Buffers of a building: the cells inside it and its doors.
struct WalkableCell {
    Int2 Pos;
};
struct DoorDataBuffer {
    Engine::Entity Entity;
    Float3 WorldPos; // where its attackers stand
};
inline bool HasNullDoor(const Buffer<DoorDataBuffer>& doors) {
    return std::ranges::any_of(doors, [](const DoorDataBuffer& door) { return door.Entity == Entity(); });
}

struct DoorData {
    Entity BelongBuilding; // none for a door that stands alone
    Float3 AttackWorldPos;
};
// Buffer of a door: the cells that open when it breaks.
struct ReleasePosBuffer {
    Int2 Pos;
};

} // namespace Dusktide
