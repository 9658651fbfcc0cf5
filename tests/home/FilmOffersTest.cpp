/*
 * Checks when a rewarded film is offered, what it brings and when its offer goes away, at home and
 * in battle. Most tests build a FilmGame, whose ads are removed so that Play closes an offer
 * within two frames with nothing to see. The usual path is to set the player's data, open a dialog
 * or wait for the slot on the HUD, Watch the film, then compare the live player or the copy from
 * Saved(). The constructor leaves the game at home, so battle tests call LevelSystem::EndLevel
 * before Start. Purses, upgrades, skills and buildings are filled or emptied beforehand to rule
 * out the offers a test does not want.
 */
#include "battle/world/UserDataModifySystem.h"
#include "engine/core/Format.h"
#include "engine/ui/EventSystem.h"
#include "framework/ads/AdsComponent.h"
#include "home/HomeGame.h"
#include "home/offers/LimitLevelRewardAdDialog.h"
#include "home/offers/MaterialRewardAdDialog.h"
#include "home/offers/OfflineRewardAdDialog.h"
#include "home/windows/StoreWindow.h"
#include "levels/dialogs/CombatEnhancementAdDialog.h"
#include "levels/dialogs/LevelCompleteDialog.h"
#include "levels/dialogs/LevelFailedDialog.h"
#include "levels/hud/Main.h"
#include "shops/market/BlackMarketRefreshAdDialog.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/Words.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/RewardVideo.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/hud/OfferUISlot.h"

