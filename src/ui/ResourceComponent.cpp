/*
 * Maps currencies, kinds of level and stage medals to sprites of the atlas. Currencies go through
 * one table indexed by the enum value: each sprite getter picks a column and passes the name to
 * Find. An empty name gives null, while a type outside the table or the switch throws.
 */
#include "ui/ResourceComponent.h"

#include "engine/core/Format.h"

#include <array>
#include <stdexcept>

namespace Dusktide::ResourceComponent {

namespace {

// The icon names of one currency; an empty one means that it has no such icon.
struct CurrencyIcons {
    std::string_view Normal, Large, Reward, Ad;
};

// Row n belongs to the CurrencyType with the value n, so a value added or moved in the enum needs
// its row at the same place.
constexpr std::array<CurrencyIcons, 11> AllCurrencyIcons{{
    {"icon_energy_Normal", "icon_energy_Normal", "icon_ad_energy", "icon_ad_energy"},
    {"icon_blood_Normal", "icon_blood_Normal", "icon_reward_blood", "icon_ad_material4"},
    {"icon_brain_Normal", "icon_brain_Normal", "icon_reward_brain", "icon_ad_material5"},
    {"icon_dollar_Normal", "icon_dollar_Normal", "icon_reward_coins3", "icon_ad_material6"},
    {"icon_inspiration", "icon_inspiration", "icon_reward_inspiration", ""},
    {"icon_bio_Normal", "icon_bio_Building", "icon_reward_bio", "icon_ad_material1"},
    {"icon_material_Normal", "icon_material_Building", "icon_reward_building", "icon_ad_material2"},
    {"icon_special_Normal", "icon_special_Building", "icon_reward_special", "icon_ad_material3"},
    {"icon_diamond", "icon_diamond", "icon_reward_diamond", ""},
    {"icon_blindBox_coins", "icon_blindBox_coins", "icon_reward_blindBoxCouns", ""},
    {"icon_blindBoxLottery", "icon_blindBoxLottery", "", ""},
}};

const CurrencyIcons& IconsOf(CurrencyType type) {
    // A negative value becomes a huge size_t, so the one comparison below catches it too.
    const auto index = static_cast<size_t>(type);
    if (index >= AllCurrencyIcons.size()) throw std::out_of_range("currencyType");
    return AllCurrencyIcons[index];
}

SpritePtr Find(std::string_view name) { return name.empty() ? nullptr : SpriteAtlas::Find(name); }

} // namespace

// The view points into a string literal and so stays valid for the whole run.
std::string_view GetCurrencyIconName(CurrencyType type) { return IconsOf(type).Normal; }
SpritePtr GetCurrencyTypeIcon(CurrencyType type) { return Find(IconsOf(type).Normal); }
SpritePtr GetCurrencyTypeHDIcon(CurrencyType type) { return Find(IconsOf(type).Large); }
SpritePtr GetCurrencyTypeRewardIcon(CurrencyType type) { return Find(IconsOf(type).Reward); }
SpritePtr GetCurrencyTypeAdIcon(CurrencyType type) { return Find(IconsOf(type).Ad); }

SpritePtr GetLimitLevelIcon(LimitLevelType type) {
    switch (type) {
    case LimitLevelType::Money:
        return GetCurrencyTypeIcon(CurrencyType::Money);
    case LimitLevelType::BiologicalMaterial:
        return GetCurrencyTypeIcon(CurrencyType::BiologicalMaterial);
    case LimitLevelType::BuildingMaterial:
        return GetCurrencyTypeIcon(CurrencyType::BuildingMaterial);
    case LimitLevelType::LighthouseOrganizationPower:
        return Find("icon_lighthouse");
    }
    // The switch has no default, so compilers can warn of a type left out; a value without a case
    // ends up here.
    throw std::out_of_range("limitLevelType");
}

SpritePtr GetStageSprite(int stage, bool normal) {
    constexpr std::array medals{"gold", "silver", "bronze"};
    if (stage < 0 || stage >= std::ssize(medals)) return nullptr;
    // Stage 1 with normal false asks for icon_silver_Disable.
    return Find(Format("icon_{0}_{1}", medals[stage], normal ? "Normal" : "Disable"));
}

} // namespace Dusktide::ResourceComponent
