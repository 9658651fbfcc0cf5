/*
 * A skill that adds energy at once and needs no target. It either pays out, starts the button's
 * cool-down and disposes of itself, or, when the energy is full already, shows a tip and takes the
 * skill back. The amount comes from the numbers of the skill's level.
 */
#include "engine/app/Elements.h"
#include "engine/core/Format.h"
#include "levels/hud/EnergyFlight.h"
#include "levels/touch/SpawnTipComponent.h"
#include "playerdata/UserData.h"
#include "skills/CharacterSkillButton.h"
#include "skills/SkillLogic.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

struct AddEnergyPara final : CharacterSkillPara {
    int IncreaseEnergy = 0;

    std::vector<std::string> GetPara() const override { return {std::to_string(IncreaseEnergy)}; }
    std::vector<std::string> Compare(const CharacterSkillPara& next) const override {
        const auto* other = dynamic_cast<const AddEnergyPara*>(&next);
        // With 20 now and 30 at the next level the text is 20->30; equal amounts, or numbers of
        // another kind of skill, give just 20.
        if (!other || other->IncreaseEnergy == IncreaseEnergy) return GetPara();
        return {Format("{0}->{1}", IncreaseEnergy, other->IncreaseEnergy)};
    }
};
REFLECT_DERIVED(AddEnergyPara, CharacterSkillPara, IncreaseEnergy)

class AddEnergySkill final : public SkillLogic<AddEnergyPara> {
    void OnPromptUse() override {
        const Currency& energy = UserData::Instance().GetCurrency(CurrencyType::Energy);
        // At 50 of 50 the skill is kept; at 49 it is used, and the whole amount is handed to
        // AddCurrency.
        if (energy.Value >= energy.MaxLimitValue) return Keep();
        UserData::Instance().AddCurrency(CurrencyType::Energy, Para().IncreaseEnergy);
        if (CharacterSkillButton) ShowEnergyFlight(CharacterSkillButton->Owner().WorldPosition());
        OnSkillUse();
        Dispose();
    }
    void OnPointerClick(Float2) override { OnPromptUse(); }

    // Nothing would come of it.
    void Keep() {
        if (!CharacterSkillButton) return Dispose();
        const Float2 button = Elements::PlaceOf(CharacterSkillButton->Owner()).Center();
        Game::SpawnTip->Show(button, Words("[AddEnergySkill.Full]"), Constant::ColdDownTipColor);
        // This destroys the skill object, so it comes last.
        CharacterSkillButton->OnSkillCancel();
    }
};
REFLECT_DERIVED(AddEnergySkill, SkillLogicBase)

} // namespace Dusktide
