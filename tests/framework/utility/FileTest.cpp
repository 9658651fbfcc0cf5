/*
 * Checks copying of folders on real files in the temporary folder of the tests, and the text form
 * of MD5 hashes.
 */
#include "framework/utility/File.h"

#include "engine/assets/Files.h"
#include "framework/utility/MD5.h"

#include <gtest/gtest.h>

using namespace KorvaneFramework::Runtime;
using Engine::Files::WriteSafely;
namespace fs = std::filesystem;

TEST(File, CopiesAFolderButNeverIntoItself) {
    const fs::path top = fs::path(testing::TempDir()) / "copied";
    // Leftovers of an earlier run would make the first copy fail, as its target would exist.
    fs::remove_all(top);
    for (const char* name : {"from/a.txt", "from/a.txt.meta", "from/deep/b.txt"}) WriteSafely(top / name, name);
    // The link leads back to a folder that holds the source itself, so a copy that followed it
    // would find no end.
    fs::create_directory_symlink(top, top / "from/deep/up");

    Utility::File::CopyFileOrDirectory(top / "from", top / "to", {".meta"});
    EXPECT_EQ(Engine::Files::Read(top / "to/deep/b.txt"), "from/deep/b.txt");
    EXPECT_TRUE(fs::exists(top / "to/a.txt"));
    EXPECT_FALSE(fs::exists(top / "to/a.txt.meta"));
    EXPECT_FALSE(fs::exists(top / "to/deep/up"));

    // Without the last argument an existing target is an error; with true its files are replaced.
    EXPECT_THROW(Utility::File::CopyFileOrDirectory(top / "from", top / "to"), fs::filesystem_error);
    WriteSafely(top / "from/a.txt", "new");
    Utility::File::CopyFileOrDirectory(top / "from", top / "to", {}, true);
    EXPECT_EQ(Engine::Files::Read(top / "to/a.txt"), "new");

    // A target within the source would be met again as part of what is to be copied.
    EXPECT_THROW(Utility::File::CopyFileOrDirectory(top / "from", top / "from/deep/copy"), fs::filesystem_error);
    EXPECT_FALSE(fs::exists(top / "from/deep/copy"));
    fs::remove_all(top);
}

TEST(MD5, HashesTheBytesOfAText) {
    EXPECT_EQ(Utility::MD5::Encrypt("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Utility::MD5::Encrypt("存档"), "cb8123bcda98541971a4677ef6262c93");
}
