#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Lets flowers pop up all over the screen. Each one is gone when its animation has ended.
class FlowerChange final : public Component {
public:
    std::string Prefab = "Effect/Flower.prefab";

private:
    void OnStart() override;
    Routine Bloom();
    void AddFlower(Float2 at);
};
REFLECT_DERIVED(FlowerChange, Component, Prefab)

} // namespace Dusktide
