#pragma once

#include "engine/scene/Component.h"

#include <map>

namespace Dusktide {

using namespace Engine;

// Conversations that wait in a level's scene, inactive, for ShowSceneFlowChat to call them by their keys.
class SceneFlowchart final : public Component {
public:
    std::map<std::string, Ref<Object>> Flowcharts;

    static Object* Find(const std::string& key); // nothing when it isn't there, or is over
};
REFLECT_DERIVED(SceneFlowchart, Component, Flowcharts)

} // namespace Dusktide
