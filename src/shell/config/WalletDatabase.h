/*
 * Plain data for the shops: attendance rewards, split into the first week and the weeks that
 * repeat after it, and the products for exchanging coins.
 */
#pragma once

#include "meta/shops/ProductConfig.h"
#include "shell/config/AttendanceRewardConfig.h"

namespace Dusktide {

struct WalletDatabase {
    std::vector<AttendanceRewardConfig> BeginnerAttendanceRewardConfigs; // the first seven days
    std::vector<AttendanceRewardConfig> LoopAttendanceRewardConfigs;     // every later week
    std::vector<GeneralProductConfig> ExchangeCoins;
};
REFLECT(WalletDatabase, BeginnerAttendanceRewardConfigs, LoopAttendanceRewardConfigs, ExchangeCoins)

} // namespace Dusktide
