/*
 * Turns a reward into the pictures and texts that the shop screens show for it. Of() picks the
 * branch by what the reward's variant holds: a skin, a currency or memories. Any other kind gives
 * an empty look, so callers must expect null sprites and empty texts.
 */
#include "shops/boxes/RewardLook.h"

#include "engine/core/Format.h"
#include "framework/utility/Math.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/player/SoulFragmentDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"
#include "ui/ResourceComponent.h"

namespace Dusktide {
namespace {

std::string Times(int64_t count) {
    return "x" + KorvaneFramework::Runtime::Utility::Math::GetDoubleString(static_cast<double>(count));
}

RewardLook SkinLook(const ZombieSkinReward& reward) {
    const auto* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(reward.ZombieId);
    const auto* skins = ConfigComponent::Get<UnitSkinDatabase>()->FindUnitSkin(reward.ZombieId);
    const auto* skin = skins ? skins->FindSkinSpriteConfig(reward.SkinId) : nullptr;
    // An unknown unit or skin, or a skin without sprites, gives the empty look instead of a
    // half-filled one.
    if (!unit || !skin || skin->UnitSprites.empty()) return {};
    constexpr std::string_view portrait = "unit_", large = "large_";
    const std::string& sprite = skin->UnitSprites[0];
    RewardLook look{SpriteAtlas::Find(sprite), nullptr, unit->Name, skin->SkinName};
    // The first five characters are swapped without being checked: "unit_07" becomes "large_07".
    // The min() keeps substr() from throwing when the name is shorter than that.
    look.Large =
        SpriteAtlas::FindOptional(std::string(large) + sprite.substr(std::min(sprite.size(), portrait.size())));
    // OpenBlindBoxDialog compares the two sprites to see whether there is a large one, so the
    // fallback must be the icon itself.
    if (!look.Large) look.Large = look.Icon;
    return look;
}

} // namespace

RewardLook RewardLook::Of(const GoalReward& reward) {
    if (const auto* skin = std::get_if<ZombieSkinReward>(&reward.Para)) return SkinLook(*skin);
    RewardLook look;
    if (const auto* currency = std::get_if<CurrencyReward>(&reward.Para)) {
        look.Icon = ResourceComponent::GetCurrencyTypeRewardIcon(currency->Type);
        look.Name = EnumLabel::GetCurrencyTypeLabel(currency->Type);
        // A label " coins" becomes "Coins". One that is empty or all blanks ends up empty.
        look.Name.erase(0, look.Name.find_first_not_of(' ')); // it is made to follow a number
        // The cast matters because toupper() is undefined for negative values, which a plain char
        // may hold. Only the first byte is changed.
        look.Name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(look.Name[0])));
        look.Detail = Times(currency->Count);
    } else if (const auto* soul = std::get_if<SoulFragmentReward>(&reward.Para)) {
        const auto* person = ConfigComponent::Get<SoulFragmentDatabase>()->FindSoulFragmentConfig(soul->Type);
        // If the person isn't in the table, icon and name stay empty, but the amount is still
        // given.
        look.Icon = person ? SpriteAtlas::Find(person->SoulSpriteOrdinary) : nullptr;
        const std::string memories = Words("[RewardLook.Memories]");
        if (person) look.Name = Format(memories, person->Name);
        look.Detail = Times(soul->Count);
    }
    // Only skins have a large sprite of their own; here both point to the same one.
    look.Large = look.Icon;
    return look;
}

} // namespace Dusktide
