#pragma once

#include "engine/draw/Ground.h"
#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Shows what a level's map draws: the ground, and the things that stand on it. It belongs to the object of the Map.
class Scenery final : public Component {
    void OnCreate() override;

    Ground m_Ground;
};
REFLECT_DERIVED(Scenery, Component)

} // namespace Dusktide
