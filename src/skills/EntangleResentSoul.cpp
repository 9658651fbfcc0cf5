/*
 * Ends an armed skill on a single tap: the tapped point and the two tuned numbers go to
 * FindEntityAddSkillEffect, the effect is left there, and the use is counted. Nothing is kept
 * between taps.
 */
#include "battle/units/UnitSkills.h"
#include "engine/core/Format.h"
#include "skills/SkillLogic.h"

namespace Dusktide {

struct EntangleResentSoulPara final : CharacterSkillPara {
    float DamageEnemyHpProportion = 0, DamageContinueTime = 0;

    std::vector<std::string> GetPara() const override {
        return {Format("{0:P0}", DamageEnemyHpProportion), Format("{0:F1}", DamageContinueTime)};
    }
};
REFLECT_DERIVED(EntangleResentSoulPara, CharacterSkillPara, DamageEnemyHpProportion, DamageContinueTime)

// A ghost goes from there and haunts an enemy.
class EntangleResentSoul final : public SkillLogic<EntangleResentSoulPara> {
    float Radius() const override { return 0.8f; } // of the grave

    void OnPointerClick(Float2 at) override {
        FindEntityAddSkillEffect({at.X, at.Y, 0}, {Para().DamageEnemyHpProportion, Para().DamageContinueTime});
        LeaveEffect(at);
        OnSkillUse();
        // There is no Strike tween to wait for, and the effect is created under the level's scene,
        // so the skill can end at once.
        Dispose();
    }
};
REFLECT_DERIVED(EntangleResentSoul, SkillLogicBase)

} // namespace Dusktide
