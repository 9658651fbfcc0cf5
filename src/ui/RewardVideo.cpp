/*
 * Asks the ad component for a rewarded film, and shows a dialog when there is none or when it
 * fails.
 */
#include "ui/RewardVideo.h"

#include "framework/ads/AdsComponent.h"
#include "framework/debug/LogPoint.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

namespace Dusktide {

void ShowRewardVideo(const Tracked* owner, int offer, std::function<void()> onReward) {
    // onReward runs whatever the flag says; only the log entry depends on it.
    const auto reward = [offer, onReward = std::move(onReward)](bool watched) {
        onReward();
        if (watched) LogPoint::RecordAdsLog({std::to_string(offer)});
    };
    const auto notReady = [] { TipDialog::Show(TipType::Tip, Words("[Ads.NoReadyTip]")); };
    // Leaves before Game::Ads is used, as it may be null here. The player gets the tip, and
    // onReward isn't called.
    if (!AreFilmsShown()) return notReady();
    Game::Ads->ShowRewardVideo(owner, {.OnReward = reward, .OnError = &ShowAdErrorDialog, .OnNoReadyTip = notReady},
                               offer);
}

bool AreFilmsShown() { return Game::Ads && Game::Ads->CanReward(); }

void ShowAdErrorDialog() { TipDialog::Show(TipType::Warning, Words("[CenterControlComponent.AdErrorContent]")); }

} // namespace Dusktide
