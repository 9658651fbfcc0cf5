#pragma once

#include "engine/core/Math.h"

namespace Dusktide {

using namespace Engine;

// Buffer: a push. It lasts for twice its value in seconds and fades meanwhile.
struct ForceBuffer {
    float Value;
    Float3 Dir;
};

// Lets the picture tremble.
struct Shake {
    using Rare = void;
    float Time;
    float Value;
};

// Something thrown: it flies until it falls below its ground.
struct Parabolic {
    Float3 Velocity;
};
struct GroundY {
    float Value;
};
struct IsHit {}; // it has landed, for good
struct OnHit {}; // the same, for whoever waits for it and takes the tag off

} // namespace Dusktide
