/*
 * Stores the users of the social network as whole rows, and also names, avatars and backgrounds in
 * lists of their own, along with the words for titles.
 */
#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

struct UserConfig { // of the social network
    std::string Avatar;
    int Id = 0;
    std::string UserName;
    std::string UserId; // the handle
};
REFLECT(UserConfig, Avatar, Id, UserName, UserId)

struct UserNameConfig {
    // Name and handle share a row and so stay a pair, while pictures are listed apart.
    int Id = 0;
    std::string UserName;
    std::string UserId;
};
REFLECT(UserNameConfig, Id, UserName, UserId)

struct AvatarConfig {
    int Id = 0;
    std::string Value;
};
REFLECT(AvatarConfig, Id, Value)

struct AvatarBackgroundConfig {
    int Id = 0;
    std::string Value;
};
REFLECT(AvatarBackgroundConfig, Id, Value)

struct UserDatabase {
    std::vector<UserConfig> Configs;
    std::vector<AvatarConfig> AvatarConfigs;
    std::vector<AvatarBackgroundConfig> AvatarBackgroundConfigs;
    std::vector<UserNameConfig> UserNameConfigs;
    // With 10 words in each list there are 10 * 10 * 10 = 1000 titles.
    std::vector<std::string> FirstName, SecondName, ThirdName; // a player's title is one word of each
};
REFLECT(UserDatabase, Configs, AvatarConfigs, AvatarBackgroundConfigs, UserNameConfigs, FirstName, SecondName,
        ThirdName)

} // namespace Dusktide
