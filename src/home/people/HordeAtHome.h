#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// The player's zombies between two battles. The further he has come, the fuller it gets round the fire.
class HordeAtHome final : public Component {
public:
    Ref<Object> Person;
    std::vector<Ref<Object>> Places; // taken in this order; those called "Sit…" are logs

protected:
    void OnStart() override;
};
REFLECT_DERIVED(HordeAtHome, Component, Person, Places)

// Who stands lower on the screen is nearer to us.
class SortByDepth final : public Component {
    void OnLateUpdate() override;
};
REFLECT_DERIVED(SortByDepth, Component)

} // namespace Dusktide
