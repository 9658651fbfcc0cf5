#pragma once

#include "framework/localization/Language.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace KorvaneFramework::Runtime {

// The texts that one dictionary file has for one language.
//
//     <Dictionaries>
//       <Dictionary Language="English">
//         <String Key="[Menu.Start]" Value="Start"/>
class LocalizationXml {
public:
    explicit LocalizationXml(Language dictionaryLanguage) : DictionaryLanguage(dictionaryLanguage) {}

    Language DictionaryLanguage;
    std::vector<std::pair<std::string, std::string>> KeyValue; // in the file's order, each key once

    // The first text of a key stays. Throws what is wrong with the file, and then keeps nothing of it.
    void ParseLocalizationXml(std::string_view xml);
};

} // namespace KorvaneFramework::Runtime
