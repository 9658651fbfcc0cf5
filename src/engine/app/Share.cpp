#include "engine/app/Platform.h"
#include "engine/core/Log.h"

#include <SDL.h>

namespace Engine {

// Desktops know no other way than the clipboard, which takes no pictures from us.
bool Platform::Share(const std::string& text, const std::filesystem::path& picture) {
    if (!picture.empty()) EngineLog::Warning("This device shares no pictures; it lies in " + picture.string());
    return picture.empty() && SDL_SetClipboardText(text.c_str()) == 0;
}

} // namespace Engine
