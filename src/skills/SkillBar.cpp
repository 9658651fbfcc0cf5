#include "skills/SkillBar.h"

#include "battle/world/LevelAttempt.h"
#include "framework/localization/LocalizationComponent.h"
#include "playerdata/UserData.h"
#include "skills/SkillLogic.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"

namespace Dusktide {

void SkillBar::RefreshSkill() {
    const UserData& player = UserData::Instance();
    SkillA->UpdateData(player.EquipCharacterSkill.SkillA);
    SkillB->UpdateData(player.EquipCharacterSkill.SkillB);
    SetSkillActive(!player.CharacterSkills.empty());
    if (m_IsInBattle) return;
    SkillA->ShowColdDown(1);
    SkillB->ShowColdDown(1);
}

void SkillBar::SetSkillSeal(bool isSeal) const {
    SkillA->SetSealState(isSeal);
    SkillB->SetSealState(isSeal);
}

// A battle begins with skills that are nearly ready, and ends with none armed.
void SkillBar::OnUpdate() {
    ShowHint();
    const LevelAttempt& attempt = LevelAttempt::Current();
    const bool isInBattle = attempt.IsInLevel && !attempt.IsDecided;
    if (isInBattle == m_IsInBattle) return;
    SetSkillSeal(false);
    m_IsInBattle = false;
    RefreshSkill();
    m_IsInBattle = isInBattle;
    if (!isInBattle) return SetSkillActive(false);
    // Against the clock all energy is there from the start.
    constexpr int energySkill = 3;
    const auto& [a, b] = UserData::Instance().EquipCharacterSkill;
    const bool isAgainstTheClock = attempt.Level->LevelType == LevelType::Challenge;
    SkillA->SetSealState(isAgainstTheClock && a == energySkill);
    SkillB->SetSealState(isAgainstTheClock && b == energySkill);
}

void SkillBar::ShowHint() const {
    const CharacterSkillButton* armed = CharacterSkillButton::Armed.Get();
    const SkillLogicBase* logic = armed ? armed->Logic() : nullptr;
    const bool isShown = logic && !logic->Hint.empty();
    Hint->Owner().Parent()->SetActive(isShown);
    if (isShown) Hint->Content = KorvaneGame::Game::Localization->GetScriptString(logic->Hint);
}

} // namespace Dusktide
