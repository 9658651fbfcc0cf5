/*
 * Reads stored save files, from chapter 1 to chapter 4, and compares what comes out with a line of
 * text noted beside the file name. The bytes are unpacked into a SaveFile, its graph becomes a
 * UserData, and a file with an older sub-version is migrated before Summary boils the player down
 * to counts. The expected lines are fixed text, so a change to reading or migrating that loses
 * progress shows up as a different number.
 */
#include "engine/assets/Files.h"
#include "engine/core/Format.h"
#include "engine/reflect/Graph.h"
#include "framework/LogLines.h"
#include "framework/storage/SaveFile.h"
#include "playerdata/TestPlayer.h"
#include "playerdata/save/SaveMigration.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

using KorvaneFramework::Runtime::SaveFile;

std::string Summary(const UserData& player) {
    // These are totals over the entries: two stacks of 3 and 2 items count as 5, and a story adds
    // 1 when it is complete and 0 otherwise.
    int levels = 0, items = 0, stories = 0;
    for (const auto& [id, zombie] : player.ZombieDetailDic) levels += zombie.Level;
    for (const auto& item : player.Item) items += item->Count;
    for (const auto& [id, story] : player.MainStoryDetails) stories += story.IsComplete;
    return Format("chapter {0}, night {1}: {2} battles won, {3} kinds of zombies with {4} levels, {5} upgrades, "
                  "{6} buildings, {7} skills, {8} items, {9} tasks, {10} memories, {11} posts, {12} money",
                  player.CurrentChapterIndex + 1, player.UserWorld.Night(), player.CalcLevelScore(),
                  player.ZombieDetailDic.size(), levels, player.CalcUpgradeTotalLevel(),
                  player.MotherBaseBuildingLevelDic.size(), player.CharacterSkills.size(), items, stories,
                  player.UserWorld.Achievement.AllCounts().Complete, player.UserWorld.SocialNetwork.BlogDic.size(),
                  player.GetCurrencyValue(CurrencyType::Money));
}

// Evenings that were played with the game as it was when the files were made. They are never made anew: whoever has
// progress like this keeps it.
TEST(EarlierSaves, OfEveryChapterAreStillReadWhole) {
    const std::pair<const char*, const char*> evenings[] = {
        {"Chapter1.save", "chapter 1, night 14: 13 battles won, 5 kinds of zombies with 15 levels, "
                          "46 upgrades, 4 buildings, 1 skills, 2 items, 2 tasks, 5 memories, 18 posts, 255 money"},
        {"Chapter2.save", "chapter 2, night 21: 20 battles won, 8 kinds of zombies with 24 levels, "
                          "67 upgrades, 7 buildings, 1 skills, 5 items, 4 tasks, 9 memories, 26 posts, 570 money"},
        {"Chapter3.save", "chapter 3, night 29: 28 battles won, 11 kinds of zombies with 50 levels, "
                          "88 upgrades, 7 buildings, 1 skills, 5 items, 6 tasks, 11 memories, 34 posts, 170 money"},
        {"Chapter4.save", "chapter 4, night 36: 35 battles won, 12 kinds of zombies with 72 levels, "
                          "106 upgrades, 7 buildings, 3 skills, 5 items, 9 tasks, 12 memories, 42 posts, 695 money"},
    };
    NewPlayer();
    for (const auto& [name, summary] : evenings) {
        const auto bytes = Files::Read(Files::AuthoredFolder().parent_path() / "tests/playerdata/save" / name);
        ASSERT_TRUE(bytes) << name;
        const SaveFile file = SaveFile::Unpack(*bytes);
        // Has to exist before the graph is read, to catch what the reading logs. It is compared
        // before the migration, so lines logged by MigrateSave don't count.
        const LogLines log;
        const auto player = ReadGraph<UserData>(file.Graph);
        // A renamed field needs a FORMER_NAME. One that went on purpose is expected here from then on.
        EXPECT_EQ(log, std::vector<std::string>{}) << name;
        // Changes the player in place and must come before Summary, as the expected numbers are
        // those after migration. A file that already has the current sub-version skips it.
        if (file.SubVersion < SaveFile::SaveFileSubVersion) MigrateSave(*player, file.SubVersion);
        EXPECT_EQ(Summary(*player), summary) << name;
    }
}

} // namespace
} // namespace Dusktide