namespace Dusktide {
namespace {

// Nobody has to see the films.
struct FilmGame : HomeGame {
    FilmGame() : HomeGame({MotherBaseAreaSwitchType::LeaderBuilding}) {
        Game::Ads->RemoveAds();
        Player().ConstructionComplete(MotherBaseBuildingType::Blood); // then offers come
    }
    static DailyReset& Today() { return Player().UserWorld.DailyReset; }
    // Opens T only if it is not open yet, so a test can first open the dialog its own way, as
    // MaterialRewardAdDialog::Open does with a currency. The ASSERT leaves this function alone,
    // not the test that called it. The time scale must be above 0 at the end, because a battle
    // offer holds the battle at 0 while it is open.
    template <class T> static void Watch() {
        if (!Opened<T>()) Dialog::OpenDialog<T>();
        ASSERT_TRUE(Until([] { return Opened<T>(); }));
        Opened<T>()->Play->Invoke();
        Frames(2);
        EXPECT_FALSE(Opened<T>());
        EXPECT_GT(TimeSystem::GameTimeScale(), 0);
    }
};

TEST(FilmOffer, OfDiamondsIsSavedWithItsCountAndEndsForToday) {
    FilmGame game;
    constexpr auto diamonds = CurrencyType::Diamond;
    game.Player().SetCurrencyValue(diamonds, 0);
    for (int film = 0; film < 5; ++film) {
        ASSERT_TRUE(MaterialRewardAdDialog::CanBeOffered(diamonds));
        MaterialRewardAdDialog::Open(diamonds);
        game.Watch<MaterialRewardAdDialog>();
    }
    EXPECT_FALSE(MaterialRewardAdDialog::CanBeOffered(diamonds));
    const auto saved = game.Saved();
    // The purse and PromisedCurrencies are added up, so it doesn't matter how much of the reward
    // has reached the purse by the time of the save. Five films from a purse of 0 must make 50,
    // which is 10 for each.
    EXPECT_EQ(saved->GetCurrencyValue(diamonds) + saved->PromisedCurrencies[diamonds], 50);
    EXPECT_EQ(saved->UserWorld.DailyReset.RemainFreeDiamondClaimCount, 0);
}

TEST(FilmOffer, OfBloodAndBrainsEndsWithTheLastUpgradeThatCostsThem) {
    FilmGame game;
    const auto& upgrades = ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs;
    // Whatever is not paid for with Brain goes to its MaxLevel. Nothing that costs Blood is left
    // to buy, while the upgrades that cost Brain stay open.
    for (const UpgradeEffectConfig& upgrade : upgrades)
        if (upgrade.CostCurrencyType != CurrencyType::Brain)
            game.Player().UpgradeLevelDic[upgrade.Id] = upgrade.MaxLevel;
    EXPECT_FALSE(MaterialRewardAdDialog::CanBeOffered(CurrencyType::Blood));
    EXPECT_FALSE(MaterialRewardAdDialog::CanBeOffered(CurrencyType::Brain)) << "before their building stands";
    game.Player().ConstructionComplete(MotherBaseBuildingType::Brain);
    EXPECT_TRUE(MaterialRewardAdDialog::CanBeOffered(CurrencyType::Brain));
    EXPECT_TRUE(MaterialRewardAdDialog::CanBeOffered(CurrencyType::Money));
    // Both purses are emptied so that a full one can't be the reason for a refusal. The two
    // answers then differ by what is left to buy.
    for (const auto type : {CurrencyType::Blood, CurrencyType::Brain}) game.Player().SetCurrencyValue(type, 0);
    EXPECT_FALSE(UserDataModifySystem::CanEarn(CurrencyType::Blood)) << "nor is twice as much of it in battle";
    EXPECT_TRUE(UserDataModifySystem::CanEarn(CurrencyType::Brain));
}

// What costs more than the purse holds can be had that way only.
TEST(FilmOffer, FillsAFullPurseBeyondItsLimit) {
    FilmGame game;
    constexpr auto blood = CurrencyType::Blood;
    const double limit = game.Player().GetCurrencyMaxValue(blood);
    game.Player().SetCurrencyValue(blood, limit);
    ASSERT_TRUE(MaterialRewardAdDialog::CanBeOffered(blood));
    MaterialRewardAdDialog::Open(blood);
    game.Watch<MaterialRewardAdDialog>();
    // The film pays a whole purse on top of the full one: with a limit of 200 the purse would have
    // to end at exactly 400. The amount need not be there when the dialog closes, hence the wait.
    EXPECT_TRUE(game.Until([&] { return game.Player().GetCurrencyValue(blood) == 2 * limit; }, 300));
}

TEST(FilmOffer, OfAShipAlwaysBringsOne) {
    FilmGame game;
    BlackMarket& market = game.Player().UserWorld.BlackMarket;
    for (int film = 0; film < 3; ++film) {
        // With NextProbability at 0 and IsShow false before each film, a ship that is shown
        // afterwards has come from the film.
        market.NextProbability = 0;
        market.IsShow = false;
        game.Watch<BlackMarketRefreshAdDialog>();
        EXPECT_TRUE(market.IsShow);
    }
    // Three films leave two for today, so the day must have begun with five.
    EXPECT_EQ(game.Saved()->UserWorld.DailyReset.GetBlackMarketRemainingTime(), 2);
    EXPECT_TRUE(game.Saved()->UserWorld.BlackMarket.IsShow);
}

TEST(FilmOffer, OfLevelsMarksThemWhereItSays) {
    FilmGame game;
    game.Player().UnlockLimitLevelDic.clear();
    EXPECT_FALSE(LimitLevelRewardAdDialog::ShowButton(MotherBaseController::Current()->Owner()));
    // The keys are places in ChapterConfigs counted from 0, and the lists hold the ids of the
    // levels that may be marked there. With the dictionary empty, as above, there is no button.
    game.Player().UnlockLimitLevelDic = {{0, {1, 13}}, {1, {1051, 1052}}};
    EXPECT_TRUE(LimitLevelRewardAdDialog::ShowButton(MotherBaseController::Current()->Owner()));
    Dialog::OpenDialog<LimitLevelRewardAdDialog>();
    ASSERT_TRUE(game.Until([&] { return game.Opened<LimitLevelRewardAdDialog>(); }));
    // The text is copied before the film, since the dialog is gone after Watch.
    const std::string text = game.Opened<LimitLevelRewardAdDialog>()->RewardText->Content;
    game.Watch<LimitLevelRewardAdDialog>();
    const std::vector<ChapterInfo> chapters = game.Saved()->UserWorld.ChapterInfos;
    ASSERT_FALSE(chapters.empty());
    // ChapterInfos runs parallel to ChapterConfigs, so its last entry gives the place that the
    // dialog must have named. If two chapters are saved, that is ChapterConfigs[1].
    const std::string& place = ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs[chapters.size() - 1].Name;
    EXPECT_EQ(text, Format(Words("[LimitLevelRewardAdDialog.Content]"), place));
    EXPECT_EQ(chapters.back().LimitLevelInfos.size(), 2u);
}

TEST(FilmOffer, OfLevelsBringsWhatItPromisesAsLongAsThereIsRoom) {
    FilmGame game;
    // Five levels in all. The films below bring 2 + 1 + 1 + 1 = 5 of them, so the button must be
    // gone after the fourth.
    game.Player().UnlockLimitLevelDic = {{0, {1}}, {1, {1051, 1052, 1053}}, {2, {2051}}};
    UserWorld& world = game.Player().UserWorld;
    world.ChapterInfos.clear();
    const auto canBeOffered = [] {
        return LimitLevelRewardAdDialog::ShowButton(MotherBaseController::Current()->Owner());
    };
    size_t before = 0;
    for (const size_t brought : {2, 1, 1, 1}) {
        EXPECT_TRUE(canBeOffered());
        // Levels marked by earlier films are put on their last day before the next one. They must
        // still count as taken, so the totals go 2, 3, 4, 5.
        for (ChapterInfo& chapter : world.ChapterInfos)
            for (LevelInfo& raid : chapter.LimitLevelInfos) raid.RemainDay = 1; // the last night
        game.Watch<LimitLevelRewardAdDialog>();
        size_t open = 0;
        for (const ChapterInfo& chapter : world.ChapterInfos) open += chapter.LimitLevelInfos.size();
        // std::exchange stores the new total and returns the old one, so the difference is what
        // this film brought: for the second film 3 - 2 = 1.
        EXPECT_EQ(open - std::exchange(before, open), brought);
    }
    EXPECT_FALSE(canBeOffered());
}

TEST(FilmOffer, IgnoresTheFingerThatWasBusyAsItOpened) {
    FilmGame game;
    constexpr auto blood = CurrencyType::Blood;
    // Sends a real click through the EventSystem instead of calling Invoke, because it is the
    // handling of touches that is tested here. Without an open dialog it just lets two frames
    // pass.
    const auto tap = [&] {
        PointerEvent event;
        if (const auto* offer = game.Opened<MaterialRewardAdDialog>())
            EventSystem::Deliver(&offer->Play->Owner(), PointerEventKind::Click, event);
        game.Frames(2);
    };
    MaterialRewardAdDialog::Open(blood);
    ASSERT_TRUE(game.Until([&] { return game.Opened<MaterialRewardAdDialog>(); }));
    // These taps land 0, 2, 4 and 6 frames after the dialog was found and must not use up a film.
    // The tap after the pause comes at 8 + 15 = 23 frames and must count, taking the remaining
    // films from 5 to 4.
    for (int i = 0; i < 4; ++i) tap();
    EXPECT_EQ(game.Today().GetMaterialAdsRemainingTime(blood), 5);
    game.Frames(15);
    tap();
    EXPECT_EQ(game.Today().GetMaterialAdsRemainingTime(blood), 4);
}

TEST(FilmOffer, SaysSoWhenThereAreNoFilms) {
    HomeGame game({});
    // A plain HomeGame has not called RemoveAds, so there is no film to show. The callback stands
    // for the reward, and the test fails if it runs at all.
    ShowRewardVideo(nullptr, 0, [] { ADD_FAILURE() << "nothing was seen"; });
    EXPECT_TRUE(game.Until([&] { return game.Opened<TipDialog>(); }, 30));
}

TEST(FilmOffer, IsMadeOnlyWhereFilmsAreShown) {
    HomeGame game({MotherBaseAreaSwitchType::LeaderBuilding});
    game.Player().ConstructionComplete(MotherBaseBuildingType::Blood);
    game.Player().IsFirstUseSwitchGameSpeed = true; // which costs no film
    // The pass without films has to come first: RemoveAds is called in the second one and nothing
    // here takes it back.
    for (const bool areShown : {false, true}) {
        if (areShown) Game::Ads->RemoveAds();
        EXPECT_EQ(MaterialRewardAdDialog::CanBeOffered(CurrencyType::Blood), areShown);
        const DateTime now = DateTime::Now();
        // Two hours of absence are enough for the offline reward itself to be offered in both
        // passes. Only its button for doubling depends on the films.
        OfflineRewardAdDialog::Offer(now - TimeSpan::Hours(2), now);
        ASSERT_TRUE(game.Until([&] { return game.Opened<OfflineRewardAdDialog>(); }));
        EXPECT_EQ(game.Opened<OfflineRewardAdDialog>()->DoubleClaim->Owner().IsActive(), areShown);
        game.Opened<OfflineRewardAdDialog>()->Dispose();

        LevelSystem::EndLevel();
        game.Start();
        game.Frames(2);
        EXPECT_EQ(Game::MainHUD->SwitchGameSpeedBtn->Owner().IsActive(), areShown);
        BattleFlow::BattleFailed("");
        ASSERT_TRUE(game.Until([&] { return game.Opened<LevelFailedHelpDialog>(); }));
        EXPECT_EQ(game.Opened<LevelFailedHelpDialog>()->Group->IsActive(), areShown);
        game.Opened<LevelFailedHelpDialog>()->Dispose();
        game.Leave();
    }
}

TEST(FilmOffer, ThatComesByItselfGoesWhenItIsRefused) {
    FilmGame game;
    // Looks the slot up anew on each call, because it is removed at the end and a kept pointer
    // could not show that.
    const auto slot = [&] { return Game::MainHUD->Owner().GetInChildren<OfferUISlot>(); };
    ASSERT_TRUE(MaterialRewardAdDialog::ShowButton(MotherBaseController::Current()->Owner()));
    ASSERT_TRUE(game.Until([&] { return slot(); }));
    {
        // The lock holds until the end of this block. HideTime must not move by any amount in 30
        // frames, and the same is asked below while a window is open.
        const StoryLock lesson;
        const float left = slot()->HideTime;
        game.Frames(30);
        EXPECT_EQ(slot()->HideTime, left) << "it waits while the player can't take it";
    }
    Windows::OpenWindowsAsync<StoreWindow>();
    ASSERT_TRUE(game.Until([] { return Windows::IsActive<StoreWindow>(); }));
    const float left = slot()->HideTime;
    game.Frames(30);
    EXPECT_EQ(slot()->HideTime, left) << "nor does he see it behind a window";
    Windows::CloseWindows<StoreWindow>();
    ASSERT_TRUE(game.Until([] { return !Windows::IsActive<StoreWindow>(); }));
    slot()->Value->OnClick();
    ASSERT_TRUE(game.Until([&] { return game.Opened<MaterialRewardAdDialog>(); }));
    // Refusing must take the slot off the HUD as well, not just close the dialog.
    game.Opened<MaterialRewardAdDialog>()->Refuse->Invoke();
    EXPECT_TRUE(game.Until([&] { return !slot(); }));
}

TEST(FilmOffer, OfABattleEndsWithIt) {
    FilmGame game;
    game.Player().CompleteLevelDetailDic[4] = {};
    LevelSystem::EndLevel();
    game.Start();
    const auto slot = [] { return Game::MainHUD->Owner().GetInChildren<OfferUISlot>(); };
    // The offer comes by itself at some moment of the battle, so the wait is a long one. Nobody
    // touches the slot afterwards, so it has to be the victory that removes it.
    ASSERT_TRUE(game.Until([&] { return slot(); }, 3000));
    BattleFlow::BattleSuccess();
    game.Frames(2);
    EXPECT_FALSE(slot());
}

TEST(FilmOffer, OfABattleBoostsEachThingOnce) {
    FilmGame game;
    // Without skills there is no offer to shorten their rest, so each of the three films has to
    // raise one of the ratios counted below.
    game.Player().CharacterSkills.clear();
    game.Player().CompleteLevelDetailDic[4] = {}; // the first battles offer nothing
    LevelSystem::EndLevel();
    game.Start();
    LevelAttempt& battle = LevelAttempt::Current();
    for (int boost = 1; boost <= 3; ++boost) {
        // BrainRatio still being 1 here means that the first two films went to blood and energy.
        // Completing the building makes the third boost possible.
        if (boost == 3) {
            EXPECT_EQ(battle.BrainRatio, 1) << "before their building stands";
            game.Player().ConstructionComplete(MotherBaseBuildingType::Brain);
        }
        // The cast gives auto its pointer type. The lambda below assigns the slot it finds, so it
        // can be used once the wait is over.
        auto* slot = static_cast<OfferUISlot*>(nullptr);
        ASSERT_TRUE(
            game.Until([&] { return (slot = Game::MainHUD->Owner().GetInChildren<OfferUISlot>()) != nullptr; }, 3000));
        slot->Value->OnClick();
        ASSERT_TRUE(game.Until([&] { return game.Opened<CombatEnhancementAdDialog>(); }));
        EXPECT_EQ(TimeSystem::GameTimeScale(), 0) << "the battle waits";
        game.Watch<CombatEnhancementAdDialog>();
        // Each comparison counts as 0 or 1, so the sum is the number of boosted things. It must
        // grow by one with each film, which rules out boosting the same thing twice.
        EXPECT_EQ((battle.BloodRatio > 1) + (battle.BrainRatio > 1) + (battle.EnergyRatio > 1), boost);
        game.Frames(20);
    }
    game.Frames(2000);
    EXPECT_FALSE(Game::MainHUD->Owner().GetInChildren<OfferUISlot>()) << "nothing is left to boost";
}

TEST(FilmOffer, OfQuickerSkillsHelpsThoseThatRestAlready) {
    FilmGame game;
    UserData& player = game.Player();
    player.UnlockSkill(1);
    player.CompleteLevelDetailDic[4] = {};
    // Full purses leave nothing to gain from more blood or brains, so the slot that appears must
    // be the one for skills.
    for (const auto type : {CurrencyType::Blood, CurrencyType::Brain})
        player.SetCurrencyValue(type, player.GetCurrencyMaxValue(type));
    LevelSystem::EndLevel();
    game.Level.LevelType = LevelType::Challenge; // without an income of energy, nothing else can be boosted
    game.Start();
    auto* slot = static_cast<OfferUISlot*>(nullptr);
    ASSERT_TRUE(game.Until([&] { return (slot = Game::MainHUD->Owner().GetInChildren<OfferUISlot>()) != nullptr; }));
    // The skill begins to rest after the offer has appeared and before the film is seen. The
    // reference points at the entry in SkillColdDown, so it shows the film's effect: 40 is halved
    // to 20, with 1 to spare for the time that passes meanwhile.
    Value& rest = LevelAttempt::Current().SkillColdDown[1] = Value(40);
    slot->Value->OnClick();
    game.Watch<CombatEnhancementAdDialog>();
    EXPECT_NEAR(rest.CurrentValue, 20, 1);
}

TEST(FilmOffer, OfABattlePromisesOnlyWhatItCanBring) {
    FilmGame game;
    UserData& player = game.Player();
    player.UnlockSkill(1);
    player.EquipCharacterSkill = {}; // he has put it away
    player.CompleteLevelDetailDic[4] = {};
    const auto fill = [&](CurrencyType type) { player.SetCurrencyValue(type, player.GetCurrencyMaxValue(type)); };
    for (const auto type : {CurrencyType::Blood, CurrencyType::Brain}) fill(type);
    // Zombies that already have the experience they need leave nothing to offer there either.
    for (auto& [id, zombie] : player.ZombieDetailDic) zombie.CurrentExp = zombie.NeedExp();
    LevelSystem::EndLevel();

    game.Level.LevelType = LevelType::Challenge; // without an income of energy
    game.Start();
    game.Frames(2000);
    EXPECT_FALSE(Game::MainHUD->Owner().GetInChildren<OfferUISlot>());
    BattleFlow::BattleFailed("");
    ASSERT_TRUE(game.Until([&] { return game.Opened<LevelFailedHelpDialog>(); }));
    for (const Object* boost : game.Opened<LevelFailedHelpDialog>()->Group->Children())
        EXPECT_FALSE(boost->IsActive()) << boost->Name;
    game.Leave();

    game.Level.LevelType = LevelType::Main;
    // The id is kept to be put back before the last part. The blood purse is emptied next, so a
    // missing DoubleBlood is due to the prologue and not to a full purse.
    const int id = std::exchange(game.Level.Id, Constant::PrologueLevel);
    player.SetCurrencyValue(CurrencyType::Blood, 0);
    game.Start();
    BattleFlow::BattleFailed("");
    ASSERT_TRUE(game.Until([&] { return game.Opened<LevelFailedHelpDialog>(); }));
    EXPECT_FALSE(game.Opened<LevelFailedHelpDialog>()->Group->Find("DoubleBlood")->IsActive()) << "it stays there";
    EXPECT_TRUE(game.Opened<LevelFailedHelpDialog>()->Group->Find("DoubleEnergy")->IsActive());
    game.Opened<LevelFailedHelpDialog>()->Dispose();
    game.Level.Id = id;
    game.Leave();

    // A goal that pays 5 Blood gives the victory dialog something to double.
    game.Level.GoalRewards = {GoalReward::GetGoalReward(CurrencyType::Blood, 5)};
    for (const bool isFull : {true, false}) {
        game.Start();
        fill(CurrencyType::Blood);
        BattleFlow::BattleSuccess();
        // The purse is full at the moment of victory in both passes and is emptied only afterwards
        // in the second. The button must go by what the purse holds when the dialog opens.
        if (!isFull) player.SetCurrencyValue(CurrencyType::Blood, 0);
        ASSERT_TRUE(game.Until([&] { return game.Opened<LevelCompleteDialog>(); }));
        auto* result = game.Opened<LevelCompleteDialog>();
        EXPECT_NE(result->Owner().Find("Dialog/Buttons/DoubleClaim")->IsActive(), isFull);
        result->Dispose();
        game.Leave();
        // Forgets the victory, so that the second pass meets the level as not completed too.
        player.CompleteLevelDetailDic.erase(game.Level.Id);
    }
}

} // namespace
} // namespace Dusktide
