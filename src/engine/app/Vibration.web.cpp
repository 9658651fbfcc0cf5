/*
 * Asks the browser, in milliseconds; where it has no vibrate, nothing happens.
 */
#include "engine/app/Platform.h"

#include <emscripten.h>

namespace Engine {

bool Platform::CanVibrate() { return EM_ASM_INT(return Boolean(navigator.vibrate)); }
void Platform::Vibrate(float seconds) { EM_ASM(navigator.vibrate && navigator.vibrate($0), seconds * 1000); }

} // namespace Engine
