/*
 * Collects one language's texts from an XML dictionary and adds them to KeyValue. Faults are
 * thrown as exceptions, and the collected texts replace the member in a single step at the end.
 */
#include "framework/localization/LocalizationXml.h"

#include <pugixml.hpp>
#include <stdexcept>
#include <unordered_set>

namespace KorvaneFramework::Runtime {
namespace {

std::string Attribute(pugi::xml_node element, const char* name) {
    const pugi::xml_attribute attribute = element.attribute(name);
    // pugixml would return an empty string for a missing attribute, which couldn't be told from
    // one that is there but empty.
    if (!attribute)
        throw std::runtime_error("a <" + std::string(element.name()) + "> has no " + name + ", at byte " +
                                 std::to_string(element.offset_debug()));
    return attribute.value();
}

} // namespace

void LocalizationXml::ParseLocalizationXml(std::string_view xml) {
    pugi::xml_document document;
    if (const auto result = document.load_buffer(xml.data(), xml.size()); !result)
        throw std::runtime_error(result.description() + std::string(", at byte ") + std::to_string(result.offset));
    const pugi::xml_node root = document.child("Dictionaries");
    if (!root) throw std::runtime_error("there is no <Dictionaries>");

    // Working on a copy leaves KeyValue untouched when something below throws. Its keys are
    // entered first, so texts from an earlier parse win over those of this one.
    auto texts = KeyValue;
    std::unordered_set<std::string> keys;
    for (const auto& [key, text] : texts) keys.insert(key);
    for (const pugi::xml_node dictionary : root.children("Dictionary")) {
        if (Attribute(dictionary, "Language") != Engine::EnumName(DictionaryLanguage)) continue;
        for (const pugi::xml_node string : dictionary.children("String")) {
            std::string key = Attribute(string, "Key"), text = Attribute(string, "Value");
            // The set copies the key, so it can still be moved afterwards. For "[A]" with "x" and
            // later "y", the second insertion fails and "x" stays.
            if (keys.insert(key).second) texts.emplace_back(std::move(key), std::move(text));
        }
    }
    KeyValue = std::move(texts);
}

} // namespace KorvaneFramework::Runtime
