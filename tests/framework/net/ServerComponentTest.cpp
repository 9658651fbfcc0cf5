/*
 * Checks how a network time is read and how the server component gets hold of one, with small UDP
 * and HTTP servers on the loopback address in place of real ones. The NetworkClock tests work on
 * bytes and dates alone. The ServerTest ones launch a component, call Answer() to let replies
 * reach it, and then look at its state. Which servers are asked depends on TimeServers, the shared
 * BuildConfiguration and the static Page, so a test has to set these before the call that starts a
 * request.
 */
#include "framework/net/ServerComponent.h"

#include "engine/app/MainThread.h"
#include "engine/core/Time.h"
#include "engine/net/LoopbackServer.h"
#include "engine/scene/Frames.h"
#include "framework/LogLines.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/net/NetworkClock.h"

#include <gtest/gtest.h>
#include <mutex>

#include <netinet/in.h>
#include <unistd.h>

namespace KorvaneFramework::Runtime {
namespace {

using Engine::DateTime;
using Engine::LoopbackServer;

// Writes the highest byte first, as NTP sends its numbers: 0x1B020000 becomes 1B 02 00 00. The
// four bytes from at on must already exist.
void SetWord(std::string& bytes, std::size_t at, uint32_t word) {
    for (int i = 0; i < 4; ++i) bytes[at + i] = static_cast<char>(word >> (24 - 8 * i));
}

constexpr uint32_t Noon2030 = 4'102'488'000; // in seconds since 1900

// Builds a 48-byte NTP reply. 0x1C means leap 0, version 3 and mode 4 (a server), and the byte
// after it is stratum 2. Bytes 24 to 31 repeat the request's own timestamp from bytes 40 to 47,
// which ties the reply to its question. The fraction 1u << 31 is half of 2^32, so the time is
// 12:00:00.5. A request shorter than 40 bytes makes replace throw.
std::string GoodReply(const std::string& request) {
    std::string reply(48, '\0');
    reply[0] = 0x1C, reply[1] = 2;
    reply.replace(24, 8, request, 40, 8);
    SetWord(reply, 40, Noon2030);
    SetWord(reply, 44, 1u << 31);
    return reply;
}

// Answers each question, or keeps silent when there is nothing to say.
class TimeServer {
public:
    explicit TimeServer(std::function<std::string(std::string)> answer)
        : m_Socket(LoopbackServer::Bind(SOCK_DGRAM, m_Port)) {
        // The thread uses the socket at once, so it starts in the body, when m_Socket and m_Port
        // are set.
        m_Thread = std::thread([this, answer = std::move(answer)] {
            char bytes[64];
            sockaddr_in client{};
            socklen_t size = sizeof client;
            const auto receive = [&] {
                return recvfrom(m_Socket, bytes, sizeof bytes, 0, reinterpret_cast<sockaddr*>(&client), &size);
            };
            for (ssize_t count; (count = receive()) > 0;) {
                const std::string reply = answer(std::string(bytes, static_cast<size_t>(count)));
                if (!reply.empty())
                    sendto(m_Socket, reply.data(), reply.size(), 0, reinterpret_cast<sockaddr*>(&client), size);
            }
        });
    }
    // The shutdown wakes a thread that is blocked in recvfrom, which then gets no bytes and leaves
    // its loop. Closing waits for the join, so the thread never reads from a closed descriptor.
    ~TimeServer() {
        shutdown(m_Socket, SHUT_RDWR);
        m_Thread.join();
        close(m_Socket);
    }
    std::string Address() const { return "127.0.0.1:" + std::to_string(m_Port); }

private:
    // The order matters: m_Port gets its 0 before Bind is handed it, so the initialiser can't wipe
    // out the port that Address() reports.
    int m_Port = 0, m_Socket;
    std::thread m_Thread;
};

struct ServerTest : testing::Test {
    Engine::TestScene Scene;
    ServerComponent& Server = Scene.Top.Add<ServerComponent>();
    const BuildConfiguration Before = BuildConfiguration::Instance();

