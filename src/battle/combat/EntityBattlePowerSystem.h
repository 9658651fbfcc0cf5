#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

// Strength as a single number: of the enemies on the field, which test builds show, and of the player.
class EntityBattlePowerSystem final : public Engine::System {
public:
    static float GetPlayerBattlePower(); // what has been developed, and the chosen team
    static double GetEnemyBattlePower(Engine::World& world);

private:
    void OnCreate() override;
    void OnUpdate() override;
};

} // namespace Dusktide
