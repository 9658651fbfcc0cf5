/*
 * Copies a folder tree by recursion: each level makes its target folder, copies the files whose
 * extension isn't excluded and calls itself for the folders in it.
 */
#include "framework/utility/File.h"

#include <algorithm>

namespace fs = std::filesystem;

namespace KorvaneFramework::Runtime::Utility {
namespace {

// Compares whole parts of resolved paths, so /a/bc isn't within /a/b, while a folder is within
// itself. Only the folder must exist; the path may still have to be made.
bool IsWithin(const fs::path& path, const fs::path& folder) {
    const fs::path inside = fs::weakly_canonical(path), outside = fs::canonical(folder);
    return std::mismatch(outside.begin(), outside.end(), inside.begin(), inside.end()).first == outside.end();
}

} // namespace

void File::CopyFileOrDirectory(const fs::path& srcPath, const fs::path& dstPath,
                               const std::vector<std::string>& excludeExtensions, bool overwrite) {
    // Without this the copy could meet its own target among the entries and go ever deeper.
    if (IsWithin(dstPath, srcPath))
        throw fs::filesystem_error("a folder can't be copied into itself", srcPath, dstPath,
                                   std::make_error_code(std::errc::invalid_argument));
    fs::create_directories(dstPath);
    const auto existing = overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none;
    for (const fs::directory_entry& entry : fs::directory_iterator(srcPath)) {
        const fs::path target = dstPath / entry.path().filename();
        const bool excluded = std::count(excludeExtensions.begin(), excludeExtensions.end(), entry.path().extension());
        // Comes first because is_directory() and is_regular_file() look through a link at what it
        // points to.
        if (entry.is_symlink()) continue;
        if (entry.is_directory())
            CopyFileOrDirectory(entry.path(), target, excludeExtensions, overwrite);
        else if (entry.is_regular_file() && !excluded)
            fs::copy_file(entry.path(), target, existing);
    }
}

} // namespace KorvaneFramework::Runtime::Utility
