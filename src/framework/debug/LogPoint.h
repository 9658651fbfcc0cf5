#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Dusktide {

// What happened in the game, as lines of values separated by commas, in the log. Commas of their own become spaces.
// Logs travel: a player's name stands only in the line of his registration.
struct LogPoint {
    using Values = std::vector<std::string>;

    static void RecordActivateLog(const Values& param);
    static void RecordRegisterLog(const Values& param);
    static void RecordLoginLog(const Values& param);
    static void RecordLogOutLog(const Values& param);
    static void RecordRoleBuildLog(const Values& param);
    static void RecordLevelUpLog(const Values& param);
    static void RecordAcquireLog(const Values& param);
    static void RecordMoneyCostLog(const Values& param);
    static void RecordOnlineLog(const Values& param);
    static void RecordLoadSourceLog(const Values& param);
    static void RecordAwakenSdkLog(const Values& param);
    static void RecordChooseLog(const Values& param);
    static void RecordRolePageLog(const Values& param);
    static void RecordAdsLog(const Values& param); // a reward was watched; its offer's number

    static std::string GetChannelId();
    // Tells players apart. Whoever knows a whole id can load that player's game, and logs travel.
    static std::string ShortId(const std::string& playerId);
    static void SendLogMessage(const std::string& content);

    static inline std::function<std::string()> PlayerId; // told by the player's data
};

} // namespace Dusktide
