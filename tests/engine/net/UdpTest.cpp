/*
 * Exchanges datagrams with bare sockets on this machine and checks which answer, or which error, a
 * request ends with. As for HTTP, the result arrives only when the main thread's work is run, so a
 * test can play the server between asking and Finished.
 */
#include "engine/net/Udp.h"

#include "engine/app/MainThread.h"
#include "engine/net/LoopbackServer.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <unistd.h>

namespace Engine {
namespace {

UdpReply Finished(const UdpRequest& request) {
    EXPECT_FALSE(request.IsDone());
    MainThread::WaitForExpected();
    MainThread::Run();
    EXPECT_TRUE(request.IsDone());
    return request.Result();
}

TEST(Udp, OnlyTheHostThatWasAskedCanAnswer) {
    int port = 0, otherPort = 0;
    const int server = LoopbackServer::Bind(SOCK_DGRAM, port);
    const int stranger = LoopbackServer::Bind(SOCK_DGRAM, otherPort);
    const UdpRequest request = Udp::Exchange("127.0.0.1", port, "what time is it");

    char bytes[64];
    sockaddr_in client{};
    socklen_t size = sizeof client;
    // Receiving the question also tells the client's address, which both sockets then answer.
    const ssize_t count = recvfrom(server, bytes, sizeof bytes, 0, reinterpret_cast<sockaddr*>(&client), &size);
    EXPECT_EQ(std::string(bytes, static_cast<size_t>(count)), "what time is it");
    // Sent before the true answer, so a client that took the first datagram would report "noon".
    sendto(stranger, "noon", 4, 0, reinterpret_cast<sockaddr*>(&client), size);
    sendto(server, "midnight", 8, 0, reinterpret_cast<sockaddr*>(&client), size);

    const UdpReply reply = Finished(request);
    EXPECT_EQ(reply.Data, "midnight");
    EXPECT_EQ(reply.Error, "");
    EXPECT_EQ(reply.Addresses, std::vector<std::string>{"127.0.0.1"});
    close(server);
    close(stranger);
}

TEST(Udp, SilenceAndUnknownHostsGiveAnError) {
    int port = 0;
    const int silent = LoopbackServer::Bind(SOCK_DGRAM, port);
    // The socket is open but never answers, so the wait of 0.05 seconds runs out.
    EXPECT_EQ(Finished(Udp::Exchange("127.0.0.1", port, "hello", 0.05f)).Error, "no answer");
    close(silent);
    EXPECT_EQ(Finished(Udp::Exchange("", port, "hello")).Error, "no address");
    EXPECT_NE(Finished(Udp::Exchange("::1", port, "hello")).Error, "")
        << "isn't looked up, since it has no IPv4 address";
}

} // namespace
} // namespace Engine
