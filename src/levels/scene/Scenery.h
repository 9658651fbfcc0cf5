#pragma once

#include "engine/draw/Ground.h"
#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Shows what a level's map draws: the ground, and the things that stand on it. It belongs to the object of the Map.
class Scenery final : public Component {
public:
    float ThingScale = 1; // where people are seen from afar, trees are larger too

protected:
    void OnCreate() override;

private:
    void DarkenEdges();

    Ground m_Ground, m_Edges;
};
REFLECT_DERIVED(Scenery, Component, ThingScale)

} // namespace Dusktide
