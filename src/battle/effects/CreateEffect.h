#pragma once

#include "engine/core/Math.h"

#include <string>

namespace Dusktide {

using namespace Engine;

// A large effect on the battlefield, told to the main thread by an EcsEvent.
struct CreateEffect {
    Float3 TargetPos;
    int EffectId;   // 2: the ruling glow; else the silent domain
    float WaitTime; // seconds that it stays

    void Action() const;
    static std::string GetEffectKey(int index);
};

} // namespace Dusktide
