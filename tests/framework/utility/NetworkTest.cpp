/*
 * Checks that asking a server for the time ends in a callback for good and bad answers, and that
 * unconfigured mail merely logs a line. A loopback server plays the other side, and TimeFrom
 * points the build configuration at it, runs the request to its end and returns the outcome as
 * text.
 */
#include "engine/app/MainThread.h"
#include "engine/net/LoopbackServer.h"
#include "engine/scene/Frames.h"
#include "framework/LogLines.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/utility/Coroutine.h"
#include "framework/utility/Mail.h"
#include "framework/utility/NetworkDateTime.h"

#include <gtest/gtest.h>

using namespace KorvaneFramework::Runtime;
using Engine::LoopbackServer;

namespace {

std::string TimeFrom(const std::string& domain) {
    // The configuration is shared by the whole process, so it is put back before returning.
    const BuildConfiguration build = BuildConfiguration::Instance();
    BuildConfiguration::SetInstance({.LogicDomain = domain});
    // This text survives if the callback is never called, which tells silence from failure.
    std::string told = "nothing";
    Utility::Coroutine::Run(Utility::NetworkDateTime::Get([&](bool success, Engine::DateTime time) {
        told = success ? time.ToString() : "failed";
        EXPECT_FALSE(time.IsNever());
    }));
    // The answer arrives from outside the main thread: it is awaited, then handed over, and the
    // frame lets the coroutine go on.
    Engine::MainThread::WaitForExpected();
    Engine::MainThread::Run();
    Engine::RunFrames(1);
    BuildConfiguration::SetInstance(build);
    return told;
}

} // namespace

TEST(NetworkDateTime, AlwaysCallsBack) {
    const auto answers = [](const std::string& body) {
        const LoopbackServer server([&](const std::string& request) {
            // A body that begins with HTTP is sent as the whole response, which allows other
            // states than 200.
            EXPECT_TRUE(request.starts_with("GET /serverTime HTTP")) << request;
            return body.starts_with("HTTP") ? body : LoopbackServer::Ok(body);
        });
        return TimeFrom(server.Address());
    };
    // The number is seconds since 1970 in UTC, and the text is eight hours ahead of it.
    EXPECT_EQ(answers("0"), "1970-01-01 08:00:00");
    EXPECT_EQ(answers("86400"), "1970-01-02 08:00:00");
    EXPECT_EQ(answers("noon"), "failed");
    EXPECT_EQ(answers(""), "failed");
    EXPECT_EQ(answers("1893499200000"), "failed") << "milliseconds";
    EXPECT_EQ(answers("HTTP/1.1 404 Not Found\r\nContent-Length: 1\r\n\r\n0"), "failed");
    EXPECT_EQ(TimeFrom(""), "failed");
}

TEST(Mail, StaysAtHomeUntilItIsConfigured) {
    const Engine::LogLines log;
    Utility::Mail::SendEmail("Log", {}, "Hello");
    EXPECT_EQ(log, std::vector<std::string>{"mail is not configured"});
}
