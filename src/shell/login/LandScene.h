#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// The title screen: the first thing that a player sees.
class LandScene final : public Component {
    void OnStart() override;
    void Enter();
};
REFLECT_DERIVED(LandScene, Component)

} // namespace Dusktide
