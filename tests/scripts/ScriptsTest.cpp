#include "engine/assets/Files.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// What the program says, and a last line when it fails.
std::string Output(const std::string& command) {
    FILE* output = popen((command + " 2>&1").c_str(), "r");
    std::string text;
    for (int letter; (letter = std::fgetc(output)) != EOF;) text += static_cast<char>(letter);
    return pclose(output) == 0 ? text : text + "\nthe game failed";
}

// Nothing when the script comes to its end, else what the game said. The window is small unless the options say
// otherwise: without a graphics card, most of the time goes into pixels.
std::string Play(const fs::path& script, const std::string& options = "") {
    const fs::path game = fs::read_symlink("/proc/self/exe").parent_path() / "dusktide";
    const std::string text =
        Output("'" + game.string() + "' --size 216x384 " + options + " --script '" + script.string() + "'");
    return text.ends_with("the game failed") ? text : "";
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

// Somebody who only touches the screen plays the first chapter, in three evenings. Whoever begins one as strong as the
// campaign expects has to end it so. That takes minutes, and only ./test has the time.
class Chapter : public testing::TestWithParam<std::pair<int, int>> {};

TEST_P(Chapter, IsPlayedThroughWithTheStrengthThatItExpects) {
    if (!std::getenv("PLAY_CHAPTER")) GTEST_SKIP();
    const auto [from, to] = GetParam();
    const fs::path player = fs::path(testing::TempDir()) / ("dusktide_chapter_" + std::to_string(getpid()));
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "level";
    const std::string begin = from == 26 ? "" : " --from " + std::to_string(from);
    const std::string text =
        Output("'" + program.string() + "' --journey '" + player.string() + "'" + begin + " " + std::to_string(to));
    fs::remove_all(player);
    int body = 0, mind = 0, base = 0, zombie = 0, bodyExpected = 0, mindExpected = 0;
    const size_t line = text.find("before " + std::to_string(to) + ":");
    ASSERT_NE(line, text.npos) << text;
    ASSERT_EQ(std::sscanf(text.c_str() + line, "before %*d: body %d, mind %d, base %d, zombie %d; expected %d, %d",
                          &body, &mind, &base, &zombie, &bodyExpected, &mindExpected),
              6);
    EXPECT_NEAR(body, bodyExpected, 2 + bodyExpected * 0.2);
    EXPECT_NEAR(mind, mindExpected, 3 + mindExpected * 0.3);
    EXPECT_GE(base, 1);
    EXPECT_GE(zombie, 2);
}

INSTANTIATE_TEST_SUITE_P(, Chapter, testing::Values(std::pair(26, 6), std::pair(6, 7), std::pair(7, 11)),
                         [](const auto& test) { return "From" + std::to_string(test.param.first); });

TEST(Script, FindsAllThatWasBoughtOpenedAndClaimedAfterARestart) { PlayInTurn("Shopping", "--build test"); }

TEST(Script, TheConsoleOfATestBuildLeadsAnywhere) {
    EXPECT_EQ(Play(Folder() / "Console/Jumps.txt", "--build test"), "");
}

TEST(Script, MidnightChangesWhateverIsOpen) {
    EXPECT_EQ(Play(Folder() / "Console/Midnight.txt", "--build test"), "");
}

TEST(Script, NobodyNeedsTheServer) {
    EXPECT_EQ(Play(Folder() / "Console/DeadServer.txt", "--build test --server http://127.0.0.1:1"), "");
}

TEST(Script, TexturesFitIntoAPhoneAndComeBackAfterTheyWereLost) {
    EXPECT_EQ(Play(Folder() / "Console/Memory.txt", "--build test --size 1080x1920"), "");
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
