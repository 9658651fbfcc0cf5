#pragma once

#include "engine/net/Request.h"

#include <vector>

namespace Engine {

struct UdpReply {
    std::string Data;
    std::string Error;
    std::vector<std::string> Addresses; // that the host's name stands for; the first was asked
};
using UdpRequest = Request<UdpReply>;

namespace Udp {

bool IsPossible(); // browsers send no datagrams

// Sends one datagram and waits for the answer. Only the host that was asked can answer.
UdpRequest Exchange(std::string host, int port, std::string data, float timeoutSeconds = 3);

} // namespace Udp
} // namespace Engine
