/*
 * Opens the attendance reward once per calendar day, going by the server's time; until that is
 * synchronized, nothing changes.
 */
#include "playerdata/Wallet.h"

#include "framework/net/ServerComponent.h"
#include "tables/Game.h"

namespace Dusktide {

void Wallet::UpdateData() {
    const auto* server = Game::Server;
    if (server && server->HasSynchronizeWebTime()) UpdateData(server->NetworkTime());
}

void Wallet::UpdateData(Engine::DateTime now) {
    constexpr int round = 7;
    // Compares dates without the time, so a few minutes across midnight are enough.
    CanClaimAttendanceReward = LastAttendanceTime.Date() < now.Date();
    if (!CanClaimAttendanceReward || LastDay < round) return;
    HasCompleteBeginnerAttendance = true;
    LastDay = 0;
}

} // namespace Dusktide
