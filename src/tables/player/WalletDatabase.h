/*
 * Stores the attendance rewards, split into a first week and a repeating one, and the products of
 * the wallet.
 */
#pragma once

#include "tables/player/AttendanceRewardConfig.h"
#include "tables/player/ProductConfig.h"

namespace Dusktide {

struct WalletDatabase {
    std::vector<AttendanceRewardConfig> BeginnerAttendanceRewardConfigs; // the first seven days
    std::vector<AttendanceRewardConfig> LoopAttendanceRewardConfigs;     // every later week
    // Of the store's product type, so each has a Cost and a BuyLimit.
    std::vector<GeneralProductConfig> ExchangeCoins;
};
REFLECT(WalletDatabase, BeginnerAttendanceRewardConfigs, LoopAttendanceRewardConfigs, ExchangeCoins)

} // namespace Dusktide
