/*
 * These functions build the question for a time server and turn answers into a date, without
 * sending anything themselves. MakeRequest and ReadReply belong together: the caller must keep the
 * request, as the reply is checked against its random bytes. For web servers, ReadDate reads the
 * date header and Present corrects it by the age that a cache reports.
 */
#include "framework/net/NetworkClock.h"

#include <charconv>
#include <cstdint>
#include <cstdio>
#include <random>

namespace KorvaneFramework::Runtime {
namespace {

constexpr std::size_t Length = 48, Originate = 24, Transmit = 40;

// The highest byte comes first: 00 00 01 02 gives 258. The cast keeps bytes from 0x80 up from
// turning negative and filling the upper bits.
uint32_t ReadNumber(std::string_view bytes, std::size_t at) {
    uint32_t number = 0;
    for (const char byte : bytes.substr(at, 4)) number = number << 8 | static_cast<unsigned char>(byte);
    return number;
}

} // namespace

// Servers send the transmit field back as the originate field: one that doesn't see the request can't answer it.
std::string NetworkClock::MakeRequest() {
    std::string request(Length, '\0');
    request[0] = 0x1B; // version 3, from a client
    std::random_device random;
    for (std::size_t i = Transmit; i < Length; ++i) request[i] = static_cast<char>(random());
    return request;
}

std::optional<Engine::DateTime> NetworkClock::ReadReply(std::string_view request, std::string_view reply) {
    // The length is checked first, so the fixed positions read below lie within the reply.
    if (reply.size() < Length || reply.substr(Originate, 8) != request.substr(Transmit, 8)) return std::nullopt;
    const int first = static_cast<unsigned char>(reply[0]), stratum = static_cast<unsigned char>(reply[1]);
    // The low three bits are the mode, 4 for a server. The top two bits are 3 when its clock isn't
    // synchronized, and a stratum of 0 carries no usable time.
    const bool isServer = (first & 7) == 4, isInStep = first >> 6 != 3 && stratum >= 1 && stratum <= 15;
    const int64_t fraction = ReadNumber(reply, Transmit + 4);
    int64_t seconds = ReadNumber(reply, Transmit); // since 1900
    if (!isServer || !isInStep || (seconds == 0 && fraction == 0)) return std::nullopt;

    constexpr int64_t year2016 = 3'660'595'200;
    // A count of 100 is read as 4,294,967,396. The 136 years from 2016 on are thus told apart.
    if (seconds < year2016) seconds += int64_t{1} << 32; // the count starts again in 2036
    // The fraction counts in 1/2^32 of a second: 0x80000000 becomes half of TicksPerSecond.
    const int64_t ticks = fraction * Engine::TimeSpan::TicksPerSecond >> 32;
    return *Engine::DateTime::From(1900, 1, 1) + Engine::TimeSpan{seconds * Engine::TimeSpan::TicksPerSecond + ticks};
}

std::optional<Engine::DateTime> NetworkClock::ReadDate(const std::string& header) {
    constexpr std::string_view months = "JanFebMarAprMayJunJulAugSepOctNovDec";
    char name[4] = "", zone[4] = "";
    int day, year, hour, minute, second;
    // The widths leave room for the closing zero in the arrays of four.
    const int read = std::sscanf(header.c_str(), "%*3s, %2d %3s %4d %2d:%2d:%2d %3s", &day, name, &year, &hour, &minute,
                                 &second, zone);
    // A name counts only at a multiple of three: "Nov" at 30 gives month 11, while "anF" at 1 is
    // refused.
    const std::size_t month = months.find(name);
    if (read != 7 || std::string_view(zone) != "GMT" || month == months.npos || month % 3 != 0) return std::nullopt;
    return Engine::DateTime::From(year, static_cast<int>(month) / 3 + 1, day, hour, minute, second);
}

// The date that lies nearer to the device's clock wins. With a date of 12:00 and an age of 3600, a
// device at 12:58 gives 13:00 and one at 12:05 gives 12:00. An age that can't be read counts as 0,
// which makes both the same.
Engine::DateTime NetworkClock::Present(Engine::DateTime date, std::string_view age, Engine::DateTime device) {
    int seconds = 0;
    std::from_chars(age.data(), age.data() + age.size(), seconds);
    const Engine::DateTime later = date + Engine::TimeSpan::Seconds(seconds);
    return device - date > later - device ? later : date;
}

} // namespace KorvaneFramework::Runtime
