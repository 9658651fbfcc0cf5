/*
 * Completes the file functions for systems with a real disk, where flushing waits for the disk
 * itself and a lock on a file marks the data folder as taken.
 */
#include "engine/assets/Files.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace Engine {

void Files::FlushFolder(const std::filesystem::path& folder) {
    const int opened = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (opened < 0) return;
    fsync(opened);
    close(opened);
}

void Files::WhenKept(std::function<void(bool)> then) { then(true); } // WriteSafely has waited

bool Files::ClaimDataFolder() {
    std::error_code error;
    std::filesystem::create_directories(DataFolder(), error);
    // Left open on purpose: the lock lasts as long as the open file.
    const int file = open((DataFolder() / "Running").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    return flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; // without a disk to write to, one plays on
}

} // namespace Engine
