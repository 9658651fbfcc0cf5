/*
 * Sends real requests to servers on this machine and checks both the bytes that go out and the
 * reply that comes back. A LoopbackServer answers on its own thread, and with Echo as its handler
 * the reply body is the request itself, so a test can read there what was sent. Replies reach the
 * test only when the main thread's work is run, which Finished and NextFrame do. Limits given to
 * Http outlast a test, so the fixture puts the defaults back after each one.
 */
#include "engine/net/Http.h"

#include "engine/app/MainThread.h"
#include "engine/net/LoopbackServer.h"
#include "engine/net/Reach.h"
#include "engine/scene/Frames.h"

#include <gtest/gtest.h>
#include <openssl/ssl.h>

namespace Engine {
namespace {

// Stands for whoever asked: a callback tied to it must not run once it is gone.
struct Owner : Tracked {};

// The wait comes first, since Run could otherwise find that the reply hasn't arrived yet.
void NextFrame() {
    MainThread::WaitForExpected();
    MainThread::Run();
}

// Takes a request for which no frame has run yet. Even one that is refused at once, such as an
// empty address, must still be open here and be done after a single frame.
HttpReply Finished(const HttpRequest& request) {
    EXPECT_FALSE(request.IsDone()) << "a reply never comes inside the asking call";
    NextFrame();
    EXPECT_TRUE(request.IsDone());
    return request.Result();
}

std::string Echo(const std::string& request) { return LoopbackServer::Ok(request, "Player: Ann\r\n"); }

class HttpTest : public testing::Test {
protected:
    void TearDown() override { Http::SetLimits({}); }
};

TEST_F(HttpTest, FormsKeepTheOrderOfTheirFields) {
    LoopbackServer server(Echo);
    HttpForm form;
    // The value holds a space, both separators of a form, a plus and a letter of two bytes, so
    // each needs escaping. The names aren't in alphabetical order, so sorting them would show.
    form.Add("z", "a b&c=d+é").Add("a", "").Add("m", "1");

    const HttpReply reply = Finished(Http::Post(server.Address("/function"), form));
    EXPECT_EQ(reply.Status, 200);
    EXPECT_EQ(reply.Error, "");
    // The server wrote "Player"; names of headers are found whatever their case.
    EXPECT_EQ(reply.Header("player"), "Ann");
    EXPECT_TRUE(reply.Body.starts_with("POST /function HTTP/1.1\r\n"));
    EXPECT_NE(reply.Body.find("Content-Type: application/x-www-form-urlencoded\r\n"), std::string::npos);
    // The é becomes %C3%A9, its two bytes in UTF-8, and an empty value still keeps its "a=".
    EXPECT_TRUE(reply.Body.ends_with("\r\n\r\nz=a%20b%26c%3Dd%2B%C3%A9&a=&m=1")) << reply.Body;
    EXPECT_TRUE(Finished(Http::Post(server.Address(), {})).Body.ends_with("\r\n\r\n"));

    // A file turns the same form into a multipart one. The length is given because the content
    // starts with a zero byte, at which a plain literal would end.
    form.AddFile("log", "today.txt", std::string("\0bytes", 6)).Add("last", "2");
    const std::string body = Finished(Http::Post(server.Address(), form)).Body;
    size_t at = 0;
    // Each search starts where the part before was found, so the parts must come in this order.
    // Values aren't escaped in this format.
    for (const char* part :
         {"Content-Type: multipart/form-data; boundary=", "name=\"z\"\r\n\r\na b&c=d+é\r\n", "name=\"a\"", "name=\"m\"",
          "name=\"log\"; filename=\"today.txt\"", "name=\"last\"\r\n\r\n2\r\n"}) {
        at = body.find(part, at);
        ASSERT_NE(at, std::string::npos) << part << " in " << body;
    }
    // Twelve bytes: four of the blank line, six of the file and two of the line end, with the zero
    // byte kept.
    EXPECT_NE(body.find(std::string("\r\n\r\n\0bytes\r\n", 12)), std::string::npos);
}

TEST_F(HttpTest, PutSendsBytesWithAnEmptyContentType) {
    LoopbackServer server(Echo);
    // Empty content must be sent too, with a Content-Length of 0.
    for (const std::string& bytes : {std::string("sa\0ve", 5), std::string()}) {
        // The query is escaped already and must arrive unchanged, neither as "/" nor as "%252F".
        const std::string sent = Finished(Http::Put(server.Address("/?sign=a%2Fb"), bytes)).Body;
        EXPECT_TRUE(sent.starts_with("PUT /?sign=a%2Fb HTTP/1.1\r\n")) << sent;
        EXPECT_NE(sent.find("\r\nContent-Type:\r\n"), std::string::npos) << sent;
        EXPECT_NE(sent.find("\r\nContent-Length: " + std::to_string(bytes.size()) + "\r\n"), std::string::npos) << sent;
        EXPECT_TRUE(sent.ends_with("\r\n\r\n" + bytes));
    }
}

TEST_F(HttpTest, WhatMayNotBeAskedFailsInALaterFrame) {
    LoopbackServer server([](const std::string& request) {
        const std::string target = request.substr(5, request.find(' ', 5) - 5);
        return "HTTP/1.1 302 Found\r\nLocation: " + target + "\r\nConnection: close\r\nContent-Length: 0\r\n\r\n";
    });
    const std::pair<std::string, const char*> cases[] = {
        {"", "no address"},
        {"no address at all", ""},
        {"file:///etc/hostname", "only http and https"},
        {"ftp://127.0.0.1/", "only http and https"},
        {"http://192.0.2.1/", "plain http is not allowed"},
        {"http://127.0.0.1.example/", "plain http is not allowed"},
        {"http://localhost@192.0.2.1/", "plain http is not allowed"},
        {server.Address("/file:///etc/hostname"), "only http and https"},
        {server.Address("/http://192.0.2.1/"), "plain http is not allowed"},
        {server.Address("//again"), "too many redirects"},
    };
    for (const auto& [address, error] : cases) {
        const HttpReply reply = Finished(Http::Get(address));
        EXPECT_TRUE(reply.Failed()) << address;
        EXPECT_NE(reply.Error.find(error), std::string::npos) << address << ": " << reply.Error;
    }
}

TEST_F(HttpTest, TestsReachThisMachineOnly) {
    LoopbackServer server([](const std::string&) { return LoopbackServer::Ok("hello"); });
    EXPECT_EQ(Finished(Http::Get(server.Address())).Body, "hello");
    // With https the rule against plain http can't be what refuses this address.
    EXPECT_EQ(Finished(Http::Get("https://192.0.2.1")).Error, "only this machine may be asked");
}

TEST_F(HttpTest, RedirectsAreFollowedAndTurnAFormIntoAGet) {
    LoopbackServer server([](const std::string& request) {
        // The spaces make this match the target in the request line.
        if (request.find(" /new ") != request.npos) return LoopbackServer::Ok(request);
        // This reply has a body of its own, "old", which must not end up in front of the final
        // one.
        return std::string("HTTP/1.1 302 Found\r\nLocation: /new\r\nContent-Length: 3\r\n\r\nold");
    });
    const std::string body = Finished(Http::Post(server.Address("/old"), HttpForm().Add("secret", "1"))).Body;
    EXPECT_TRUE(body.starts_with("GET /new HTTP/1.1\r\n")) << body;
    EXPECT_EQ(body.find("secret"), std::string::npos);
}

TEST_F(HttpTest, BrokenAndLyingServersGiveAnError) {
    Http::SetLimits({.ReplyBytes = 1000});
    // The status is what had arrived before things went wrong: 200 for a reply that is cut off, 0
    // if no status line came. The limit of 1000 bytes counts for headers as well as for the body.
    const struct {
        const char* what;
        std::string reply;
        int status;
        const char* error;
    } cases[] = {
        {"error page", "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone", 404, "404 Not Found"},
        {"hangs up", "", 0, ""},
        {"talks nonsense", "hello\r\n\r\n", 0, ""},
        {"promises more than it sends", "HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\nshort", 200, ""},
        {"sends too much", LoopbackServer::Ok(std::string(2000, 'x')), 200, "too long"},
        {"sends endless headers", "HTTP/1.1 200 OK\r\nA: " + std::string(2000, 'x') + "\r\n\r\n", 200, "too long"},
    };
    for (const auto& each : cases) {
        LoopbackServer server([&](const std::string&) { return each.reply; });
        const HttpReply reply = Finished(Http::Get(server.Address()));
        EXPECT_TRUE(reply.Failed()) << each.what;
        EXPECT_EQ(reply.Status, each.status) << each.what;
        EXPECT_NE(reply.Error.find(each.error), std::string::npos) << each.what << ": " << reply.Error;
    }

    int port = 0;
    // Nobody accepts here, but the system completes connections to a listening socket. So the
    // client connects, sends its request and then hears nothing.
    const int silent = LoopbackServer::Bind(SOCK_STREAM, port);
    listen(silent, 1);
    Http::SetLimits({.SilentSeconds = 1});
    EXPECT_EQ(Finished(Http::Get("http://127.0.0.1:" + std::to_string(port))).Error, "the server has fallen silent");
    close(silent);
    // The port is closed now, so connecting itself fails.
    EXPECT_TRUE(Finished(Http::Get("http://127.0.0.1:" + std::to_string(port))).Failed()) << "nobody there";
}

TEST_F(HttpTest, OnlyCertificatesOfKnownAuthoritiesAreTrusted) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Valid from now on for an hour, so that its dates are no reason to refuse it.
    X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
    // Being its own issuer, it leads to no known authority, although its name fits the host that
    // is asked.
    X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX* context = SSL_CTX_new(TLS_server_method());
    SSL_CTX_use_certificate(context, certificate);
    SSL_CTX_use_PrivateKey(context, key);

