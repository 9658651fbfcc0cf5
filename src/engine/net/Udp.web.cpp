/*
 * Finishes each exchange with an error, posted so that the caller can add its callback first.
 */
#include "engine/net/Udp.h"

#include "engine/app/MainThread.h"

namespace Engine {

bool Udp::IsPossible() { return false; }

UdpRequest Udp::Exchange(std::string, int, std::string, float) {
    UdpRequest request;
    MainThread::Post([=] { request.Finish({.Error = "browsers send no datagrams"}); });
    return request;
}

} // namespace Engine
