#pragma once

#include "engine/core/DateTime.h"
#include "engine/scene/Routine.h"

#include <functional>

namespace KorvaneFramework::Runtime::Utility::NetworkDateTime {

// Asks the logic server for its time, as clocks show it at UTC+8. Without an answer that makes sense it is (false, the
// device's local time).
Engine::Routine Get(std::function<void(bool success, Engine::DateTime time)> callBack);

} // namespace KorvaneFramework::Runtime::Utility::NetworkDateTime
