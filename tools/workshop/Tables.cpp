/*
 * Turns each JSON file directly in Config into finished tables in the output folder. ReadTable
 * puts the files it names in place and reads the result once into a record of its type, so that
 * mistakes stop the bake. BakeTable then writes it, with Translate swapping keys for each
 * language's words. Both steps, and the search for keys, go through ReplaceTexts, which works on
 * the written JSON and keeps its layout and comments.
 */
#include "engine/assets/Json.h"
#include "workshop/Bake.h"

#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <stdexcept>

// The tables of content/Config. Texts in them are keys, "[Unit.Zombie]", whose words stand in each language's
// DataDictionary. Tables with texts are written once for each language, the others once.

namespace Workshop {
namespace {

using Texts = std::map<std::string, std::string, std::less<>>;

Texts ReadDictionary(const fs::path& file) {
    pugi::xml_document xml;
    if (const auto result = xml.load_file(file.c_str()); !result)
        throw std::runtime_error(file.string() + ": " + result.description());
    Texts texts;
    // An attribute that is not there gives an empty text. emplace keeps the first of two strings
    // with the same key.
    for (const pugi::xpath_node string : xml.select_nodes("/Dictionaries/Dictionary/String"))
        texts.emplace(string.node().attribute("Key").value(), string.node().attribute("Value").value());
    return texts;
}

bool IsKey(std::string_view text) { return text.starts_with('[') && text.ends_with(']'); }

// Only quotes are escaped. A backslash goes through as it stands, so \n written in a dictionary is
// still an escape in the table.
std::string InJson(std::string_view text) {
    std::string json;
    for (const char c : text) {
        if (c == '"') json += '\\';
        json += c;
    }
    return json;
}

// Gives each text in quotes to `replace`, as it is written in JSON, and puts what comes back in its stead.
template <class Replace> std::string ReplaceTexts(std::string_view json, const Replace& replace) {
    std::string result;
    for (size_t at = 0; at < json.size();) {
        size_t end = at + 1;
        // An escape is stepped over as two characters, so \" does not end the text. For "ab" at 0,
        // end stops at 3 and becomes 4, and substr(1, 2) gives ab without its quotes.
        if (json[at] == '"') {
            while (end < json.size() && json[end] != '"') end += json[end] == '\\' ? 2 : 1;
            end = std::min(end + 1, json.size());
            result += replace(json.substr(at + 1, end - at - 2));
        } else {
            // A comment is copied whole up to its line end, or else a quote in it would be taken
            // for the start of a text.
            if (json.substr(at).starts_with("//")) end = std::min(json.find('\n', at), json.size());
            result += json.substr(at, end - at);
        }
        at = end;
    }
    return result;
}

std::string InQuotes(std::string_view text) { return '"' + std::string(text) + '"'; }

// The record is read only to find mistakes and is then dropped. The shared_ptr frees it through
// the type's own Delete, also when reading throws.
void Check(const std::string& typeName, const std::string& json) {
    const Engine::Type* type = Engine::FindType(typeName);
    if (!type || type->IsAbstract()) throw std::runtime_error("there is no type " + typeName);
    const std::shared_ptr<void> record(type->Operations.New(), type->Operations.Delete);
    Engine::ReadJson(*type, record.get(), json);
}

// A table with its parts: "LevelDataConfig/26.json" stands for the content of that file. Folders are named after the
// type of their files.
std::string ReadTable(const fs::path& file, const std::string& type) {
    // A part's path starts at the folder of the file that names it, and its content comes in
    // without quotes, as a value. Parts can have parts of their own.
    const std::string table = ReplaceTexts(ReadFile(file), [&](std::string_view text) {
        if (!text.ends_with(".json")) return InQuotes(text);
        const fs::path part = file.parent_path() / text;
        return ReadTable(part, part.parent_path().filename().string());
    });
    // Parts are read before this try, so a mistake in one is reported with that part's name alone.
    try {
        Check(type, table);
    } catch (const std::exception& mistake) {
        throw std::runtime_error(file.string() + ": " + mistake.what());
    }
    return table;
}

std::string Translate(const std::string& table, const std::string& language, const Texts& texts) {
    return ReplaceTexts(table, [&](std::string_view text) {
        if (!IsKey(text)) return InQuotes(text);
        const auto found = texts.find(text);
        // A key without words stops the bake, so no language is written with a bare key in it.
        if (found == texts.end()) throw std::runtime_error("no " + language + " text for " + std::string(text));
        return InQuotes(InJson(found->second));
    });
}

// Uses ReplaceTexts just to visit the texts; what it puts together is thrown away.
bool HasTexts(const std::string& table) {
    bool found = false;
    ReplaceTexts(table, [&](std::string_view text) {
        found |= IsKey(text);
        return "";
    });
    return found;
}

void BakeTable(const fs::path& file, const std::map<std::string, Texts>& languages, const fs::path& folder) {
    const std::string table = ReadTable(file, file.stem().string());
    if (!HasTexts(table)) return WriteFile(folder / "Common" / file.filename(), table);
    WriteFile(folder / "Development" / file.filename(), table); // shows the keys
    for (const auto& [language, texts] : languages)
        WriteFile(folder / language / file.filename(), Translate(table, language, texts));
}

std::vector<Step> TableSteps(const fs::path& content) {
    const fs::path config = content / "Config";
    const std::vector<fs::path> tables = FilesBelow(config, ".json");
    std::map<std::string, fs::path> dictionaries;
    for (const fs::path& file : FilesBelow(content / "Resources" / "Localization"))
        if (file.filename() == "DataDictionary.xml") dictionaries[file.parent_path().filename().string()] = file;

    // Parts in subfolders and dictionaries are sources too, because what is written depends on
    // them, though only files directly in Config become tables.
    std::vector<fs::path> sources = tables;
    for (const auto& [language, file] : dictionaries) sources.push_back(file);
    // Captures copies, since the step runs after this function has returned.
    return {{"tables", sources, [=](const fs::path& folder) {
                 std::map<std::string, Texts> languages;
                 for (const auto& [language, file] : dictionaries) languages[language] = ReadDictionary(file);
                 for (const fs::path& file : tables)
                     if (file.parent_path() == config) BakeTable(file, languages, folder / "Config");
             }}};
}

const Maker tableMaker{TableSteps};

} // namespace
} // namespace Workshop
