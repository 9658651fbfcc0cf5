/*
 * Sums up each currency's queued amounts once per update, replacing the sums from before.
 */
#include "playerdata/UserDataModifySystem.h"

namespace Dusktide {

void UserDataModifySystem::OnUpdate() {
    for (size_t i = 0; i < Currencies; ++i) {
        float& sum = s_CurrencyResultDictionary[i] = 0;
        s_CurrencyDictionary[i].Drain([&](float amount) { sum += amount; });
    }
}

} // namespace Dusktide
