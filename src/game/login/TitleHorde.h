#pragma once

#include "engine/ecs/Entity.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Dusktide {

using namespace Engine;

// Zombies of all kinds that shuffle through the view of the main camera, without a battle.
class TitleHorde final : public Component {
public:
    int Count = 200;
    float Near = -10.8f, Far = -3.6f; // the strip of ground they walk on

protected:
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    Routine Appear();

    std::vector<Entity> m_Walkers;
};
REFLECT_DERIVED(TitleHorde, Component, Count, Near, Far)

} // namespace Dusktide
