#pragma once

#include "engine/core/Math.h"
#include "engine/ecs/System.h"

namespace Dusktide {

using namespace Engine;

// Moves what was pushed, shaken or thrown.
class ForceSystem final : public System {
public:
    // What a thrown thing needs to arrive after so many seconds.
    static Float3 CalcParabolicVelocity(Float3 startPos, Float3 endPos, float time);

private:
    void OnUpdate() override;
    void Push(float dt);
    void Shake(float dt);
    void Throw(float dt);
};

} // namespace Dusktide
