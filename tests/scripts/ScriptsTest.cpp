#include "engine/assets/Files.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Nothing when the script comes to its end, else what the game said.
std::string Play(const fs::path& script, const std::string& options = "") {
    const fs::path game = fs::read_symlink("/proc/self/exe").parent_path() / "dusktide";
    const std::string command = "'" + game.string() + "' " + options + " --script '" + script.string() + "' 2>&1";
    FILE* output = popen(command.c_str(), "r");
    std::string text;
    for (int letter; (letter = std::fgetc(output)) != EOF;) text += static_cast<char>(letter);
    return pclose(output) == 0 ? "" : text + "\nthe game failed";
}

fs::path Folder() { return Engine::Files::AuthoredFolder().parent_path() / "tests/scripts"; }

std::vector<fs::path> ScriptsIn(const fs::path& folder) {
    std::vector<fs::path> scripts;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".txt") scripts.push_back(entry.path());
    std::sort(scripts.begin(), scripts.end());
    return scripts;
}

} // namespace

// Every script beside this file is played by the real game and must come to its end.
class Scripts : public testing::TestWithParam<fs::path> {};

TEST_P(Scripts, Plays) { EXPECT_EQ(Play(GetParam()), ""); }

INSTANTIATE_TEST_SUITE_P(, Scripts, testing::ValuesIn(ScriptsIn(Folder())),
                         [](const auto& script) { return script.param.stem().string(); });

// One player, who closes the game between the scripts.
static void PlayInTurn(const std::string& scripts, const std::string& options = "") {
    const fs::path player = fs::path(testing::TempDir()) / ("dusktide_" + scripts + std::to_string(getpid()));
    for (const fs::path& script : ScriptsIn(Folder() / scripts))
        ASSERT_EQ(Play(script, options + " --data '" + player.string() + "'"), "") << script.stem();
    fs::remove_all(player);
}

TEST(Script, PlaysTheFirstEvenings) { PlayInTurn("Journey"); }

TEST(Script, FindsAllThatWasBoughtOpenedAndClaimedAfterARestart) {
    PlayInTurn("Shopping", "--build test --seed 4"); // with which the day's second quest is done by coming by
}

TEST(Script, TheConsoleOfATestBuildLeadsAnywhere) {
    EXPECT_EQ(Play(Folder() / "Console/Jumps.txt", "--build test"), "");
}

TEST(Script, ShowsTheSamePictureEachTime) {
    const fs::path folder = fs::path(testing::TempDir()) / ("dusktide_script_" + std::to_string(getpid()));
    const fs::path script = folder / "script.txt", picture = folder / "picture.png";
    fs::create_directories(folder);
    std::ofstream(script) << "until Title\nwait 3\nshot " << picture.string();

    EXPECT_EQ(Play(script), "");
    const auto first = Engine::Files::Read(picture);
    EXPECT_EQ(Play(script), "");
    EXPECT_TRUE(first && first == Engine::Files::Read(picture));
    fs::remove_all(folder);
}
