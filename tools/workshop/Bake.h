#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace Workshop {

namespace fs = std::filesystem;

// One thing to bake. It is made again only when a source, the workshop itself or a baked file has changed.
struct Step {
    std::string Name;
    std::vector<fs::path> Sources; // every file it reads
    // Writes its files into an empty folder, from where they move to the same places below the output folder. Runs
    // beside other steps. Throws, with file and line, when a source is wrong.
    std::function<void(const fs::path& folder)> Make;
};

// A new kind of content is a file of its own that ends in `static const Maker maker{XyzSteps};`
struct Maker {
    using List = std::vector<Step> (*)(const fs::path& content);
    explicit Maker(List steps);
};

// Bakes what is out of date, on all cores, and removes what no source makes any more. False when a step failed.
bool Bake(std::vector<Step> steps, const fs::path& output);
std::vector<Step> AllSteps(const fs::path& content);

std::vector<fs::path> FilesBelow(const fs::path& folder, std::string_view extension = ""); // in order of name
std::string ReadFile(const fs::path& file);                                                // throws when it can't
void WriteFile(const fs::path& file, std::string_view bytes);

} // namespace Workshop
