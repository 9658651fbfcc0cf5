/*
 * Follows a reward that flies to its counter as a tip and is paid on arrival. The fixture starts a
 * battle and sends off 77 Blood; the tests then let it arrive, destroy it on its way, or save and
 * load around it. In each case the player must end with 77.
 */
#include "levels/hud/PopUpRewardTip.h"

#include "levels/LevelGame.h"
#include "playerdata/save/PlayerSave.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {
namespace {

struct PopUpReward : testing::Test, LevelGame {
    static constexpr CurrencyType Type = CurrencyType::Blood;

    PopUpReward() {
        Until([] { return Game::MainHUD != nullptr; });
        // The limit of 10 lies far below the 77, and the balance starts at 0 without growing, so
        // any change comes from the tip.
        Player().GetCurrency(Type).MaxLimitValue = 10;
        Player().SetCurrencyValue(Type, 0);
        Player().BloodIncreasePerSecond = 0;
        PopUpRewardTip::CreateTip(Float3(), Type, 77);
    }
    static double Has() { return Player().GetCurrencyValue(Type); }
    static PopUpRewardTip* Tip() { return Game::HUD->DialogRoot->GetInChildren<PopUpRewardTip>(); }
};

TEST_F(PopUpReward, ArrivesOnceWhateverTheLimit) {
    ASSERT_TRUE(Until([] { return Tip() != nullptr; }));
    EXPECT_EQ(Has(), 0);
    ASSERT_TRUE(Until([] { return !Tip(); }));
    EXPECT_EQ(Has(), 77);
}

TEST_F(PopUpReward, IsNotLostWithItsScreen) {
    ASSERT_TRUE(Until([] { return Tip() != nullptr; }));
    Tip()->Owner().Destroy();
    Frames(60);
    EXPECT_EQ(Has(), 77);
}

TEST_F(PopUpReward, IsThereAfterAGameThatEndsOnItsWay) {
    PlayerSave::SaveGame();
    ASSERT_TRUE(PlayerSave::IsSaved());
    auto loaded = Saved();
    ASSERT_TRUE(Until([] { return Has() == 77; }));
    Frames(5);
    auto later = Saved();
    // The first save still owes the reward and has to pay it on loading; the second already holds
    // it and must not reach 154.
    UserData::Load(std::move(loaded));
    EXPECT_EQ(Has(), 77);
    UserData::Load(std::move(later));
    EXPECT_EQ(Has(), 77);
}

} // namespace
} // namespace Dusktide
