/*
 * A button that repeats OnPress while held and raises OnRelease once at the end.
 */
#include "home/research/UpgradeResearchButton.h"

#include "engine/core/Time.h"
#include "engine/ui/Button.h"

namespace Dusktide {

bool UpgradeResearchButton::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Down || kind == PointerEventKind::Up || kind == PointerEventKind::Exit;
}

void UpgradeResearchButton::OnPointer(PointerEventKind kind, PointerEvent&) {
    if (kind == PointerEventKind::Down) {
        m_IsDown = true;
        m_DownTime = 0;
        return;
    }
    // Ignores an Up or Exit without a Down, such as the Exit after an Up.
    if (!std::exchange(m_IsDown, false)) return;
    if (kind == PointerEventKind::Up) OnPress.Raise();
    OnRelease.Raise();
}

void UpgradeResearchButton::OnUpdate() {
    if (!m_IsDown) return;
    constexpr float between = 1 / 60.0f; // however many frames there are
    // Stops at once if a listener's call ends the hold. The remainder carries over, keeping the
    // rate steady.
    for (m_DownTime += Time::Delta(); m_IsDown && m_DownTime >= PressDurationTime; m_DownTime -= between)
        OnPress.Raise();
}

} // namespace Dusktide
