#pragma once

#include "engine/core/DateTime.h"

#include <optional>
#include <string>
#include <string_view>

// What is said between this game and a time server.
namespace KorvaneFramework::Runtime::NetworkClock {

std::string MakeRequest(); // no two are the same

// The time in UTC. Nothing when the reply doesn't belong to the request or makes no sense.
std::optional<Engine::DateTime> ReadReply(std::string_view request, std::string_view reply);

// As web servers write it: "Sun, 06 Nov 1994 08:49:37 GMT".
std::optional<Engine::DateTime> ReadDate(const std::string& header);

// A cache on the way may hand out an answer of yesterday, and says how many seconds old it is. Some of them renew its
// date and some don't; the device's own clock tells which.
Engine::DateTime Present(Engine::DateTime date, std::string_view age, Engine::DateTime device);

} // namespace KorvaneFramework::Runtime::NetworkClock
