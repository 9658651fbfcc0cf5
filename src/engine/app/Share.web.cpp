#include "engine/app/Platform.h"

#include <emscripten.h>

namespace Engine {

bool Platform::Share(const std::string& text, const std::filesystem::path& picture) {
    return EM_ASM_INT(
               {
                   const text = UTF8ToString($0), path = UTF8ToString($1);
                   const what = path ? {text, files: [new File([FS.readFile(path)], "Dusktide.png", {type: "image/png"})]}
                                     : {text};
                   if (!navigator.canShare || !navigator.canShare(what)) return 0;
                   navigator.share(what).catch(() => {}); // the player may think better of it
                   return 1;
               },
               text.c_str(), picture.c_str()) == 1;
}

} // namespace Engine
