#pragma once

#include "engine/core/DateTime.h"
#include "playerdata/phone/ApplicationData.h"

namespace Dusktide {

// Attendance: a reward for each real day, in rounds of seven.
struct Wallet final : IApplicationData {
    int LastDay = 0;                     // claimed in this round
    Engine::DateTime LastAttendanceTime; // network time
    bool HasCompleteBeginnerAttendance = false;
    bool CanClaimAttendanceReward = false;

    int NotificationCount() const override { return CanClaimAttendanceReward; }
    void UpdateData() override; // does nothing as long as the time isn't known
    void UpdateData(Engine::DateTime now);

    void DebugSubDay(); // as if the last claim lay a day further back

    bool CanClaim(int day, Engine::DateTime now) const;
};
REFLECT_DERIVED(Wallet, IApplicationData, LastDay, LastAttendanceTime, HasCompleteBeginnerAttendance,
                CanClaimAttendanceReward)

} // namespace Dusktide
