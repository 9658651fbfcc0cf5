#pragma once

#include <functional>
#include <string_view>

namespace Engine {

// A browser begins to play while large content is still on its way. Elsewhere everything is there from the start.
namespace Arrival {

bool Awaits(std::string_view address);                           // not there, but may come
float Share(std::string_view address);                           // how much of it is there, 0 to 1
void When(std::string_view address, std::function<void()> then); // at once when nothing is awaited

} // namespace Arrival
} // namespace Engine
