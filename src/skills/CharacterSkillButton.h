#pragma once

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "levels/touch/SpawnTipComponent.h"
#include "tables/Value.h"
#include "tables/player/CharacterSkillDatabase.h"

namespace Dusktide {

class SkillLogicBase;

// A skill under the player's thumb. A tap arms it, and the next one on the field uses it; another tap here disarms it.
class CharacterSkillButton final : public Component {
public:
    static inline Ref<CharacterSkillButton> Armed; // at most one is

    Ref<Image> Icon;
    Ref<Dusktide::Button> Button;
    Ref<Object> Active;             // while it is armed
    Ref<Object> LockMask, LockIcon; // while it is sealed
    Ref<Image> ColdDown;            // shrinks until the skill is ready again
    Ref<Text> ColdDownTime;
    Ref<Image> Effect; // a copy of it bursts from the button

    void UpdateData(int skillId); // -1: none
    void Refresh();               // reads the skill anew and disarms it
    const SkillLogicBase* Logic() const;
    const CharacterSkillConfig* Config() const { return m_Config; }

    void OnSkillUse() { ShowColdDown(m_ColdDownTime); }
    void OnSkillCancel();
    void ShowColdDown(float time);                               // of several, the one that ends first counts
    void SetSealState(bool isSeal, const char* why = SealedKey); // which a tap on it tells

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override { ReleaseSkillObject(); }

private:
    bool IsOn() const { return Armed.Get() == this; }
    void Arm();
    void Begin(const Template* skill);
    void ReleaseSkillObject();
    void ShowState();
    void ShowEffect(float lifeTime);
    Value& Rest() const; // what is left of the running cool-down

    int m_SkillId = -1;
    const CharacterSkillConfig* m_Config = nullptr;
    const SkillUpgradeConfig* m_Step = nullptr; // what it can at its level
    AssetHandle m_Template; // is there before the first use: the next tap on the field may follow at once
    Ref<Object> m_SkillObject;
    float m_ColdDownTime = 0; // after a use
    bool m_IsSealed = false;
    const char* m_WhySealed = SealedKey;
};
REFLECT_DERIVED(CharacterSkillButton, Component, Icon, Button, Active, LockMask, LockIcon, ColdDown, ColdDownTime,
                Effect)

} // namespace Dusktide
