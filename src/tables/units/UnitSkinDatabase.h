#pragma once

#include "tables/units/UnitType.h"

#include <vector>

namespace Dusktide {

enum class SkinGetStyle { InitGet, UnLockGet, BlindBoxGet };
ENUM_NAMES(SkinGetStyle, InitGet, UnLockGet, BlindBoxGet)

struct UnitSkinSpriteConfig {
    int SKinId = 0;
    std::string SkinName, Desc;
    Dusktide::SkinGetStyle SkinGetStyle = Dusktide::SkinGetStyle::InitGet;
    int UnLockLevel = -1;                         // of the zombie, for UnLockGet
    bool IsNeedHide = false;                      // shown as a black shape until it is owned
    std::vector<std::string> UnitSprites;         // the first is the portrait
    std::vector<std::string> SpriteSheetAnimator; // names; in battle each unit looks like one of them
    std::vector<std::string> Company;             // likewise: those whom a boss calls, and what he turns into
};
REFLECT(UnitSkinSpriteConfig, SKinId, SkinName, Desc, SkinGetStyle, UnLockLevel, IsNeedHide, UnitSprites,
        SpriteSheetAnimator, Company)

struct UnitSkinDataConfig {
    Dusktide::UnitType UnitType = Dusktide::UnitType::Zombie;
    int UnitId = 0;
    std::vector<UnitSkinSpriteConfig> UnitSkinSpriteConfigs;

    const UnitSkinSpriteConfig* FindSkinSpriteConfig(int skinId) const;
};
REFLECT(UnitSkinDataConfig, UnitType, UnitId, UnitSkinSpriteConfigs)

struct UnitSkinDatabase {
    std::vector<UnitSkinDataConfig> ZombieUnitSkinDataConfigs, HumanUnitSkinDataConfigs;

    const UnitSkinDataConfig* FindUnitSkin(int unitId) const;
};
REFLECT(UnitSkinDatabase, ZombieUnitSkinDataConfigs, HumanUnitSkinDataConfigs)

} // namespace Dusktide
