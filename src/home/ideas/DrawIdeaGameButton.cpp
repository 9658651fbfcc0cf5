/*
 * Turns pointer events into a pull on release and draws the button in its style. Sliding off the
 * button ends the hold without a pull.
 */
#include "home/ideas/DrawIdeaGameButton.h"

namespace Dusktide {

bool DrawIdeaGameButton::Handles(PointerEventKind kind) const {
    return kind == PointerEventKind::Down || kind == PointerEventKind::Up || kind == PointerEventKind::Exit;
}

void DrawIdeaGameButton::OnPointer(PointerEventKind kind, PointerEvent&) {
    // Read first, because the next line clears the flag on release, and the release counts only if
    // the button was held.
    const bool wasHeld = IsHeld();
    m_IsDown = kind == PointerEventKind::Down && Interactable;
    if (kind == PointerEventKind::Up && wasHeld) OnClick.Raise();
}

void DrawIdeaGameButton::SetButtonShow(ButtonStyle style, const std::string& label) {
    const bool isPressed = m_IsDown || !Interactable;
    const std::string sprite = "idea_button_" + std::string(EnumName(style));
    Face->Sprite = SpriteAtlas::Find(isPressed ? sprite + "_pressed" : sprite);
    Label->Content = label;
    Label->Owner().Rectangle->AnchoredPosition.Y = isPressed ? -10 : 10;
}

} // namespace Dusktide
