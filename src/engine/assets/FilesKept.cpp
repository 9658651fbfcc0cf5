#include "engine/assets/Files.h"

#include <fcntl.h>
#include <unistd.h>

namespace Engine {

void Files::FlushFolder(const std::filesystem::path& folder) {
    const int opened = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (opened < 0) return;
    fsync(opened);
    close(opened);
}

void Files::WhenKept(std::function<void(bool)> then) { then(true); } // WriteSafely has waited

} // namespace Engine
