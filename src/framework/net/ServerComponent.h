#pragma once

#include "engine/core/DateTime.h"
#include "engine/net/Http.h"
#include "framework/core/KorvaneFrameworkComponent.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace KorvaneFramework::Runtime {

// The logic server, whose address stands in the build configuration, and the time that players can't set. Without a
// server every request fails and the game goes on.
class ServerComponent : public KorvaneFrameworkComponent {
public:
    // "host" or "host:port", asked in this order until one answers; after them the logic server. A browser can ask only
    // that one.
    std::vector<std::string> TimeServers{"0.pool.ntp.org", "1.pool.ntp.org",      "2.pool.ntp.org",
                                         "3.pool.ntp.org", "time.cloudflare.com", "time.google.com"};
    float TimeServerSeconds = 3; // to answer at the first attempt
    std::string LogUrl;          // of the log server

    // The game's own page, where there is one: whoever hands it out knows the time when there is no logic server.
    static inline std::string Page;

    // Fields are sent as a form, in this order.
    using Args = std::vector<std::pair<std::string, std::string>>;
    Engine::HttpRequest Post(const std::string& func, const Args& args);
    Engine::HttpRequest Get(const std::string& func);
    // Of each kind the last one counts: they go one after the other, and those that a newer one has overtaken never.
    void UploadData(const std::string& kind, const std::string& str);
    void ValidateStr(const std::string& value); // the server's opinion of it stands in the log
    void UploadLog(Engine::HttpForm form, const Engine::Tracked* owner, std::function<void()> uploadSuccess);

    // The device's own time until a server has answered, and again from each return of the player until one does.
    Engine::DateTime NetworkTime() const { return Engine::DateTime::Now() + m_DeviceIsBehind; }
    // The same everywhere: for what is counted from here to there, as players fly and clocks change.
    Engine::DateTime NetworkUtcTime() const { return Engine::DateTime::UtcNow() + m_DeviceIsBehind; }
    bool HasSynchronizeWebTime() const { return m_HasSynchronizeWebTime; }
    void SynchronizeWebTime();
    bool IsAskingForTime() const { return m_Asking.IsRunning(); } // else after a pause, or when the player wants it

    void Launcher() override { SynchronizeWebTime(); }

protected:
    void OnFocus(bool hasFocus) override;
    void OnUpdate() override;

private:
    void ForgetTime(); // and ask for it again
    Engine::Routine AskUntilOneTells();
    Engine::Routine AskTimeServers(bool isFirst);
    Engine::Routine SendUploads(std::string kind);
    void SetNetworkTime(Engine::DateTime utc);

    bool m_HasSynchronizeWebTime = false;
    Engine::TimeSpan m_DeviceIsBehind;
    Engine::DateTime m_LastFrame; // by the device's clock
    Engine::RoutineHandle m_Synchronizing, m_Asking, m_AskingLogicServer;
    std::map<std::string, std::string> m_Uploads; // of each kind that is on its way, what comes next, or nothing
};
REFLECT_DERIVED(ServerComponent, KorvaneFrameworkComponent, TimeServers, TimeServerSeconds, LogUrl)

} // namespace KorvaneFramework::Runtime
