#include "home/offers/LimitLevelRewardAdDialog.h"

#include "framework/utility/Random.h"
#include "levels/hud/Main.h"
#include "playerdata/PlayerSave.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/hud/OfferUISlot.h"

namespace Dusktide {

bool LimitLevelRewardAdDialog::ShowButton(Object& home) {
    const UserData& player = UserData::Instance();
    if (player.UnlockLimitLevelDic.empty() || !player.UserWorld.DailyReset.IsHasCount(PopAdsStyle::LimitLevel))
        return false;
    OfferUISlot::ShowButton<LimitLevelRewardAdDialog>(*Game::MainHUD->RightTip, home, SpriteAtlas::Find("sign_map"),
                                                      "x2");
    return true;
}

void LimitLevelRewardAdDialog::Init(const std::any&) {
    constexpr int levels = 2, video = 2;
    RewardText->Content = Words("[LimitLevelRewardAdDialog.Content]");
    ShowTimes(UserData::Instance().UserWorld.DailyReset.GetLimitLevelRemainingTime());
    SetOffer(video, [] {
        UserData& player = UserData::Instance();
        player.UserWorld.DailyReset.CostLimitLevelCount();
        if (!player.UnlockLimitLevelDic.empty()) {
            const int chapter = KorvaneFramework::Runtime::Utility::Random::GetRandom(
                static_cast<int>(player.UnlockLimitLevelDic.size()));
            const auto& [index, ids] = *std::next(player.UnlockLimitLevelDic.begin(), chapter);
            player.UserWorld.RefreshChapterLimitLevel(index, ids, levels);
        }
        PlayerSave::SaveGame();
    });
}

} // namespace Dusktide
