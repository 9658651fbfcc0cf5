/*
 * Finds a waiting conversation by its key; an unknown key gives null silently, while a known key
 * whose object is gone is logged too.
 */
#include "story/flowchart/SceneFlowchart.h"

#include "framework/debug/Log.h"

namespace Dusktide {

Object* SceneFlowchart::Find(const std::string& key) {
    const auto* scene = FindInScene<SceneFlowchart>();
    if (!scene) return nullptr;
    const auto found = scene->Flowcharts.find(key);
    if (found == scene->Flowcharts.end()) return nullptr;
    if (!found->second) KorvaneFramework::Log::Error("{0}为NULL", key);
    return found->second.Get();
}

} // namespace Dusktide
