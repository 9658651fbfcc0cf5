#include "levels/LevelGame.h"
#include "story/phone/RegisterAccountDialog.h"
#include "story/phone/SmartPhoneWindow.h"
#include "story/phone/SocialNetworkPanel.h"

namespace Dusktide {
namespace {

struct PhoneGame : LevelGame {
    PhoneGame() {
        Player().PlayerName = "Grue";
        EXPECT_TRUE(Until([] { return KorvaneGame::Game::MainHUD; }));
    }
    SocialNetworkPanel& OpenFeed() {
        Ref<SocialNetworkPanel> feed;
        SmartPhoneWindow::OpenApplication<SocialNetworkPanel>([&](SocialNetworkPanel& panel) { feed = &panel; });
        EXPECT_TRUE(Until([&] { return static_cast<bool>(feed); }));
        return *feed;
    }
};

TEST(SmartPhone, IsNewEachTimeButStaysWhenItIsOpenedOnItsWayOut) {
    PhoneGame game;
    const auto phone = [] { return Windows::Active<SmartPhoneWindow>(); };
    const Ref<SocialNetworkPanel> feed = &game.OpenFeed();
    const Ref<SmartPhoneWindow> first = phone();

    first->Hide();
    game.Frames(3);
    EXPECT_FALSE(feed) << "an application goes with the phone";
    Windows::OpenWindowsAsync<SmartPhoneWindow>();
    game.Frames(30);
    EXPECT_TRUE(first && phone() == first.Get());

    first->Hide();
    game.Frames(30);
    EXPECT_FALSE(first);
    EXPECT_FALSE(phone());
    Windows::OpenWindowsAsync<SmartPhoneWindow>();
    EXPECT_TRUE(game.Until([&] { return phone(); }));
}

TEST(SmartPhone, ALikeCanBeTakenBack) {
    PhoneGame game;
    const SocialNetworkPanel& feed = game.OpenFeed();
    const SocialNetwork& network = SocialNetworkPanel::Data();
    const std::vector<int> before = network.HomeBlogList;
    EXPECT_EQ(before, (std::vector{45, 44, 43, 42, 41, 40})) << "the first evening, newest first";

    auto* like = (*feed.Content->Children().begin())->Find<Button>("Interactive/Like");
    const int64_t likes = network.BlogDic.at(45).LikeCount;
    like->Invoke();
    EXPECT_EQ(network.BlogDic.at(45).LikeCount, likes + 1);
    like->Invoke();
    EXPECT_EQ(network.BlogDic.at(45).LikeCount, likes);
    EXPECT_EQ(network.HomeBlogList.size(), 5u) << "what is no longer liked leaves the feed";
}

TEST(RegisterAccountDialog, LettersOfOtherScriptsCountTwice) {
    EXPECT_EQ(RegisterAccountDialog::GetNameLength("Zoë"), 3);
    EXPECT_EQ(RegisterAccountDialog::GetNameLength("老乔x"), 5);
}

} // namespace
} // namespace Dusktide
