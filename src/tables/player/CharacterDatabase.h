#pragma once

#include "engine/reflect/Reflect.h"

#include <algorithm>

namespace Dusktide {

enum class DialogueDirection { Right, Left };
ENUM_NAMES(DialogueDirection, Right, Left)

struct CharacterConfig { // who speaks in conversations
    std::string Id;      // in .talk files
    std::string Name;
    std::string Portrait; // "face_ames"; "face_ames_smile" is a face of hers that a line can ask for
    DialogueDirection Side = DialogueDirection::Right;
};
REFLECT(CharacterConfig, Id, Name, Portrait, Side)

struct CharacterDatabase {
    std::vector<CharacterConfig> Configs;

    const CharacterConfig* Find(std::string_view id) const {
        const auto found = std::ranges::find(Configs, id, &CharacterConfig::Id);
        return found == Configs.end() ? nullptr : &*found;
    }
};
REFLECT(CharacterDatabase, Configs)

} // namespace Dusktide
