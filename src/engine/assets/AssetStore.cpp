/*
 * Finds, loads and shares content by address. Loaders and finders register themselves from static
 * objects; Load then looks into the cache, and on a miss picks the loader by the file's extension
 * and remembers the result weakly. Find and Assign build on Load, and a loader may come back into
 * Load for the content that its file refers to. Failures inside a loader end in Load as a logged
 * error and an empty asset.
 */
#include "engine/assets/Asset.h"

#include "engine/assets/Files.h"
#include "engine/core/Log.h"
#include "engine/reflect/Reflect.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <set>
#include <typeindex>

namespace fs = std::filesystem;

namespace Engine {
namespace {

// Filled before main starts, only read afterwards.
auto& Loaders() {
    // Made on first use, because loaders register from static objects of other files, whose order
    // of construction is not fixed.
    static std::map<std::string, AssetLoader::Read, std::less<>> loaders;
    return loaders;
}
auto& Finders() {
    static std::map<std::type_index, std::function<Asset(std::string_view)>> finders;
    return finders;
}

// Holds nothing alive: once the last user lets go, the entry is a dead one, and the next load
// replaces it.
struct Held {
    std::weak_ptr<const void> Data;
    const std::type_info* Class;
};
struct Cache {
    std::mutex Lock;
    std::map<std::string, Held, std::less<>> Assets;
};
Cache& Loaded() {
    static Cache& cache = *new Cache; // outlives the loading thread
    return cache;
}

thread_local std::vector<std::string> t_Loading; // each one refers to the next

Asset Read(const std::string& address) {
    // If a.json names b.json and b.json names a.json, the second request for a.json ends here
    // instead of recursing without end.
    if (std::ranges::find(t_Loading, address) != t_Loading.end()) throw std::runtime_error("refers to itself");
    const auto file = Files::FindContent(address);
    if (!file) throw std::runtime_error("no such file");
    const auto loader = Loaders().find(file->extension().string());
    if (loader == Loaders().end()) throw std::runtime_error("nothing loads files of this kind");

    t_Loading.push_back(address);
    // Takes the address off again on a throw too, or a later load of it on this thread would seem
    // to refer to itself.
    struct Leave {
        ~Leave() { t_Loading.pop_back(); }
    } leave;
    Asset asset = loader->second(*file);
    if (!asset) throw std::runtime_error("empty");
    asset.Address = address;
    return asset;
}

// Compares whole folder names: "Config" matches Config/Common but not Configs.
bool CarriesAll(const fs::path& folder, const std::vector<std::string>& labels) {
    return std::ranges::all_of(labels, [&](const std::string& label) {
        return std::find(folder.begin(), folder.end(), label) != folder.end();
    });
}

} // namespace

AssetLoader::AssetLoader(std::string_view extension, Read read) { Loaders()[std::string(extension)] = read; }
AssetFinder::AssetFinder(const std::type_info& type, std::function<Asset(std::string_view)> find) {
    Finders()[type] = std::move(find);
}

Asset AssetStore::Load(const std::string& address) {
    Cache& cache = Loaded();
    {
        // Let go before the file is read, as a loader may call Load again on this thread and the
        // mutex can't be taken twice.
        std::scoped_lock lock(cache.Lock);
        if (const auto held = cache.Assets.find(address); held != cache.Assets.end())
            if (auto data = held->second.Data.lock()) return {std::move(data), held->second.Class, address};
    }
    try {
        Asset asset = Read(address);
        std::scoped_lock lock(cache.Lock);
        cache.Assets[address] = {asset.Data, asset.Class};
        return asset;
    } catch (const std::exception& failure) {
        EngineLog::Error("Can't load " + address + ": " + failure.what());
        return {};
    }
}

Asset AssetStore::Find(const std::type_info& type, std::string_view name) {
    const auto finder = Finders().find(type);
    return finder == Finders().end() ? Load(std::string(name)) : finder->second(name);
}

std::string AssetStore::Complete(const std::string& path) {
    for (const auto& [extension, read] : Loaders())
        if (Files::FindContent(path + extension)) return path + extension;
    return {};
}

bool AssetStore::Assign(const Type& field, void* value, std::string_view name) {
    const Type& wanted = field.Element();
    const Asset asset = name.empty() ? Asset() : Find(wanted.Info, name);
    if (!asset) {
        field.Operations.Assign(value, nullptr);
        return name.empty();
    }
    const Type* type = FindType(*asset.Class);
    if (!type || !type->IsA(wanted)) return false;
    // The base part may begin elsewhere than the whole, so the pointer is shifted while the hold
    // stays on the whole data.
    field.Operations.Assign(value, {asset.Data, type->Upcast(const_cast<void*>(asset.Data.get()), wanted)});
    return true;
}

std::vector<std::string> AssetStore::Addresses(const std::vector<std::string>& labels) {
    // A file that lies in both folders is listed once, and the set brings the order.
    std::set<std::string> found;
    for (const fs::path& root : {Files::BakedFolder(), Files::AuthoredFolder()}) {
        std::error_code error;
        for (fs::recursive_directory_iterator entry(root, error), end; !error && entry != end; entry.increment(error)) {
            const fs::path address = entry->path().lexically_relative(root);
            if (entry->is_regular_file(error) && Loaders().contains(address.extension().string()) &&
                CarriesAll(address.parent_path(), labels))
                found.insert(address.generic_string());
        }
    }
    return {found.begin(), found.end()};
}

} // namespace Engine
