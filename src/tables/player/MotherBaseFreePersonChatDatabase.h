/*
 * Keeps what home base people can say, sorted by their style, and ties it to the player's save
 * through guids. AllOf gives every guid of one style, and Find leads from a single guid back to
 * its chat.
 */
#pragma once

#include "tables/Event.h"

#include <map>

namespace Dusktide {

enum class ChatPersonStyle { Human, Zombie, Girl, Witch, Robot };
ENUM_NAMES(ChatPersonStyle, Human, Zombie, Girl, Witch, Robot)

struct MotherBaseFreePersonChatConfig {
    std::string Guid; // saved with those that the player hasn't heard yet
    EventList Chat;
};
REFLECT(MotherBaseFreePersonChatConfig, Guid, Chat)

// What people at the home base have to say, each thing once.
struct MotherBaseFreePersonChatDatabase {
    std::map<ChatPersonStyle, std::vector<MotherBaseFreePersonChatConfig>> PersonChatLibrary;

    // A style without an entry gives an empty list, not an error.
    std::vector<std::string> AllOf(ChatPersonStyle style) const {
        std::vector<std::string> guids;
        if (const auto chats = PersonChatLibrary.find(style); chats != PersonChatLibrary.end())
            for (const MotherBaseFreePersonChatConfig& chat : chats->second) guids.push_back(chat.Guid);
        return guids;
    }
    // Searches all styles, so a guid must be unique across them: of duplicates, the one under the
    // earliest style in the enum wins.
    const MotherBaseFreePersonChatConfig* Find(const std::string& guid) const {
        for (const auto& [style, chats] : PersonChatLibrary)
            for (const MotherBaseFreePersonChatConfig& chat : chats)
                if (chat.Guid == guid) return &chat;
        return nullptr;
    }
};
REFLECT(MotherBaseFreePersonChatDatabase, PersonChatLibrary)

} // namespace Dusktide
