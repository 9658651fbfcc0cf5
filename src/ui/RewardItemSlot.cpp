#include "ui/RewardItemSlot.h"

#include "engine/core/Format.h"
#include "framework/debug/Log.h"
#include "framework/utility/Math.h"
#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"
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
        Get<Image>()->Sprite = ExpBackground;
        Label->Content = Format("{0}Exp", exp->Value);
    } else if (const auto* skin = std::get_if<ZombieSkinReward>(&value.Para)) {
        ShowUnit(skin->ZombieId);
        Label->Content = value.GetRewardDesc();
    } else if (const auto* id = std::get_if<int>(&value.Para); id && value.Type == GoalRewardType::UnlockZombie) {
        ShowUnit(*id);
        Label->Content = value.GetRewardDesc();
    } else {
        KorvaneFramework::Log::Error("暂未制作碎片奖励UI");
    }
}

void RewardItemSlot::ShowUnit(int unitId) {
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(unitId);
    if (unit) Icon->Sprite = SpriteAtlas::Find(unit->Sprite);
}

void RewardItemSlot::ShowTwice() {
    if (const auto* currency = std::get_if<CurrencyReward>(&Value.Para))
        Label->Content = Utility::Math::GetDoubleString(2 * static_cast<double>(currency->Count));
    else if (const auto* exp = std::get_if<ZombieExpReward>(&Value.Para))
        Label->Content = Format("{0}Exp", 2 * exp->Value);
}

} // namespace Dusktide
