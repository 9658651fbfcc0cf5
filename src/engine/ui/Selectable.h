#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

namespace Engine {

// What buttons, toggles, sliders and input fields share: they can be locked, and they give way under the finger.
class Selectable : public Component, public PointerHandler {
public:
    bool Interactable = true;
    SpritePtr PressedSprite;  // for the object's own picture; unless set, "button_red_pressed" for "button_red"
    SpritePtr DisabledSprite; // without one, a locked control is only darker
    float PressedScale = 0.95f;

    static inline Signal<> Tapped; // any control, just before it answers

    bool IsInteractable() const; // its canvas groups count too
    Engine::Graphic* TargetGraphic() const;

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;
    virtual SpritePtr StateSprite() const { return nullptr; } // when neither pressed nor locked

private:
    bool m_Pressed = false, m_Inside = false;
    float m_Speed = 0;       // of the scale, a second
    double m_ShownUntil = 0; // pressed, however short the tap was
};
REFLECT_DERIVED(Selectable, Component, Interactable, PressedSprite, DisabledSprite, PressedScale)

} // namespace Engine
