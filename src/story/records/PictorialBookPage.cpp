/*
 * Draws the head of a collection page with its progress and medal, and pays the reward for a full
 * page. Both buttons lead to Claim and then to the details. Claim changes the page's data, saves
 * and redraws before it raises OnClick for listeners outside.
 */
#include "story/records/PictorialBookPage.h"

#include "framework/audio/AudioComponent.h"
#include "levels/hud/PopUpRewardTip.h"
#include "playerdata/phone/PictorialBookDatabase.h"
#include "playerdata/save/PlayerSave.h"
#include "story/records/RecordDialog.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

constexpr const char* FullPageKey = "[PictorialBookDetailDialog.37dd037e074fc822ef6f6b1d2e0d567d]";

void PictorialBookPage::Init(const std::shared_ptr<PictorialBookBaseCollection>& page, const std::any& userData) {
    UIObject::Init(page, userData);
    // Either button does nothing on an incomplete page. On a page already claimed, Claim returns
    // at once and just the details open.
    for (const Ref<Button>& button : {ClaimButton, MedalButton})
        button->Clicked.Add(this, [this] {
            if (!Value->IsComplete()) return;
            Claim();
            ShowDetail();
        });
    Refresh();
}

void PictorialBookPage::Refresh() {
    const Progress progress = UserData::Instance().UserWorld.Achievement.ProgressOf(*Value);
    Title->Content = Value->GetName();
    Count->Content = progress.GetDesc();
    Count->Color = Value->IsComplete() ? Color{0.25f, 0.48f, 0.2f, 1} : Color{0.78f, 0.2f, 0.24f, 1};
    Medal->Sprite = SpriteAtlas::Find(Value->IsComplete() ? Value->GetIcon() : "icon_page_open");
    MedalCount->Owner().SetActive(!Value->IsComplete());
    MedalCount->Content = progress.GetDesc();
    ClaimButton->Owner().SetActive(Value->Status == PictorialBookItemStatus::Complete);
    Done->SetActive(Value->Status == PictorialBookItemStatus::Claim);
}

void PictorialBookPage::Claim() {
    if (Value->Status != PictorialBookItemStatus::Complete) return;
    // The status changes before the reward is given and the game saved, so the save holds the
    // claim and a further tap isn't paid.
    Value->Status = PictorialBookItemStatus::Claim;
    Value->IsNew = false;
    PopUpRewardTip::Give(ClaimButton->Owner(), Value->Config()->RewardList);
    PlayerSave::SaveGame();
    Refresh();
    // Raised after the status and IsNew have changed, because the panel answers by counting the
    // news again.
    OnClick.Raise();
    Game::Audio->PlayUISound(AudioEnum::UISound_TearOffReward);
}

void PictorialBookPage::ShowDetail() const {
    RecordDialog::Show({Value->GetIcon(), Value->GetName(), Words(FullPageKey), Value->Config()->Desc});
}

} // namespace Dusktide
