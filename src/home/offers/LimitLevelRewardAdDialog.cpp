#include "home/offers/LimitLevelRewardAdDialog.h"

#include "engine/core/Format.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/hud/OfferUISlot.h"

namespace Dusktide {

namespace {

std::vector<int> ChaptersWithRoom(int raids) {
    const UserData& player = UserData::Instance();
    std::vector<int> chapters;
    for (const auto& [chapter, levels] : player.UnlockLimitLevelDic)
        if (player.UserWorld.RoomForLimitLevels(chapter, levels) >= raids) chapters.push_back(chapter);
    return chapters;
}

int Promised() { return ChaptersWithRoom(2).empty() ? 1 : 2; }

} // namespace

bool LimitLevelRewardAdDialog::ShowButton(Object& home) {
    if (ChaptersWithRoom(1).empty() || !UserData::Instance().UserWorld.DailyReset.IsHasCount(PopAdsStyle::LimitLevel))
        return false;
    OfferUISlot::ShowButton<LimitLevelRewardAdDialog>(*Game::MainHUD->RightTip, home, SpriteAtlas::Find("sign_map"),
                                                      Format("x{0}", Promised()));
    return true;
}

void LimitLevelRewardAdDialog::Init(const std::any&) {
    constexpr int video = 2;
    const int raids = Promised();
    RewardText->Content = Words(raids == 1 ? "[LimitLevelRewardAdDialog.One]" : "[LimitLevelRewardAdDialog.Content]");
    ShowTimes(UserData::Instance().UserWorld.DailyReset.GetLimitLevelRemainingTime());
    SetOffer(video, [raids] {
        UserData& player = UserData::Instance();
        player.UserWorld.DailyReset.CostLimitLevelCount();
        if (const std::vector<int> chapters = ChaptersWithRoom(raids); !chapters.empty()) {
            const int chapter = chapters.back(); // there the map opens: nobody would find them elsewhere
            UserWorld& world = player.UserWorld;
            if (chapter < std::ssize(world.ChapterInfos)) // those that are there stay: a film takes no night
                for (LevelInfo& raid : world.ChapterInfos[chapter].LimitLevelInfos) ++raid.RemainDay;
            world.RefreshChapterLimitLevel(chapter, player.UnlockLimitLevelDic[chapter], raids);
        }
        PlayerSave::SaveGame();
    });
}

} // namespace Dusktide
