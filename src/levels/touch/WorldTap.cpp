/*
 * Gives a click to OnTap, either its own or that of the first hovered WorldTap that claims
 * precedence. Other pointer events go on to SpawnQuad, so a drag can begin here too.
 */
#include "levels/touch/WorldTap.h"

#include "levels/touch/SpawnQuad.h"

namespace Dusktide {

bool WorldTap::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Click || SpawnQuad::Instance().Handles(kind);
}

void WorldTap::OnPointer(PointerEventKind kind, PointerEvent& event) {
    if (kind != PointerEventKind::Click) return SpawnQuad::Instance().OnPointer(kind, event);
    if (event.Dragging) return;
    for (const Ref<Object>& object : event.Hovered) {
        Object* handler = EventSystem::HandlerOf(object.Get(), kind);
        auto* other = handler ? handler->Get<WorldTap>() : nullptr;
        if (other && other->IsTappedFirst()) return other->OnTap();
    }
    OnTap();
}

} // namespace Dusktide
