#include "engine/assets/Arrival.h"

#include <emscripten.h>
#include <string>
#include <utility>
#include <vector>

namespace Engine {
namespace {

std::vector<std::pair<std::string, std::function<void()>>> s_Waiting;

} // namespace

// Called by the page after each file.
extern "C" EMSCRIPTEN_KEEPALIVE void ContentArrived() {
    for (auto& [address, then] : std::exchange(s_Waiting, {})) Arrival::When(address, std::move(then));
}

// The page fetches next what is asked for here.
bool Arrival::Awaits(std::string_view address) {
    return EM_ASM_INT({return Module.awaits(UTF8ToString($0, $1))}, address.data(), address.size());
}

float Arrival::Share(std::string_view address) {
    return static_cast<float>(
        EM_ASM_DOUBLE({return Module.arrivedShare(UTF8ToString($0, $1))}, address.data(), address.size()));
}

void Arrival::When(std::string_view address, std::function<void()> then) {
    if (Awaits(address))
        s_Waiting.emplace_back(address, std::move(then));
    else
        then();
}

} // namespace Engine
