#pragma once

#include "battle/combat/Forces.h"
#include "engine/core/Math.h"
#include "engine/ecs/System.h"

namespace Dusktide {

using namespace Engine;

// Moves what was pushed, shaken or thrown.
class ForceSystem final : public System {
public:
    // What a thrown thing needs to arrive after so many seconds.
    static Float3 CalcParabolicVelocity(Float3 startPos, Float3 endPos, float time);
    // For whoever pushes or pulls all the time: this frame's part, from within a loop.
    static void KeepPushing(Entity unit, float strength, Float3 dir);
    // For a push that is taken back and renewed in each frame: what it begins with to be so strong on average.
    static float RenewedPush(float strength);
    // For blows, which don't throw back whoever is still on his way from the one before. A long frame has room for
    // several, one after another.
    static void PushInTurn(Buffer<ForceBuffer>& forces, float strength, Float3 dir);

private:
    void OnUpdate() override;
    void Push(float dt);
    void Shake(float dt);
    void Throw(float dt);
};

} // namespace Dusktide
