/*
 * Reads the sources and checks that quoted includes point to the same layer or a lower one. The
 * first folder of a path decides the layer.
 */
#include "engine/assets/Files.h"

#include <gtest/gtest.h>

#include <map>
#include <regex>

namespace {

namespace fs = std::filesystem;

// Whoever needs something from above moves it down, or lets the upper layer listen for it.
TEST(Layers, NoFileIncludesOneFromAHigherLayer) {
    // Folders with the same number, such as home and shops, may include each other. A folder
    // missing here fails the test.
    const std::map<std::string, int> layers{{"engine", 0}, {"framework", 1}, {"tables", 2}, {"playerdata", 3},
                                            {"battle", 4}, {"ui", 5},        {"levels", 6}, {"skills", 7},
                                            {"home", 8},   {"shops", 8},     {"story", 8},  {"game", 9}};
    const fs::path source = Engine::Files::AuthoredFolder().parent_path() / "src";
    const std::regex include("#include \"(\\w+)/[^\"]+\"");
    size_t files = 0;
    for (const auto& entry : fs::recursive_directory_iterator(source)) {
        const std::string file = fs::relative(entry.path(), source).string();
        const auto own = layers.find(file.substr(0, file.find('/')));
        // Files named main. at the top belong to no layer and may include anything.
        if (!entry.is_regular_file() || file.starts_with("main.")) continue;
        ASSERT_NE(own, layers.end()) << file << " is in no layer";
        ++files;
        const std::string text = Engine::Files::Read(entry.path()).value();
        for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found)
            EXPECT_LE(layers.at((*found)[1]), own->second) << file << ": " << (*found)[0];
    }
    // With a wrong source path the loop would find little or nothing and pass, which this
    // prevents.
    EXPECT_GT(files, 100u);
}

} // namespace
