/*
 * Adds the bottle's experience to the zombie whose id is passed as an int; other data or no such
 * zombie changes nothing.
 */
#include "playerdata/ExpBottleItemConfig.h"

#include "playerdata/UserData.h"

namespace Dusktide {

void ExpBottleItemConfig::OnUse(const std::any& userData, const std::function<void()>&) const {
    const int* unitId = std::any_cast<int>(&userData);
    ZombieDetailData* zombie = unitId ? UserData::Instance().GetZombieDetailData(*unitId) : nullptr;
    if (zombie) zombie->AddExp(Exp);
}

} // namespace Dusktide
