#include "engine/assets/Arrival.h"

#include "engine/assets/Files.h"

#include <emscripten.h>
#include <string>
#include <utility>
#include <vector>

namespace Engine {
namespace {

bool s_Complete = false;
std::vector<std::pair<std::string, std::function<void()>>> s_Waiting;

} // namespace

// Called by the page after each part.
extern "C" EMSCRIPTEN_KEEPALIVE void ContentArrived(bool complete) {
    s_Complete = complete;
    for (auto& [address, then] : std::exchange(s_Waiting, {})) Arrival::When(address, std::move(then));
}

bool Arrival::Awaits(std::string_view address) {
    return !s_Complete && !address.empty() && !Files::FindContent(address);
}

void Arrival::When(std::string_view address, std::function<void()> then) {
    if (Awaits(address))
        s_Waiting.emplace_back(address, std::move(then));
    else
        then();
}

} // namespace Engine
