#pragma once

#include "engine/core/Ref.h"

#include <cstdint>
#include <functional>

namespace Engine {

// Hands callbacks to the main thread, from any thread. They run at the start of the next frame, in order.
namespace MainThread {

void Post(std::function<void()> callback);

// Dropped when the owner is gone by then. Other threads pass on a reference that was made on the main thread.
void Post(Ref<const Tracked> owner, std::function<void()> callback);

// For work on other threads whose outcome belongs into the frame: take a place in the order when the work begins, then
// deliver exactly once. Scripts wait for it, so that every outcome comes in the same frame each time.
using Place = int64_t;
Place Expect();
void Deliver(Place place, std::function<void()> callback);

void Run();             // by the frame loop
void WaitForExpected(); // by a script, before each frame

} // namespace MainThread
} // namespace Engine
