#include "engine/net/Udp.h"
#include "engine/app/MainThread.h"

namespace Engine {

// Browsers send no datagrams.
UdpRequest Udp::Exchange(std::string, int, std::string, float) {
    UdpRequest request;
    MainThread::Post([=] { request.Finish({.Error = "no answer"}); });
    return request;
}

} // namespace Engine
