#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace KorvaneFramework::Runtime::Utility::File {

// A folder with all that is in it, except files with one of the extensions (".meta") and links. Throws at the first
// failure, also at a file that is there already unless it may be overwritten; what was copied stays.
void CopyFileOrDirectory(const std::filesystem::path& srcPath, const std::filesystem::path& dstPath,
                         const std::vector<std::string>& excludeExtensions = {}, bool overwrite = false);

} // namespace KorvaneFramework::Runtime::Utility::File
