#include "levels/scene/DeployAreaSlice.h"

#include "framework/localization/LocalizationComponent.h"
#include "levels/touch/SpawnQuad.h"
#include "levels/touch/SpawnTipComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"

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
    if (kind == PointerEventKind::Drag) return SpawnQuad::Instance().OnPointer(kind, event);
    const auto& texts = *Game::Localization;
    Game::SpawnTip->Show(event.Position, texts.GetScriptString("[SpawnQuad.0bbb663ce48799ac8c0621976e5515b7]"),
                         Constant::ColdDownTipColor);
}

} // namespace Dusktide
