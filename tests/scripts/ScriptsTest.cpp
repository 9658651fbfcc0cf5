#include "engine/assets/Files.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <sys/wait.h>

namespace fs = std::filesystem;

// Every script beside this file is played by the real game and must come to its end.
class Scripts : public testing::TestWithParam<fs::path> {};

static std::vector<fs::path> AllScripts() {
    std::vector<fs::path> scripts;
    for (const auto& entry : fs::directory_iterator(Engine::Files::AuthoredFolder().parent_path() / "tests/scripts"))
        if (entry.path().extension() == ".txt") scripts.push_back(entry.path());
    std::sort(scripts.begin(), scripts.end());
    return scripts;
}

TEST_P(Scripts, Plays) {
    const fs::path game = fs::read_symlink("/proc/self/exe").parent_path() / "dusktide";
    FILE* output = popen(("'" + game.string() + "' --script '" + GetParam().string() + "' 2>&1").c_str(), "r");
    ASSERT_TRUE(output);
    std::string text;
    for (int letter; (letter = std::fgetc(output)) != EOF;) text += static_cast<char>(letter);
    EXPECT_EQ(pclose(output), 0) << text;
}

INSTANTIATE_TEST_SUITE_P(, Scripts, testing::ValuesIn(AllScripts()),
                         [](const auto& script) { return script.param.stem().string(); });
