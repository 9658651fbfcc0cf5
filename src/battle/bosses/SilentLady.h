#pragma once

#include "battle/bosses/Organs.h"
#include "battle/units/UnitData.h"

namespace Dusktide {

// Buffers of the boss; a SilentSceneAuthoring fills them. Nodes keep the Silent Lady's statue whole. They sleep, and
// nobody can hurt them, until it is their grade's turn.
struct ExistenceNode {
    Entity NodeEntity;
    Dusktide::NodeGrade NodeGrade;
    float ReduceDurable; // of the statue's hundred, when it breaks
};
struct SceneMaterials { // what changes its looks with the statue
    Entity MatEntity;
};
struct CoverData { // the veil over her, until the end
    using Rare = void;
    Entity CoverEntity;
};

// Now it shoots, can be broken, and counts for the goal of its grade.
void WakeNode(const ExistenceNode& node);

// Keeps an awake node safe and silent for a while. One at a time.
bool CanShieldNode(Entity node);
void ShieldNode(Entity node);

} // namespace Dusktide
