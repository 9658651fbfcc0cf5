/*
 * Builds a comma-separated line for a game event and writes it to the log at info level. The
 * recorders differ in the event word they give to Record, which appends the values and passes the
 * line to SendLogMessage. The one for ads also puts the channel and a shortened player id in
 * front, and the id stays blank until the PlayerId hook is set.
 */
#include "framework/debug/LogPoint.h"

#include "framework/build/BuildConfiguration.h"
#include "framework/debug/Log.h"
#include "framework/utility/MD5.h"

#include <algorithm>

namespace Dusktide {
namespace {

void Record(std::string line, const LogPoint::Values& values) {
    for (std::string value : values) {
        // The loop works on copies, so the caller's values stay as they were. "login" with the
        // values "a,b" and "7" gives "login,a b,7": a comma inside a value can't add a column.
        std::ranges::replace(value, ',', ' ');
        line += "," + value;
    }
    LogPoint::SendLogMessage(line);
}

} // namespace

void LogPoint::RecordActivateLog(const Values& param) { Record("activate", param); }
void LogPoint::RecordRegisterLog(const Values& param) { Record("register", param); }
void LogPoint::RecordLoginLog(const Values& param) { Record("login", param); }
void LogPoint::RecordLogOutLog(const Values& param) { Record("logout", param); }
void LogPoint::RecordRoleBuildLog(const Values& param) { Record("rolebuild", param); }
void LogPoint::RecordLevelUpLog(const Values& param) { Record("levelup", param); }
void LogPoint::RecordAcquireLog(const Values& param) { Record("acquire", param); }
void LogPoint::RecordMoneyCostLog(const Values& param) { Record("moneycost", param); }
void LogPoint::RecordOnlineLog(const Values& param) { Record("online", param); }
void LogPoint::RecordLoadSourceLog(const Values& param) { Record("loadsource", param); }
void LogPoint::RecordAwakenSdkLog(const Values& param) { Record("regispage", param); }
void LogPoint::RecordChooseLog(const Values& param) { Record("choosez", param); }
void LogPoint::RecordRolePageLog(const Values& param) { Record("rolepage", param); }
void LogPoint::RecordAdsLog(const Values& param) {
    // These commas make columns of their own, since Record cleans the values but not the line it
    // starts from. Channel 20 without a PlayerId hook gives "adversee, ,20,, , ", then a comma and
    // the first value.
    Record("adversee, ," + GetChannelId() + "," + (PlayerId ? ShortId(PlayerId()) : "") + ", , ", param);
}

std::string LogPoint::GetChannelId() {
    using enum KorvaneFramework::Runtime::MarketPlatform;
    switch (KorvaneFramework::Runtime::BuildConfiguration::Instance().MarketPlatform) {
    case Vivo:
        return "368";
    case Oppo:
        return "20";
    case Mi:
        return "66";
    case MEIZU:
        return "14";
    case QH360:
        return "23";
    case NGame:
        return "255";
    default:
        return " ";
    }
}

std::string LogPoint::ShortId(const std::string& playerId) {
    return KorvaneFramework::Runtime::Utility::MD5::Encrypt(playerId).substr(0, 12);
}

void LogPoint::SendLogMessage(const std::string& content) { KorvaneFramework::Log::Info("日志发送：" + content); }

} // namespace Dusktide
