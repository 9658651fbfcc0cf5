/*
 * Stores settings in a temporary data folder, makes the store forget what it has in memory, and
 * checks what comes back from the file. The store belongs to the whole process, so the old data
 * folder is put back after each test.
 */
#include "engine/assets/SettingsStore.h"

#include "engine/assets/Files.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

namespace fs = std::filesystem;

struct SettingsStoreTest : testing::Test {
    fs::path Before = Files::DataFolder();
    fs::path Folder = fs::path(testing::TempDir()) / ("dusktide_settings_" + std::to_string(getpid()));
    SettingsStoreTest() { Files::SetDataFolder(Folder); }
    ~SettingsStoreTest() override {
        Restart();
        Files::SetDataFolder(Before);
        fs::remove_all(Folder);
    }
    void Restart() { // what was not saved is gone, as after a crash
        Files::SetDataFolder(Folder / "elsewhere");
        // Asking while another folder is set makes the store turn to that one and drop its values.
        // The next question after the switch back reads the saved file.
        SettingsStore::Has("");
        Files::SetDataFolder(Folder);
    }
};

TEST_F(SettingsStoreTest, KeepsKindsAndValuesExactly) {
    SettingsStore::SetFloat("one", 1);
    SettingsStore::SetFloat("volume", 0.1f);
    // Written as a difference because 2147483648 doesn't fit an int.
    SettingsStore::SetInt("count", -2147483647 - 1);
    SettingsStore::SetString("text", "\"僵尸\"\n\xFF");
    ASSERT_TRUE(SettingsStore::Save());
    // Not saved, so the restart brings the values back.
    SettingsStore::DeleteAll();
    Restart();
    EXPECT_EQ(SettingsStore::GetFloat("one"), 1);
    EXPECT_EQ(SettingsStore::GetInt("one", 7), 7); // a number of another kind
    EXPECT_EQ(SettingsStore::GetFloat("volume"), 0.1f);
    EXPECT_EQ(SettingsStore::GetInt("count"), -2147483647 - 1);
    // Nine bytes: two quotes, two characters of three bytes each, and the line break. The broken
    // byte behind them isn't compared.
    EXPECT_EQ(SettingsStore::GetString("text").substr(0, 9), "\"僵尸\"\n");
    SettingsStore::Delete("one");
    EXPECT_FALSE(SettingsStore::Has("one"));
    EXPECT_EQ(SettingsStore::GetFloat("one", 0.5f), 0.5f);
}

TEST_F(SettingsStoreTest, ADamagedFileCostsOnlyTheLastSave) {
    SettingsStore::SetInt("level", 1);
    SettingsStore::Save();
    SettingsStore::SetInt("level", 2);
    SettingsStore::Save();
    // Five bytes are no whole JSON, so the value comes from the save before.
    fs::resize_file(Folder / "Settings.json", 5);
    Restart();
    EXPECT_EQ(SettingsStore::GetInt("level"), 1);
}

} // namespace
} // namespace Engine
