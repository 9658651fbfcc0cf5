#include "engine/core/Format.h"
#include "levels/hud/EnergyFlight.h"
#include "playerdata/UserData.h"
#include "skills/CharacterSkillButton.h"
#include "skills/SkillLogic.h"

namespace Dusktide {

struct AddEnergyPara final : CharacterSkillPara {
    int IncreaseEnergy = 0;

    std::vector<std::string> GetPara() const override { return {std::to_string(IncreaseEnergy)}; }
    std::vector<std::string> Compare(const CharacterSkillPara& next) const override {
        const auto* other = dynamic_cast<const AddEnergyPara*>(&next);
        if (!other || other->IncreaseEnergy == IncreaseEnergy) return GetPara();
        return {Format("{0}->{1}", IncreaseEnergy, other->IncreaseEnergy)};
    }
};
REFLECT_DERIVED(AddEnergyPara, CharacterSkillPara, IncreaseEnergy)

class AddEnergySkill final : public SkillLogic<AddEnergyPara> {
    void OnPromptUse() override {
        UserData::Instance().AddCurrency(CurrencyType::Energy, Para().IncreaseEnergy);
        if (CharacterSkillButton) ShowEnergyFlight(CharacterSkillButton->Owner().WorldPosition());
        OnSkillUse();
        Dispose();
    }
    void OnPointerClick(Float2) override { OnPromptUse(); }
};
REFLECT_DERIVED(AddEnergySkill, SkillLogicBase)

} // namespace Dusktide
