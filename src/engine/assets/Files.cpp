/*
 * Locates content and the player's data, and reads and replaces whole files. The folders are
 * worked out once, on first use, and can be set afterwards; FindContent searches them and Read
 * takes in what it found. WriteSafely goes step by step: write a new file through to the disk,
 * keep the old one if asked, rename, then flush the folder. That order is what keeps a complete
 * file under the name at each moment.
 */
#include "engine/assets/Files.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace Engine {
namespace {

struct Folders {
    fs::path Baked, Authored;
    fs::path Data;

    // The workshop bakes into the folder of the program, which lies somewhere below the authored content.
    Folders() {
        std::error_code error;
        const fs::path program = fs::read_symlink("/proc/self/exe", error).parent_path();
        Baked = program / "content";
        fs::path above = program;
        // Begins one folder above the program, so that the baked content beside it isn't taken for
        // the authored. From /work/build/bin it tries /work/build/content, then /work/content;
        // when nothing is found it ends at /content.
        while (above.has_relative_path()) {
            above = above.parent_path();
            if (fs::is_directory(above / "content", error)) break;
        }
        Authored = above / "content";

        const char* data = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        // A variable that is set but empty counts as not set.
        if (data && *data)
            Data = fs::path(data) / "dusktide";
        else
            Data = fs::path(home ? home : "/tmp") / ".local/share/dusktide";
    }
};

Folders& Where() {
    static Folders folders;
    return folders;
}

// Written through to the disk, readable by the player alone.
bool WriteThrough(const fs::path& file, std::string_view bytes) {
    const int target = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (target < 0) return false;
    // write may take only a part of the bytes, so the rest is offered again. A signal that
    // interrupts it is no failure.
    while (!bytes.empty()) {
        const ssize_t written = write(target, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) break;
        bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    // Bytes that were merely written may still sit in memory; only after fsync may the rename rely
    // on them.
    const bool complete = bytes.empty() && fsync(target) == 0;
    return close(target) == 0 && complete;
}

// A second name for the old bytes first, so that there is no moment without a file.
void KeepOld(const fs::path& file) {
    std::error_code error;
    if (!fs::exists(file, error)) return;
    const fs::path kept = file.native() + ".bak", next = file.native() + ".bak.new";
    // A link can't be made over an existing name, so one left from an interrupted run goes first.
    fs::remove(next, error);
    fs::create_hard_link(file, next, error);
    // For file systems without hard links.
    if (error) fs::copy_file(file, next, error);
    if (!error) fs::rename(next, kept, error);
    // A missing backup is only a warning; the caller goes on to replace the file.
    if (error) EngineLog::Warning("No backup of " + file.string() + ": " + error.message());
}

} // namespace

const fs::path& Files::DataFolder() { return Where().Data; }
void Files::SetDataFolder(fs::path folder) { Where().Data = std::move(folder); }

void Files::SetContentFolders(fs::path baked, fs::path authored) {
    Where().Baked = std::move(baked);
    Where().Authored = std::move(authored);
}

const fs::path& Files::BakedFolder() { return Where().Baked; }
const fs::path& Files::AuthoredFolder() { return Where().Authored; }

std::optional<fs::path> Files::FindContent(std::string_view address) {
    // Normalized before the test: "a/../../b" becomes "../b" and is refused, while "a/../b"
    // becomes "b" and is allowed.
    const fs::path path = fs::path(address).lexically_normal();
    if (path.empty() || path.is_absolute() || *path.begin() == "..") return {};
    std::error_code error;
    for (const fs::path& folder : {Where().Baked, Where().Authored})
        if (fs::is_regular_file(folder / path, error)) return folder / path;
    return {};
}

std::optional<std::string> Files::Read(const fs::path& file) {
    std::error_code error;
    if (!fs::is_regular_file(file, error)) return {};
    std::string bytes(static_cast<std::size_t>(fs::file_size(file, error)), '\0');
    const int source = open(file.c_str(), O_RDONLY | O_CLOEXEC); // a stream would take it in small pieces
    if (error || source < 0) return {};
    std::size_t at = 0;
    // An error counts as zero bytes and ends the loop, as does a file that has become shorter.
    // Both leave a gap, and then nothing is returned rather than a part. An empty file gives an
    // empty text.
    for (ssize_t taken = 1; taken > 0 && at < bytes.size(); at += static_cast<std::size_t>(taken))
        taken = std::max<ssize_t>(read(source, bytes.data() + at, bytes.size() - at), 0);
    close(source);
    if (at < bytes.size()) return {};
    return bytes;
}

bool Files::WriteSafely(const fs::path& file, std::string_view bytes, bool keepOld) {
    std::error_code error;
    const fs::path folder = file.parent_path();
    // True only when the folder was made just now, so the permissions of one that was there
    // already stay as they are.
    if (!folder.empty() && fs::create_directories(folder, error)) fs::permissions(folder, fs::perms::owner_all, error);

    // In the same folder, because a rename replaces in one step only within one file system.
    const fs::path next = file.native() + ".new";
    if (!WriteThrough(next, bytes)) {
        EngineLog::Error("Can't write " + file.string() + ": " + std::strerror(errno) + ". The old file stays.");
        fs::remove(next, error);
        return false;
    }
    if (keepOld) KeepOld(file);
    fs::rename(next, file, error);
    if (error) {
        EngineLog::Error("Can't replace " + file.string() + ": " + error.message() + ". The old file stays.");
        return false;
    }
    // The rename is a change to the folder, and without this flush a power cut could undo it.
    FlushFolder(folder.empty() ? "." : folder);
    return true;
}

} // namespace Engine
