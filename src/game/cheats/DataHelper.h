#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Holds currencies at more than anybody can spend.
class DataHelper final : public Component {
public:
    bool LockEnergy = false, LockBlood = false, LockBrain = false;

protected:
    void OnUpdate() override;
};
REFLECT_DERIVED(DataHelper, Component, LockEnergy, LockBlood, LockBrain)

} // namespace Dusktide
