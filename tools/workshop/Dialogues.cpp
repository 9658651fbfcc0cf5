/*
 * Builds one XML dictionary for each supported language from the .talk files below
 * content/Dialogue. DialogueSteps collects the files and puts them into a single step, whose
 * action is WriteDictionaries. That reads the talks one after another and adds each text to the
 * documents of all languages side by side. Writing starts only after the last talk has passed, so
 * a mistake in one stops the step before any dictionary is written.
 */
#include "framework/localization/LocalizationComponent.h"
#include "story/flowchart/Talk.h"
#include "workshop/Bake.h"

#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

// The words of all conversations, for the flowchart dictionary of each language.

namespace Workshop {
namespace {

using namespace KorvaneFramework::Runtime;

[[noreturn]] void Fail(const fs::path& talk, int line, const std::string& what) {
    throw std::runtime_error(talk.string() + ":" + std::to_string(line) + ": " + what);
}

void WriteDictionaries(const std::vector<fs::path>& talks, const fs::path& folder) {
    const std::vector<Language> languages = LocalizationComponent().SupportLanguages;
    std::vector<pugi::xml_document> documents(languages.size());
    // These nodes point into documents, which therefore gets its full size at once.
    std::vector<pugi::xml_node> dictionaries;
    for (size_t i = 0; i < languages.size(); i++) {
        dictionaries.push_back(documents[i].append_child("Dictionaries").append_child("Dictionary"));
        dictionaries[i].append_attribute("Language") = Engine::EnumName(languages[i]).data();
    }
    std::map<std::string, fs::path> names;
    for (const fs::path& file : talks) {
        // Talks are told apart by stem alone: a/Intro.talk and b/Intro.talk collide, and the
        // second fails.
        if (const auto [other, isNew] = names.emplace(file.stem(), file); !isNew)
            Fail(file, 1, "its name is taken by " + other->second.string());
        Dusktide::Talk talk;
        try {
            talk = Dusktide::Talk::Read(ReadFile(file), file.stem());
        } catch (const std::exception& mistake) {
            throw std::runtime_error(file.string() + ": " + mistake.what());
        }
        for (const auto& [key, words] : talk.Texts) {
            // Position i means the same language in languages, dictionaries and words.Languages,
            // so the counts must match. With five languages the message asks for four
            // translations, as the text itself is the first entry.
            if (words.Languages.size() != languages.size())
                Fail(file, words.Line, "it needs " + std::to_string(languages.size() - 1) + " translations below it");
            for (size_t i = 0; i < languages.size(); i++) {
                pugi::xml_node string = dictionaries[i].append_child("String");
                string.append_attribute("Key") = key.c_str();
                string.append_attribute("Value") = words.Languages[i].c_str();
            }
        }
    }
    for (size_t i = 0; i < languages.size(); i++) {
        std::ostringstream xml;
        documents[i].save(xml);
        WriteFile(folder / "Resources/Localization" / Engine::EnumName(languages[i]) /
                      "LocalizationFlowchartDictionary.xml",
                  xml.str());
    }
}

std::vector<Step> DialogueSteps(const fs::path& content) {
    const std::vector<fs::path> talks = FilesBelow(content / "Dialogue", ".talk");
    return {{"dialogues", talks, [talks](const fs::path& folder) { WriteDictionaries(talks, folder); }}};
}

const Maker dialogueMaker{DialogueSteps};

} // namespace
} // namespace Workshop
