/*
 * Checks the battle's frame as a whole: that each system has its step, how time is scaled, and
 * that results and pictures hardly depend on the frame rate. Apart from the first test, which
 * reads the source text, each builds a Battle, adds units and runs it. Game speed, the system
 * status and the map are static, so tests set them for themselves.
 */
#include "battle/Battle.h"
#include "battle/GameSystemStatus.h"
#include "engine/assets/Files.h"

#include <gtest/gtest.h>

#include <regex>
#include <set>

namespace Dusktide {
namespace {

// One that has been forgotten does nothing, and says nothing.
TEST(BattleFrame, HasAStepForEverySystem) {
    const auto source = Files::AuthoredFolder().parent_path() / "src";
    // Collects what the first group of the pattern matches, each name once.
    const auto namesIn = [](const std::string& text, const std::regex& pattern) {
        std::set<std::string> names;
        for (std::sregex_iterator found(text.begin(), text.end(), pattern), end; found != end; ++found)
            names.insert((*found)[1]);
        return names;
    };
    // A step is recognised by its spelling, a name followed by >(), so steps written in another
    // way would be reported as forgotten.
    const auto steps = namesIn(Files::Read(source / "game/BattleFrame.cpp").value(), std::regex(R"((\w+)>\(\))"));
    for (const auto& file : std::filesystem::recursive_directory_iterator(source)) {
        if (file.path().extension() != ".cpp") continue;
        // SYSTEM must stand at the start of a line, and namespaces before the name are dropped, as
        // the steps are compared without them.
        for (const std::string& system :
             namesIn(Files::Read(file.path()).value(), std::regex(R"(\nSYSTEM\((?:\w+::)*(\w+)\))")))
            EXPECT_TRUE(steps.contains(system)) << system << " is no step of game/BattleFrame.cpp";
    }
}

TEST(BattleFrame, TheClockFollowsSpeedAndPause) {
    const struct {
        int GameSpeed;
        // One second passes in each case. Speed 1 runs at 1.1 and speed 2 at 2, while 3 falls back
        // to 1.1; the scale then multiplies it, as in 1.1 × 0.2 = 0.22.
        float TimeScale, Expected;
    } cases[] = {{1, 1, 1.1f}, {2, 1, 2}, {3, 1, 1.1f}, {0, 1, 0}, {2, 0, 0}, {1, 0.2f, 0.22f}};
    Battle battle;
    for (const auto& test : cases) {
        TimeSystem::GameSpeed = test.GameSpeed;
        TimeSystem::TimeScale = test.TimeScale;
        battle.World.Update(1);
        EXPECT_FLOAT_EQ(TimeSystem::DeltaTime(), test.Expected) << test.GameSpeed << " × " << test.TimeScale;
    }
}

TEST(BattleFrame, ABattleGoesTheSameWayHoweverFewFramesThereAre) {
    const auto healthLeft = [](float frame) {
        Battle battle;
        std::vector<Entity> fighters;
        for (int i = 0; i < 10; ++i) {
            const float x = static_cast<float>(i) + 1.5f;
            fighters.push_back(battle.Zombie({.At = {x, 1.5f}, .Speed = 2, .Interval = 0.4f}));
            fighters.push_back(battle.Human({.At = {x, 9.5f}, .Speed = 1, .Hp = 300, .Interval = 0.7f}));
        }
        // i ^ 1 swaps the two of a pair, 0 with 1 and 2 with 3, so each zombie and the human added
        // after it fight each other.
        for (size_t i = 0; i < fighters.size(); ++i) battle.Attack(fighters[i], fighters[i ^ 1]);
        battle.RunFor(8, frame);
        float health = 0;
        for (const Entity fighter : fighters) health += battle.Hp(fighter);
        return health;
    };
    const float usual = healthLeft(Battle::UsualFrame);
    // Coarser frames round the attack intervals differently, so the total health may differ by 3%,
    // not more.
    for (const float frame : {1 / 20.0f, 1 / 12.0f, Battle::SlowFrame})
        EXPECT_NEAR(healthLeft(frame), usual, 0.03f * usual) << frame;
}

TEST(BattleFrame, EverybodyGlidesHoweverFewFramesThereAre) {
    constexpr float speed = 2;
    for (const int gameSpeed : {1, 2})
        for (const float frame : {1 / 30.0f, 1 / 25.0f, 1 / 20.0f, 1 / 12.0f}) {
            Battle battle;
            TimeSystem::GameSpeed = gameSpeed;
            const Entity walker = battle.World.Create(Translation{}, DirectionData{{1, 0, 0}}, SpeedData(speed, {}),
                                                      LocalToWorld{}, SpriteUv{}, SpriteMatrix{});
            const Entity hat =
                battle.World.Create(Translation{{0, 1, 0}}, Parent{walker}, LocalToWorld{}, SpriteUv{}, SpriteMatrix{});
            const auto seen = [&](Entity entity) { return battle.Get<SpriteMatrix>(entity).Value.Position().X; };
            battle.RunFor(2 * frame, frame); // nobody glides in his first picture
            // The way for one picture: with frames of 1/20 second it is 2 × 0.05 = 0.1, times the
            // scale of the game's time.
            const float way = speed * frame * TimeSystem::GameTimeScale();
            for (int picture = 0; picture < 30; ++picture) {
                // The hat changes sides with each picture. Its offset from the walker has to be
                // seen in full at once, while the walker himself glides.
                const float before = seen(walker), hatTo = picture % 2 ? 0.5f : -0.5f;
                battle.World.Set(hat, Translation{{hatTo, 1, 0}});
                battle.RunFor(frame, frame);
                EXPECT_NEAR(seen(walker) - before, way, 0.01f * way) << frame << " × " << gameSpeed;
                EXPECT_NEAR(seen(hat) - seen(walker), hatTo, 0.001f) << "it goes with its head";
            }
            battle.World.Set(walker, Translation{{100, 0, 0}});
            battle.RunFor(frame, frame);
            // A position between the old place and 100 would mean that the jump was smoothed like
            // a walk.
            EXPECT_GE(seen(walker), 100) << "nobody is seen on the way of a jump";
        }
}

TEST(BattleFrame, OutsideOfBattleNobodyWalksButEverybodyIsFound) {
    Battle battle;
    const Entity unit = battle.Zombie({1.5f, 1.5f});
    battle.Walk(unit, {9.5f, 1.5f});
    SetGameSystemStatus(false);
    battle.Run(5);
    EXPECT_EQ(battle.At(unit), (Float2{1.5f, 1.5f}));
    // The unit stays put, yet the quadrant map is still filled, so others can find it.
    EXPECT_EQ(QuadrantSystem::EntityNativeMultiHashMap.Values().size(), 1u);
    SetGameSystemStatus(true);
    // The walk ordered before the pause is still there, and no new order is needed.
    battle.Run(5);
    EXPECT_GT(battle.At(unit).X, 1.5f);
}

TEST(BattleFrame, WithoutAMapRequestsWait) {
    Battle battle;
    const Entity unit = battle.Zombie({1.5f, 1.5f});
    battle.Walk(unit, {9.5f, 1.5f});
    MapSystem::DisposeData();
    // Disposing a second time must do no harm.
    MapSystem::DisposeData();
    battle.Run(3);
    EXPECT_TRUE(battle.World.Has<PathFindingParams>(unit));
    // Without a map a cell can still be asked for, and answers that nobody can walk there.
    EXPECT_FALSE(MapSystem::PathFindingGrid.GetGridObject(1, 1).IsWalkable);
}

} // namespace
} // namespace Dusktide
