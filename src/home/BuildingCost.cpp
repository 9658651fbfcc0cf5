/*
 * Turns a price into a list of demands that serves both for showing it and for deciding whether it
 * can be paid, so the cells and the decision follow the same rule. Paying is a separate step:
 * PayAll asks nothing beforehand and reports nothing, so callers check first.
 */
#include "home/BuildingCost.h"

#include "engine/core/Format.h"
#include "framework/utility/Math.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "ui/ResourceComponent.h"

namespace Dusktide {

using KorvaneFramework::Runtime::Utility::Math::GetDoubleString;

std::vector<Demand> DemandsOf(const std::vector<CurrencyReward>& costs) {
    const UserData& player = UserData::Instance();
    std::vector<Demand> demands;
    for (const auto& [type, count] : costs) {
        const auto needed = static_cast<double>(count);
        demands.push_back({ResourceComponent::GetCurrencyTypeIcon(type),
                           GetDoubleString(player.GetCurrencyValue(type)) + "/" + GetDoubleString(needed),
                           player.CanAfford(type, needed)});
    }
    return demands;
}

// Currencies come first, then items. An item without a config gets no entry, so it is neither
// shown nor able to block the building.
std::vector<Demand> DemandsOf(const MotherBaseBuildingConfig& building) {
    std::vector<Demand> demands = DemandsOf(building.ConstructionCurrencyCost);
    for (const auto& [id, count] : building.ItemRequires)
        if (const ItemConfig* item = ConfigComponent::Get<ItemDatabase>()->FindItemConfig(id))
            demands.push_back({SpriteAtlas::Find(item->Icon),
                               Format("{0}/{1}", UserData::Instance().GetItemCount(id), count),
                               UserData::Instance().CanUse(id)});
    return demands;
}

// An empty price counts as affordable.
bool CanAffordAll(const std::vector<CurrencyReward>& costs) {
    return std::ranges::all_of(DemandsOf(costs), &Demand::IsEnough);
}
bool CanConstruct(const MotherBaseBuildingConfig& building) {
    return std::ranges::all_of(DemandsOf(building), &Demand::IsEnough);
}

void PayAll(const std::vector<CurrencyReward>& costs) {
    for (const auto& [type, count] : costs) UserData::Instance().Afford(type, static_cast<double>(count));
}

// Needs a row with at least one child. Cells are added but never removed, so a row can be filled
// again and again: with five cells and two demands, cells 1 and 2 are shown and 0, 3 and 4 hidden.
void DemandItem::ShowAll(Object& row, const std::vector<Demand>& demands) {
    std::vector<Object*> cells;
    for (Object* cell : row.Children()) cells.push_back(cell);
    while (cells.size() <= demands.size()) cells.push_back(&cells.front()->Clone(row));
    for (size_t i = 0; i < cells.size(); ++i) { // the first is the pattern
        cells[i]->SetActive(i > 0 && i <= demands.size());
        if (cells[i]->IsActive()) cells[i]->Get<DemandItem>()->Init(demands[i - 1]);
    }
}

// Only the icon is required; a cell may lack the tick or the label.
void DemandItem::Init(const Demand& demand) {
    Icon->Sprite = demand.Icon;
    if (Enough) Enough->SetActive(demand.IsEnough);
    if (!Label) return;
    Label->Content = demand.Text;
    Label->Color = demand.IsEnough ? Constant::BranchGoalColor : Constant::HasEnemyTipColor;
}

} // namespace Dusktide
