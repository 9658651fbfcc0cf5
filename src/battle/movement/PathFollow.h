#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/Entity.h"

namespace Dusktide {

using namespace Engine;

// Asks for a path; answered in the next frame by PathPos, PathFollow and one of the two tags.
struct PathFindingParams {
    using Rare = void;
    Int2 StartPos, EndPos; // cells of the walkable grid
    Float3 EndWorldPos;    // the point to reach after the last cell
    bool Continue;         // joins the new path to the old one instead of replacing it

    bool IsSamePos() const { return StartPos == EndPos; }
};
struct PathFindingSuccess {
    using Rare = void;
};
struct PathFindingFailed {
    using Rare = void;
};

// Buffer: the cells of the path, from its end to its start.
struct PathPos {
    Int2 Value;
};

struct PathFollow {
    int PathNodeIndex; // of the cell it heads for; -1: for EndWorldPos itself
    Float3 EndWorldPos;
    bool StartFollow;
    float StuckTime;
};

// Moved by a behaviour chain; the ordinary movement leaves it alone.
struct ForceMove {};
// Moves through walls.
struct IgnoreCollision {};

} // namespace Dusktide

namespace ORCA {

using namespace Engine;

// What a unit shows of itself to those who avoid it. The map of agents holds it as it stood when the frame began.
struct ORCAAgent {
    int teamId;
    Float2 position_;
    Float2 prefVelocity_;
    Float2 velocity_;
    Float2 newVelocity_;
    int maxNeighbors_;
    float maxSpeed_;
    float neighborDist_;
    float radius_;
    float timeHorizon_;
    float timeHorizonObst_;
};

} // namespace ORCA
