/*
 * Keeps the two skill buttons in step with the battle. Each frame it updates the hint and counts
 * the cool-downs, and when a battle begins or ends it clears the seals and refreshes both buttons.
 * Apart from that, a SealControls event can seal random unit slots and skills and stop the energy
 * for a while; a routine lifts this again. m_IsInBattle remembers the state of the last frame and
 * also tells RefreshSkill whether it may reset the cool-down display.
 */
#include "skills/SkillBar.h"

#include "battle/bosses/Boss.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Random.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "skills/SkillLogic.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/levels/LevelDataConfig.h"

#include <algorithm>

namespace Dusktide {
namespace {

// So many of them, at random.
template <class T> std::vector<T> Choose(std::vector<T> from, int count) {
    // One random element goes in each round: of five with a count of 2, three are dropped. A list
    // no longer than count comes back whole, and the rotation keeps the order of those that stay.
    while (std::ssize(from) > count) {
        const auto out = from.begin() + Random::Shared().Int(0, static_cast<int>(from.size()));
        std::rotate(out, out + 1, from.end()); // GCC 14 suspects erase() of reading too far
        from.pop_back();
    }
    return from;
}

bool IsInBattle() {
    const LevelAttempt& attempt = LevelAttempt::Current();
    // A level whose outcome is decided no longer counts as battle, even while the player is still
    // in it.
    return attempt.IsInLevel && !attempt.IsDecided;
}

} // namespace

void SkillBar::OnCreate() {
    Current = this;
    SealControls::Happens.Add(this, [this](const SealControls& seal) { Seal(seal); });
}

// What is free again is free for good, whoever else had sealed it.
void SkillBar::Seal(const SealControls& seal) {
    const std::vector<Ref<UnitSlot>>& slots = Game::MainHUD->Slots;
    // Empty slots, with a UnitId of -1, and slots already sealed are left out, so the count isn't
    // wasted on them.
    std::vector<UnitSlot*> free;
    for (const Ref<UnitSlot>& slot : slots)
        if (slot->UnitId != -1 && !slot->GetSealState()) free.push_back(slot.Get());
    for (UnitSlot* slot : Choose(free, seal.Slots)) slot->SetSealState(true);

    const auto& [a, b] = UserData::Instance().EquipCharacterSkill;
    std::vector<CharacterSkillButton*> skills;
    if (a != -1) skills.push_back(SkillA.Get());
    if (b != -1) skills.push_back(SkillB.Get());
    skills = Choose(skills, seal.Skills);
    for (CharacterSkillButton* skill : skills) skill->SetSealState(true);

    // Zero overrides the usual income; the reset at the end of the routine takes the override away
    // instead of writing a number back.
    if (seal.StopsEnergy) LevelAttempt::Current().EnergyIncreasePerSecond = 0;
    // The routine goes on after Seal has returned, so it holds copies of the event, the slot list
    // and the chosen skills.
    Start([=, attempt = Ref(&LevelAttempt::Current())]() -> Routine {
        // The wait also ends when the attempt is gone. The seals are then lifted early, and just
        // the energy is left alone, since it belonged to that attempt.
        for (float left = seal.Seconds; attempt && left > 0; left -= TimeSystem::DeltaTime()) co_await NextFrame();
        for (const Ref<UnitSlot>& slot : slots)
            if (seal.Slots) slot->SetSealState(false);
        for (CharacterSkillButton* skill : skills) skill->SetSealState(false);
        if (seal.StopsEnergy && attempt) attempt->EnergyIncreasePerSecond.reset();
    });
}

void SkillBar::RefreshSkill() {
    const UserData& player = UserData::Instance();
    SkillA->UpdateData(player.EquipCharacterSkill.SkillA);
    SkillB->UpdateData(player.EquipCharacterSkill.SkillB);
    SetSkillActive(IsInBattle() && !player.CharacterSkills.empty()); // they are also chosen at home
    // During a battle a refresh, for instance after an upgrade, must not touch the running
    // cool-down display.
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
    // Nothing stops the count here, so a rest that is over goes on below zero.
    for (auto& [skill, rest] : LevelAttempt::Current().SkillColdDown) rest.CurrentValue -= TimeSystem::DeltaTime();
    const bool isInBattle = IsInBattle();
    // What follows runs just in the frame in which the battle begins or ends.
    if (isInBattle == m_IsInBattle) return;
    SetSkillSeal(false);
    // RefreshSkill would return early with this still true, so it is false for the call and takes
    // its real value afterwards.
    m_IsInBattle = false;
    RefreshSkill();
    m_IsInBattle = isInBattle;
    if (!isInBattle) return;
    // Against the clock all energy is there from the start.
    constexpr int energySkill = 3;
    const auto& [a, b] = UserData::Instance().EquipCharacterSkill;
    const bool isAgainstTheClock = LevelAttempt::Current().Level->LevelType == LevelType::Challenge;
    constexpr const char* why = "[SkillBar.AllEnergyIsThere]";
    // All seals on both buttons were lifted above, so passing false here undoes nobody else's.
    SkillA->SetSealState(isAgainstTheClock && a == energySkill, why);
    SkillB->SetSealState(isAgainstTheClock && b == energySkill, why);
}

void SkillBar::ShowHint() const {
    const CharacterSkillButton* armed = CharacterSkillButton::Armed.Get();
    const SkillLogicBase* logic = armed ? armed->Logic() : nullptr;
    // An armed skill with an empty Hint hides the whole box, which is how the text vanishes as
    // soon as a skill is used.
    const bool isShown = logic && !logic->Hint.empty();
    Hint->Owner().Parent()->SetActive(isShown);
    if (isShown) Hint->Content = Words(logic->Hint);
}

} // namespace Dusktide
