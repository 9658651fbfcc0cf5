/*
 * Splits short text files into lines of words and reads words as numbers, with failures that name
 * the file and line.
 */
#include "workshop/Lines.h"

#include "workshop/Bake.h"
#include "workshop/Shapes.h"

#include <cstdlib>
#include <sstream>
#include <stdexcept>

namespace Workshop {

const std::string& Line::operator[](size_t word) const {
    if (word >= Words.size()) Fail("something is missing at the end of the line");
    return Words[word];
}

float Line::Float(size_t word) const {
    const std::string& text = (*this)[word];
    char* end = nullptr;
    const float number = std::strtof(text.c_str(), &end);
    if (*end) Fail("'" + text + "' is no number");
    return number;
}

void Line::Fail(const std::string& what) const {
    throw std::runtime_error(File.string() + ":" + std::to_string(Number) + ": " + what);
}

std::vector<Line> ReadLines(const std::filesystem::path& file) {
    std::vector<Line> lines;
    std::istringstream stream(ReadFile(file));
    std::string text;
    // Empty lines count too, so that messages give the number an editor shows.
    for (int number = 1; std::getline(stream, text); number++) {
        // The added space lets a # at the very end start a comment as well. Without a comment,
        // find gives npos and min keeps the whole text.
        text += ' ';
        text.resize(std::min(text.size(), text.find("# ")));
        if (Line line{file, number, Words(text)}; !line.Words.empty()) lines.push_back(std::move(line));
    }
    return lines;
}

} // namespace Workshop
