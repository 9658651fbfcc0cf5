/*
 * Tells from the text alone, without a name lookup, whether a host is this machine.
 */
#include "engine/net/Reach.h"

#include <arpa/inet.h>

namespace Engine {

bool Reach::IsThisMachine(std::string host) {
    if (host.starts_with('[')) host = host.substr(1, host.size() - 2);
    in_addr v4{};
    in6_addr v6{};
    if (inet_pton(AF_INET, host.c_str(), &v4) == 1) return (ntohl(v4.s_addr) >> 24) == 127;
    if (inet_pton(AF_INET6, host.c_str(), &v6) == 1) return IN6_IS_ADDR_LOOPBACK(&v6);
    return host == "localhost";
}

} // namespace Engine
