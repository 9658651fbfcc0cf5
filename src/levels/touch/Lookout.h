#pragma once

#include "battle/world/LevelAttempt.h"
#include "engine/scene/Component.h"
#include "engine/scene/Tween.h"

#include <vector>

namespace Dusktide {

// Keeps the fight before the player's eyes. When nobody defends what is left and the player rests, the camera glides
// there; while others fight on beyond the edge, he is told that he can look around.
class Lookout final : public Component {
protected:
    void OnUpdate() override;

private:
    void HintAtDragging();

    Ref<LevelAttempt> m_Battle;
    float m_Rest = 0, m_Empty = 0; // seconds without a touch, and without a fight on the screen
    std::vector<Entity> m_Shown;   // each only once
    bool m_HasHinted = false;
    Tween m_Gliding;
};
REFLECT_DERIVED(Lookout, Component)

} // namespace Dusktide
