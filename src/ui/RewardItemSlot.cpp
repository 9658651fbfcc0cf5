/*
 * Fills a slot with the picture and text of one reward. Init goes by the alternative that Para
 * holds; a plain int is an id whose meaning depends on Type. Items, skills, units, souls and skins
 * are looked up in their config tables, and an id that isn't found leaves the icon as it was.
 * ShowTwice works on the stored Value, so it comes after Init.
 */
#include "ui/RewardItemSlot.h"

#include "framework/utility/Math.h"
#include "tables/ConfigComponent.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "tables/player/ItemDatabase.h"
#include "tables/player/SoulFragmentDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"
#include "ui/ResourceComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

void RewardItemSlot::Init(const GoalReward& value, const std::any& userData) {
    UIObject::Init(value, userData);
    if (const auto* currency = std::get_if<CurrencyReward>(&value.Para)) {
        Icon->Sprite = ResourceComponent::GetCurrencyTypeHDIcon(currency->Type);
        Label->Content = Utility::Math::GetDoubleString(static_cast<double>(currency->Count));
    } else if (const auto* exp = std::get_if<ZombieExpReward>(&value.Para)) {
        ShowUnit(exp->ZombieId);
        // This is the slot's own image, not Icon. It tells experience for a unit from the
        // unlocking of the same unit, since both show the same portrait.
        Get<Image>()->Sprite = ExpBackground;
        Label->Content = exp->GetDesc();
    } else if (const auto* soul = std::get_if<SoulFragmentReward>(&value.Para)) {
        const auto* person = ConfigComponent::Get<SoulFragmentDatabase>()->FindSoulFragmentConfig(soul->Type);
        if (person) Icon->Sprite = SpriteAtlas::Find(person->SoulSpriteOrdinary);
        Label->Content = Utility::Math::GetDoubleString(static_cast<double>(soul->Count));
    } else if (const auto* reward = std::get_if<ZombieSkinReward>(&value.Para)) {
        const auto* unit = ConfigComponent::Get<UnitSkinDatabase>()->FindUnitSkin(reward->ZombieId);
        const auto* skin = unit ? unit->FindSkinSpriteConfig(reward->SkinId) : nullptr;
        // Without a skin or a sprite, both icon and label stay as they are.
        if (!skin || skin->UnitSprites.empty()) return;
        Icon->Sprite = SpriteAtlas::Find(skin->UnitSprites[0]);
        Label->Content = skin->SkinName;
    } else if (const auto* id = std::get_if<int>(&value.Para)) {
        // At most one of the three applies. Any other type that carries an int gets only its text.
        if (value.Type == GoalRewardType::UnlockZombie) ShowUnit(*id);
        if (value.Type == GoalRewardType::Item) ShowItem(*id);
        if (value.Type == GoalRewardType::Skill) ShowSkill(*id);
        Label->Content = value.GetRewardDesc();
    }
}

void RewardItemSlot::ShowItem(int itemId) {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(itemId);
    if (item) Icon->Sprite = SpriteAtlas::Find(item->Icon);
}

void RewardItemSlot::ShowSkill(int skillId) {
    const auto* skill = ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(skillId);
    if (skill) Icon->Sprite = SpriteAtlas::Find(skill->Icon);
}

// Takes human and zombie ids alike, as FindUnit picks the table by the id.
void RewardItemSlot::ShowUnit(int unitId) {
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(unitId);
    if (unit) Icon->Sprite = SpriteAtlas::Find(unit->Sprite);
}

// Doubles the number shown for currency and experience; other rewards keep their label. It starts
// from Value, not from the text, so a second call still shows 100 for a count of 50, and Value
// keeps the single amount. For experience a temporary reward with twice the value writes the text,
// so the wording stays that of GetDesc.
void RewardItemSlot::ShowTwice() {
    if (const auto* currency = std::get_if<CurrencyReward>(&Value.Para))
        Label->Content = Utility::Math::GetDoubleString(2 * static_cast<double>(currency->Count));
    else if (const auto* exp = std::get_if<ZombieExpReward>(&Value.Para))
        Label->Content = ZombieExpReward{exp->ZombieId, 2 * exp->Value}.GetDesc();
}

} // namespace Dusktide
