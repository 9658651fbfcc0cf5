/*
 * Checks the quests of a day and the daily counters. Refresh draws six quests that suit the
 * player, deeds counted on the player complete them, and Claim works out the rewards. DailyReset
 * and Wallet decide from the stored time of the last reset or attendance whether a new day has
 * begun, and have to stand clocks that jump either way.
 */
#include "playerdata/TestPlayer.h"

#include "playerdata/UpgradeOffer.h"
#include "tables/player/QuestDatabase.h"

#include <gtest/gtest.h>

#include <set>

namespace Dusktide {
namespace {

// Makes a quest by hand, independent of the tables and of the draw. The difficulty of 2 shows up
// later as honour: three completed quests give 6.
std::shared_ptr<CountQuest> Count(const std::string& what, int of) {
    const auto quest = std::make_shared<CountQuest>();
    quest->CountQuestType = what;
    quest->RequireCount = of;
    quest->Difficult = 2;
    return quest;
}

TEST(DailyQuest, EachDayHasSomethingSmallAndOneOrTwoThatTakeTheEvening) {
    UserData& player = NewPlayer();
    // Quests for using skills are only drawn for a player who has one.
    player.UnlockSkill(1);
    DailyQuest& today = player.UserWorld.DailyQuest;
    std::set<std::string> seen;
    for (int day = 0; day < 200; ++day) {
        today.Refresh();
        ASSERT_EQ(today.Quests.size(), 6u);
        // The places are fixed: first the quest for completing the others, then one of difficulty
        // 1.
        EXPECT_TRUE(today.Quests[0]->IsAllCompleteQuest);
        EXPECT_EQ(today.Quests[1]->Difficult, 1);
        std::set<std::string> groups;
        int hard = 0;
        for (const auto& quest : today.Quests) {
            groups.insert(quest->GroupGuid);
            // The comparison adds 1 for each quest above difficulty 3.
            hard += quest->Difficult > 3;
            seen.insert(quest->Guid);
            EXPECT_EQ(quest->Status == QuestStatus::Complete, quest->Guid == "login") << "who draws it is here";
        }
        // Six groups among six quests means that no group gives two on one day.
        EXPECT_EQ(groups.size(), 6u);
        EXPECT_GE(hard, 1);
        EXPECT_LE(hard, 2);
    }
    EXPECT_GE(seen.size(), 15u) << "some quests never come";
}

TEST(DailyQuest, NobodyIsAskedForWhatHeCannotDo) {
    UserData& player = NewPlayer();
    // Draws 50 days and counts the quests that ask for this deed. Quests of other types give a
    // null pointer in the cast and are passed over. A result of 0 therefore means that no draw
    // brought it, while one hit is enough for the other expectation.
    const auto count = [&](const std::string& deed) {
        int drawn = 0;
        for (int day = 0; day < 50; ++day) {
            player.UserWorld.DailyQuest.Refresh();
            EXPECT_EQ(player.UserWorld.DailyQuest.Quests.size(), 6u);
            for (const auto& quest : player.UserWorld.DailyQuest.Quests) {
                const auto* counted = dynamic_cast<const CountQuest*>(quest.get());
                drawn += counted && counted->CountQuestType == deed;
            }
        }
        return drawn;
    };
    EXPECT_EQ(count("UseSkill"), 0) << "he has none";
    EXPECT_GT(count("UpgradeCharacter"), 0);
    player.UnlockSkill(1);
    for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs)
        player.UpgradeLevelDic[upgrade.Id] = upgrade.MaxLevel;
    EXPECT_GT(count("UseSkill"), 0);
    EXPECT_EQ(count("UpgradeCharacter"), 0) << "he has all of them";

