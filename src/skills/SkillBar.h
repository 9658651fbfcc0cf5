#pragma once

#include "skills/CharacterSkillButton.h"

namespace Dusktide {

struct SealControls;

// The two skills that the player has chosen, on the main screen. They are there in battle, and wherever somebody else
// wants them seen.
class SkillBar final : public Component {
public:
    static inline Ref<SkillBar> Current;

    Ref<Object> Group; // what is hidden while there are no skills
    Ref<CharacterSkillButton> SkillA, SkillB;
    Ref<Text> Hint; // what an armed skill waits for

    void RefreshSkill();
    void SetSkillActive(bool active) const { Group->SetActive(active); }
    void SetSkillSeal(bool isSeal) const;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void ShowHint() const;
    void Seal(const SealControls& seal);
    bool m_IsInBattle = false;
};
REFLECT_DERIVED(SkillBar, Component, Group, SkillA, SkillB, Hint)

} // namespace Dusktide
