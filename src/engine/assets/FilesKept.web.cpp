#include "engine/assets/Files.h"

#include "engine/app/MainThread.h"

#include <emscripten.h>
#include <map>

namespace Engine {

// Files lie in memory here, and tools/web/files.js writes them to the browser's database.
static std::map<int, std::function<void(bool)>> s_Unconfirmed;

extern "C" EMSCRIPTEN_KEEPALIVE void FilesKept(int id, bool areKept) {
    MainThread::Post([then = std::move(s_Unconfirmed.extract(id).mapped()), areKept] { then(areKept); });
}

void Files::FlushFolder(const std::filesystem::path&) { EM_ASM(Module.keepFiles()); }

void Files::WhenKept(std::function<void(bool)> then) {
    static int id = 0;
    s_Unconfirmed[++id] = std::move(then);
    EM_ASM(Module.keepFiles().then((areKept) => Module._FilesKept($0, areKept)), id);
}

} // namespace Engine
