#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Workshop {

// A short text file: one thing a line, words parted by spaces. "# " starts a comment (a colour has no space there).
struct Line {
    std::filesystem::path File;
    int Number = 0;
    std::vector<std::string> Words;

    const std::string& operator[](size_t word) const; // fails with a message when the line is too short
    float Float(size_t word) const;
    [[noreturn]] void Fail(const std::string& what) const;
};
std::vector<Line> ReadLines(const std::filesystem::path& file);

} // namespace Workshop
