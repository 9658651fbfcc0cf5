/*
 * Asks one host one question by datagram, off the calling thread. Exchange refuses an empty host
 * and those that Reach doesn't allow; for others it starts a thread in which ExchangeNow looks the
 * name up and Receive sends and waits. The reply goes back through MainThread, which finishes the
 * request. Errors travel as text in the reply.
 */
#include "engine/net/Udp.h"

#include "engine/app/MainThread.h"
#include "engine/net/Reach.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cmath>
#include <cstring>
#include <netdb.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace Engine {
namespace {

constexpr size_t LargestDatagram = 65'535;

std::string Receive(int socket, const std::string& data, float timeoutSeconds, UdpReply& reply) {
    timeoutSeconds = std::max(timeoutSeconds, 0.001f); // 0 would mean for ever
    const double whole = std::floor(timeoutSeconds);
    // 2.5 seconds become 2 seconds and 500,000 microseconds.
    const timeval timeout{static_cast<time_t>(whole), static_cast<suseconds_t>((timeoutSeconds - whole) * 1e6)};
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
    if (send(socket, data.data(), data.size(), 0) < 0) return std::strerror(errno);

    // Room for the largest datagram, as recv drops what doesn't fit.
    reply.Data.resize(LargestDatagram);
    const ssize_t received = recv(socket, reply.Data.data(), reply.Data.size(), 0);
    // A failure gives -1 and leaves Data empty; 0 is a valid, empty answer.
    reply.Data.resize(std::max<ssize_t>(received, 0));
    if (received >= 0) return {};
    // EAGAIN is how the timeout shows.
    return errno == EAGAIN ? "no answer" : std::strerror(errno);
}

UdpReply ExchangeNow(const std::string& host, int port, const std::string& data, float timeoutSeconds) {
    UdpReply reply;
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_DGRAM;
    // IPv4 only. On failure there is no list to free. The timeout doesn't cover this lookup.
    if (const int code = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found)) {
        reply.Error = gai_strerror(code);
        return reply;
    }
    for (const addrinfo* each = found; each; each = each->ai_next) {
        char text[INET_ADDRSTRLEN] = "";
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(each->ai_addr)->sin_addr, text, sizeof text);
        reply.Addresses.push_back(text);
    }
    const int socket = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    // Once connected, the socket takes datagrams from this address only.
    if (socket < 0 || connect(socket, found->ai_addr, found->ai_addrlen) < 0)
        reply.Error = std::strerror(errno);
    else
        reply.Error = Receive(socket, data, timeoutSeconds, reply);
    // Comes after the error text is made, as close may change errno.
    if (socket >= 0) close(socket);
    freeaddrinfo(found);
    return reply;
}

} // namespace

bool Udp::IsPossible() { return true; }

UdpRequest Udp::Exchange(std::string host, int port, std::string data, float timeoutSeconds) {
    UdpRequest request;
    if (host.empty() || !Reach::Allows(host)) {
        const char* error = host.empty() ? "no address" : "only this machine may be asked";
        MainThread::Post([=] { request.Finish({.Error = error}); });
        return request;
    }
    // A thread of its own, because a name lookup can't be interrupted and must not hold up quitting.
    std::thread([=, place = MainThread::Expect()] {
        // Works on copies of the arguments, since Exchange may have returned by now.
        UdpReply reply = ExchangeNow(host, port, data, timeoutSeconds);
        MainThread::Deliver(place, [request, reply = std::move(reply)] { request.Finish(reply); });
    }).detach();
    return request;
}

} // namespace Engine
