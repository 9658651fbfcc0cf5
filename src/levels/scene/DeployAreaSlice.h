#pragma once

#include "engine/assets/Assets.h"
#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// A part of the field that the level keeps closed until a goal opens it. Nobody can be summoned into it, which a tap is
// told; dragging over it moves the camera as everywhere, and the wheel zooms.
class DeployAreaSlice final : public Component, public PointerHandler {
public:
    std::vector<Ref<Object>> UnlockObjects; // shown then

    void Unlock();

private:
    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;
    void Shade(); // shows for a moment how far it reaches

    AssetHandle m_Shade;
};
REFLECT_DERIVED(DeployAreaSlice, Component, UnlockObjects)

} // namespace Dusktide
