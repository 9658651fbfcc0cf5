/*
 * Offers one or two extra limited levels in a random chapter for watching a film. ShowButton puts
 * the offer on the home screen, and Init draws the chapter and leaves a callback that counts the
 * film, adds the levels and saves. Both take the number from Promised.
 */
#include "home/offers/LimitLevelRewardAdDialog.h"

#include "engine/core/Format.h"
#include "framework/utility/Random.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/levels/ChapterDatabase.h"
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

// Two as soon as one chapter can hold two: with room for 0, 1 and 3 the third chapter decides it,
// with 0 and 1 it is one.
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
    // Relies on ShowButton having found a chapter with room for at least one; otherwise there
    // would be none to draw from.
    const std::vector<int> chapters = ChaptersWithRoom(raids);
    const int chapter = KorvaneFramework::Runtime::Utility::Random::GetRandom(chapters);
    // The map may open elsewhere, so he hears where to look for them.
    const std::string& place = ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs[chapter].Name;
    RewardText->Content = Format(
        Words(raids == 1 ? "[LimitLevelRewardAdDialog.One]" : "[LimitLevelRewardAdDialog.Content]"), place);
    ShowTimes(UserData::Instance().UserWorld.DailyReset.GetLimitLevelRemainingTime());
    // Number and chapter are captured by value, so what is given matches the text.
    SetOffer(video, [raids, chapter] {
        UserData& player = UserData::Instance();
        UserWorld& world = player.UserWorld;
        world.DailyReset.CostLimitLevelCount();
        // A chapter without an entry yet has no levels whose days need raising.
        if (chapter < std::ssize(world.ChapterInfos)) // those that are there stay: a film takes no night
            for (LevelInfo& raid : world.ChapterInfos[chapter].LimitLevelInfos) ++raid.RemainDay;
        world.RefreshChapterLimitLevel(chapter, player.UnlockLimitLevelDic[chapter], raids);
        PlayerSave::SaveGame();
    });
}

} // namespace Dusktide
