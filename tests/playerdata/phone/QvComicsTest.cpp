/*
 * Checks which challenge levels are on offer and how long their best results are kept.
 * CheckDicNeedUpdate takes the published list and compares it with the last one, and OfferAll
 * stands in where no list can be had. Results belong to a list as a whole, so one changed level
 * can cost the results of all.
 */
#include "playerdata/phone/QvComics.h"

#include "playerdata/TestPlayer.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

const Engine::DateTime Noon = *Engine::DateTime::From(2036, 6, 10, 12);

std::vector<QvComicsSeverData> Publish(std::initializer_list<const char*> levels, const char* end = "2036-06-20") {
    std::vector<QvComicsSeverData> published;
    // The second character decides the style: 9101 becomes EndLess, 9003 Race.
    for (const char* level : levels) published.push_back({level, level[1] == '1' ? "EndLess" : "Race", "", "", end});
    return published;
}

TEST(QvComics, AreOpenThroughTheirLastDay) {
    const std::pair<const char*, int> cases[] = {
        {"2036-06-12", 2}, {"2036-06-10", 1}, {"2036-06-09", 0}, {"2035-01-01", 0}, {"soon", 0}};
    for (const auto& [end, days] : cases) EXPECT_EQ(QvComics::GetContinueDay(end, Noon), days) << end;
}

TEST(QvComics, KeepBestResultsAsLongAsTheSameOnesArePublished) {
    NewPlayer();
    QvComics comics;
    comics.CheckDicNeedUpdate(Publish({"9003", "9101"}));
    ChallengeLevelState& race = comics.ChallengeLevelDic.at(9003);
    ChallengeLevelState& night = comics.ChallengeLevelDic.at(9101);
    EXPECT_EQ(night.LevelStyle, ChallengeLevelStyle::EndLess);
    // A race is better when the number is lower, an endless level when it is higher, so 90000 and
    // 7 are both refused below.
    EXPECT_TRUE(race.TakeResult(83457) && night.TakeResult(8));
    EXPECT_FALSE(race.TakeResult(90000)) << "slower";
    EXPECT_FALSE(night.TakeResult(7)) << "fewer waves";

    comics.CheckDicNeedUpdate(Publish({"9003", "9101"}));
    EXPECT_TRUE(comics.ChallengeLevelDic.at(9003).HasResult());
    // One more level makes it another list, and 9003 loses its result although it was on both.
    comics.CheckDicNeedUpdate(Publish({"9003", "9101", "9102"}));
    EXPECT_EQ(comics.ChallengeLevelDic.size(), 3u);
    EXPECT_FALSE(comics.ChallengeLevelDic.at(9003).HasResult());
}

TEST(QvComics, LoseNothingToAnEndThatIsPutOffOrStillOnTheList) {
    NewPlayer();
    QvComics comics;
    auto published = Publish({"9003", "9101"}, "2020-06-12"); // long over
    comics.CheckDicNeedUpdate(published);
    comics.ChallengeLevelDic.at(9101).TakeResult(8);
    // A new end is only taken over, but a new start below counts as a new publication, and then
    // 9101 loses its result through the change to 9003.
    published[1].EndTime = "2036-06-30";
    comics.CheckDicNeedUpdate(published);
    EXPECT_TRUE(comics.ChallengeLevelDic.at(9101).HasResult());
    EXPECT_EQ(comics.ChallengeLevelDic.at(9101).LevelEndTime, "2036-06-30");
    published[0].StartTime = "2036-06-01";
    comics.CheckDicNeedUpdate(published);
    EXPECT_FALSE(comics.ChallengeLevelDic.at(9101).HasResult()) << "the race is published anew";
}

TEST(QvComics, AreAllOnOfferWhereNobodyPublishesAny) {
    NewPlayer();
    QvComics comics;
    comics.OfferAll();
    ASSERT_TRUE(comics.ChallengeLevelDic.contains(9101));
    comics.ChallengeLevelDic.at(9101).TakeResult(3);
    comics.OfferAll();
    EXPECT_TRUE(comics.ChallengeLevelDic.at(9101).HasResult());

    // Results won under OfferAll outlive the first list, as 9101 keeps its 3. The next different
    // list drops them as usual.
    comics.CheckDicNeedUpdate(Publish({"9003", "9101"})); // the first ones ever
    EXPECT_EQ(comics.ChallengeLevelDic.size(), 2u);
    EXPECT_EQ(comics.ChallengeLevelDic.at(9101).ChallengeProgress->Progress, "3");
    EXPECT_FALSE(comics.ChallengeLevelDic.at(9003).HasResult());
    comics.CheckDicNeedUpdate(Publish({"9101", "9102"}));
    EXPECT_FALSE(comics.ChallengeLevelDic.at(9101).HasResult());

    comics.OfferAll(); // the server can't be reached
    EXPECT_EQ(comics.ChallengeLevelDic.size(), 2u);
    // As long as the published levels run, OfferAll leaves them alone; once all are over it offers
    // the full set again.
    for (auto& [id, state] : comics.ChallengeLevelDic) state.LevelEndTime = "2020-01-01"; // and hasn't for long
    comics.OfferAll();
    EXPECT_GT(comics.ChallengeLevelDic.size(), 2u);
    EXPECT_EQ(comics.ChallengeLevelDic.at(9101).LevelEndTime, "");
}

} // namespace
} // namespace Dusktide
