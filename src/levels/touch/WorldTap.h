#pragma once

#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// Something in the world that a tap does something to. The ground can still be dragged and zoomed by it.
class WorldTap : public Component, public PointerHandler {
public:
    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    virtual void OnTap() = 0;
    virtual bool IsTappedFirst() const { return false; } // also where something else is drawn over it
};
REFLECT_DERIVED(WorldTap, Component)

} // namespace Dusktide
