/*
 * Checks how limited levels come into chapters and expire, and what of a player's world survives
 * WriteGraph and ReadGraph. The first two tests fill UnlockLimitLevelDic by hand, chapter index to
 * level ids, and then call RefreshLimitLevel, which passes a day and adds new levels up to the
 * number it is given.
 */
#include "playerdata/TestPlayer.h"

#include "engine/reflect/Graph.h"

#include <gtest/gtest.h>

#include <set>

namespace Dusktide {
namespace {

TEST(UserWorld, LimitedLevelsComeToFreePlacesAndGoWithTheirDays) {
    UserData& player = NewPlayer();
    UserWorld& world = player.UserWorld;
    player.UnlockLimitLevelDic = {{0, {1, 13}}, {99, {1}}};

    world.RefreshLimitLevel(2);
    ASSERT_EQ(world.ChapterInfos.size(), 1u);
    // A reference into the chapter, so the refreshes below show up in it without another lookup.
    std::vector<LevelInfo>& open = world.ChapterInfos[0].LimitLevelInfos;
    ASSERT_EQ(open.size(), 2u);

    // With one day left this level goes at the next refresh, and the 0 brings no new one. The
    // position is copied because the survivor moves from index 1 to 0.
    open[0].RemainDay = 1;
    const Float3 stays = open[1].Position;
    const int days = open[1].RemainDay;
    world.RefreshLimitLevel(0);
    ASSERT_EQ(open.size(), 1u);
    EXPECT_EQ(open[0].Position, stays);
    EXPECT_EQ(open[0].RemainDay, days - 1);

    for (int day = 0; day < 20; ++day) {
        world.RefreshLimitLevel(2);
        std::set<std::pair<float, float>> places;
        std::set<int> levels;
        for (const LevelInfo& info : open) {
            places.insert({info.Position.X, info.Position.Y});
            levels.insert(info.Id);
        }
        EXPECT_EQ(levels.size(), open.size()) << "one level in two places";
        EXPECT_EQ(places.size(), open.size()) << "two levels in one place";
        EXPECT_LE(open.size(), 5u);
    }
}

TEST(UserWorld, NobodyKeepsTheLightOfAnEarlierChapterAfterTheLighthouse) {
    UserData& player = NewPlayer();
    UserWorld& world = player.UserWorld;
    constexpr int signalHill = 22, lastLamp = 3054;
    player.UnlockLimitLevelDic = {{0, {signalHill}}, {3, {lastLamp}}};
    player.CurrentChapterIndex = 3;
    world.RefreshLimitLevel(1);
    EXPECT_TRUE(world.ChapterInfos[0].LimitLevelInfos.empty());
    EXPECT_EQ(world.ChapterInfos[3].LimitLevelInfos.size(), 1u);
    // The request for one level was the same before, but chapter 0 stayed empty while chapter 3
    // was current.
    world.LighthouseOrganization.Active = true;
    world.RefreshLimitLevel(1);
    EXPECT_EQ(world.ChapterInfos[0].LimitLevelInfos.size(), 1u);
}

TEST(UserWorld, WhatThePhoneKeepsComesBackFromTheSave) {
    UserWorld world;
    world.QvComics.ChallengeLevelDic[9001].ChallengeProgress = std::make_shared<NormalChallengeProgress>();
    world.SocialNetwork.BlogDic[40].LikeCount = 7;
    const auto duty = std::make_shared<CountAchievement>();
    world.Achievement.MemorialDayDic["duty"] = duty;
    // The same pointer as in MemorialDayDic: loading must give one shared object again, not two
    // equal copies.
    world.Achievement.RecentlyMemorials = {duty};

    const auto loaded = ReadGraph<UserWorld>(WriteGraph(world));
    EXPECT_EQ(loaded->QvComics.ChallengeLevelDic.at(9001).ChallengeProgress->Progress, "999999999");
    EXPECT_EQ(loaded->SocialNetwork.BlogDic.at(40).LikeCount, 7);
    const Achievement& achievements = loaded->Achievement;
    EXPECT_EQ(achievements.RecentlyMemorials.at(0), achievements.MemorialDayDic.at("duty")) << "one thing, known twice";
}

} // namespace
} // namespace Dusktide
