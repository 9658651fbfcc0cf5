/*
 * Turns fragments into progress on one award of one person, a press at a time, and hands the award
 * out when enough are in. Init binds the row to its table entry and fills in what stays the same;
 * UpdateUIShow redraws what changes. Each press runs ResearchBtnClick, which changes UserData,
 * calls Complete on the last point and raises OnResearch so that others can follow. The progress
 * lives in UserData, not in the row.
 */
#include "home/research/UpgradeResearchFragmentItem.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "framework/utility/Coroutine.h"
#include "levels/GoalComponent.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "ui/announcements/AnnounceEvents.h"
#include "ui/widgets/Sparks.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

constexpr const char* NewZombieKey = "[UpgradeResearchFragmentItem.1e8a012d31c010df69b600eaca3ec2a2]";
constexpr const char* NewSkillKey = "[UpgradeResearchFragmentItem.699143b15a4fb272389722ad632724aa]";

void UpgradeResearchFragmentItem::OnCreate() {
    ResearchBtn->OnPress.Add(this, [this] { ResearchBtnClick(); });
    // A held button presses again and again, so the save waits for the release; Complete saves by
    // itself.
    ResearchBtn->OnRelease.Add(this, [] { PlayerSave::SaveGame(); });
}

const SoulGoalReward& UpgradeResearchFragmentItem::Reward() const {
    return ConfigComponent::Get<SoulFragmentDatabase>()->FindSoulFragmentConfig(m_Person)->SoulAwards.at(m_Award);
}

void UpgradeResearchFragmentItem::Init(DrawIdeaPerson person, size_t award) {
    m_Person = person;
    m_Award = award;
    // Reward reads m_Person and m_Award, so both are set before this.
    const auto& [reward, desc] = Reward();
    // Para must hold an int: a skill's id for Skill, and a unit's id for every other type.
    const int id = std::get<int>(reward.Para);
    const char* kind = NewZombieKey;
    if (reward.Type == GoalRewardType::Skill) {
        kind = NewSkillKey;
        const auto* skill = ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(id);
        TargetIcon->Sprite = SpriteAtlas::Find(skill->Icon);
        Label->Content = skill->Name;
    } else {
        const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(id);
        TargetIcon->Sprite = SpriteAtlas::Find(unit->Sprite);
        Label->Content = unit->Name;
    }
    Style->Content = Words(kind);
    Content->Content = desc;
    const auto* config = ConfigComponent::Get<SoulFragmentDatabase>()->FindSoulFragmentConfig(person);
    SoulIcon->Sprite = SpriteAtlas::Find(config->SoulSpriteOrdinary);
    UpdateUIShow();
}

void UpgradeResearchFragmentItem::UpdateUIShow() {
    // The list must already be as long as the awards, or at() throws; the centre sees to that
    // before it calls Init.
    const ResearchData& data = UserData::Instance().SoulResearchs[m_Person].researchDatas.at(m_Award);
    const int done = static_cast<int>(data.ResearchValue);
    ResearchBtn->Owner().SetActive(!data.IsUnLock);
    const bool canResearch = UserData::Instance().DrawIdeaFragments[m_Person] > 0;
    ResearchBtn->Get<Image>()->Sprite = SpriteAtlas::Find(canResearch ? "button_green" : "button_grey");
    CompleteIcon->SetActive(data.IsUnLock);
    SliderText->Content = Format("{0}/{1}", done, Needed);
    // At 120 points the text is "120/300", the bar stands at 0.4 and 180 are still to go.
    Slider->FillAmount = static_cast<float>(done) / Needed;
    const char* toGo = "[UpgradeResearchFragmentItem.ToGo]";
    ToGo->Content = Format(Words(toGo), Needed - done);
}

void UpgradeResearchFragmentItem::ResearchBtnClick() {
    UserData& player = UserData::Instance();
    int& fragments = player.DrawIdeaFragments[m_Person];
    ResearchData& data = player.SoulResearchs[m_Person].researchDatas.at(m_Award);
    // A held finger goes on pressing after the last fragment or the last point, so such presses
    // must do nothing.
    if (fragments < 1 || data.IsUnLock) return;
    --fragments;
    ++data.ResearchValue;
    constexpr int beat = 6; // a sound for each press would be a noise
    const int done = static_cast<int>(data.ResearchValue);
    if (done % beat == 0) Game::Audio->PlayUISound(AudioEnum::UISound_Slider);
    // Before the redraw, so that the button gives way to the finished mark at once. Listeners are
    // told last and see the new state.
    if (done >= Needed) Complete();
    UpdateUIShow();
    OnResearch.Raise();
}

void UpgradeResearchFragmentItem::Complete() {
    // Marked before the reward is given, so the guard in ResearchBtnClick already holds; the save
    // below then covers mark, spent fragments and reward together.
    UserData::Instance().SoulResearchs[m_Person].researchDatas.at(m_Award).IsUnLock = true;
    const GoalReward& award = Reward().Award;
    GoalComponent::InvokeReward(award);
    PlayerSave::SaveGame();
    BurstSparks(TargetIcon->Owner(), SoulIcon->Sprite, 18, 260);
    if (auto event = ConvertRewardEvent(award)) Utility::Coroutine::Run(Event::RunEvent({std::move(event)}));
}

} // namespace Dusktide
