#pragma once

#include <atomic>
#include <functional>
#include <string>
#include <sys/socket.h>
#include <thread>

namespace Engine {

// A server on this machine for tests of what talks to one. It answers one connection after the other, each with exactly
// the bytes that the handler makes of the whole request.
class LoopbackServer {
public:
    using Handler = std::function<std::string(const std::string& request)>;

    explicit LoopbackServer(Handler handler);
    ~LoopbackServer();

    int Port() const { return m_Port; }
    std::string Address(const std::string& path = "") const {
        return "http://127.0.0.1:" + std::to_string(m_Port) + path;
    }

    static std::string Ok(const std::string& body, const std::string& headers = "");
    static int Bind(int type, int& port); // a socket of SOCK_STREAM or SOCK_DGRAM on a free port

private:
    void Run(const Handler& handler);

    int m_Port = 0, m_Socket;
    std::atomic<bool> m_Stop = false;
    std::thread m_Thread;
};

} // namespace Engine
