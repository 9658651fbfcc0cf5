/*
 * Sets each currency whose flag is on to the largest int again at every update, so what was spent
 * in between comes back.
 */
#include "game/cheats/DataHelper.h"

#include "playerdata/UserData.h"

#include <limits>

namespace Dusktide {

void DataHelper::OnUpdate() {
    for (const auto& [isLocked, currency] :
         {std::pair(LockEnergy, CurrencyType::Energy), std::pair(LockBlood, CurrencyType::Blood),
          std::pair(LockBrain, CurrencyType::Brain)})
        if (isLocked) UserData::Instance().SetCurrencyValue(currency, std::numeric_limits<int>::max());
}

} // namespace Dusktide
