#include "levels/touch/WorldTap.h"

#include "levels/touch/SpawnQuad.h"

namespace Dusktide {

bool WorldTap::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Click || SpawnQuad::Instance().Handles(kind);
}

void WorldTap::OnPointer(PointerEventKind kind, PointerEvent& event) {
    if (kind != PointerEventKind::Click) return SpawnQuad::Instance().OnPointer(kind, event);
    if (!event.Dragging) OnTap();
}

} // namespace Dusktide
