#pragma once

#include <string>

namespace Dusktide {

enum class AreaSize;
enum class AreaType;
enum class BlindBoxRewardType;
enum class BlindBoxType;
enum class CombatSpecialType;
enum class CurrencyType;
enum class DrawIdeaPerson;
enum class ItemType;
enum class PictorialBookType;
enum class SkinGetStyle;
enum class UpgradeType;

// What the player reads for the members of enumerations, in the current language. A value without a text is a mistake
// of the caller and throws.
namespace EnumLabel {

std::string GetUpgradeTypeLabel(UpgradeType upgradeType);
std::string GetAreaTypeLabel(AreaType areaType);
std::string GetAreaSizeLabel(AreaSize areaSize);
std::string GetCurrencyTypeLabel(CurrencyType currencyType);
std::string GetItemTypeLabel(ItemType itemType);
std::string GetSoulFragmentTypeLabel(DrawIdeaPerson drawIdeaPerson);
std::string GetPictorialBookTypeLabel(PictorialBookType pictorialBookType);
std::string GetBlindBoxRewardTypeLabel(BlindBoxRewardType blindBoxRewardType);
std::string GetSimpleBlindBoxRewardTypeLabel(BlindBoxRewardType blindBoxRewardType);
std::string GetSkinAccessLabel(SkinGetStyle skinGetStyle);
std::string GetBlindBoxTypeLabel(BlindBoxType blindBoxType);
std::string GetChapterUnLockHardModeLabel(int chapterId);
std::string GetCombatSpecialTypeLabel(CombatSpecialType combatSpecialType);
std::string GetCombatSpecialTypeAdsDescLabel(CombatSpecialType combatSpecialType);
std::string GetCombatSpecialTypeAdsRewardDescLabel(CombatSpecialType combatSpecialType);

} // namespace EnumLabel
} // namespace Dusktide
