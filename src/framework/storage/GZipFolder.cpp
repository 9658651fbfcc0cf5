/*
 * Packs a folder into one gzip file and unpacks it again. Packing walks the folder, holds what it
 * takes in memory as one graph and compresses that in one piece. Unpacking reads the graph back
 * and writes its entries in their stored order, and each name is first turned into a place that
 * must lie within the target folder.
 */
#include "engine/assets/Files.h"
#include "engine/reflect/Graph.h"
#include "engine/reflect/Reflect.h"
#include "framework/storage/GZipUtil.h"

#include <stdexcept>

namespace KorvaneFramework::Runtime {

namespace fs = std::filesystem;

namespace {

struct SerializeFileInfo {
    std::string FileName; // from the packed folder on
    std::string FileBuffer;
    bool IsFile = false;
};
REFLECT(SerializeFileInfo, FileName, FileBuffer, IsFile)

struct FolderPack {
    std::vector<SerializeFileInfo> Files; // folders before what is in them
};
REFLECT(FolderPack, Files)

std::string ReadAll(const fs::path& file) {
    auto bytes = Engine::Files::Read(file);
    if (!bytes) throw std::runtime_error("can't read " + file.string());
    return std::move(*bytes);
}

// A link on the way may lead anywhere.
fs::path PlaceIn(const fs::path& dirPath, const std::string& name) {
    // canonical throws for a folder that isn't there, so DeCompress creates it before the first
    // call.
    const fs::path folder = fs::canonical(dirPath);
    // A root is dropped, so "/x" becomes "x" in the folder. Then links in the part that exists are
    // followed and ".." is folded away.
    const fs::path place = fs::weakly_canonical(folder / fs::path(name).relative_path());
    // With the folder /a/b the name "../c" gives /a/c, which seen from the folder is "../c", and
    // is refused.
    if (*place.lexically_relative(folder).begin() == "..")
        throw std::runtime_error("a pack wants to write outside of its folder: " + name);
    return place;
}

} // namespace

void GZipUtil::Compress(const fs::path& dirPath, const fs::path& fileName) {
    FolderPack pack;
    for (const auto& entry : fs::recursive_directory_iterator(dirPath)) {
        if (entry.is_symlink() || (!entry.is_directory() && !entry.is_regular_file())) continue;
        pack.Files.push_back({entry.path().lexically_relative(dirPath).generic_string(),
                              entry.is_directory() ? "" : ReadAll(entry.path()), !entry.is_directory()});
    }
    // Written only after the whole folder was read, so a file that can't be read leaves an earlier
    // pack as it was.
    if (!Engine::Files::WriteSafely(fileName, Compress(Engine::WriteGraph(pack))))
        throw std::runtime_error("can't write " + fileName.string());
}

void GZipUtil::DeCompress(const fs::path& fileName, const fs::path& dirPath) {
    const auto pack = Engine::ReadGraph<FolderPack>(Decompress(ReadAll(fileName)));
    fs::create_directories(dirPath);
    for (const SerializeFileInfo& file : pack->Files) {
        const fs::path place = PlaceIn(dirPath, file.FileName);
        if (!file.IsFile)
            fs::create_directories(place);
        else if (!Engine::Files::WriteSafely(place, file.FileBuffer))
            throw std::runtime_error("can't write " + place.string());
    }
}

} // namespace KorvaneFramework::Runtime
