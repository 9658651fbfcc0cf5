#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Engine {

struct Type;

// Content in memory, known by its exact type. Shared and never changed: a release only drops one hold on it.
struct Asset {
    std::shared_ptr<const void> Data;
    const std::type_info* Class = nullptr;
    std::string Address;

    template <class T> static Asset Of(std::shared_ptr<const T> data) { return {std::move(data), &typeid(T), {}}; }
    template <class T> std::shared_ptr<const T> As() const {
        return Class && *Class == typeid(T) ? std::static_pointer_cast<const T>(Data) : nullptr;
    }
    explicit operator bool() const { return Data != nullptr; }
};

// How the files of one kind become data, declared once beside that data's type. Runs on any thread and throws what is
// wrong with a file:
//
//     static const AssetLoader loader(".ogg", [](const std::filesystem::path& file) { return Asset::Of(ReadClip(file));
//     });
struct AssetLoader {
    using Read = Asset (*)(const std::filesystem::path& file);
    AssetLoader(std::string_view extension, Read read);
};

// Data that content doesn't name by a file, as the pictures of an atlas. Runs on any thread; nothing when there is
// none.
//
//     static const AssetFinder finder(SpriteAtlas::Find);
struct AssetFinder {
    template <class T> explicit AssetFinder(std::shared_ptr<const T> (*find)(std::string_view name))
        : AssetFinder(typeid(T), [find](std::string_view name) { return Asset::Of(find(name)); }) {}
    AssetFinder(const std::type_info& type, std::function<Asset(std::string_view)> find);
};

// What lies in the content folders, loaded on the calling thread. What is still held somewhere is not loaded again.
namespace AssetStore {

Asset Load(const std::string& address);                             // logs what is wrong and returns nothing
Asset Find(const std::type_info& type, std::string_view name);      // by its finder, or by address
bool Assign(const Type& field, void* value, std::string_view name); // to a std::shared_ptr<const T>; no name: empty
std::string Complete(const std::string& path); // with the extension that it lacks; empty when there is no such file
std::vector<std::string> Addresses(const std::vector<std::string>& labels); // of all that carry every label, in order

} // namespace AssetStore
} // namespace Engine
