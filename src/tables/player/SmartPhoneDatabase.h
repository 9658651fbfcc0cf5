#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

enum class ApplicationType {
    None,
    Quack, // the social network
    DailyQuest,
    QvComic,
    LeaderBoard,
    Achievement,
    Wallet,
    Credits,
    Store,
    CloudSave,
    BlindBox
};
ENUM_NAMES(ApplicationType, None, Quack, DailyQuest, QvComic, LeaderBoard, Achievement, Wallet, Credits, Store,
           CloudSave, BlindBox)

struct ApplicationConfig {
    std::string Icon, Name;
    ApplicationType Type = ApplicationType::None;
    std::string Prefab; // address of its panel
};
REFLECT(ApplicationConfig, Icon, Name, Type, Prefab)

struct SmartPhoneDatabase {
    std::vector<ApplicationConfig> ApplicationConfigs; // as they lie on the desktop
};
REFLECT(SmartPhoneDatabase, ApplicationConfigs)

} // namespace Dusktide
