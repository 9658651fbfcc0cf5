/*
 * Bakes small text files in a scratch folder and counts how many steps really ran. Each test
 * writes sources, calls Run one or more times on the same Output, and compares the count and the
 * files left there. What one Run leaves behind decides what the next has to do, so the order of
 * the calls matters.
 */
#include "workshop/Bake.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace Workshop {
namespace {

// The process id in the folder's name keeps tests running at the same time out of each other's
// files.
struct BakeTest : testing::Test {
    fs::path Folder = fs::path(testing::TempDir()) / ("dusktide_bake_" + std::to_string(getpid()));
    fs::path Output = Folder / "baked";
    int Made = 0;

    ~BakeTest() override { fs::remove_all(Folder); }

    // Copies its source; a source that says "bad" can't be baked.
    Step Copy(const std::string& name) {
        const fs::path source = Folder / name;
        return {name, {source}, [=, this](const fs::path& folder) {
                    // Counted before anything can fail, so Made tells of tries, not of successes.
                    Made++;
                    WriteFile(folder / "copies" / name, ReadFile(source));
                    if (ReadFile(source) == "bad") throw std::runtime_error("it is bad");
                }};
    }
    int Run(std::vector<Step> steps, bool good = true) {
        Made = 0;
        EXPECT_EQ(Bake(std::move(steps), Output), good);
        return Made;
    }
};

TEST_F(BakeTest, OnlyWhatChangedIsMadeAgain) {
    WriteFile(Folder / "a", "1");
    WriteFile(Folder / "b", "1");
    EXPECT_EQ(Run({Copy("a"), Copy("b")}), 2);
    EXPECT_EQ(Run({Copy("a"), Copy("b")}), 0);

    WriteFile(Folder / "b", "2");
    EXPECT_EQ(Run({Copy("a"), Copy("b")}), 1);
    EXPECT_EQ(ReadFile(Output / "copies/b"), "2");

    // An unchanged source isn't enough to skip a step: its output must still be there.
    fs::remove(Output / "copies/a");
    EXPECT_EQ(Run({Copy("a"), Copy("b")}), 1);
    EXPECT_EQ(ReadFile(Output / "copies/a"), "1");
}

TEST_F(BakeTest, NothingIsMadeTwice) {
    WriteFile(Folder / "a", "1");
    // Two steps of the same name make Bake fail before either has run, hence 0.
    EXPECT_EQ(Run({Copy("a"), Copy("a")}, false), 0);
}

TEST_F(BakeTest, WhatHasNoSourceAnyMoreGoes) {
    WriteFile(Folder / "a", "1");
    WriteFile(Folder / "b", "1");
    Run({Copy("a"), Copy("b")});
    // The file b still lies in Folder; it is the missing step that makes its output go.
    Run({Copy("a")});
    EXPECT_TRUE(fs::exists(Output / "copies/a"));
    EXPECT_FALSE(fs::exists(Output / "copies/b"));
}

TEST_F(BakeTest, ABadSourceKeepsWhatWasBakedAndIsTriedAgain) {
    WriteFile(Folder / "a", "1");
    Run({Copy("a")});
    WriteFile(Folder / "a", "bad");
    // The step writes "bad" into the folder it was given and only then throws, so this half-done
    // work must not reach Output.
    EXPECT_EQ(Run({Copy("a")}, false), 1);
    EXPECT_EQ(ReadFile(Output / "copies/a"), "1");
    EXPECT_EQ(Run({Copy("a")}, false), 1);

    WriteFile(Folder / "a", "1");
    // The source is again what was last baked well, yet the failure in between makes the step run
    // once more.
    EXPECT_EQ(Run({Copy("a")}), 1);
}

} // namespace
} // namespace Workshop
