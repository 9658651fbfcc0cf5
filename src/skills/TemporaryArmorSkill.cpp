/*
 * Hurts enemies around a tap and gives zombies there a shield. The skill doesn't build the shield:
 * it puts an AddDefenseShield request on each chosen zombie, and TemporaryArmorSystem turns that
 * into a new DefenseShield or adds it to the one that is there. The system's last pass compares
 * shield and picture, so that the picture comes and goes with the shield. Both sides meet just in
 * these components.
 */
#include "battle/combat/Armor.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/units/UnitData.h"
#include "engine/core/Format.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "skills/SkillLogic.h"
#include "tables/GameUtility.h"

namespace Dusktide {

struct TemporaryArmorPara final : CharacterSkillPara {
    float Radius = 0;
    float Damage = 0; // to each enemy there
    int MaxBenefitZombieNumber = 0;
    float BaseAddDefenseHpProportion = 0, MaxDefenseHpProportion = 0; // of a zombie's own hit points
    float EnemyNumberEffectAddHpProportion = 0;                       // more for every three zombies there
    float MaxEnemyEffectAddHpProportion = 0;

    std::vector<std::string> GetPara() const override {
        std::vector<std::string> values{Format("{0:F1}", Radius), Format("{0:F1}", Damage),
                                        std::to_string(MaxBenefitZombieNumber)};
        for (const float share : {BaseAddDefenseHpProportion, MaxDefenseHpProportion, EnemyNumberEffectAddHpProportion,
                                  MaxEnemyEffectAddHpProportion})
            values.push_back(Format("{0:P0}", share));
        return values;
    }
};
REFLECT_DERIVED(TemporaryArmorPara, CharacterSkillPara, Radius, Damage, MaxBenefitZombieNumber,
                BaseAddDefenseHpProportion, MaxDefenseHpProportion, EnemyNumberEffectAddHpProportion,
                MaxEnemyEffectAddHpProportion)

namespace {

struct AddDefenseShield { // asks for a shield, or for more of it
    float AddTotalHpProportion, MaxAddHpProportion;
};
// Remembers the picture on the zombie, so that the system can destroy it later.
struct ShieldEffectData {
    Entity EffectEntity;
};

} // namespace

// The horde around the tap freezes over, and whoever stands among it is hurt.
class TemporaryArmorSkill final : public SkillLogic<TemporaryArmorPara> {
    float Radius() const override { return Para().Radius; }

    void OnPointerClick(Float2 at) override {
        GetDefenseShield(at);
        LeaveEffect(at);
        OnSkillUse();
        Strike(at).OnComplete([this] { Dispose(); });
    }

    void GetDefenseShield(Float2 center) const {
        const TemporaryArmorPara& para = Para();
        World& world = World::Current();
        std::vector<Entity> zombies;
        world.ForEachInOrder(With<UnitData, AttackData, HPData>, Without<Dead>,
                             [&](Entity unit, const TeamId& team, const Translation& at, Buffer<DamageEvent>& hits) {
                                 // Squares are compared, which saves the root; a unit exactly on
                                 // the rim is left out.
                                 if (DistanceSq(at.Value.Xy(), center) >= para.Radius * para.Radius) return;
                                 if (team.Value == Constant::PlayerZombieTeamId) zombies.push_back(unit);
                                 if (GameUtility::IsPlayerEnemy(team.Value)) hits.Add({.Damage = para.Damage});
                             });
        // The division is between whole numbers, so 7 zombies make 2 steps. It comes before the
        // list is cut, so those who get no shield still raise the share of the others.
        const float crowd = static_cast<float>(zombies.size() / 3) * para.EnemyNumberEffectAddHpProportion;
        // The limit holds for the crowd's part alone. With a base of 0.2, 0.05 a step and a limit
        // of 0.1, 7 zombies give 0.3, and 10 give 0.3 too, as their 0.15 is cut to 0.1.
        const float share = para.BaseAddDefenseHpProportion + std::min(para.MaxEnemyEffectAddHpProportion, crowd);
        // Whoever comes first in the order of the visit keeps his place; distance to the tap plays
        // no part.
        if (std::ssize(zombies) > para.MaxBenefitZombieNumber)
            zombies.resize(static_cast<size_t>(para.MaxBenefitZombieNumber));
        for (const Entity zombie : zombies) world.Add(zombie, AddDefenseShield{share, para.MaxDefenseHpProportion});
    }
};
REFLECT_DERIVED(TemporaryArmorSkill, SkillLogicBase)

class TemporaryArmorSystem final : public System {
    void OnUpdate() override {
        ForEach(Without<Dead, DefenseShield>, [](Entity zombie, const AddDefenseShield& more, const HPData& hp) {
            // The shield is measured by the original hit points, not the present ones, so a
            // wounded zombie gets as much as a healthy one.
            Commands().Add(zombie, DefenseShield{hp.Hp.OriginalValue, more.MaxAddHpProportion,
                                                 std::min(more.AddTotalHpProportion, more.MaxAddHpProportion), false});
            // The last pass visits just entities with this buffer, so without it the shield would
            // never be drawn.
            Commands().Add(zombie, Buffer<ShieldEffectData>());
            Commands().Remove<AddDefenseShield>(zombie);
        });
        ForEach(Without<Dead>, [](Entity zombie, DefenseShield& shield, const AddDefenseShield& more) {
            // A shield that was used up comes to life again, and the last pass may then draw it
            // anew.
            shield.IsProportionZero = false;
            // The limit is the one stored with the shield when it was made. At a maximum of 0.5, a
            // share of 0.3 with 0.3 more ends at 0.5.
            shield.CurrentHpProportion =
                std::min(shield.CurrentHpProportion + more.AddTotalHpProportion, shield.MaxHpProportion);
            // The request goes away in both passes, so that one cast counts once.
            Commands().Remove<AddDefenseShield>(zombie);
        });
        // Dead is an optional part here and not shut out as above, because the dead must be
        // visited to lose their picture.
        ForEach([](Entity zombie, Buffer<ShieldEffectData>& effects, const DefenseShield& shield, const Dead* dead) {
            if (shield.IsProportionZero || dead) {
                for (const ShieldEffectData& effect : effects) DestroyCommands().Destroy(effect.EffectEntity);
                // An empty buffer means that nothing is drawn, so it must be cleared for a renewed
                // shield to get its picture.
                effects.Clear();
            } else if (effects.Empty()) {
                effects.Add({SpriteSheetParticleSystem::CreateParticle(
                    {.Id = SpriteSheetParticleValue::Magic_shield, .Position = {0, 0.4f, -1}, .Parent = zombie})});
            }
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::TemporaryArmorSystem)
