/*
 * Picks one zombie outside the chosen team by a single pass over the owned ones, in ascending
 * order of id.
 */
#include "playerdata/Reserve.h"

#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"

#include <algorithm>

namespace Dusktide {

const UnitDataConfig* FirstInReserve() {
    UserData& player = UserData::Instance();
    const std::vector<int>& team = player.GetSelectTeam().UnitIds;
    int first = -1;
    // With 4 seen, 7 new and 9 new, 4 is taken first, 7 replaces it, and 9 changes nothing because
    // 7 is new already.
    for (const auto& [id, zombie] : player.ZombieDetailDic)
        if (!std::ranges::count(team, id) && (first == -1 || (zombie.IsNew && !player.ZombieDetailDic[first].IsNew)))
            first = id;
    return first == -1 ? nullptr : ConfigComponent::Get<UnitDatabase>()->FindUnit(first);
}

} // namespace Dusktide
