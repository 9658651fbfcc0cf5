#pragma once

#include <filesystem>
#include <string>

namespace Workshop {

// A picture to judge one's work by: a puppet's animations, an atlas or all puppets ("puppets"), on a dark ground.
void MakeSheet(const std::filesystem::path& content, const std::string& name, const std::filesystem::path& png);

} // namespace Workshop
