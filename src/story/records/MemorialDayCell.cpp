/*
 * Shows one achievement in a list, pays its reward and opens its details. Init binds the
 * achievement and connects the buttons, and Refresh draws the cell from the achievement's status.
 * Claim changes that status, saves, redraws the cell and then opens the same details that the
 * detail button shows.
 */
#include "story/records/MemorialDayCell.h"

#include "framework/audio/AudioComponent.h"
#include "levels/hud/PopUpRewardTip.h"
#include "playerdata/phone/AchievementDatabase.h"
#include "playerdata/save/PlayerSave.h"
#include "story/records/RecordDialog.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

constexpr const char* BronzeMemoryKey = "[AchievementDetailDialog.b5db29b9c1ea3616bd505c817ebeee94]";
constexpr const char* SilverMemoryKey = "[AchievementDetailDialog.945d0e8c1810fa5322e9489c74dc481a]";
constexpr const char* GoldMemoryKey = "[AchievementDetailDialog.07044806ff781a76dcb2400f6cd8eab6]";
constexpr const char* BronzeCollectionKey = "[AchievementDetailDialog.78e7f625c0cd6a9cb5433fc17b532a61]";
constexpr const char* SilverCollectionKey = "[AchievementDetailDialog.5b3929aae5040b7bf3d3abb919e6e898]";
constexpr const char* GoldCollectionKey = "[AchievementDetailDialog.b32f714e98b9a7bf7d7f4730e3ae7dfe]";

void MemorialDayCell::Init(const std::shared_ptr<AchievementBase>& achievement, const std::any& userData) {
    UIObject::Init(achievement, userData);
    DetailButton->Clicked.Add(this, [this] { ShowDetail(); });
    ClaimButton->Clicked.Add(this, [this] { Claim(); });
    Refresh();
}

void MemorialDayCell::Refresh() {
    const AchievementConfigBase& config = *Value->Config(); // the list leaves out those without one
    const bool isOpen = Value->Status == AchievementStatus::NotComplete;
    const bool isClaimed = Value->Status == AchievementStatus::Claim;
    const Progress progress = Value->GetProgress();
    Icon->Sprite = SpriteAtlas::Find(Value->GetIcon());
    Icon->Color = isOpen ? Unknown : White;
    Title->Content = config.Title;
    Desc->Content = isOpen ? Value->GetDesc() : Value->CompleteDateTime.ToString("yyyy.MM.dd");
    ProgressFill->FillAmount = progress.Ratio();
    ProgressText->Content = progress.GetDesc();
    // The bar, the claim button and the done mark exclude each other: NotComplete shows the first,
    // Complete the second, Claim the third.
    ProgressFill->Owner().Parent()->SetActive(isOpen);
    Rewards->Show(config.RewardList);
    ClaimButton->Owner().SetActive(Value->Status == AchievementStatus::Complete);
    Done->SetActive(isClaimed);
}

void MemorialDayCell::Claim() {
    if (Value->Status != AchievementStatus::Complete) return;
    // Set before saving, so that the save holds the claim, and a second tap stops at the check
    // above.
    Value->Status = AchievementStatus::Claim;
    PopUpRewardTip::Give(ClaimButton->Owner(), Value->Config()->RewardList);
    PlayerSave::SaveGame();
    Refresh();
    ShowDetail();
    Game::Audio->PlayUISound(AudioEnum::UISound_TearOffReward);
}

void MemorialDayCell::ShowDetail() const {
    // The row is picked by the achievement's type, the column by its trophy. Both enums serve as
    // plain indexes, so their order has to match this table, and a new value in either needs a new
    // row or column.
    constexpr const char* kinds[2][3] = {{BronzeMemoryKey, SilverMemoryKey, GoldMemoryKey},
                                         {BronzeCollectionKey, SilverCollectionKey, GoldCollectionKey}};
    const char* kind = kinds[static_cast<size_t>(Value->Type)][static_cast<size_t>(Value->TrophyType)];
    // The shade is taken over from the icon as Refresh set it, so an achievement still open
    // appears as a shadow in the dialog too, and without the glow.
    RecordDialog::Show(
        {Value->GetIcon(), Value->GetName(), Words(kind), Value->GetDesc() + Value->GetMissing(), Icon->Color});
}

} // namespace Dusktide
