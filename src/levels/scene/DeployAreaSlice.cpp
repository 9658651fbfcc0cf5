#include "levels/scene/DeployAreaSlice.h"

#include "levels/touch/SpawnQuad.h"

namespace Dusktide {

void DeployAreaSlice::Unlock() {
    for (const auto& object : UnlockObjects)
        if (object) object->SetActive(true);
    Owner().Destroy();
}

bool DeployAreaSlice::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Click || kind == PointerEventKind::Drag;
}

void DeployAreaSlice::OnPointer(PointerEventKind kind, PointerEvent& event) {
    if (kind == PointerEventKind::Drag) SpawnQuad::Instance().OnPointer(kind, event);
}

} // namespace Dusktide
