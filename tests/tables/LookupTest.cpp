/*
 * Checks how rows are found by id, level or group, on small databases filled by hand. Most results
 * are compared by address, since finding an equal row in the wrong place would be a mistake too.
 * Each test also asks for something at the edge, such as an id that is missing, doubled or in the
 * wrong list.
 */
#include "tables/levels/ChapterDatabase.h"
#include "tables/player/QuestDatabase.h"
#include "tables/units/UnitDatabase.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// The id alone decides which list is searched: up to 9999 the humans, from 10000 on the zombies.
// So 10000 among the humans and 5 among the zombies are not found, though both rows exist.
TEST(Lookup, UnitsAreFoundOnTheirSideOnly) {
    UnitDatabase units;
    units.HumanUnitDataConfigs.resize(2);
    units.ZombieUnitDataConfigs.resize(2);
    units.HumanUnitDataConfigs[0].UnitId = 10000; // in the wrong list
    units.HumanUnitDataConfigs[1].UnitId = 9999;
    units.ZombieUnitDataConfigs[0].UnitId = 5;
    units.ZombieUnitDataConfigs[1].UnitId = 10001;
    EXPECT_EQ(units.FindUnit(9999), &units.HumanUnitDataConfigs[1]);
    EXPECT_EQ(units.FindUnit(10001), &units.ZombieUnitDataConfigs[1]);
    EXPECT_FALSE(units.FindUnit(10000) || units.FindUnit(5));
}

// The ids are not in order, so the whole chapter has to be searched. 9001 is in no chapter and
// falls to the first.
TEST(Lookup, LevelsBelongToTheirChapterAndOthersToTheFirst) {
    ChapterDatabase database;
    database.ChapterConfigs.resize(2);
    for (const int id : {1009, 1001}) database.ChapterConfigs[1].Levels.emplace_back().Id = id;
    EXPECT_EQ(&database.ChapterOf(1001), &database.ChapterConfigs[1]);
    EXPECT_EQ(&database.ChapterOf(9001), &database.ChapterConfigs[0]);
}

// Steps at 1, 3 and 6 mean that level 5 still uses the step of 3, and 99 the last one. Before the
// first step, or without steps, there is null.
TEST(Lookup, AStepHoldsUntilTheNext) {
    UnitDataConfig unit;
    EXPECT_FALSE(unit.GetUpgradeConfig(0));
    unit.UpgradeConfigs.resize(3);
    unit.UpgradeConfigs[0].Level = 1;
    unit.UpgradeConfigs[1].Level = 3;
    unit.UpgradeConfigs[2].Level = 6;
    EXPECT_FALSE(unit.GetUpgradeConfig(0));
    for (const auto& [level, step] : {std::pair(1, 0), {2, 0}, {3, 1}, {5, 1}, {6, 2}, {99, 2}})
        EXPECT_EQ(unit.GetUpgradeConfig(level), &unit.UpgradeConfigs[static_cast<size_t>(step)]) << level;
}

// Neither level is given an id, so both keep 0 from their default.
TEST(Lookup, TheFirstOfTwoLevelsWithOneIdCounts) {
    ChapterDatabase chapters;
    chapters.ChapterConfigs.resize(2);
    for (ChapterConfig& chapter : chapters.ChapterConfigs) chapter.Levels.resize(1);
    EXPECT_EQ(chapters.FindLevelDataConfig(0), &chapters.ChapterConfigs[0].Levels[0]);
    EXPECT_FALSE(chapters.FindLevelDataConfig(1));
}

// A quest carries the guid of its group beside its own. Both must fit: the same quest moved to
// "night" is not found, although "day" still has its config, and an unknown group gives null too.
TEST(Lookup, QuestsAreFoundInTheirGroupOnly) {
    QuestDatabase quests;
    quests.Values.resize(2);
    auto config = std::make_shared<CountQuestConfig>();
    config->Guid = "feast";
    config->RequireCount = 5;
    quests.Values[0].Guid = "night";
    quests.Values[1].Guid = "day";
    quests.Values[1].QuestConfigs = {config};

    const auto quest = config->Convert("day");
    EXPECT_EQ(dynamic_cast<CountQuest&>(*quest).RequireCount, 5);
    EXPECT_EQ(quests.FindQuestConfigBase(*quest), config.get());
    quest->GroupGuid = "night";
    EXPECT_FALSE(quests.FindQuestConfigBase(*quest));
    quest->GroupGuid = "gone";
    EXPECT_FALSE(quests.FindQuestConfigBase(*quest));
}

} // namespace
} // namespace Dusktide
