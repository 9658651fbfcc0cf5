/*
 * Wires the two buttons of an offer so that either closes the dialog, and lets it react to taps
 * only half a second after opening.
 */
#include "ui/OfferDialog.h"

#include "engine/core/Format.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/audio/AudioComponent.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "ui/RewardVideo.h"

namespace Dusktide {

void OfferDialog::SetOffer(int video, std::function<void()> onReward) {
    const auto close = [this] {
        // Copied first, because Dispose destroys the owner and the member may go with it.
        const auto decided = OnClickButton;
        Dispose();
        if (decided) decided();
    };
    Refuse->Clicked.Add(this, close);
    // Holds copies of video, onReward and close, since SetOffer has long returned when the click
    // comes.
    Play->Clicked.Add(this, [=] {
        ShowRewardVideo(nullptr, video, onReward);
        close();
    });
}

void OfferDialog::ShowTimes(int left) {
    Times->Content = Format("{0}/{1}", left, UserData::Instance().UserWorld.DailyReset.MaxPopAdsCount);
}

void OfferDialog::OnOpen() {
    FadeIn();
    Start(WakeUp());
    // Kept in a member so that the hold isn't given up when OnOpen returns.
    m_Hold.emplace();
    Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_PaperDialogShow);
}

// It may have opened under a finger that was tapping something else, and a film can't be left.
Routine OfferDialog::WakeUp() {
    bool& isAwake = Owner().GetOrAdd<CanvasGroup>().Interactable;
    isAwake = false;
    co_await Seconds(0.5f);
    isAwake = true;
}

} // namespace Dusktide
