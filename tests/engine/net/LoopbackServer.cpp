/*
 * Answers HTTP requests from a thread of its own, one connection at a time: read the request, send
 * the handler's bytes, close. The constructor listens before it starts the thread, so clients may
 * connect as soon as it returns. The destructor sets m_Stop, which the loop checks between
 * connections, and joins the thread before it closes the socket.
 */
#include "engine/net/LoopbackServer.h"

#include <netinet/in.h>
#include <poll.h>
#include <unistd.h>

namespace Engine {
namespace {

std::string ReadRequest(int connection) {
    std::string request;
    // Stays npos, so that reading goes on, until the end of the headers has been seen.
    size_t wanted = std::string::npos;
    while (request.size() < wanted) {
        char bytes[4096];
        const ssize_t count = recv(connection, bytes, sizeof bytes, 0);
        if (count <= 0) break;
        request.append(bytes, static_cast<size_t>(count));
        const size_t end = request.find("\r\n\r\n");
        if (end == request.npos || wanted != request.npos) continue;
        const size_t length = request.find("Content-Length: ");
        // A match after the headers belongs to the body and is ignored. With headers that end at
        // 100 and a length of 5, 109 bytes are wanted.
        wanted = end + 4 + (length < end ? std::stoul(request.substr(length + 16)) : 0);
    }
    return request;
}

} // namespace

int LoopbackServer::Bind(int type, int& port) {
    const int socket = ::socket(AF_INET, type | SOCK_CLOEXEC, 0);
    const timeval patience{10, 0}; // a test that waits in vain fails
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still 0, which lets the system pick a free one; getsockname then tells which.
    bind(socket, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    return socket;
}

// Bind writes m_Port while m_Socket is being initialised, so m_Port must stay declared before it,
// or its own initialiser would reset the port to 0.
LoopbackServer::LoopbackServer(Handler handler) : m_Socket(Bind(SOCK_STREAM, m_Port)) {
    listen(m_Socket, 16);
    m_Thread = std::thread([this, handler = std::move(handler)] { Run(handler); });
}

LoopbackServer::~LoopbackServer() {
    m_Stop = true;
    m_Thread.join();
    close(m_Socket);
}

void LoopbackServer::Run(const Handler& handler) {
    while (!m_Stop) {
        pollfd waiting{m_Socket, POLLIN, 0};
        // Wakes every 20 milliseconds to look at m_Stop.
        if (poll(&waiting, 1, 20) <= 0) continue;
        const int connection = accept(m_Socket, nullptr, nullptr);
        const std::string reply = handler(ReadRequest(connection));
        for (size_t sent = 0; sent < reply.size();) {
            // May take only a part, hence the loop. Without MSG_NOSIGNAL a client that hangs up
            // could end the whole test program.
            const ssize_t count = send(connection, reply.data() + sent, reply.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += static_cast<size_t>(count);
        }
        close(connection);
    }
}

std::string LoopbackServer::Ok(const std::string& body, const std::string& headers) {
    return "HTTP/1.1 200 OK\r\nConnection: close\r\n" + headers + "Content-Length: " + std::to_string(body.size()) +
           "\r\n\r\n" + body;
}

} // namespace Engine
