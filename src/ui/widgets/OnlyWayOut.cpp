/*
 * Remembers when a card was enabled and, from half a second later, turns a click on it into a
 * press of its only button.
 */
#include "ui/widgets/OnlyWayOut.h"

#include "engine/core/Time.h"
#include "engine/ui/Button.h"

namespace Dusktide {

void OnlyWayOut::OnEnable() {
    Component::OnEnable();
    // Taken anew at each enabling, so a card that is shown again waits again.
    m_Since = Time::RealNow();
}

void OnlyWayOut::OnPointer(PointerEventKind, PointerEvent&) {
    constexpr double doubleTap = 0.5; // its second half would close the card unread
    if (Time::RealNow() - m_Since < doubleTap) return;
    const std::vector<Button*> buttons = Owner().GetAllInChildren<Button>();
    if (buttons.size() == 1 && buttons.front()->IsInteractable()) buttons.front()->Invoke();
}

} // namespace Dusktide
