/*
 * Draws one daily quest as a row and pays its reward. Init binds the quest and its place in the
 * list, and Refresh derives the visible parts from the quest's current state, so it can run again
 * after a change. OnUpdate calls it when the progress count differs from the one last drawn. Claim
 * pays and saves, then refreshes, and only then starts the tear-off animation, which works on top
 * of the refreshed row.
 */
#include "story/records/DailyQuestItem.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "levels/hud/PopUpRewardTip.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/player/QuestDatabase.h"
#include "ui/widgets/Sparks.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

constexpr const char* ClaimKey = "[DailyQuestItem.3942529269607a752783c2fb078842d2]";
constexpr const char* ToGoKey = "[DailyQuestItem.cf0a3e55eb8407fcf599c7e9e0886bb1]";

void DailyQuestItem::Init(const std::shared_ptr<QuestBase>& quest, const std::any& place) {
    UIObject::Init(quest, place);
    // The place has to hold an int; with another type any_cast throws std::bad_any_cast.
    m_Place = std::any_cast<int>(place);
    ClaimBtn->Clicked.Add(this, [this] { Claim(); });
    Refresh();
}

void DailyQuestItem::Refresh() {
    constexpr int colours = 4;
    const QuestDatabase& table = *ConfigComponent::Get<QuestDatabase>();
    const QuestConfigBase* config = table.FindQuestConfigBase(*Value);
    if (!config) return Owner().SetActive(false); // the tables have forgotten it
    const bool isClaimed = Value->Status == QuestStatus::Claim, isComplete = Value->Status == QuestStatus::Complete;
    const Progress progress = Value->GetProgress();
    // Remembered so that OnUpdate redraws only when the count has moved, not on each call.
    m_ShownCount = progress.Count;
    Title->Content = config->Title;
    Desc->Content = config->Desc;
    Icon->Sprite = SpriteAtlas::Find(table.FindGroup(*Value)->Icon);
    Fill->FillAmount = progress.Ratio();
    Fill->Owner().Parent()->SetActive(!isClaimed);
    ProgressText->Content = progress.GetDesc();
    Rewards->Owner().SetActive(isClaimed);
    Rewards->Show(Value->QuestRewards);

    // An unclaimed row takes one of four backgrounds by its place: places 0 to 3 give rank1 to
    // rank4, and place 4 begins again with rank1. A claimed row ignores its place.
    const std::string background = isClaimed ? Format("icon_dailyMission_active{0}", Value->IsGrandPrize ? 2 : 1)
                                             : Format("smartphone_dailyMission_rank{0}", m_Place % colours + 1);
    Background->Sprite = SpriteAtlas::Find(background);
    Background->SetNativeSize();
    ClaimBtn->Owner().SetActive(!isClaimed);
    ClaimBtn->Interactable = isComplete;
    ClaimBtn->Get<Image>()->Sprite =
        SpriteAtlas::Find(isComplete ? "icon_dailyMission_normal" : "icon_dailyMission_disable");
    ClaimBtnText->Content = Format(Words(isComplete ? ClaimKey : ToGoKey), progress.Of - progress.Count);
    GrandPrize->SetActive(Value->IsGrandPrize);
}

void DailyQuestItem::OnUpdate() {
    if (Value && Value->GetProgress().Count != m_ShownCount) Refresh();
}

void DailyQuestItem::Claim() {
    // Checked here as well as through Interactable, because TearOff switches the button on again
    // while the stub flies.
    if (Value->Status != QuestStatus::Complete) return;
    DailyQuest::Claim(*Value);
    PopUpRewardTip::Give(ClaimBtn->Owner(), Value->QuestRewards);
    PlayerSave::SaveGame();
    // Refresh hides the button of a claimed quest, so it has to come before TearOff, which shows
    // it once more for the animation.
    Refresh();
    TearOff();
    BurstSparks(ClaimBtn->Owner(), SpriteAtlas::Find("icon_gold_Normal"), Value->IsGrandPrize ? 28 : 12);
    Game::Audio->PlayUISound(AudioEnum::UISound_TearOffReward);
}

void DailyQuestItem::TearOff() {
    Object& stub = ClaimBtn->Owner();
    stub.SetActive(true);
    ClaimBtn->Interactable = true; // else it would look locked
    stub.Get<Image>()->Sprite = SpriteAtlas::Find("icon_dailyMission_normal");
    auto* group = stub.Get<CanvasGroup>();
    const Float2 from = stub.Rectangle->AnchoredPosition;
    TweenValue(&stub, 0, 1, 0.4f,
               [=, &stub](float way) {
                   // The offset is measured from the starting position, with way going from 0 to
                   // 1. Halfway the stub is at (25, -65) with an alpha of 0.75; at the end it is
                   // at (50, -260) and invisible. The squares give the falling motion, so the
                   // easing stays linear.
                   stub.Rectangle->AnchoredPosition = from + Float2{50 * way, -260 * way * way};
                   stub.LocalRotation = Quaternion::RotateZ(-0.5f * way);
                   group->Alpha = 1 - way * way;
               })
        .SetEase(Ease::Linear)
        .OnComplete([&stub] { stub.SetActive(false); });
}

} // namespace Dusktide
