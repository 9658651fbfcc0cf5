/*
 * Checks the authored dictionaries against each other and against the keys that source and content
 * name. One test reads every supported language and compares keys and placeholders with English.
 * The other scans files for bracketed keys and looks each one up in the English texts. Failures
 * are reported per key and the loops go on, so one run shows all mistakes.
 */
#include "engine/assets/Files.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/localization/Unescape.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <set>

namespace KorvaneFramework::Runtime {
namespace {

namespace fs = std::filesystem;
using Texts = std::map<std::string, std::string>;

const fs::path& Content() { return Engine::Files::AuthoredFolder(); }

// Collects each placeholder from its brace up to a comma, colon or closing brace: "{0:N1} of {1}"
// gives "{0" and "{1". As a set, it ignores order, repetition and number format, which may differ
// between languages.
std::set<std::string> Placeholders(std::string_view text) {
    std::set<std::string> found;
    for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
        found.insert(std::string(text.substr(at, text.find_first_of(",:}", at) - at)));
    return found;
}

// All written files of a language, which share their keys. The build makes a further one of the conversations.
Texts ReadLanguage(const std::string& language) {
    Texts texts;
    for (const char* name : {"LocalizationSceneDictionary", "LocalizationScriptDictionary", "DataDictionary",
                             "LocalizationCharacterDictionary"}) {
        const fs::path file = Content() / "Resources/Localization" / language / (std::string(name) + ".xml");
        pugi::xml_document xml;
        const auto result = xml.load_file(file.c_str());
        EXPECT_TRUE(result) << file << ": " << result.description();
        const pugi::xml_node dictionary = xml.child("Dictionaries").child("Dictionary");
        EXPECT_EQ(dictionary.attribute("Language").value(), language) << file;
        for (const pugi::xml_node string : dictionary.children()) {
            // pugixml gives an empty string for a missing attribute, so the check below catches
            // absent and empty ones alike.
            const std::string key = string.attribute("Key").value(), text = string.attribute("Value").value();
            EXPECT_FALSE(key.empty() || text.empty()) << file << ": " << key << " = " << text;
            // One map takes all files of the language, so a key repeated in another file is found
            // too.
            EXPECT_TRUE(texts.emplace(key, text).second) << file << " repeats " << key;
            // Script texts are unescaped twice, so both passes must succeed.
            EXPECT_NO_THROW(Unescape(Unescape(text))) << file << ": " << key;
        }
    }
    return texts;
}

// Cuts from each start mark up to its end mark, which itself stays: a removed line comment leaves
// its line break. Without an end mark the rest of the text goes. Taking at least one character
// guarantees that the search moves on.
void Erase(std::string& text, std::string_view from, std::string_view to) {
    for (std::size_t at = text.find(from); at != text.npos; at = text.find(from, at))
        text.erase(at, std::max(text.find(to, at), at + 1) - at);
}

struct NamedKey {
    std::string Key;
    std::string Tag; // that shows it as its content
};

// "[Class.Name]" in quotes or between tags.
std::vector<NamedKey> NamedKeys(const fs::path& file) {
    std::string text = Engine::Files::Read(file).value_or("");
    // Comments go first, so that keys mentioned only in them aren't demanded of the dictionaries.
    Erase(text, "<!--", "-->");
    Erase(text, "// ", "\n");
    std::vector<NamedKey> found;
    for (std::size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1)) {
        const std::size_t end = text.find(']', at), before = text.find_last_not_of(" \n", at - 1);
        const std::size_t after = text.find_first_not_of(" \n", end + 1);
        if (end == text.npos || before == text.npos || after == text.npos) break;
        const std::string key = text.substr(at, end + 1 - at);
        // A key needs a dot and otherwise only letters, digits and underscores:
        // "[FontComponent.PixelFont]" passes, "[0]" doesn't. The character is unsigned because
        // isalnum is undefined for negative values.
        const bool isKey = key.find('.') != key.npos &&
                           std::ranges::all_of(key.substr(1, key.size() - 2),
                                               [](unsigned char c) { return std::isalnum(c) || c == '.' || c == '_'; });
        if (!isKey || !(text[before] == '"' || text[before] == '>') || !(text[after] == '"' || text[after] == '<'))
            continue;
        // For <LocalizedText Size="3">[A.B]< this goes back to the opening bracket and takes the
        // name up to the space, "LocalizedText". A key in quotes has no tag.
        const std::size_t tag = text[before] == '>' ? text.rfind('<', before) + 1 : 0;
        found.push_back({key, tag ? text.substr(tag, text.find_first_of(" >", tag) - tag) : ""});
    }
    return found;
}

TEST(Dictionaries, SayTheSameInAllLanguages) {
    const Texts english = ReadLanguage("English");
    for (const Language language : LocalizationComponent().SupportLanguages) {
        EXPECT_NO_THROW(LocalizationComponent::GetLanguageLabel(language));
        const std::string name = Engine::EnumName(language);
        Texts texts = ReadLanguage(name);
        for (const auto& [key, text] : english) {
            EXPECT_TRUE(texts.contains(key)) << name << " has no " << key;
            // Indexing adds an empty text for a missing key, so the comparison can go on and the
            // erase below removes it again.
            EXPECT_EQ(Placeholders(texts[key]), Placeholders(text)) << name << ": " << key;
            texts.erase(key);
        }
        // Every key shared with English has been erased, so what remains exists in this language
        // alone.
        for (const auto& [key, text] : texts) ADD_FAILURE() << "only " << name << " has " << key;
    }
}

TEST(Dictionaries, HaveEveryKeyThatCodeAndContentName) {
    const Texts texts = ReadLanguage("English");
    std::size_t found = 0;
    for (const fs::path& folder : {Content().parent_path() / "src", Content()})
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            const fs::path& file = entry;
            const std::set<fs::path> kinds{".cpp", ".h", ".json", ".prefab", ".scene"};
            if (!kinds.contains(file.extension())) continue;
            for (const auto& [key, tag] : NamedKeys(file)) {
                EXPECT_TRUE(texts.contains(key)) << file << " names " << key;
                // A plain Text would show the bracketed key itself to the player.
                EXPECT_NE(tag, "Text") << file << ": only a <LocalizedText> shows the words of " << key;
                ++found;
            }
        }
    // If the scan stopped recognising keys, the loop would pass without checking anything; this
    // bound prevents that.
    EXPECT_GT(found, 100);
}

} // namespace
} // namespace KorvaneFramework::Runtime
