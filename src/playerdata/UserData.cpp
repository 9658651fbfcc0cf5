#include "playerdata/UserData.h"

#include "engine/reflect/Enum.h"
#include "shell/config/ConfigComponent.h"
#include "shell/config/UnitSkinDatabase.h"
#include "shell/config/VariableDatabase.h"

#include <algorithm>

namespace Dusktide {
namespace {

template <class Map, class Key> const typename Map::mapped_type* FindIn(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

void AddFreeSkins(const std::vector<UnitSkinDataConfig>& units, std::map<int, UnitSkinData>& owned) {
    for (const UnitSkinDataConfig& unit : units) {
        UnitSkinData& skins = owned[unit.UnitId];
        for (const UnitSkinSpriteConfig& skin : unit.UnitSkinSpriteConfigs)
            if (skin.SkinGetStyle == SkinGetStyle::InitGet && !std::ranges::count(skins.UnLockSkinList, skin.SKinId))
                skins.UnLockSkinList.push_back(skin.SKinId);
        if (skins.UsingSkinId != -1 || skins.UnLockSkinList.empty()) continue;
        skins.UsingSkinId = skins.UnLockSkinList[0]; // without one a unit would have no animations
        skins.UsingSkinIndex = 0;
    }
}

const UnitSkinSpriteConfig* SkinInUse(const std::map<int, UnitSkinData>& owned, int unitId) {
    const UnitSkinData* skins = FindIn(owned, unitId);
    const UnitSkinDataConfig* unit = ConfigComponent::Get<UnitSkinDatabase>()->FindUnitSkin(unitId);
    return skins && unit ? unit->FindSkinSpriteConfig(skins->UsingSkinId) : nullptr;
}

} // namespace

UserData& UserData::Instance() {
    static UserData player;
    return player;
}

float UserData::GetStatValue(StatType stat) const {
    const float* value = FindIn(StatValueDic, stat);
    return value ? *value : 0;
}

void UserData::InitStatValue() {
    const auto& defaults = ConfigComponent::Get<VariableDatabase>()->DefaultStatValue;
    StatValueDic.clear();
    for (const StatType stat : EnumValues<StatType>()) {
        const float* value = FindIn(defaults, stat);
        StatValueDic[stat] = value ? *value : 0;
    }
    StatValueDic[StatType::DrawBloodIncrease] = 0.075f;
    StatValueDic[StatType::DrawBrainIncrease] = 3.4f;
}

const ZombieDetailData* UserData::GetZombieDetailData(int unitId) const { return FindIn(ZombieDetailDic, unitId); }

void UserData::IncrementalUpdateSkinData() {
    const auto& skins = *ConfigComponent::Get<UnitSkinDatabase>();
    AddFreeSkins(skins.ZombieUnitSkinDataConfigs, ZombiesSkinDataDic);
    AddFreeSkins(skins.HumanUnitSkinDataConfigs, HumansSkinDataDic);
}

const UnitSkinSpriteConfig* UserData::GetZombieSkinSpriteConfig(int unitId) const {
    return SkinInUse(ZombiesSkinDataDic, unitId);
}
const UnitSkinSpriteConfig* UserData::GetHumanSkinSpriteConfig(int unitId) const {
    return SkinInUse(HumansSkinDataDic, unitId);
}

} // namespace Dusktide