    constexpr int stitches = 36, three = 3;
    // All other upgrades are at their maximum, so these three levels are all that can still be
    // bought.
    player.UpgradeLevelDic[stitches] -= three;
    // The blood that fits into the stores limits the offer: 3000 is too little for one level, 5000
    // does for one, and 10000 for the three that are left.
    for (const auto& [stores, left] : {std::pair(3000.0, 0), std::pair(5000.0, 1), std::pair(10000.0, three)}) {
        player.GetCurrency(CurrencyType::Blood).MaxLimitValue = stores;
        EXPECT_EQ(UpgradeOffer::LeftForADay(), left) << "a day's blood isn't enough for more";
    }
}

TEST(DailyQuest, TheFirstOnesCountWhatWasDoneBeforeThem) {
    DailyQuest& today = NewPlayer().UserWorld.DailyQuest;
    // Happens before the first Refresh, when there are no quests yet to count it. A count quest
    // that can be drawn for a new player but whose deed isn't listed here would start at 0 and
    // fail the first round.
    for (const char* deed : {"ZombieSpawn", "LevelComplete", "UpgradeCharacter", "MoneyEarn", "MatEarn", "Like"})
        today.Event(deed, 2);
    // The first draw takes over the 2 of each deed; the second must not get them again and starts
    // at 0.
    for (const int done : {2, 0}) {
        today.Refresh();
        for (const auto& quest : today.Quests) {
            const auto* counted = dynamic_cast<const CountQuest*>(quest.get());
            if (!counted || quest->IsAllCompleteQuest) continue;
            EXPECT_EQ(counted->Count, done) << counted->CountQuestType;
        }
    }
}

TEST(DailyQuest, TheLastOneCompletesTheDay) {
    UserData& player = NewPlayer();
    player.AnalyzeData.Enable = true;
    DailyQuest& today = player.UserWorld.DailyQuest;
    // The first quest counts completed quests. One Like completes the second, and two more make 3
    // and complete the third; that is the second completion, so the first quest completes in the
    // same call. It counts as a completion too, which makes CompleteDailyQuest 3.
    today.Quests = {Count("CompleteDailyQuest", 2), Count("Like", 1), Count("Like", 3)};
    int told = 0;
    const Tracked listener;
    DailyQuest::Completed.Add(&listener, [&](const auto&) { ++told; });

    player.CountDeed("Like");
    EXPECT_EQ(today.NotificationCount(), 1);
    player.CountDeed("UseSkill", 5);
    player.CountDeed("Like", 2);
    EXPECT_EQ(today.NotificationCount(), 3);
    // Everything is complete already, so more deeds must not tell or pay again.
    player.CountDeed("Like", 9);
    EXPECT_EQ(told, 3);
    EXPECT_EQ(player.AnalyzeData.GetInt("CompleteDailyQuest"), 3);
    EXPECT_EQ(player.AnalyzeData.GetInt("HonorLevel"), 6);
}

TEST(DailyQuest, AGrandPrizePaysHalfAsMuchAgainAndInspiration) {
    NewPlayer();
    const QuestGroupConfig& wholeDay = ConfigComponent::Get<QuestDatabase>()->Values[0];
    const auto quest = wholeDay.QuestConfigs[0]->Convert(wholeDay.Guid);
    // Claims the quest and adds up its rewards by currency, so that their order and division don't
    // matter. It is called twice on one quest, and the second claim must not add to the rewards of
    // the first.
    const auto claim = [&] {
        DailyQuest::Claim(*quest);
        std::map<CurrencyType, int64_t> paid;
        for (const GoalReward& reward : quest->QuestRewards) {
            const auto& currency = std::get<CurrencyReward>(reward.Para);
            paid[currency.Type] += currency.Count;
        }
        return paid;
    };
    auto paid = claim();
    quest->IsAllCompleteQuest = quest->IsGrandPrize = true;
    const auto prize = claim();
    // Multiplies first, because whole numbers are rounded down: 5 becomes 7, while 3 / 2 taken
    // first would leave it at 5. The 3 Inspiration are added afterwards and not raised.
    for (auto& [currency, count] : paid) count = count * 3 / 2;
    paid[CurrencyType::Inspiration] += 3;
    EXPECT_EQ(prize, paid);
}

TEST(DailyReset, ATimeServerThatWasWrongOnceCostsNoDays) {
    const DateTime today = *DateTime::From(2036, 6, 10, 12);
    // Thirteen hours before noon is 23:00 on the day before, so a new day. A last time up to 25
    // hours ahead counts as the same day, though the date is 11 June. One 400 days ahead must be
    // an error; waiting for it would block the player for over a year.
    const std::pair<DateTime, bool> cases[] = {{today - TimeSpan::Hours(13), true},
                                               {today - TimeSpan::Hours(1), false},
                                               {today + TimeSpan::Hours(20), false}, // somebody has flown west
                                               {today + TimeSpan::Hours(25), false}, // over the date line
                                               {today + TimeSpan::Days(400), true}};
    for (const auto& [last, isNew] : cases) {
        DailyReset reset;
        reset.LastResetTime = last;
        EXPECT_EQ(reset.StartDay(today), isNew) << last.ToString();
        // The first call has put today in place of the old time, even where that lay in the
        // future.
        EXPECT_FALSE(reset.StartDay(today)) << last.ToString();
        Wallet wallet;
        wallet.LastAttendanceTime = last;
        wallet.UpdateData(today);
        EXPECT_EQ(wallet.CanClaimAttendanceReward, isNew) << last.ToString();
        EXPECT_EQ(wallet.CanClaim(1, today), isNew) << last.ToString();
    }
}

TEST(DailyReset, GivesBackEveryOfferButKeepsItsLimit) {
    DailyReset today;
    today.MaxPopAdsCount = 3;
    const DateTime evening = *DateTime::From(2036, 12, 31, 23);
    EXPECT_TRUE(today.StartDay(evening));
    // Four uses against a limit of 3: the material ads stop at 0, while the black market goes on
    // to -1.
    for (int i = 0; i < 4; ++i) {
        today.CostMaterialAdsCount(CurrencyType::Blood);
        today.CostBlackMarketCount();
    }
    today.AddCount("box", 2);
    EXPECT_EQ(today.GetMaterialAdsRemainingTime(CurrencyType::Blood), 0);
    EXPECT_EQ(today.GetBlackMarketRemainingTime(), -1);
    EXPECT_FALSE(today.IsHasCount(PopAdsStyle::BlackMarketRefresh));
    EXPECT_TRUE(today.IsHasCount(PopAdsStyle::Material)) << "there are others";

    // 23 hours earlier is midnight of the same 31 December, so the counts stay. Two hours later is
    // 1 January, and they go, but the limit of 3 stays.
    EXPECT_FALSE(today.StartDay(evening - TimeSpan::Hours(23))) << "a clock that was set back";
    EXPECT_EQ(today.GetCount("box"), 2);
    EXPECT_TRUE(today.StartDay(evening + TimeSpan::Hours(2))) << "another year";
    EXPECT_EQ(today.GetCount("box"), 0);
    EXPECT_EQ(today.GetMaterialAdsRemainingTime(CurrencyType::Blood), 3);
}

} // namespace
} // namespace Dusktide
