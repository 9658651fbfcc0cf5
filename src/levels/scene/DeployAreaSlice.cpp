/*
 * Answers the pointer over a closed part of the field. Drags and scrolls go on to SpawnQuad, while
 * a tap shows a tip and the shade, until Unlock removes the whole object.
 */
#include "levels/scene/DeployAreaSlice.h"

#include "engine/ui/Collider2D.h"
#include "engine/ui/RectTransform.h"
#include "levels/touch/SpawnQuad.h"
#include "levels/touch/SpawnTipComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

void DeployAreaSlice::Unlock() {
    for (const auto& object : UnlockObjects)
        if (object) object->SetActive(true);
    Owner().Destroy();
}

bool DeployAreaSlice::Handles(PointerEventKind kind) const {
    using enum PointerEventKind;
    return kind == Click || kind == Drag || kind == Scroll;
}

void DeployAreaSlice::OnPointer(PointerEventKind kind, PointerEvent& event) {
    if (kind != PointerEventKind::Click) return SpawnQuad::Instance().OnPointer(kind, event);
    // The click at the end of a drag is no tap and gets no tip.
    if (event.Dragging) return;
    Game::SpawnTip->Show(event.Position, Words(OutOfReachKey), Constant::ColdDownTipColor);
    Shade();
}

void DeployAreaSlice::Shade() {
    // Repeated taps add no second shade while one is there.
    if (m_Shade.Instance()) return;
    m_Shade = Assets::Instantiate("Effect/ClosedGround.prefab", Owner());
    m_Shade.OnComplete(this, [this](const AssetHandle& load) {
        // A collider of 2 by 3 units gives a shade of 128 by 192 pixels.
        constexpr float pixels = 64; // of a unit
        if (load.Instance())
            load.Instance()->Find("Ground/Shade")->Rectangle->SetSize(Get<BoxCollider2D>()->Size * pixels);
    });
}

} // namespace Dusktide
