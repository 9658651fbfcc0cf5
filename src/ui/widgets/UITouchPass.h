#pragma once

#include "engine/ui/EventSystem.h"

namespace Dusktide {

using namespace Engine;

// Hands what touches it on to whatever lies underneath. A guide lays it over the one thing that may be touched.
class UITouchPass final : public Component, public PointerHandler {
public:
    Ref<Object> Mask; // lies over everything and is never touched this way

    Object* GetDragItem() const { return CacheGameObject.Get(); } // what the running drag moves

    bool Handles(PointerEventKind kind) const override { return kind != PointerEventKind::Drop; }
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

private:
    Object* PassEvent(PointerEventKind kind, PointerEvent& event);
    Ref<Object> CacheGameObject;
};
REFLECT_DERIVED(UITouchPass, Component, Mask)

} // namespace Dusktide
