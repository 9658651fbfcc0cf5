/*
 * Sends zombies that walk off, dig and die of it, and checks what they bring the player. A test
 * passes the weights and ranges of the finds as a piece of JSON, runs enough frames for the walk
 * and the digging, and compares the drops that the base fixture gathered in Found.
 */
#include "battle/movement/PathFollow.h"
#include "battle/units/SpecialUnits.h"

namespace Dusktide {
namespace {

struct Miners : SpecialUnits {
    // The text in finds is pasted behind a comma into the JSON object, so it must hold at least
    // one member and must not end with a comma.
    Entity Send(const std::string& finds, const Fighter& fighter = {.Speed = 2}) {
        const Entity miner = Battle.Zombie(fighter);
        Battle.Give(miner, (R"({"Class": "MinerLogicVariable", "Value": {
            "MoveTime": 4, "MinMoveCell": 1, "DigTime": 1, "MatCount": 3, )" +
                            finds + "}}")
                               .c_str());
        return miner;
    }
};

// A range leaves out its upper end, so [5, 6] yields 5 and nothing is left to chance.
constexpr const char* Money = R"("MoneyWeight": 1, "MoneyRangeCount": [5, 6])";

TEST_F(Miners, WalkOffDigAndAreSpent) {
    const Entity miner = Send(Money);
    const Entity human = Battle.Human({.At = {6, 5.5f}, .Speed = 0});
    Battle.Run(30);
    EXPECT_TRUE(Found.empty());
    Battle.Run(120);
    EXPECT_GT(Distance(Battle.At(miner), Float2{5.5f, 5.5f}), 0.8f);
    // MatCount 3 means three separate drops of 5, not one of 15.
    EXPECT_EQ(Found, Finds(3, {CurrencyType::Money, 5}));
    EXPECT_TRUE(IsDead(miner));
    EXPECT_EQ(Battle.Hp(human), 100);
}

TEST_F(Miners, WithoutAWayTheyDigWhereTheyStand) {
    // Fills the grid with default cells but keeps its size, so that no way can be found on it.
    MapSystem::PathFindingGrid.GridArray.assign(MapSystem::PathFindingGrid.GridArray.size(), {});
    const Entity miner = Send(Money);
    Battle.Run(30 * 6);
    EXPECT_EQ(Battle.At(miner), (Float2{5.5f, 5.5f}));
    EXPECT_EQ(Found.size(), 3u);
}

TEST_F(Miners, StuckOnTheWayTheyDigThere) {
    const Entity miner = Send(Money);
    for (int i = 0; i < 30 * 6; ++i) {
        Battle.Run();
        if (i % 60 == 0) Battle.World.Add(miner, PathFindingSuccess{}); // it has asked for the way again
        // Put back after each frame, the miner gets nowhere. The time limit for its walk must run
        // on although a new path arrives every 60 frames, or it wouldn't dig within these 180.
        Battle.World.Set(miner, Translation{{5.5f, 5.5f, 0}});
    }
    EXPECT_EQ(Found.size(), 3u);
}

TEST_F(Miners, WhoFallsEarlierFindsNothing) {
    const Entity miner = Send(Money);
    // After 30 frames nothing has been found yet, as the first test shows, so the blow comes
    // before the first drop.
    Battle.Run(30).Hit(miner, 1000).Run(150);
    EXPECT_TRUE(Found.empty());
}

TEST_F(Miners, EachDayHasFiveDiamonds) {
    constexpr const char* diamonds = R"("StarDustRangeCount": [7, 8], "DiamondWeight": 1, "DiamondRangeCount": [1, 2])";
    // Two of the five are used up, so the three finds of the first miner just reach the limit, 2 +
    // 3 = 5. The second has the same table and must bring stardust instead, 7 each time.
    Player.UserWorld.DailyReset.Count["MinerDiamondCount"] = 2;
    Send(diamonds);
    Battle.Run(150);
    EXPECT_EQ(Found, Finds(3, {CurrencyType::Diamond, 1}));
    EXPECT_EQ(Player.UserWorld.DailyReset.GetCount("MinerDiamondCount"), 5);
    Found.clear();
    Send(diamonds);
    Battle.Run(150);
    EXPECT_EQ(Found, Finds(3, {CurrencyType::Stardust, 7}));
}

TEST_F(Miners, BarrenGroundGivesNothing) {
    // There is a range but no weight, so no kind of find can be drawn.
    const Entity miner = Send(R"("MoneyRangeCount": [5, 6])");
    Battle.Run(150);
    EXPECT_TRUE(IsDead(miner));
    EXPECT_TRUE(Found.empty());
}

} // namespace
} // namespace Dusktide
