/*
 * Follows quests, trophies and finds from the deed to the reward and to the message that tells of
 * them. A test counts a deed or completes an entry in the player's data, taps in the panel and
 * compares the player with his save at the same moment. A reward is promised in the save first and
 * reaches the counter only some frames later, so both numbers are looked at. The tests of the tip
 * run at home and watch whether it comes into view.
 */
#include "framework/localization/LocalizationComponent.h"
#include "home/HomeGame.h"
#include "story/phone/SmartPhoneWindow.h"
#include "story/records/AchievementPanel.h"
#include "story/records/DailyQuestItem.h"
#include "story/records/DailyQuestPanel.h"
#include "story/records/MemorialDayCell.h"
#include "story/records/RecordDialog.h"
#include "story/records/RecordTip.h"
#include "tables/ConfigComponent.h"
#include "tables/player/QuestDatabase.h"
#include "ui/widgets/NetworkTimeCard.h"

namespace Dusktide {
namespace {

struct RecordsGame : LevelGame {
    RecordsGame() {
        Player().PlayerName = "Grue";
        Player().AnalyzeData.Enable = true;
        EXPECT_TRUE(Until([] { return Game::MainHUD; }));
    }
    template <class Panel> Panel& Open() {
        Ref<Panel> opened;
        SmartPhoneWindow::OpenApplication<Panel>([&](Panel& panel) { opened = &panel; });
        EXPECT_TRUE(Until([&] { return static_cast<bool>(opened); }));
        return *opened;
    }
};

TEST(DailyQuestPanel, PaysEachQuestOnceWhereverTheGameIsClosed) {
    RecordsGame game;
    const QuestGroupConfig& wins = ConfigComponent::Get<QuestDatabase>()->Values[2];
    const std::shared_ptr<QuestBase> quest = wins.QuestConfigs[1]->Convert(wins.Guid);
    // The quest is shared with the player's list, so the test can still read its rewards after the
    // claim.
    game.Player().UserWorld.DailyQuest.Quests = {quest};
    game.Player().CountDeed("LevelComplete", 3);
    auto* item = game.Open<DailyQuestPanel>().ScrollRect->Content()->Owner().GetInChildren<DailyQuestItem>();
    ASSERT_TRUE(item);
    // A copy taken before the claim, against which the rewards are counted.
    const std::map<CurrencyType, Currency> before = game.Player().Currencies;
    // Both taps fall into the same frame, before the first has been paid out. The second must
    // change nothing.
    item->ClaimBtn->Invoke();
    item->ClaimBtn->Invoke();

    // While it flies to its counter it is saved already, and not yet counted.
    const auto closed = game.Saved();
    EXPECT_EQ(closed->UserWorld.DailyQuest.Quests.at(0)->Status, QuestStatus::Claim);
    ASSERT_FALSE(quest->QuestRewards.empty());
    for (const GoalReward& reward : quest->QuestRewards) {
        const auto& [type, count] = std::get<CurrencyReward>(reward.Para);
        const double expected = before.at(type).Value + static_cast<double>(count);
        // What is saved and what is promised must together make the old amount and one reward.
        // With 100 before and a reward of 20, a save of 100 and a promise of 20 give 120; paid
        // twice it would be 140.
        EXPECT_EQ(closed->Currencies[type].Value + closed->PromisedCurrencies[type], expected);
        EXPECT_TRUE(game.Until([&] { return game.Player().GetCurrencyValue(type) == expected; }));
    }
}

TEST(DailyQuestPanel, SaysWhyThereAreNoQuestsWithoutTheRealDay) {
    RecordsGame game;
    DailyQuestPanel& panel = game.Open<DailyQuestPanel>();
    game.Frames(2);
    const auto* card = panel.Owner().GetInChildren<NetworkTimeCard>();
    ASSERT_TRUE(card);
    // The test provides no time from the network, so the card that explains this takes the place
    // of the time left.
    EXPECT_TRUE(card->Card->Owner().IsActive());
    EXPECT_FALSE(panel.TimeLeft->Owner().IsActive());
}

TEST(AchievementPanel, PaysATrophyOnceAndShowsItLarge) {
    RecordsGame game;
    // Five victories complete the trophy "wins-5", which has to stand first in the list below.
    game.Player().CountDeed("LevelComplete", 5);
    EXPECT_TRUE(game.Until([] { return FindInScene<RecordTip>(); })) << "the player hears of it";
    AchievementPanel& panel = game.Open<AchievementPanel>();
    EXPECT_TRUE(panel.MemorialDayButton->Owner().Find("HasNew")->IsActive());
    panel.MemorialDayButton->Invoke();
    const auto& list = panel.MemorialDayPanel->ScrollView->Content()->Owner();
    auto* first = list.GetInChildren<MemorialDayCell>();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->Value->Guid, "wins-5") << "what can be claimed comes first";

