/*
 * Turns a click into Clicked, after Selectable has had the event and only while the button is
 * interactable.
 */
#include "engine/ui/Button.h"

namespace Engine {

bool Button::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Click || Selectable::Handles(kind);
}

void Button::OnPointer(PointerEventKind kind, PointerEvent& event) {
    Selectable::OnPointer(kind, event);
    if (kind == PointerEventKind::Click && IsInteractable()) Invoke();
}

} // namespace Engine
