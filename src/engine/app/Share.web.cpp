#include "engine/app/Platform.h"

#include <emscripten.h>

namespace Engine {

bool Platform::Share(const std::string& text, const std::filesystem::path& picture) {
    // No comma may stand outside of parentheses here: the macro would take it for its own.
    return EM_ASM_INT(
               {
                   const what = {text : UTF8ToString($0)};
                   const path = UTF8ToString($1);
                   if (path) what.files = [new File([FS.readFile(path)], "Dusktide.png", {type : "image/png"})];
                   if (!navigator.canShare || !navigator.canShare(what)) return 0;
                   navigator.share(what).catch(() => {}); // the player may think better of it
                   return 1;
               },
               text.c_str(), picture.c_str()) == 1;
}

} // namespace Engine
