#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

struct AttackData;
struct HPData;

// Strength as a single number: of the enemies on the field, which test builds show, and of the player.
class EntityBattlePowerSystem final : public Engine::System {
public:
    static inline double EnemyBattlePower = 0; // of the last frame, in test builds

    static float GetPlayerBattlePower(); // what has been developed, and the chosen team
    static double GetEnemyBattlePower(Engine::World& world);
    static double GetBattleCalcPower(const AttackData& attack, const HPData& hp); // of one unit

private:
    void OnCreate() override;
    void OnUpdate() override;
};

} // namespace Dusktide
