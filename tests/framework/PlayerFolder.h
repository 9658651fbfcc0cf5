#pragma once

#include "engine/assets/Files.h"
#include "engine/assets/SettingsStore.h"

#include <unistd.h>

namespace Engine {

// A player who has never played: a data folder of its own while it lives.
struct PlayerFolder {
    const std::filesystem::path Before = Files::DataFolder();
    const std::filesystem::path Path =
        std::filesystem::temp_directory_path() / ("dusktide-player-" + std::to_string(getpid()));

    PlayerFolder() { Files::SetDataFolder(Path); }
    ~PlayerFolder() {
        Files::SetDataFolder(Before);
        SettingsStore::Has(""); // forgets the settings of this player
        std::filesystem::remove_all(Path);
    }
    PlayerFolder(const PlayerFolder&) = delete;
};

} // namespace Engine