    const double diamonds = game.Player().GetCurrencyValue(CurrencyType::Diamond);
    first->ClaimButton->Invoke();
    first->ClaimButton->Invoke();
    const auto closed = game.Saved();
    EXPECT_EQ(closed->UserWorld.Achievement.MemorialDayDic["wins-5"]->Status, AchievementStatus::Claim);
    // Two taps, but 3 diamonds are promised and not 6.
    EXPECT_EQ(closed->PromisedCurrencies[CurrencyType::Diamond], 3);
    EXPECT_TRUE(game.Until([&] { return game.Player().GetCurrencyValue(CurrencyType::Diamond) == diamonds + 3; }));
    EXPECT_TRUE(game.Until([] { return FindInScene<RecordDialog>(); }));

    // Nothing is left to claim, so the mark that the button had before is gone when the player
    // returns.
    panel.MemorialDayPanel->Return->Invoke();
    EXPECT_FALSE(panel.MemorialDayButton->Owner().Find("HasNew")->IsActive());
}

TEST(RecordTip, TellsOnlyWhatThePlayerHasNotSeenMeanwhile) {
    HomeGame home({});
    Achievement& book = home.Player().UserWorld.Achievement;
    // A tip counts as told once it has moved to a place left of zero. While it waits it exists
    // already, so looking for the object alone would not do.
    const auto isTold = [] {
        const auto* tip = FindInScene<RecordTip>();
        return tip && tip->Owner().Rectangle->AnchoredPosition.X < 0;
    };
    auto entry = book.WeaponPictorialBookDic.begin();
    for (const bool isNew : {false, true}) {
        // Each round takes the next weapon, so the second doesn't meet one that is already
        // completed.
        const auto& [id, found] = *entry++;
        book.CompletePictorialBook(PictorialBookType::Weapon, id);
        // Set after the completion and before the next frame, as if the player had looked at the
        // entry meanwhile. In the first round the tip must keep away for the whole 120; in the
        // second the entry is still new and it has to come.
        found->IsNew = isNew;
        EXPECT_EQ(home.Until(isTold, 120), isNew);
    }
}

TEST(RecordTip, SpeaksTheLanguageThatWasChosenWhileItWaited) {
    HomeGame home({});
    Achievement& book = home.Player().UserWorld.Achievement;
    book.CompletePictorialBook(PictorialBookType::Weapon, book.WeaponPictorialBookDic.begin()->first);
    const auto tip = [] { return FindInScene<RecordTip>(); };
    ASSERT_TRUE(home.Until(tip));
    // The tip is there but has not come into view. Its text must therefore be in the language of
    // the moment when it is shown, not of the moment when it was made.
    Game::Localization->ChangeLanguage(KorvaneFramework::Runtime::Language::ChineseSimplified);
    ASSERT_TRUE(home.Until([&] { return tip() && tip()->Owner().Rectangle->AnchoredPosition.X < 0; }));
    EXPECT_TRUE(tip()->Content->Content.starts_with("收入图鉴")) << tip()->Content->Content;
}

} // namespace
} // namespace Dusktide
