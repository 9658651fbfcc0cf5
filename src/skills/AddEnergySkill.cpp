#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "skills/CharacterSkillButton.h"
#include "skills/SkillLogic.h"
#include "tables/Game.h"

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

namespace {

// Bolts jump from the button into the counter.
void FlyToCounter(Object& button, Object& counter) {
    constexpr int bolts = 7;
    for (int i = 0; i < bolts; ++i)
        Assets::Instantiate("Skill/EnergyBolt.prefab", *button.Parent())
            .OnComplete(&button, [=, &button, &counter](const AssetHandle& load) {
                Object* bolt = load.Instance();
                if (!bolt) return;
                const float aside = static_cast<float>(i % 3 - 1) * 1.5f;
                const auto fly = [=, &button, &counter](float t) {
                    const Float3 arc{aside * std::sin(t * Pi), 0, 0};
                    bolt->SetWorldPosition(Lerp(button.WorldPosition(), counter.WorldPosition(), t) + arc);
                    bolt->LocalScale = Float3{1, 1, 1} * std::min(t * 6, 1.0f);
                };
                TweenValue(bolt, 0, 1, 0.55f, fly)
                    .SetEase(Ease::InQuad)
                    .SetDelay(static_cast<float>(i) * 0.07f)
                    .OnComplete([bolt, &counter] {
                        KillTweens(&counter);
                        counter.LocalScale = {1, 1, 1};
                        PunchScale(counter, {0.25f, 0.25f, 0}, 0.2f, 1);
                        bolt->Destroy();
                    });
            });
}

} // namespace

class AddEnergySkill final : public SkillLogic<AddEnergyPara> {
    void OnPromptUse() override {
        UserData::Instance().AddCurrency(CurrencyType::Energy, Para().IncreaseEnergy);
        if (CharacterSkillButton)
            FlyToCounter(CharacterSkillButton->Owner(), *Game::MainHUD->EnergyCounter->Find("Icon"));
        OnSkillUse();
        Dispose();
    }
    void OnPointerClick(Float2) override { OnPromptUse(); }
};
REFLECT_DERIVED(AddEnergySkill, SkillLogicBase)

} // namespace Dusktide
