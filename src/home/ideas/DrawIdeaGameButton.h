#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "home/ideas/DrawIdeaConceptGameLogic.h"

namespace Dusktide {

using namespace Engine;

// The button of the duel. It pulls when the finger is lifted, and stays down for a moment after each pull.
class DrawIdeaGameButton final : public Component, public PointerHandler {
public:
    Ref<Image> Face;
    Ref<Text> Label;
    bool Interactable = true;
    Signal<> OnClick;

    void SetButtonShow(ButtonStyle style, const std::string& label);
    bool IsHeld() const { return m_IsDown && Interactable; }

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

private:
    bool m_IsDown = false; // a finger lies on it
};
REFLECT_DERIVED(DrawIdeaGameButton, Component, Face, Label, Interactable)

} // namespace Dusktide
