/*
 * Game data, logs and time questions go out from here. Uploads run in one routine for each kind,
 * fed through m_Uploads. For the time, AskUntilOneTells repeats AskTimeServers, which tries the
 * time servers, then the logic server, then the game's page. The first good answer reaches
 * SetNetworkTime, which stores how far the device is behind and so ends the repetition. ForgetTime
 * drops that result and starts over when the player returns or the device's clock jumps.
 */
#include "framework/net/ServerComponent.h"

#include "engine/core/Time.h"
#include "engine/net/Udp.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/Log.h"
#include "framework/net/NetworkClock.h"
#include "framework/net/Patiently.h"
#include "framework/utility/NetworkDateTime.h"

#include <algorithm>
#include <charconv>

namespace KorvaneFramework::Runtime {
namespace {

// Without a server the address stays empty, rather than becoming a bare "/validate".
std::string AddressOf(const std::string& server, const std::string& func) {
    return server.empty() ? "" : server + "/" + func;
}

// "host:1123" asks port 1123. Without a colon, or with a port that can't be read, 123 stays.
Engine::UdpRequest Ask(const std::string& server, const std::string& question, float seconds) {
    const std::size_t colon = std::min(server.find(':'), server.size());
    int port = 123;
    if (colon < server.size()) std::from_chars(server.data() + colon + 1, server.data() + server.size(), port);
    return Engine::Udp::Exchange(server.substr(0, colon), port, question, seconds);
}

} // namespace

Engine::HttpRequest ServerComponent::Post(const std::string& func, const Args& args) {
    Engine::HttpForm form;
    for (const auto& [key, value] : args) form.Add(key, value);
    return Engine::Http::Post(AddressOf(BuildConfiguration::Instance().LogicDomain, func), std::move(form));
}

Engine::HttpRequest ServerComponent::Get(const std::string& func) {
    return Engine::Http::Get(AddressOf(BuildConfiguration::Instance().LogicDomain, func));
}

// An entry in m_Uploads means that a routine for this kind is running. If B and then C arrive
// while A is on its way, C replaces B and is sent after A.
void ServerComponent::UploadData(const std::string& kind, const std::string& str) {
    Log::Debug(str);
    const bool isOneOnItsWay = m_Uploads.contains(kind);
    m_Uploads[kind] = str;
    if (!isOneOnItsWay) Start(SendUploads(kind));
}

// The kind is taken by value, as the routine outlives the call that started it.
Engine::Routine ServerComponent::SendUploads(std::string kind) {
    while (!m_Uploads[kind].empty()) {
        // The text is taken out but the entry stays, so UploadData sees that one is on its way and
        // starts no second routine. Anything put there during the wait is sent in the next round.
        // The outcome isn't looked at, and a failed upload isn't repeated.
        const std::string newest = std::exchange(m_Uploads[kind], {});
        const Args args{{"uploadData", newest}, {"versionCode", BuildConfiguration::Instance().VersionCode()}};
        const Engine::HttpRequest request = Patiently([&] { return Post("uploadData", args); });
        co_await Engine::Ended(request);
    }
    m_Uploads.erase(kind);
}

void ServerComponent::ValidateStr(const std::string& value) {
    Post("validate", {{"string", value}}).OnComplete(this, [](const Engine::HttpReply& reply) {
        Log::Debug(reply.Body);
    });
}

void ServerComponent::UploadLog(Engine::HttpForm form, const Engine::Tracked* owner,
                                std::function<void()> uploadSuccess) {
    const auto request = Engine::Http::Post(AddressOf(LogUrl, "uploadLog"), std::move(form));
    request.OnComplete(owner, [uploadSuccess = std::move(uploadSuccess)](const Engine::HttpReply& reply) {
        if (reply.Failed()) return Log::Error(reply.Error);
        if (uploadSuccess) uploadSuccess();
        Log::Debug("上传成功 " + reply.Header("Player"));
    });
}

// The player may have set the clock meanwhile.
void ServerComponent::OnFocus(bool hasFocus) {
    if (hasFocus) ForgetTime();
}

// A phone whose battery was empty begins years ago, and sets itself right while somebody plays.
void ServerComponent::OnUpdate() {
    // Two frames more than a minute apart by the device's clock, forwards or backwards, count as a
    // change of the clock. The first frame has nothing to compare with.
    const Engine::DateTime now = Engine::DateTime::UtcNow(), before = std::exchange(m_LastFrame, now);
    const bool isSet = now < before - Engine::TimeSpan::Minutes(1) || now > before + Engine::TimeSpan::Minutes(1);
    if (isSet && !before.IsNever()) ForgetTime();
}

// The old routines must be stopped before the new question, since SynchronizeWebTime does nothing
// while one is asking. Until an answer comes, the offset of zero gives the device's own time.
void ServerComponent::ForgetTime() {
    m_HasSynchronizeWebTime = false;
    m_DeviceIsBehind = {};
    m_LastFrame = Engine::DateTime::UtcNow(); // whoever comes back asks once
    // A phone may sleep on an answer.
    for (auto* old : {&m_Synchronizing, &m_Asking, &m_AskingLogicServer}) old->Stop();
    SynchronizeWebTime();
}

void ServerComponent::SynchronizeWebTime() {
    if (Engine::Time::IsScripted() || !Engine::Time::IsTold) {
        m_HasSynchronizeWebTime = Engine::Time::IsTold; // nobody else knows a script's time
        return;
    }
    if (IsAskingForTime()) return; // whoever can't wait would never get an answer that takes long
    // What may still run here is only the pause between two attempts. Stopping it asks at once and
    // begins again with the shortest pause.
    m_Synchronizing.Stop();
    m_Synchronizing = Start(AskUntilOneTells());
}

// A device that has just been woken, or is on a train, is without a network for a while.
Engine::Routine ServerComponent::AskUntilOneTells() {
    constexpr float shortest = 1, longest = 60; // seconds
    // The pauses last 1, 2, 4, 8, 16, 32 and then 60 seconds. Only the first attempt has the
    // shortest one, which is how AskTimeServers learns that it is the first.
    for (float pause = shortest; !m_HasSynchronizeWebTime; pause = std::min(pause * 2, longest)) {
        m_Asking = Start(AskTimeServers(pause == shortest));
        co_await Engine::Ended(m_Asking);
        if (!m_HasSynchronizeWebTime) co_await Engine::RealSeconds(pause);
    }
}

// Most servers answer soon or never. Far from everything it takes longer, so later attempts are patient, and don't fill
// the log.
Engine::Routine ServerComponent::AskTimeServers(bool isFirst) {
    // With the default of 3 seconds, later attempts give each server 12.
    const float seconds = isFirst ? TimeServerSeconds : TimeServerSeconds * 4;
    if (isFirst) Log::Debug("开始同步时间");
    const auto servers = Engine::Udp::IsPossible() ? TimeServers : std::vector<std::string>();
    for (const std::string& server : servers) {
        // Each server gets a question of its own, so a late reply to an earlier one doesn't match.
        const std::string question = NetworkClock::MakeRequest();
        const Engine::UdpRequest request = Ask(server, question, seconds);
        co_await Engine::Ended(request);
        if (const auto time = NetworkClock::ReadReply(question, request.Result().Data)) {
            SetNetworkTime(*time);
            co_return;
        }
        if (isFirst) Log::Error("访问NTP服务器失败{0}", server);
    }
    if (!BuildConfiguration::Instance().LogicDomain.empty()) {
        const auto take = [this](bool success, Engine::DateTime time) {
            // An answer of 20:00 is 12:00 in UTC.
            if (success) SetNetworkTime(time - Engine::TimeSpan::Hours(8)); // told as clocks show it at UTC+8
        };
        // The handle is kept in a member so that ForgetTime can stop this routine too.
        m_AskingLogicServer = Patiently([&] { return Start(Utility::NetworkDateTime::Get(take)); });
        co_await Engine::Ended(m_AskingLogicServer);
    }
    // The logic server's answer shows only in this flag, as its callback sets the time directly.
    if (!m_HasSynchronizeWebTime && !Page.empty()) {
        const Engine::HttpRequest request = Patiently([] { return Engine::Http::Get(Page); });
        co_await Engine::Ended(request);
        const Engine::HttpReply& reply = request.Result();
        if (const auto date = NetworkClock::ReadDate(reply.Header("Date")))
            SetNetworkTime(NetworkClock::Present(*date, reply.Header("Age"), Engine::DateTime::UtcNow()));
    }
}

void ServerComponent::SetNetworkTime(Engine::DateTime utc) {
    // If the server says 12:05 while the device shows 12:00, five minutes are added to both the
    // local and the UTC time from now on.
    m_DeviceIsBehind = utc - Engine::DateTime::UtcNow();
    m_HasSynchronizeWebTime = true;
    Log::Debug(NetworkTime().ToString());
}

} // namespace KorvaneFramework::Runtime
