/*
 * Turns the members of enumerations, and chapter numbers, into texts for the player. Each getter
 * hands the number of its value and an ordered list of keys to Label, which checks the range,
 * picks the key at that position and has Words look it up. Nothing is cached, so each call asks
 * the localization service again, and that service must exist by then. The enumerations are only
 * declared here, not defined, so the compiler can't notice when a list and its enumeration differ:
 * a member inserted in the middle shifts the texts after it.
 */
#include "tables/EnumLabel.h"

#include "tables/Words.h"

#include <initializer_list>
#include <stdexcept>

namespace Dusktide {
namespace {

// The constants only give names to keys; which value a key belongs to is decided by its place in
// the lists below.
constexpr const char* AbilityKey = "[EnumLabel.b29d43baaa6cd20a5076627588c378b7]";
constexpr const char* PhysiqueKey = "[EnumLabel.ac1e8ddf2358beb7e95b4842d5e2b0c6]";
constexpr const char* SkillKey = "[EnumLabel.ab0bbe0e59d6a9510ce913a6beb490b9]";
constexpr const char* VillageKey = "[EnumLabel.1eb4ce211fd9efa2fc6f998615f16ad6]";
constexpr const char* CityKey = "[EnumLabel.f7d29dfae05b5d049b64b040b14d9a00]";
constexpr const char* TinyKey = "[EnumLabel.6d7f8b31caaf80deb65eb2c8bdd41cd7]";
constexpr const char* SmallKey = "[EnumLabel.391b8fa9c747a1799353ab856e666ad5]";
constexpr const char* MiddleKey = "[EnumLabel.aed1dfbc31703955e64806b799b67645]";
constexpr const char* BigKey = "[EnumLabel.ab18e30c0dc4093ceeda8961fac3d1f4]";
constexpr const char* OversizedKey = "[EnumLabel.949934d97c42801151673a51d3adc421]";
constexpr const char* EnergyKey = "[EnumLabel.ba7bd2a730eb6c335daa11493c278acc]";
constexpr const char* BloodKey = "[EnumLabel.575e277c80bcf44a1d36ee1c65d891e9]";
constexpr const char* BrainKey = "[EnumLabel.5ef3cdc4e4e751cbe895ada246f5a9c3]";
constexpr const char* MoneyKey = "[EnumLabel.7402599bc6350c095fb3ca545d950480]";
constexpr const char* InspirationKey = "[EnumLabel.1b467083c31ee80696dd477f7bd7530c]";
constexpr const char* BiologicalMaterialKey = "[EnumLabel.6851a7fe06b2eea1bc1005347e0de93e]";
constexpr const char* BuildingMaterialKey = "[EnumLabel.ac88864481422048c3e474e527e8bb1c]";
constexpr const char* StardustKey = "[EnumLabel.0586c017cb2e0be4044078f34a67a891]";
constexpr const char* DiamondKey = "[EnumLabel.53f2bdfad01896952ef47d5edc2aebda]";
constexpr const char* FoodKey = "[EnumLabel.d595463bd199c92a5f2341af704e12f2]";
constexpr const char* BlueprintKey = "[EnumLabel.66147e1a2b80ccd1b334896e17891d0e]";
constexpr const char* CollectionKey = "[EnumLabel.3f68ab6f8f34f23c9c68813710a1e716]";
constexpr const char* SundryKey = "[EnumLabel.e9fc6828217305ba4a18a33b0b8dc4ed]";
constexpr const char* MaterialKey = "[EnumLabel.ebc9d9e6f23866c769fd200f5aa434c4]";
constexpr const char* GirlKey = "[EnumLabel.97574f67f48160d12427085d2b495e35]";
constexpr const char* WitchKey = "[EnumLabel.d278e2e5972528fcda447e08aed4efc2]";
constexpr const char* WeaponKey = "[EnumLabel.44a3d9a4d97f8fd2a1560251279110d1]";
constexpr const char* UnitKey = "[EnumLabel.1480605b52431642e8742a3b5e7648ea]";
constexpr const char* LevelKey = "[EnumLabel.24f58deaa2e50b06a09c4db9304417ee]";

// The keys stand in the order of the members; an empty one is an empty text.
std::string Label(const char* parameter, int value, std::initializer_list<const char*> keys) {
    // The size is cast to int so that the comparison stays signed. The message carries the name
    // and number, such as "areaType: 2" for a value just past a list of two.
    if (value < 0 || value >= static_cast<int>(keys.size()))
        throw std::out_of_range(std::string(parameter) + ": " + std::to_string(value));
    // An initializer_list has no index operator, so the key is reached through its begin pointer;
    // the check above keeps that within the list.
    const std::string key = keys.begin()[value];
    // Returns without a lookup, so the localization service isn't asked for a key that isn't
    // there.
    if (key.empty()) return {};
    return Words(key);
}

} // namespace

// Value 0 takes the first key and 2 the last; 3 throws.
std::string EnumLabel::GetUpgradeTypeLabel(UpgradeType upgradeType) {
    return Label("upgradeType", static_cast<int>(upgradeType), {AbilityKey, PhysiqueKey, SkillKey});
}

// Two keys, so only the values 0 and 1 have a text.
std::string EnumLabel::GetAreaTypeLabel(AreaType areaType) {
    return Label("areaType", static_cast<int>(areaType), {VillageKey, CityKey});
}

// The keys run from the smallest size at 0 to the largest at 4.
std::string EnumLabel::GetAreaSizeLabel(AreaSize areaSize) {
    return Label("areaSize", static_cast<int>(areaSize), {TinyKey, SmallKey, MiddleKey, BigKey, OversizedKey});
}

// Ten keys for the values 0 to 9. Named constants and literal keys mix freely, as only the
// position counts: the literal at the end belongs to 9.
std::string EnumLabel::GetCurrencyTypeLabel(CurrencyType currencyType) {
    return Label("currencyType", static_cast<int>(currencyType),
                 {EnergyKey, BloodKey, BrainKey, MoneyKey, InspirationKey, BiologicalMaterialKey, BuildingMaterialKey,
                  StardustKey, DiamondKey, "[EnumLabel.BlindBoxCoin]"});
}

// Covers the values 0 to 4; a sixth member would throw until its key is appended.
std::string EnumLabel::GetItemTypeLabel(ItemType itemType) {
    return Label("itemType", static_cast<int>(itemType),
                 {FoodKey, BlueprintKey, CollectionKey, SundryKey, MaterialKey});
}

// The name in the exception is spelled like the type here, not like the parameter.
std::string EnumLabel::GetSoulFragmentTypeLabel(DrawIdeaPerson drawIdeaPerson) {
    return Label("DrawIdeaPerson", static_cast<int>(drawIdeaPerson), {GirlKey, WitchKey, "[EnumLabel.Robot]"});
}

// Covers the values 0 to 2, in the order weapon, unit, level.
std::string EnumLabel::GetPictorialBookTypeLabel(PictorialBookType pictorialBookType) {
    return Label("pictorialBookType", static_cast<int>(pictorialBookType), {WeaponKey, UnitKey, LevelKey});
}

// Five entries, so the key for Basics belongs to value 1 and that for Hidden to 4; 5 throws. The
// first entry has to stay, or each text would move down by one.
std::string EnumLabel::GetBlindBoxRewardTypeLabel(BlindBoxRewardType blindBoxRewardType) {
    return Label("blindBoxRewardType", static_cast<int>(blindBoxRewardType),
                 {"", "[BlindBoxRewardType.Basics]", "[BlindBoxRewardType.Rare]", "[BlindBoxRewardType.Cover]",
                  "[BlindBoxRewardType.Hidden]"});
}

// Takes the same enumeration as GetBlindBoxRewardTypeLabel with a second family of keys. A new
// member needs an entry at the same position in both lists.
std::string EnumLabel::GetSimpleBlindBoxRewardTypeLabel(BlindBoxRewardType blindBoxRewardType) {
    return Label("blindBoxRewardType", static_cast<int>(blindBoxRewardType),
                 {"", "[SimpleBlindBoxRewardType.Basics]", "[SimpleBlindBoxRewardType.Rare]",
                  "[SimpleBlindBoxRewardType.Cover]", "[SimpleBlindBoxRewardType.Hidden]"});
}

// The first entry holds the place of value 0, so UnLockGet is 1 and BlindBoxGet is 2.
std::string EnumLabel::GetSkinAccessLabel(SkinGetStyle skinGetStyle) {
    return Label("skinGetStyle", static_cast<int>(skinGetStyle),
                 {"", "[SkinGetStyle.UnLockGet]", "[SkinGetStyle.BlindBoxGet]"});
}

// Value 0 is the ordinary box and 1 the dark one.
std::string EnumLabel::GetBlindBoxTypeLabel(BlindBoxType blindBoxType) {
    return Label("blindBoxType", static_cast<int>(blindBoxType), {"[BlindBoxType.Ordinary]", "[BlindBoxType.Dark]"});
}

// Takes a plain number that counts from 0, while the keys count from 1: 0 gives the key of
// Chapter1, 3 that of Chapter4, and 4 throws.
std::string EnumLabel::GetChapterUnLockHardModeLabel(int chapterId) {
    return Label("chapterId", chapterId,
                 {"[UnLockHardMode.Chapter1]", "[UnLockHardMode.Chapter2]", "[UnLockHardMode.Chapter3]",
                  "[UnLockHardMode.Chapter4]"});
}

// Only value 0 has a text. The two getters below take the same enumeration, so a new member needs
// a key in all three.
std::string EnumLabel::GetCombatSpecialTypeLabel(CombatSpecialType combatSpecialType) {
    return Label("combatSpecialType", static_cast<int>(combatSpecialType), {"[EnumLabel.CombatSpecialType.CdReduce]"});
}

// The same position as in GetCombatSpecialTypeLabel, with the key that ends in AdsDesc.
std::string EnumLabel::GetCombatSpecialTypeAdsDescLabel(CombatSpecialType combatSpecialType) {
    return Label("combatSpecialType", static_cast<int>(combatSpecialType),
                 {"[EnumLabel.CombatSpecialType.CdReduce.AdsDesc]"});
}

// The third list for this enumeration, with the keys that end in AdsRewardDesc.
std::string EnumLabel::GetCombatSpecialTypeAdsRewardDescLabel(CombatSpecialType combatSpecialType) {
    return Label("combatSpecialType", static_cast<int>(combatSpecialType),
                 {"[EnumLabel.CombatSpecialType.CdReduce.AdsRewardDesc]"});
}

} // namespace Dusktide
