/*
 * Builds rewards, scales them and puts them into words. Type decides how Para is read, so the two
 * have to agree: the factories set them together, and OnTypeChanged brings Para back in line after
 * Type was changed. Where they disagree, Ratio changes nothing and GetRewardDesc gives an empty
 * text. Names aren't stored in a reward but looked up by id in the other tables each time.
 */
#include "tables/levels/GoalReward.h"

#include "engine/core/Format.h"
#include "engine/core/Math.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Words.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "tables/player/ItemDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

#include <stdexcept>

namespace Dusktide {

using namespace Engine;

namespace {

std::string NameOfUnit(int id) {
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(id);
    // An id without a row gives an empty name, so callers needn't check for it.
    return unit ? unit->Name : "";
}

std::string NameOfSkin(const ZombieSkinReward& reward) {
    const UnitSkinDataConfig* unit = ConfigComponent::Get<UnitSkinDatabase>()->FindUnitSkin(reward.ZombieId);
    // Skins are listed under their unit, so the unit must be found first; if either is missing,
    // the text is empty.
    const UnitSkinSpriteConfig* skin = unit ? unit->FindSkinSpriteConfig(reward.SkinId) : nullptr;
    return skin ? Format("{0}: {1}", NameOfUnit(reward.ZombieId), skin->SkinName) : "";
}

std::string NameOfItem(int id) {
    const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(id);
    return item ? item->Name : "";
}

std::string NameOfSkill(int id) {
    const CharacterSkillConfig* skill = ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(id);
    return skill ? skill->Name : "";
}

} // namespace

std::string ZombieExpReward::GetDesc() const { return Format(Words("[ZombieExpReward.Desc]"), Value); }

// An enum class doesn't convert to int by itself, so the first argument alone tells this overload
// from the one for experience.
GoalReward GoalReward::GetGoalReward(CurrencyType currency, int64_t count) {
    return {GoalRewardType::Currency, CurrencyReward{currency, count}};
}

GoalReward GoalReward::GetGoalReward(int zombieId, int exp) {
    return {GoalRewardType::ZombieExp, ZombieExpReward{zombieId, exp}};
}

// Call it after setting Type. The old contents of Para are lost, even if the new type uses the
// same alternative.
void GoalReward::OnTypeChanged() {
    switch (Type) {
    case GoalRewardType::Currency:
        Para = CurrencyReward();
        return;
    case GoalRewardType::UnlockZombie:
    case GoalRewardType::Skill:
    case GoalRewardType::Item:
        // These three share the int, so without the reset a skill's id would live on as an item's
        // id.
        Para = 0;
        return;
    case GoalRewardType::SoulFragment:
        Para = SoulFragmentReward();
        return;
    case GoalRewardType::ZombieExp:
        Para = ZombieExpReward();
        return;
    case GoalRewardType::ZombieSkin:
        Para = ZombieSkinReward();
        return;
    }
    throw std::out_of_range("Type");
}

// Scales amounts only; ids stay as they are, and so do rewards that consist of nothing but an id.
// It works in place, so calling it twice with 0.5 leaves about a quarter.
void GoalReward::Ratio(float ratio) {
    const auto scale = [ratio]<class T>(T& amount) { amount = Truncate<T>(static_cast<float>(amount) * ratio); };
    // Both the alternative and Type must match, as an amount that Type doesn't point to isn't
    // granted either.
    if (auto* currency = std::get_if<CurrencyReward>(&Para); currency && Type == GoalRewardType::Currency)
        scale(currency->Count);
    else if (auto* soul = std::get_if<SoulFragmentReward>(&Para); soul && Type == GoalRewardType::SoulFragment)
        scale(soul->Count);
    else if (auto* exp = std::get_if<ZombieExpReward>(&Para); exp && Type == GoalRewardType::ZombieExp)
        scale(exp->Value);
}

std::string GoalReward::GetRewardDesc(GoalRewardType type, const Parameter& para) {
    // Null unless Para holds the int; the three types that are just an id share it below.
    const auto* id = std::get_if<int>(&para);
    switch (type) {
    case GoalRewardType::Currency:
        if (const auto* currency = std::get_if<CurrencyReward>(&para)) return currency->GetDesc();
        return {};
    case GoalRewardType::UnlockZombie:
        return id ? NameOfUnit(*id) : "";
    case GoalRewardType::SoulFragment:
        if (const auto* soul = std::get_if<SoulFragmentReward>(&para))
            return Format("{0}{1}", soul->Count, EnumLabel::GetSoulFragmentTypeLabel(soul->Type));
        return {};
    case GoalRewardType::ZombieExp:
        if (const auto* exp = std::get_if<ZombieExpReward>(&para))
            return Format("{0} +{1}", NameOfUnit(exp->ZombieId), exp->GetDesc());
        return {};
    case GoalRewardType::ZombieSkin:
        if (const auto* skin = std::get_if<ZombieSkinReward>(&para)) return NameOfSkin(*skin);
        return {};
    case GoalRewardType::Item:
        return id ? NameOfItem(*id) : "";
    case GoalRewardType::Skill:
        return id ? NameOfSkill(*id) : "";
    }
    // Only a value outside the enum gets here; a Para that doesn't fit returns an empty text
    // above.
    throw std::out_of_range("type");
}

} // namespace Dusktide
