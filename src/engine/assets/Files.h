#pragma once

#include <cstddef>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Where things are. Content is looked up in what the workshop baked first, then in content/ itself.
namespace Files {

const std::filesystem::path& DataFolder(); // the player's files; private to the user
void SetDataFolder(std::filesystem::path folder);
bool ClaimDataFolder(); // for as long as the program runs; false while another one has it. Not in browsers.

std::optional<std::filesystem::path> FindContent(std::string_view address); // refuses addresses that leave the tree
void SetContentFolders(std::filesystem::path baked,
                       std::filesystem::path authored); // found from the program unless set
const std::filesystem::path& BakedFolder();
const std::filesystem::path& AuthoredFolder();

std::optional<std::string> Read(const std::filesystem::path& file);

// Written beside the old file, flushed to the disk, then renamed over it: a reader finds the old bytes or the new,
// never half of either. With keepOld the bytes that were there stay as name + ".bak".
bool WriteSafely(const std::filesystem::path& file, std::string_view bytes, bool keepOld = false);

// Tells whether what was written so far is on the disk: at once, but for browsers, which answer later.
void WhenKept(std::function<void(bool isKept)> then);
void FlushFolder(const std::filesystem::path& folder); // WriteSafely does

} // namespace Files
} // namespace Engine
