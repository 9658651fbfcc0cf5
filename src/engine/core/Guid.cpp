/*
 * Makes random identities from 128 bits of std::random_device, as 36 characters of hexadecimal and
 * dashes.
 */
#include "engine/core/Guid.h"

#include <cstdint>
#include <cstdio>
#include <random>

namespace Engine {

std::string NewGuid() {
    static std::random_device source;
    uint32_t bits[4];
    for (uint32_t& word : bits) word = source();
    bits[1] = (bits[1] & 0xFFFF0FFF) | 0x4000; // marks a random identity
    // The top two bits become 10, so the fourth group begins with 8, 9, a or b.
    bits[2] = (bits[2] & 0x3FFFFFFF) | 0x80000000;
    char text[37];
    std::snprintf(text, sizeof text, "%08x-%04x-%04x-%04x-%04x%08x", bits[0], bits[1] >> 16, bits[1] & 0xFFFF,
                  bits[2] >> 16, bits[2] & 0xFFFF, bits[3]);
    return text;
}

} // namespace Engine
