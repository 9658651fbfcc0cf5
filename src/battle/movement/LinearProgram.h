#pragma once

#include "engine/core/Math.h"

#include <span>

namespace ORCA {

using namespace Engine;

// The velocities to the left of a directed line are permitted.
struct ORCALine {
    Float2 Dir; // of length 1
    Float2 Pos;
};

// Of the velocities that all lines permit and that are no faster than maxSpeed, the one nearest to the wanted one. When
// there is none: the one that violates the lines the least.
Float2 BestVelocity(std::span<const ORCALine> lines, float maxSpeed, Float2 wanted);

} // namespace ORCA