    int port = 0;
    const int socket = LoopbackServer::Bind(SOCK_STREAM, port);
    listen(socket, 1);
    int accepted = 0;
    // The handshake needs both sides at once, so the server's half runs beside the request.
    std::thread server([&] {
        const int connection = accept(socket, nullptr, nullptr);
        SSL* session = SSL_new(context);
        SSL_set_fd(session, connection);
        accepted = SSL_accept(session);
        SSL_free(session);
        close(connection);
    });
    const HttpReply reply = Finished(Http::Get("https://localhost:" + std::to_string(port)));
    // The thread uses the socket and the context, so it must end before they are released.
    server.join();
    EXPECT_NE(reply.Error.find("certificate"), std::string::npos) << reply.Error;

    close(socket);
    SSL_CTX_free(context);
    X509_free(certificate);
    EVP_PKEY_free(key);
}

TEST_F(HttpTest, RepliesOfOverlappingRequestsComeInTheOrderAsked) {
    // Its reply is ready long after the quick one, though it was asked first.
    LoopbackServer slow([](const std::string&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        return LoopbackServer::Ok("slow");
    });
    LoopbackServer quick([](const std::string&) { return LoopbackServer::Ok("quick"); });
    std::string heard;
    const auto hear = [&](const HttpReply& reply) { heard += reply.Body + " "; };

    auto owner = std::make_unique<Owner>();
    Http::Get(slow.Address()).OnComplete(nullptr, hear);
    Http::Get(quick.Address()).OnComplete(nullptr, hear);
    Http::Get(quick.Address()).OnComplete(owner.get(), [&](const HttpReply&) { heard += "gone owner "; });
    const HttpRequest cancelled = Http::Get(slow.Address());
    cancelled.OnComplete(nullptr, [&](const HttpReply&) { heard += "cancelled "; });
    cancelled.Cancel();
    // Gone after asking but before the frame that would call back.
    owner.reset();
    NextFrame();
    EXPECT_EQ(heard, "slow quick ");
    // Cancelling finishes a request without calling anyone.
    EXPECT_TRUE(cancelled.IsDone());
}

struct Asker : Component {
    std::string Heard;

    // The address is taken by value, since the routine goes on after the caller's argument is
    // gone.
    Routine Ask(std::string address) {
        const HttpRequest request = Http::Get(address);
        co_await Ended(request);
        Heard = request.Result().Body;
        // A request that fails must wake the routine just as a reply does.
        co_await Ended(Http::Get(""));
        Heard += ", then nothing";
    }
};

TEST_F(HttpTest, RoutinesWaitForReplies) {
    LoopbackServer server([](const std::string&) { return LoopbackServer::Ok("hello"); });
    TestScene scene;
    Asker& asker = scene.Top.Add<Asker>();
    asker.Start(asker.Ask(server.Address()));
    // One round for each request: the frame delivers the reply, then the routine runs on to its
    // next wait or its end.
    for (int i = 0; i < 2; ++i) {
        NextFrame();
        RunFrames();
    }
    EXPECT_EQ(asker.Heard, "hello, then nothing");
}

} // namespace
} // namespace Engine