    ServerTest() {
        Server.TimeServerSeconds = 0.5f;
        Engine::RunFrames();
    }
    ~ServerTest() override { BuildConfiguration::SetInstance(Before); }
    // A server that fails leads to the next one being asked, so one round of waiting, running and
    // frames isn't enough for a whole list.
    static void Answer() {
        for (int i = 0; i < 8; ++i) {
            Engine::MainThread::WaitForExpected();
            Engine::MainThread::Run();
            Engine::RunFrames();
        }
    }
    // Starts from Before each time, so nothing but LogicDomain ever differs from the configuration
    // that the test found.
    void SetServer(const std::string& address) const {
        BuildConfiguration changed = Before;
        changed.LogicDomain = address;
        BuildConfiguration::SetInstance(changed);
    }
};

TEST(NetworkClock, BelievesOnlyServersThatKnowTheTimeAndTheQuestion) {
    const std::string request = NetworkClock::MakeRequest(), good = GoodReply(request);
    const auto time = NetworkClock::ReadReply(request, good);
    ASSERT_TRUE(time);
    EXPECT_EQ(time->ToString("yyyy-MM-dd HH:mm:ss"), "2030-01-01 12:00:00");
    EXPECT_EQ(time->Millisecond(), 500);

    // Each row overwrites one word of the good reply. In the first byte, 0x1B has mode 3 (a
    // client) and 0xDC has leap 3 (a clock that isn't synchronised). The second byte is the
    // stratum, of which 0 and 16 are refused.
    const struct {
        const char* Lie;
        std::size_t At;
        uint32_t Word;
    } lies[] = {{"answers another question", 24, 0},
                {"is a client", 0, 0x1B020000},
                {"is out of step", 0, 0xDC020000},
                {"has no stratum", 0, 0x1C000000},
                {"has stratum 16", 0, 0x1C100000}};
    for (const auto& [lie, at, word] : lies) {
        std::string reply = good;
        SetWord(reply, at, word);
        EXPECT_FALSE(NetworkClock::ReadReply(request, reply)) << lie;
    }
    // A reply whose sending time is all zero tells no time, and one of 47 bytes is a byte too
    // short.
    std::string never = good;
    never.replace(40, 8, 8, '\0');
    EXPECT_FALSE(NetworkClock::ReadReply(request, never));
    EXPECT_FALSE(NetworkClock::ReadReply(request, good.substr(0, 47)));

    EXPECT_EQ(NetworkClock::ReadDate("Sun, 06 Nov 1994 08:49:37 GMT")->ToString(), "1994-11-06 08:49:37");
    // "anF" is no month but stands inside "JanFeb", so a search in joined month names would find
    // it. 31 February has the right form and still is no date.
    for (const char* wrong : {"", "Sun, 06 Nov 1994", "Sun, 31 Feb 1994 08:49:37 GMT", "Sun, 06 anF 1994 08:49:37 GMT"})
        EXPECT_FALSE(NetworkClock::ReadDate(wrong)) << wrong;

    // The 32-bit seconds run over on 2036-02-07 at 06:28:16, so a small number belongs to the next
    // era: 86400 is one day after that moment.
    std::string later = good;
    SetWord(later, 40, 86400);
    EXPECT_EQ(NetworkClock::ReadReply(request, later)->ToString("yyyy-MM-dd HH:mm"), "2036-02-08 06:28");
}

TEST(NetworkClock, KnowsTheDayFromAnAnswerThatACacheHasKept) {
    // First the age is added: 12:00 and 72000 s (20 hours) make 08:00 on the next day. In the
    // second check the sum would be 04:00 on 3 January, past the third argument's 08:03, so the
    // date stands as it is. An empty age adds nothing.
    const DateTime kept = *DateTime::From(2030, 1, 1, 12), now = *DateTime::From(2030, 1, 2, 8);
    const char* twentyHours = "72000";
    EXPECT_EQ(NetworkClock::Present(kept, twentyHours, now), now);
    EXPECT_EQ(NetworkClock::Present(now, twentyHours, now + Engine::TimeSpan::Minutes(3)), now); // its date is renewed
    EXPECT_EQ(NetworkClock::Present(now, "", kept), now);
}

TEST_F(ServerTest, TheTimeComesFromTheFirstServerThatTellsIt) {
    // One server never replies, one sends zeros, one repeats a timestamp that nobody sent, and the
    // last name has an empty label and can't be resolved. With all of them refused, the time must
    // fall back on the device's clock.
    const TimeServer silent([](const std::string&) { return ""; });
    const TimeServer zero([](const std::string& request) { return std::string(request.size(), '\0'); });
    const TimeServer forged([](const std::string&) { return GoodReply(std::string(48, 'x')); });
    const TimeServer good(GoodReply);
    Server.TimeServers = {silent.Address(), zero.Address(), forged.Address(), "no..host"};
    Server.Launcher();
    Answer();
    EXPECT_FALSE(Server.HasSynchronizeWebTime());
    EXPECT_LT(std::abs((Server.NetworkTime() - DateTime::Now()).TotalSeconds()), 1);

    Server.TimeServers = {silent.Address(), good.Address()};
    Engine::SceneLoop::Focus(true);
    Answer();
    EXPECT_TRUE(Server.HasSynchronizeWebTime());
    // The time is local, and time zones lie up to 14 hours from UTC, so 15 holds wherever the test
    // runs.
    EXPECT_LT(std::abs((Server.NetworkTime() - *DateTime::From(2030, 1, 1, 12)).TotalHours()), 15);

    // 1893499200 is 2030-01-01 12:00 UTC in Unix seconds. The only time server left has a name
    // that can't work, so the time has to come from here.
    const LoopbackServer logic([](const std::string& request) {
        return LoopbackServer::Ok(request.starts_with("GET /serverTime ") ? "1893499200" : "?");
    });
    SetServer(logic.Address());
    Server.TimeServers = {"no..host"};
    Engine::SceneLoop::Focus(true);
    Answer();
    EXPECT_TRUE(Server.HasSynchronizeWebTime());
    EXPECT_LT(std::abs((Server.NetworkTime() - *DateTime::From(2030, 1, 1, 12)).TotalHours()), 15);

    SetServer("http://127.0.0.1:1"); // nobody is there, but the page's own server is
    Server.TimeServers.clear();
    int asked = 0;
    // The first reply has no Date header and the second has one, so the component must ask again
    // by itself while the 70 frames pass.
    const LoopbackServer web([&](const std::string&) {
        return LoopbackServer::Ok("", asked++ ? "Date: Tue, 01 Jan 2030 12:00:00 GMT\r\n" : "");
    });
    ServerComponent::Page = web.Address("/page");
    Engine::SceneLoop::Focus(true);
    Answer();
    EXPECT_FALSE(Server.HasSynchronizeWebTime());
    Engine::RunFrames(70);
    Answer();
    // Page is static and would stay set for the tests that follow.
    ServerComponent::Page.clear();
    EXPECT_TRUE(Server.HasSynchronizeWebTime());
    EXPECT_LT(std::abs((Server.NetworkTime() - *DateTime::From(2030, 1, 1, 12)).TotalHours()), 15);

    // Focus alone drops the known time. No Answer() follows, so the checks see the state before
    // any new reply.
    Engine::SceneLoop::Focus(true);
    EXPECT_FALSE(Server.HasSynchronizeWebTime());
    EXPECT_LT(std::abs((Server.NetworkTime() - DateTime::Now()).TotalSeconds()), 1);
}

TEST_F(ServerTest, TheTimeComesAlsoWhereEachAnswerTakesLong) {
    const TimeServer far([](const std::string& request) {
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        return GoodReply(request);
    });
    // The server takes 0.3 s, so the first attempt has to fail. If the wait stayed at 0.2 s, later
    // ones would fail in the same way, as the server gets no faster.
    Server.TimeServerSeconds = 0.2f;
    Server.TimeServers = {far.Address()};
    Server.Launcher();
    Answer();
    EXPECT_FALSE(Server.HasSynchronizeWebTime());
    Engine::RunFrames(70);
    Server.SynchronizeWebTime(); // the player can't wait
    Answer();
    EXPECT_TRUE(Server.HasSynchronizeWebTime());
}

TEST_F(ServerTest, AnAnswerThatThePhoneHasSleptOnTellsNoTime) {
    const LoopbackServer logic([](const std::string&) { return LoopbackServer::Ok("1893499200"); });
    SetServer(logic.Address());
    Server.TimeServers.clear();
    Server.Launcher();
    // Waits without running the main thread, so the reply has come but isn't handled yet when
    // Focus is called. The address is emptied first, or a new request could bring a time of its
    // own and hide whether the old reply was dropped.
    Engine::MainThread::WaitForExpected();
    SetServer("");
    Engine::SceneLoop::Focus(true); // the next morning
    Answer();
    EXPECT_FALSE(Server.HasSynchronizeWebTime());
}

TEST_F(ServerTest, AClockThatIsSetRightDuringTheGameMovesNoDay) {
    const LoopbackServer logic([](const std::string&) { return LoopbackServer::Ok("1893499200"); });
    SetServer(logic.Address());
    Server.TimeServers.clear();
    Server.Launcher();
    Answer();
    EXPECT_EQ(Server.NetworkUtcTime().Year(), 2030);
    // Moves the device's clock to the date that the server told. If the difference found at the
    // reply were simply added to the new clock, the years in between would count twice.
    Engine::Time::StartScriptClock(DateTime::From(2030, 1, 1, 12)->Ticks);
    Engine::RunFrames();
    EXPECT_EQ(Server.NetworkUtcTime().Year(), 2030);
    Engine::Time::StopScriptClock();
}

TEST_F(ServerTest, AsksForTheTimeAgainWhenTheNetworkHasComeBack) {
    const TimeServer good(GoodReply);
    Server.TimeServers = {"no..host"};
    Server.Launcher();
    EXPECT_TRUE(Server.IsAskingForTime());
    Answer();
    EXPECT_FALSE(Server.IsAskingForTime()); // the player may want to try at once
    // Neither Focus nor SynchronizeWebTime is called from here on: passing frames alone must bring
    // the next attempt.
    Server.TimeServers = {good.Address()};
    Engine::RunFrames(70);
    Answer();
    EXPECT_TRUE(Server.HasSynchronizeWebTime());
}

TEST_F(ServerTest, SendsFormsInOrderAndStaysQuietWithoutAServer) {
    std::string received;
    const LoopbackServer server([&](const std::string& request) {
        received = request;
        return LoopbackServer::Ok("1.2.0");
    });
    SetServer(server.Address());
    // The fields must leave in the order given, not sorted by name. The ä becomes its UTF-8 bytes
    // C3 A4, and an & left as it is would start another field.
    const auto asked = Server.Post("getMinimumVersionCode", {{"marketPlatform", "None"}, {"a", "ä&b"}});
    Answer();
    EXPECT_EQ(asked.Result().Body, "1.2.0");
    EXPECT_TRUE(received.starts_with("POST /getMinimumVersionCode HTTP/1.1\r\n"));
    EXPECT_TRUE(received.ends_with("\r\n\r\nmarketPlatform=None&a=%C3%A4%26b"));

    SetServer("");
    const Engine::LogLines log;
    const auto offline = Server.Get("getQvComics");
    Answer();
    EXPECT_TRUE(offline.Result().Failed());
    EXPECT_TRUE(log.empty());
}

TEST_F(ServerTest, AnOlderScoreNeverArrivesAfterANewerOne) {
    std::mutex lock;
    std::string arrived;
    // The two servers append from threads of their own, hence the lock. The delay and the name are
    // captured by value, because the parameters are gone once takeAfter has returned.
    const auto takeAfter = [&](int milliseconds, char name) {
        return [&, milliseconds, name](const std::string&) {
            std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
            const std::scoped_lock guard(lock);
            arrived += name;
            return LoopbackServer::Ok("");
        };
    };
    // The order comes about like this: "Upgrades" reaches the quick server at once (b), the first
    // "Streets" is noted after 200 ms (a), and only then does the third go out (b). Without the
    // waiting, the a would come last.
    const LoopbackServer slow(takeAfter(200, 'a')), quick(takeAfter(0, 'b'));
    SetServer(slow.Address());
    Server.UploadData("Streets", "1");
    SetServer(quick.Address());
    Server.UploadData("Streets", "2");
    Server.UploadData("Streets", "3");  // nobody needs the second one any more
    Server.UploadData("Upgrades", "1"); // which waits for no other kind
    Answer();
    EXPECT_EQ(arrived, "bab");
}

} // namespace
} // namespace KorvaneFramework::Runtime
