#include "battle/combat/AttackData.h"
#include "battle/units/UnitData.h"
#include "battle/world/LevelAttempt.h"
#include "engine/ecs/Step.h"
#include "playerdata/UserData.h"
#include "tables/Constant.h"

namespace Dusktide {

// Defenders grow with the player: each upgrade that he owns makes those who are there at the start a little stronger.
// Whoever comes later is as strong as the table says, unless the player buys something meanwhile.
class UpdateEntityDataSystem final : public System {
    void OnUpdate() override {
        if (!World().Count(With<HumanData, AttackData, HPData, TeamId>)) return;
        const int level = UserData::Instance().CalcUpgradeTotalLevel();
        int& applied = LevelAttempt::Current().EnemyLevel;
        if (level <= applied) return;
        const int gained = level - std::exchange(applied, level);
        ForEach(With<HumanData>, [=](AttackData& attack, HPData& hp, const TeamId& team) {
            if (team.Value != Constant::HumanTeamId) return;
            attack.BasicAtk += gained / 2;
            hp.Hp.OriginalValue += static_cast<float>(gained * 5);
            hp.Hp.CurrentValue += static_cast<float>(gained * 5);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::UpdateEntityDataSystem)
