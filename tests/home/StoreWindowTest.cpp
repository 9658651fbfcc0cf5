/*
 * Checks the upgrade store: which rows it shows, what a purchase takes and changes, when it offers
 * a film for missing currency, and how it behaves over a running battle. StoreGame opens the
 * window at home. Its static helpers work on whichever store window is active, so the battle tests
 * use them beside a LevelGame. Rows depend on the chosen tab, so the tests at home choose one
 * before they look for a row.
 */
#include "home/windows/StoreWindow.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/Elements.h"
#include "framework/ads/AdsComponent.h"
#include "home/HomeGame.h"
#include "home/offers/MaterialRewardAdDialog.h"
#include "playerdata/UpgradeOffer.h"
#include "skills/CharacterSkillUpgradeItem.h"
#include "skills/SkillDetailDialog.h"
#include "tables/ConfigComponent.h"
#include "ui/announcements/NewUpgradeEffectDialog.h"

namespace Dusktide {
namespace {

constexpr int Claws = 0, Joints = 2, Breath = 3;

struct StoreGame : HomeGame {
    StoreGame() : HomeGame({}) { Open(); }
    static void Open() {
        Windows::OpenWindowsAsync<StoreWindow>();
        ASSERT_TRUE(Until([] { return Windows::IsActive<StoreWindow>(); }));
    }
    static void ShowTab(UpgradeType type) {
        Windows::Active<StoreWindow>()->Toggles[static_cast<size_t>(type)]->SetOn(true);
    }
    // Rows are objects named by the upgrade's id. Null means that there is no such row or that it
    // is switched off.
    static UpgradeItem* Row(int id) {
        const Object* row = Windows::Active<StoreWindow>()->Items->Content()->Owner().Find(std::to_string(id));
        return row && row->IsActive() ? row->Get<UpgradeItem>() : nullptr;
    }
    // The id must exist in the table, because the entry found is read without a check.
    static double Price(int id) {
        const auto& upgrades = ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs;
        return UpgradeOffer::PriceOf(*std::ranges::find(upgrades, id, &UpgradeEffectConfig::Id));
    }
};

TEST(StoreWindow, TakesExactlyThePriceAndIsSavedAtOnce) {
    StoreGame game;
    game.ShowTab(UpgradeType::Physique);
    EXPECT_FALSE(game.Row(Breath)) << "belongs to the other tab";
    ASSERT_TRUE(game.Row(Claws));
    UserData& player = game.Player();
    // One below the price buys nothing; the exact price buys one level and leaves 0.
    player.SetCurrencyValue(CurrencyType::Blood, game.Price(Claws) - 1);
    game.Row(Claws)->UpgradeButton->Invoke();
    EXPECT_EQ(player.GetUpgradeLevel(Claws), 0);
    player.SetCurrencyValue(CurrencyType::Blood, game.Price(Claws));
    EXPECT_TRUE(StoreWindow::CanBuy(UpgradeType::Physique));
    game.Row(Claws)->UpgradeButton->Invoke();
    EXPECT_EQ(player.GetUpgradeLevel(Claws), 1);
    EXPECT_EQ(player.GetCurrencyValue(CurrencyType::Blood), 0);
    EXPECT_FALSE(StoreWindow::CanBuy(UpgradeType::Physique));

    const auto saved = game.Saved();
    EXPECT_EQ(saved->GetUpgradeLevel(Claws), 1);
    EXPECT_EQ(saved->GetCurrencyValue(CurrencyType::Blood), 0);
}

// It would cover a battle that goes on at full speed.
TEST(StoreWindow, TakesASkillsCardAlongThatIsStillLoading) {
    StoreGame game;
    game.Player().UnlockSkill(1);
    game.ShowTab(UpgradeType::Skill);
    auto* skill = FindInScene<CharacterSkillUpgradeItem>();
    ASSERT_TRUE(skill);
    skill->OpenSkillDetailDialogDialogBtn->Invoke();
    // The test needs the dialog to be still on its way here. Closing the store must stop it, so
    // that it has not appeared 30 frames later.
    ASSERT_TRUE(Dialog::IsOneLoading());
    Windows::CloseWindows<StoreWindow>();
    game.Frames(30);
    EXPECT_FALSE(FindInScene<SkillDetailDialog>());
}

TEST(StoreWindow, SellsWhatHelpsSkillsOnceThereIsOne) {
    constexpr int quickThinking = 19;
    StoreGame game;
    UserData& player = game.Player();
    player.UnlockUpgrade(quickThinking);
    player.SetCurrencyValue(CurrencyType::Brain, game.Price(quickThinking));
    for (const bool hasSkill : {false, true}) {
        if (hasSkill) player.UnlockSkill(1);
        // The tab is left and chosen again, so that the list is shown anew after the skill was
        // unlocked.
        game.ShowTab(UpgradeType::Physique);
        game.ShowTab(UpgradeType::Ability);
        EXPECT_EQ(game.Row(quickThinking) != nullptr, hasSkill);
    }
}

TEST(StoreWindow, OffersAFilmForWhatIsMissing) {
    StoreGame game;
    Game::Ads->RemoveAds(); // nobody has to see it
    game.ShowTab(UpgradeType::Physique);
    UserData& player = game.Player();
    player.ConstructionComplete(MotherBaseBuildingType::Blood); // then offers come
    // Sets the balance, lets the row catch up and tells whether its film button can be seen,
    // parents included. At the exact price nothing is missing and no film is offered; one less is
    // enough for the offer.
    const auto isOffered = [&](double blood) {
        player.SetCurrencyValue(CurrencyType::Blood, blood);
        game.Frames();
        return game.Row(Claws)->AdsBtn->Owner().IsActiveInHierarchy();
    };
    EXPECT_FALSE(isOffered(game.Price(Claws)));
    EXPECT_TRUE(isOffered(game.Price(Claws) - 1));
    game.Row(Claws)->AdsBtn->Invoke();
    ASSERT_TRUE(game.Until([&] { return game.Opened<MaterialRewardAdDialog>(); }));
    EXPECT_EQ(game.Opened<MaterialRewardAdDialog>()->RewardItemSlot->Label->Content, "500");
    // Five is the day's limit, so the shortage that brought the offer above now brings none.
    player.UserWorld.DailyReset.DailySurpriseMaterialRewardCount[CurrencyType::Blood] = 5;
    EXPECT_FALSE(isOffered(game.Price(Claws) - 1)) << "enough films for today";
}

TEST(StoreWindow, ShowsWhatIsBoughtInAllRowsOfTheSameValue) {
    constexpr int brokenClaws = 35;
    StoreGame game;
    UserData& player = game.Player();
    player.UnlockUpgrade(brokenClaws);
    game.ShowTab(UpgradeType::Physique);
    player.SetCurrencyValue(CurrencyType::Blood, game.Price(Claws));
    // Copied before the purchase, since the row's texts change with it. The next value that Claws
    // promised must then be the current one in the other row.
    const std::string raised = game.Row(Claws)->AfterValueText->Content;
    game.Row(Claws)->UpgradeButton->Invoke();
    EXPECT_EQ(game.Row(brokenClaws)->BeforeValueText->Content, raised);
}

TEST(StoreWindow, AnnouncesWhatEnoughLevelsOpen) {
    StoreGame game;
    game.ShowTab(UpgradeType::Physique);
    game.Player().SetCurrencyValue(CurrencyType::Blood, 500);
    // Joints must be absent at levels 0, 1 and 2 of Claws and appear with the third purchase.
    for (int level = 0; level < 3; ++level) {
        EXPECT_FALSE(game.Row(Joints)) << level;
        game.Row(Claws)->UpgradeButton->Invoke();
    }
    EXPECT_TRUE(game.Row(Joints));
    EXPECT_TRUE(game.Until([&] { return game.Opened<NewUpgradeEffectDialog>(); }));
}

TEST(StoreWindow, ShowsWhatCanBeBoughtBelowAllThatIsFinished) {
    StoreGame game;
    UserData& player = game.Player();
    int last = -1;
    for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs) {
        if (upgrade.UpgradeType != UpgradeType::Physique) continue;
        // After the loop, last holds the id of the final Physique upgrade in the table. It alone
        // goes back to level 0, so it is the one thing left to buy.
        player.UnlockUpgrade(last = upgrade.Id);
        player.UpgradeLevelDic[last] = upgrade.MaxLevel;
    }
    player.UpgradeLevelDic[last] = 0;
    // Changes tabs so that the list is placed anew, waits for it, and compares the row's height
    // with the viewport's. A row that lies lower is not seen.
    const auto isSeen = [&] {
        game.ShowTab(UpgradeType::Ability);
        game.ShowTab(UpgradeType::Physique);
        game.Frames(10);
        const ScrollRect& list = *Windows::Active<StoreWindow>()->Items;
        return Elements::PlaceOf(game.Row(last)->Owner()).Y >= Elements::PlaceOf(list.Viewport()->Owner()).Y;
    };
    player.SetCurrencyValue(CurrencyType::Blood, game.Price(last) - 1);
    EXPECT_FALSE(isSeen());
    // 1 is the top of the list: with nothing affordable it stays unscrolled.
    EXPECT_EQ(Windows::Active<StoreWindow>()->Items->NormalizedPosition().Y, 1) << "nothing to look for";
    player.SetCurrencyValue(CurrencyType::Blood, game.Price(last));
    EXPECT_TRUE(isSeen());
}

TEST(StoreWindow, SlowsABattleAndLeavesItAsHardAsItIs) {
    LevelGame game;
    game.Start();
    ASSERT_TRUE(game.Until([] { return LevelAttempt::Current().IsLevelStart; }));
    UserData& player = game.Player();
    LevelAttempt::Current().StatValueDic[StatType::LevelNormalModeStrengthen] = 0.7f;
    StoreGame::Open();
    EXPECT_FLOAT_EQ(TimeSystem::TimeScale, 0.2f);
    player.SetCurrencyValue(CurrencyType::Brain, 100);
    const double room = player.GetCurrencyMaxValue(CurrencyType::Energy);
    StoreGame::Row(Breath)->UpgradeButton->Invoke();
    EXPECT_EQ(player.GetCurrencyMaxValue(CurrencyType::Energy), room + 30);
    // The 0.7 given to this attempt must survive the purchase; GetStatValue reads it as 1.7.
    EXPECT_FLOAT_EQ(LevelAttempt::Current().GetStatValue(StatType::LevelNormalModeStrengthen), 1.7f);
    Windows::CloseWindows<StoreWindow>();
    EXPECT_EQ(TimeSystem::TimeScale, 1);
}

// Two fingers open the settings and the upgrades at once.
TEST(StoreWindow, LetsNoBattleGoOnThatThePlayerHasPaused) {
    LevelGame game;
    game.Start();
    ASSERT_TRUE(game.Until([] { return LevelAttempt::Current().IsLevelStart; }));
    // The pause comes first, so the store must not lift the scale from 0 to its own slow pace.
    // After Resume that pace holds while the window is open, and full speed returns once it has
    // closed.
    TimeSystem::Pause();
    StoreGame::Open();
    game.Frames(2);
    EXPECT_EQ(TimeSystem::TimeScale, 0);
    TimeSystem::Resume();
    game.Frames(2);
    EXPECT_LT(TimeSystem::TimeScale, 0.5f) << "nobody fights well behind a window";
    Windows::CloseWindows<StoreWindow>();
    game.Frames(15);
    EXPECT_EQ(TimeSystem::TimeScale, 1);
}

TEST(StoreWindow, IsOutOfTheWayWhenTheBattleIsDecidedBehindIt) {
    LevelGame game;
    game.Start();
    ASSERT_TRUE(game.Until([] { return LevelAttempt::Current().IsLevelStart; }));
    StoreGame::Open();
    // The battle ends under an open store. Within 15 frames both the store and the root of the
    // windows must be inactive.
    BattleFlow::BattleFailed("");
    game.Frames(15);
    EXPECT_FALSE(Windows::IsActive<StoreWindow>());
    EXPECT_FALSE(Windows::WindowsRoot->IsActive()) << "would take all taps";
}

} // namespace
} // namespace Dusktide
