/*
 * Packs folders and files with gzip and unpacks them again, to check that the bytes return
 * unchanged and that nothing lands outside of the target folder. Folders go through GZipUtil in
 * one call, single files through objects that are started and then updated step by step. The paths
 * all lie in the fixture's PlayerFolder, and a missing file reads as "none".
 */
#include "engine/assets/Files.h"
#include "framework/PlayerFolder.h"
#include "framework/storage/GZipFile.h"
#include "framework/storage/GZipUtil.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {
namespace {

namespace fs = std::filesystem;

struct GZipFiles : testing::Test {
    Engine::PlayerFolder Player;
    fs::path Folder = Player.Path / "folder", Pack = Player.Path / "pack", Other = Player.Path / "other";

    GZipFiles() {
        fs::create_directories(Folder / "aa");
        fs::create_directories(Folder / "empty");
        Engine::Files::WriteSafely(Folder / "aa/f", "bytes");
    }
    static std::string Text(const fs::path& file) { return Engine::Files::Read(file).value_or("none"); }
};

TEST_F(GZipFiles, AFolderComesOutAsItWentIn) {
    GZipUtil::Compress(Folder, Pack);
    GZipUtil::DeCompress(Pack, Other);
    EXPECT_EQ(Text(Other / "aa/f"), "bytes");
    EXPECT_TRUE(fs::is_directory(Other / "empty"));
}

TEST_F(GZipFiles, NothingIsWrittenOutsideOfTheFolder) {
    GZipUtil::Compress(Folder, Pack);
    std::string bytes = GZipUtil::Decompress(Text(Pack));
    // The new path is as long as the old one, so lengths stored in the pack still fit, and
    // compressing again renews the checksum. Only the path is left as a reason to refuse.
    bytes.replace(bytes.find("aa/f"), 4, "../f");
    Engine::Files::WriteSafely(Player.Path / "evil", GZipUtil::Compress(bytes));
    EXPECT_THROW(GZipUtil::DeCompress(Player.Path / "evil", Other), std::runtime_error);
    EXPECT_FALSE(fs::exists(Player.Path / "f"));

    fs::create_directories(Player.Path / "elsewhere");
    fs::remove_all(Other);
    fs::create_directories(Other);
    // This time the pack is good, but aa/f would be written through the link into "elsewhere".
    fs::create_directory_symlink(Player.Path / "elsewhere", Other / "aa");
    EXPECT_THROW(GZipUtil::DeCompress(Pack, Other), std::runtime_error);
    EXPECT_TRUE(fs::is_empty(Player.Path / "elsewhere"));
}

TEST_F(GZipFiles, ALargeFileIsCopiedOneBufferAtATime) {
    std::string bytes;
    for (unsigned i = 0; i < 50'000; ++i) bytes += static_cast<char>(i * i >> 7);
    const fs::path plain = Player.Path / "plain", packed = Player.Path / "packed", back = Player.Path / "back";
    Engine::Files::WriteSafely(plain, bytes);
    GZipFileCompress compress(plain, packed);
    compress.Start();
    compress.Update();
    EXPECT_FLOAT_EQ(compress.Progress, 20480 / 50000.0f);
    // An update copies up to 20480 bytes, so three of them reach 20480, 40960 and 50000. Only the
    // fourth finds nothing left and ends the work.
    for (int i = 0; i < 2; ++i) compress.Update();
    EXPECT_FALSE(compress.IsDone);
    compress.Update();
    EXPECT_TRUE(compress.IsDone && !compress.IsFailed);
    EXPECT_TRUE(GZipUtil::Decompress(Text(packed)) == bytes);

    GZipFileDecompress atOnce(packed, back, 1000, true);
    atOnce.Start();
    EXPECT_TRUE(atOnce.IsDone && Text(back) == bytes);

    // The target still holds the result of the run before, so a failed run must not leave an old
    // file behind either.
    fs::resize_file(packed, fs::file_size(packed) / 2);
    GZipFileDecompress cutOff(packed, back, 1000, true);
    EXPECT_THROW(cutOff.Start(), std::runtime_error);
    EXPECT_TRUE(cutOff.IsFailed && !fs::exists(back));
    GZipFileDecompress missing(Player.Path / "nowhere", back);
    EXPECT_THROW(missing.Start(), std::runtime_error);
    EXPECT_TRUE(missing.IsDone);
}

} // namespace
} // namespace KorvaneFramework::Runtime
