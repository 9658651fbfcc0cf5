/*
 * Keeps the player's zombies, skins and skills in maps by id, and the items in a list of stacks.
 * An unlock looks first whether the entry is there, so repeating it changes nothing and counts no
 * honour points again. Skins hang on two maps: a zombie's level in ZombieDetailDic decides which
 * skins are due, and ZombiesSkinDataDic holds those it has. IncrementalUpdateSkinData makes the
 * entries of the second map from the table, so it has to run before skins earned by level can be
 * stored.
 */
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

#include <algorithm>

// The player's zombies with their looks, items and skills.

namespace Dusktide {
namespace {

// Gives a pointer into the map, not a copy, so a caller can change the value in place. A missing
// key gives null and, unlike operator[], leaves the map as it was.
template <class Map> auto FindIn(Map& map, const typename Map::key_type& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

void AddFreeSkins(const std::vector<UnitSkinDataConfig>& units, std::map<int, UnitSkinData>& owned) {
    for (const UnitSkinDataConfig& unit : units) {
        // Makes an empty record for a unit that has none yet. UnLockZombieSkin counts on this
        // record and does nothing without it.
        UnitSkinData& skins = owned[unit.UnitId];
        for (const UnitSkinSpriteConfig& skin : unit.UnitSkinSpriteConfigs)
            if (skin.SkinGetStyle == SkinGetStyle::InitGet && !std::ranges::count(skins.UnLockSkinList, skin.SKinId))
                skins.UnLockSkinList.push_back(skin.SKinId);
        if (unit.FindSkinSpriteConfig(skins.UsingSkinId)) continue;
        // Without one a unit would have no animations. The one it wore may have gone out of fashion.
        const auto free =
            std::ranges::find(unit.UnitSkinSpriteConfigs, SkinGetStyle::InitGet, &UnitSkinSpriteConfig::SkinGetStyle);
        if (free == unit.UnitSkinSpriteConfigs.end()) continue;
        skins.UsingSkinId = free->SKinId;
        // Id and position are set together: a free skin that stands third in the unit's list gives
        // index 2.
        skins.UsingSkinIndex = static_cast<int>(free - unit.UnitSkinSpriteConfigs.begin());
    }
}

const UnitSkinDataConfig* SkinsOf(int unitId) { return ConfigComponent::Get<UnitSkinDatabase>()->FindUnitSkin(unitId); }

// Null if the player has no record of the unit, if the table doesn't know the unit, or if it no
// longer lists the worn skin. The pointer leads into the table, not into the player's data.
const UnitSkinSpriteConfig* SkinInUse(const std::map<int, UnitSkinData>& owned, int unitId) {
    const UnitSkinData* skins = FindIn(owned, unitId);
    const UnitSkinDataConfig* unit = SkinsOf(unitId);
    return skins && unit ? unit->FindSkinSpriteConfig(skins->UsingSkinId) : nullptr;
}

// Returns an iterator, not a pointer, because UseItem erases through it. Empty pointers in the
// list are passed over.
auto FindItem(const std::vector<std::shared_ptr<Item>>& items, int id) {
    return std::ranges::find_if(items, [id](const auto& item) { return item && item->Id == id; });
}

} // namespace

bool UserData::UnlockZombie(int unitId) {
    if (!ZombieDetailDic.try_emplace(unitId, ZombieDetailData{unitId}).second) return false;
    AnalyzeData.EventKey("UnlockZombie", 1);
    AnalyzeData.EventKey("HonorLevel", 3);
    return true;
}

ZombieDetailData* UserData::GetZombieDetailData(int unitId) { return FindIn(ZombieDetailDic, unitId); }

// Checks no price and takes no payment; that is up to the caller. A zombie the player doesn't own
// yet is added at level 0 and so ends at level 1, without the honour points of UnlockZombie.
// AddExp cuts off what goes beyond the need, so there is no rest to carry over.
void UserData::UpgradeZombie(int unitId) {
    ZombieDetailData& zombie = ZombieDetailDic.try_emplace(unitId, ZombieDetailData{unitId}).first->second;
    ++zombie.Level;
    zombie.CurrentExp = 0;
}

void UserData::IncrementalUpdateSkinData() {
    const auto* skins = ConfigComponent::Get<UnitSkinDatabase>();
    if (!skins) return;
    AddFreeSkins(skins->ZombieUnitSkinDataConfigs, ZombiesSkinDataDic);
    AddFreeSkins(skins->HumanUnitSkinDataConfigs, HumansSkinDataDic);
    // Comes after the free skins, whose loop makes the records that these skins are stored in. It
    // also hands out skins that the table has gained for levels the zombies reached long ago.
    for (const auto& [id, zombie] : ZombieDetailDic) CheckZombieHasSkinCanUnLock(id);
}

void UserData::UnLockZombieSkin(int zombieId, int skinId) {
    UnitSkinData* skins = FindIn(ZombiesSkinDataDic, zombieId);
    if (!skins || IsZombieSkinUnLock(zombieId, skinId)) return;
    skins->UnLockSkinList.push_back(skinId);
    std::ranges::sort(skins->UnLockSkinList);
}

bool UserData::IsZombieSkinUnLock(int zombieId, int skinId) const {
    const UnitSkinData* skins = FindIn(ZombiesSkinDataDic, zombieId);
    return skins && std::ranges::count(skins->UnLockSkinList, skinId);
}

// The level of this one zombie decides for each unit of its company too. The result names just the
// zombie's own new skins; those of the others are unlocked without being reported.
std::vector<int> UserData::CheckZombieHasSkinCanUnLock(int zombieId) {
    std::vector<int> unlocked;
    const UnitDataConfig* config = ConfigComponent::Get<UnitDatabase>()->FindUnit(zombieId);
    const ZombieDetailData* zombie = GetZombieDetailData(zombieId);
    if (!config || !zombie) return unlocked;
    for (const int id : config->WithCompany()) {
        const UnitSkinDataConfig* unit = SkinsOf(id);
        if (!unit) continue;
        for (const UnitSkinSpriteConfig& skin : unit->UnitSkinSpriteConfigs) {
            // At level 5 a skin for level 3 counts as reached and one for level 6 doesn't.
            // Comparing with == would miss skins whose level was passed before they came into the
            // table.
            const bool reached = skin.SkinGetStyle == SkinGetStyle::UnLockGet && skin.UnLockLevel <= zombie->Level;
            if (!reached || IsZombieSkinUnLock(id, skin.SKinId)) continue;
            UnLockZombieSkin(id, skin.SKinId);
            if (id == zombieId) unlocked.push_back(skin.SKinId);
        }
    }
    return unlocked;
}

const UnitSkinSpriteConfig* UserData::GetZombieSkinSpriteConfig(int unitId) const {
    return SkinInUse(ZombiesSkinDataDic, unitId);
}
const UnitSkinSpriteConfig* UserData::GetHumanSkinSpriteConfig(int unitId) const {
    return SkinInUse(HumansSkinDataDic, unitId);
}

std::string UserData::GetZombieUsingSkinSprite(int unitId) const {
    const UnitSkinSpriteConfig* skin = GetZombieSkinSpriteConfig(unitId);
    return skin && !skin->UnitSprites.empty() ? skin->UnitSprites[0] : std::string();
}

// Adds up all stacks of the id, though ClaimItem puts more onto the first stack it finds.
int UserData::GetItemCount(int id) const {
    int count = 0;
    for (const auto& item : Item)
        if (item && item->Id == id) count += item->Count;
    return count;
}

bool UserData::CanUse(int id) const {
    const auto found = FindItem(Item, id);
    return found != Item.end() && !(*found)->IsUsed();
}

// An item marked Only is of use until the player has it; others are without limit, except the one
// that pays for building steps. With three steps left, two of those in hand still leave use for
// another, and three don't.
bool UserData::HasUseFor(const ItemConfig& item) const {
    if (item.Only) return !HasItem(item.Id);
    if (item.Id != Constant::BuildingUpgradeApplyId) return true;
    int stepsLeft = 0;
    for (const auto& [type, building] : ConfigComponent::Get<MotherBaseBuildingDatabase>()->Tables) {
        // A building without a record counts as level 1. With steps for levels 2, 3 and 4 it has
        // three left, and at level 2 it has two.
        const int* level = FindIn(MotherBaseBuildingLevelDic, type);
        for (const MotherBaseBuildingUpgradeConfig& step : building.UpgradeConfigs)
            stepsLeft += step.Level > (level ? *level : 1);
    }
    return GetItemCount(item.Id) < stepsLeft;
}

void UserData::ClaimItem(int id, int count) {
    const auto found = FindItem(Item, id);
    if (found != Item.end())
        (*found)->Count += count;
    else
        Item.push_back(std::make_shared<Dusktide::Item>(id, count));
}

bool UserData::UseItem(int id, int count) {
    const auto found = FindItem(Item, id);
    if (found == Item.end()) return false;
    if ((*found)->Count >= count) (*found)->Use(count);
    // Erasing makes the iterator invalid, so nothing may read it after this line.
    if ((*found)->Count <= 0) Item.erase(found);
    return true;
}

// 0 stands for a skill not learned, since UnlockSkill starts at level 1.
int UserData::GetSkillLevel(int skillId) const {
    const CharacterSkill* skill = FindIn(CharacterSkills, skillId);
    return skill ? skill->Level : 0;
}

bool UserData::UnlockSkill(int skillId) {
    if (!CharacterSkills.try_emplace(skillId, CharacterSkill{skillId, 1}).second) return false;
    AnalyzeData.EventKey("HonorLevel", 5);
    // References, so that writing through `free` below changes the equipped pair itself. A slot
    // with -1 is empty; A is filled before B, and if both are taken the new skill stays
    // unequipped.
    auto& [a, b] = EquipCharacterSkill;
    // Without this check, a skill that is already in one slot could take the other as well.
    if (CheckEquipHasSameSkill(skillId)) return true;
    if (int* free = a == -1 ? &a : b == -1 ? &b : nullptr) *free = skillId; // at hand in the next battle
    return true;
}

// Unlike UpgradeZombie, this ignores a skill that the player hasn't learned.
void UserData::UpgradeSkill(int skillId) {
    if (CharacterSkill* skill = FindIn(CharacterSkills, skillId)) ++skill->Level;
}

bool UserData::CheckEquipHasSameSkill(int skillId) const {
    return skillId == EquipCharacterSkill.SkillA || skillId == EquipCharacterSkill.SkillB;
}

} // namespace Dusktide
