#pragma once

#include <filesystem>
#include <string>

namespace Workshop {

// A picture to judge one's work by, on a dark ground: a puppet's animations, an interface atlas, or all of "puppets",
// "portraits", "battle" (things, weapons, emojis) or "particles".
void MakeSheet(const std::filesystem::path& content, const std::string& name, const std::filesystem::path& png);

} // namespace Workshop
