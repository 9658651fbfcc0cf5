#pragma once

#include "engine/ecs/Entity.h"

namespace Dusktide {

// A fallen unit: it lies there until the bookkeeping has counted it and its time is over.
struct Dead {
    bool HasBeenStatistics, HasBeenKillStatistics;
    float Time;
};

// Remove this entity; JustDestroy: without leaving broken remains.
struct DestroyTag {
    bool JustDestroy;
};

// What is left of it then: a picture of the baked table of things.
struct BrokenData {
    int BrokenId;
};

// Removed when the battle clock has counted this down.
struct SetDestroy {
    float RemainTime;
};

// Removed when its owner falls, or is gone.
struct BelongsTo {
    Engine::Entity Owner;
};

} // namespace Dusktide
