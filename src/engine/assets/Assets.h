#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Ref.h"
#include "engine/scene/Object.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class LoadState { Loading, Done, Failed, Released };

// One asynchronous load. Copies mean the same load.
class AssetHandle {
public:
    bool IsValid() const; // asked for and not yet released
    LoadState State() const;
    Object* Instance() const;                 // of Instantiate and LoadScene, while it lives
    const std::vector<Asset>& Loaded() const; // of Load and LoadByLabels
    template <class T> std::shared_ptr<const T> Get() const {
        for (const Asset& asset : Loaded())
            if (auto data = asset.As<T>()) return data;
        return nullptr;
    }

    // Called in a later frame than the request, also when nothing was found; at once when the load is already over.
    void OnComplete(const Tracked* owner, std::function<void(const AssetHandle&)> callback) const;
    void Release() const; // destroys the instance, or drops the hold on the data

    struct Request;
    std::shared_ptr<Request> Data;
};

// Content is addressed by its path under content/, "Windows/StoreWindow.prefab". Folders are labels: a table in
// content/Config/Common/ carries "Config" and "Common". Nothing here blocks a frame or completes in the asking call.
namespace Assets {

// Loads take up to so many frames more, by chance, as on a slow phone: for tools that look for what can't bear it.
inline int MostDelay = 0;

AssetHandle Instantiate(std::string address, Object& parent);
AssetHandle Load(std::string address);
AssetHandle LoadByLabels(std::vector<std::string> labels); // all that carry every label, in order of address
AssetHandle LoadScene(std::string address);                // added beside the open ones; Instance() is its root

// Built-in resources, at once and by path without extension below content/Resources/. Nothing when absent.
Asset FindResource(std::string_view path);
template <class T> std::shared_ptr<const T> Resource(std::string_view path) { return FindResource(path).As<T>(); }
std::string ResourceText(std::string_view path);
Object* ResourceInstance(std::string_view path, Object& parent);

} // namespace Assets

Wait Completed(const AssetHandle& load); // for routines

} // namespace Engine
