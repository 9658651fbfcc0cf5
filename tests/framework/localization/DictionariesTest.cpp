#include "engine/assets/Files.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/localization/Unescape.h"

#include <gtest/gtest.h>

#include <map>
#include <pugixml.hpp>
#include <regex>
#include <set>

namespace KorvaneFramework::Runtime {
namespace {

namespace fs = std::filesystem;
using Texts = std::map<std::string, std::string>;

const fs::path& Content() { return Engine::Files::AuthoredFolder(); }

std::set<std::string> AllMatches(const std::string& text, const std::regex& pattern) {
    std::set<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match)
        found.insert(match->str(match->size() - 1));
    return found;
}

// All five files of a language, which share their keys.
Texts ReadLanguage(const std::string& language) {
    Texts texts;
    for (const char* name : {"LocalizationSceneDictionary", "LocalizationScriptDictionary", "DataDictionary",
                             "LocalizationFlowchartDictionary", "LocalizationCharacterDictionary"}) {
        const fs::path file = Content() / "Resources/Localization" / language / (std::string(name) + ".xml");
        pugi::xml_document xml;
        const auto result = xml.load_file(file.c_str());
        EXPECT_TRUE(result) << file << ": " << result.description();
        const pugi::xml_node dictionary = xml.child("Dictionaries").child("Dictionary");
        EXPECT_EQ(dictionary.attribute("Language").value(), language) << file;
        for (const pugi::xml_node string : dictionary.children()) {
            const std::string key = string.attribute("Key").value(), text = string.attribute("Value").value();
            EXPECT_FALSE(key.empty() || text.empty()) << file << ": " << key << " = " << text;
            EXPECT_TRUE(texts.emplace(key, text).second) << file << " repeats " << key;
            EXPECT_NO_THROW(Unescape(Unescape(text))) << file << ": " << key;
        }
    }
    return texts;
}

std::string ReadWithoutComments(const fs::path& file) {
    static const std::regex comments(R"(<!--[^]*?-->|(^|\s)//[^\n]*)");
    return std::regex_replace(Engine::Files::Read(file).value_or(""), comments, "");
}

TEST(Dictionaries, SayTheSameInAllLanguages) {
    const Texts english = ReadLanguage("English");
    const std::regex placeholder(R"(\{(\d+)[^}]*\})");
    for (const Language language : LocalizationComponent().SupportLanguages) {
        EXPECT_NO_THROW(LocalizationComponent::GetLanguageLabel(language));
        const std::string name = Engine::EnumName(language);
        Texts texts = ReadLanguage(name);
        for (const auto& [key, text] : english) {
            EXPECT_TRUE(texts.contains(key)) << name << " has no " << key;
            EXPECT_EQ(AllMatches(texts[key], placeholder), AllMatches(text, placeholder)) << name << ": " << key;
            texts.erase(key);
        }
        for (const auto& [key, text] : texts) ADD_FAILURE() << "only " << name << " has " << key;
    }
}

TEST(Dictionaries, HaveEveryKeyThatCodeAndContentName) {
    const Texts texts = ReadLanguage("English");
    const std::regex inCode(R"re("(\[\w+(\.\w+)+\])")re"), inMarkup(R"re([">]\s*(\[\w+(\.\w+)+\])\s*["<])re");
    const std::regex showsKey(R"(<Text\b[^>]*>\s*\[\w+\.)");
    int found = 0;
    for (const fs::path& folder : {Content().parent_path() / "src", Content()})
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            const fs::path& file = entry;
            const std::string kind = file.extension();
            const bool code = kind == ".cpp" || kind == ".h" || kind == ".json";
            if (!code && kind != ".prefab" && kind != ".scene") continue;
            const std::string text = ReadWithoutComments(file);
            EXPECT_TRUE(code || !std::regex_search(text, showsKey)) << file << ": a key needs a <LocalizedText>";
            for (std::sregex_iterator match(text.begin(), text.end(), code ? inCode : inMarkup), end; match != end;
                 ++match, ++found)
                EXPECT_TRUE(texts.contains(match->str(1))) << file << " names " << match->str(1);
        }
    EXPECT_GT(found, 100);
}

} // namespace
} // namespace KorvaneFramework::Runtime
