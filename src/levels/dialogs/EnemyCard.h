#pragma once

#include "engine/ui/Image.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

// Somebody who defends a level, with his weapon. Nobody: hidden.
class EnemyCard final : public Component {
public:
    Ref<Image> Unit, Weapon, Danger;
    Ref<Object> Unknown;

    void Show(const EnemyInfoConfig* enemy);
};
REFLECT_DERIVED(EnemyCard, Component, Unit, Weapon, Danger, Unknown)

} // namespace Dusktide
