#include "ui/OfferDialog.h"

#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"
#include "ui/RewardVideo.h"

namespace Dusktide {

void OfferDialog::SetOffer(int video, std::function<void()> onReward) {
    const auto close = [this] {
        const auto decided = OnClickButton;
        Dispose();
        if (decided) decided();
    };
    Refuse->Clicked.Add(this, close);
    Play->Clicked.Add(this, [=] {
        ShowRewardVideo(nullptr, video, onReward);
        close();
    });
}

void OfferDialog::OnOpen() {
    FadeIn();
    KorvaneGame::Game::Audio->PlayUISound(KorvaneFramework::Runtime::AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
