#pragma once

#include "engine/net/Http.h"

namespace KorvaneFramework::Runtime {

// For requests that hold nothing up, as the player can go on meanwhile, and for those without which his progress is
// lost: far from everything, each answer takes ten seconds and more.
template <class Ask> auto Patiently(Ask ask) {
    Engine::Http::SetLimits({.SilentSeconds = 20});
    auto asked = ask();
    Engine::Http::SetLimits({});
    return asked;
}

} // namespace KorvaneFramework::Runtime
