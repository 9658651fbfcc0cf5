#pragma once

#include "playerdata/SavedRecords.h"
#include "playerdata/StatType.h"
#include "playerdata/ZombieDetailData.h"

#include <map>

namespace Dusktide {

struct UnitSkinSpriteConfig;

// All that is saved of a player.
class UserData {
public:
    std::map<int, ZombieDetailData> ZombieDetailDic;
    std::map<StatType, float> StatValueDic;
    std::map<int, UnitSkinData> ZombiesSkinDataDic, HumansSkinDataDic; // by unit

    static UserData& Instance();

    float GetStatValue(StatType stat) const;
    void ModifyStatValue(StatType stat, float delta) { StatValueDic[stat] += delta; }
    void InitStatValue(); // to their defaults

    const ZombieDetailData* GetZombieDetailData(int unitId) const;

    void IncrementalUpdateSkinData(); // gives the player the skins that everybody has
    // The skin in use; nothing for units without one.
    const UnitSkinSpriteConfig* GetZombieSkinSpriteConfig(int unitId) const;
    const UnitSkinSpriteConfig* GetHumanSkinSpriteConfig(int unitId) const;
};
REFLECT(UserData, ZombieDetailDic, StatValueDic, ZombiesSkinDataDic, HumansSkinDataDic)

} // namespace Dusktide
