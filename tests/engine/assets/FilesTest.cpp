/*
 * Checks on a real folder how Files replaces a file, claims a data folder for one game and finds
 * content by address. Each test works below a temporary folder that is removed afterwards. The
 * data and content folders are settings of the whole process, so a test that changes them puts the
 * old ones back at its end.
 */
#include "engine/assets/Files.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

namespace fs = std::filesystem;

struct FilesTest : testing::Test {
    fs::path Folder = fs::path(testing::TempDir()) / ("dusktide_files_" + std::to_string(getpid()));
    ~FilesTest() override { fs::remove_all(Folder); }
};

TEST_F(FilesTest, ASafeWriteKeepsTheOldBytesWhenAskedAndWhenItFails) {
    const fs::path file = Folder / "Save" / "player";
    ASSERT_TRUE(Files::WriteSafely(file, "one"));
    ASSERT_TRUE(Files::WriteSafely(file, "two", true));
    // The length is given because a plain literal would end at the zero byte. Each write that asks
    // for it moves the former bytes to ".bak", so that now holds "two" and no longer "one".
    ASSERT_TRUE(Files::WriteSafely(file, std::string("th\0ree", 6), true));
    EXPECT_EQ(Files::Read(file), std::string("th\0ree", 6));
    EXPECT_EQ(Files::Read(file.native() + ".bak"), "two");
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);

    // A folder in the place of the ".new" file makes the write fail before the real file is
    // touched.
    fs::create_directories(file.native() + ".new"); // nothing can be written there
    EXPECT_FALSE(Files::WriteSafely(file, "four"));
    EXPECT_EQ(Files::Read(file), std::string("th\0ree", 6));
}

TEST_F(FilesTest, AFolderIsClaimedByOneGame) {
    const fs::path before = Files::DataFolder();
    Files::SetDataFolder(Folder / "player");
    EXPECT_TRUE(Files::ClaimDataFolder());
    // Even the process that holds the claim can't take it twice, while another folder is still
    // free.
    EXPECT_FALSE(Files::ClaimDataFolder());
    Files::SetDataFolder(Folder / "another");
    EXPECT_TRUE(Files::ClaimDataFolder());
    Files::SetDataFolder(before);
}

TEST_F(FilesTest, ContentIsLookedUpBakedFirstAndNeverOutsideItsFolders) {
    const fs::path baked = Files::BakedFolder(), authored = Files::AuthoredFolder();
    Files::SetContentFolders(Folder / "baked", Folder / "content");
    Files::WriteSafely(Folder / "baked/both.txt", "baked");
    Files::WriteSafely(Folder / "content/both.txt", "authored");
    Files::WriteSafely(Folder / "content/a/one.txt", "authored");
    Files::WriteSafely(Folder / "secret.txt", "secret");
    EXPECT_EQ(Files::FindContent("both.txt"), Folder / "baked/both.txt");
    EXPECT_EQ(Files::FindContent("a/one.txt"), Folder / "content/a/one.txt");
    // "a" exists but is a folder, and secret.txt exists outside the content folders, so neither is
    // refused merely for being missing. An absolute path would replace the folder it is appended
    // to.
    for (const std::string address : {"", "a", "none.txt", "../secret.txt", "a/../../secret.txt", "/etc/passwd"})
        EXPECT_FALSE(Files::FindContent(address)) << address;
    Files::SetContentFolders(baked, authored);
}

} // namespace
} // namespace Engine
