/*
 * Works out whether today's attendance reward can be claimed, and begins a new round after seven
 * claims.
 */
#include "playerdata/phone/Wallet.h"

#include "framework/net/ServerComponent.h"
#include "playerdata/DailyReset.h"
#include "tables/Game.h"

namespace Dusktide {

void Wallet::UpdateData() {
    const auto* server = Game::Server;
    if (server && server->HasSynchronizeWebTime()) UpdateData(server->NetworkTime());
}

void Wallet::UpdateData(Engine::DateTime now) {
    constexpr int round = 7;
    CanClaimAttendanceReward = DailyReset::IsNewDay(LastAttendanceTime, now);
    // After the seventh claim LastDay stays 7 until a new day comes; only then does it fall to 0,
    // and CanClaim accepts day 1.
    if (!CanClaimAttendanceReward || LastDay < round) return;
    HasCompleteBeginnerAttendance = true;
    LastDay = 0;
}

void Wallet::DebugSubDay() { LastAttendanceTime = LastAttendanceTime - Engine::TimeSpan::Days(1); }

bool Wallet::CanClaim(int day, Engine::DateTime now) const {
    return day == LastDay + 1 && DailyReset::IsNewDay(LastAttendanceTime, now);
}

} // namespace Dusktide
