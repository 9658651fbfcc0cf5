/*
 * Turns pointer events into the look of a control. OnPointer only records whether the control is
 * pressed and whether the pointer is inside, and OnUpdate works out scale, tint, sink and sprite
 * from that. A derived class that overrides OnPointer or OnUpdate has to call the one here, or
 * presses stop showing.
 */
#include "engine/ui/Selectable.h"

#include "engine/core/Time.h"
#include "engine/ui/CanvasGroup.h"

namespace Engine {
namespace {

constexpr Color PressedTint{0.86f, 0.86f, 0.88f, 1}, DisabledTint{0.58f, 0.58f, 0.64f, 1};
constexpr double ShortestPress = 0.08;
constexpr float PressedDepth = 8;               // units that the face of a pressed button sinks, with what is on it
constexpr float Stiffness = 1100, Damping = 34; // back in a fifth of a second, a touch too far at first
constexpr float Step = 1.0f / 240;

// Steps have a fixed length because one long step would make so stiff a spring swing out of
// control; 1/60 s takes about four. The speed changes before the value, which keeps the swing
// damped.
void Spring(float& value, float& speed, float target, float seconds) {
    for (; seconds > 0; seconds -= Step) {
        speed += ((target - value) * Stiffness - speed * Damping) * Step;
        value += speed * Step;
    }
}

} // namespace

void Selectable::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<RectTransform>();
}

bool Selectable::IsInteractable() const {
    return Interactable && IsRunning() && CanvasGroup::AllowsInteraction(Owner());
}
Graphic* Selectable::TargetGraphic() const { return Owner().Rectangle->Parts.Graphic.Get(); }

bool Selectable::Handles(PointerEventKind kind) const {
    using enum PointerEventKind;
    return kind == Down || kind == Up || kind == Enter || kind == Exit;
}

void Selectable::OnPointer(PointerEventKind kind, PointerEvent&) {
    using enum PointerEventKind;
    if (kind == Down || kind == Up) m_Pressed = kind == Down;
    // Down and Up may both come between two updates; without this time such a tap would never
    // show.
    if (kind == Down) m_ShownUntil = Time::RealNow() + ShortestPress;
    if (kind == Enter || kind == Exit) m_Inside = kind == Enter;
    // Handles leaves Click out here, so this is reached only where a derived class asks for Click.
    if (kind == Click && IsInteractable()) Tapped.Raise();
}

void Selectable::OnUpdate() {
    Component::OnUpdate();
    const bool usable = IsInteractable(), shown = Time::RealNow() < m_ShownUntil;
    const bool down = usable && ((m_Pressed && m_Inside) || shown);
    RectTransform::Look& look = Owner().Rectangle->Feedback;
    const float target = down ? PressedScale : 1;
    if (look.Scale != target) {
        Spring(look.Scale, m_Speed, target, Time::RealDelta());
        // The speed counts too, otherwise the scale would stop while still swinging through its
        // target.
        if (std::abs(look.Scale - target) < 0.001f && std::abs(m_Speed) < 0.05f) look.Scale = target;
    }

    SpritePtr special = down ? PressedSprite : usable ? nullptr : DisabledSprite;
    if (auto* image = dynamic_cast<Image*>(TargetGraphic())) {
        if (down && !special && image->Sprite) special = SpriteAtlas::FindOptional(image->Sprite->Name + "_pressed");
        image->Override = special ? special : StateSprite();
    }
    // A picture made for the state replaces the tint, so the two don't add up.
    look.Tint = special ? White : down ? PressedTint : usable ? White : DisabledTint;
    look.Sink = down && special ? PressedDepth : 0;
}

void Selectable::OnDisable() {
    m_Pressed = m_Inside = false;
    Owner().Rectangle->Feedback = {};
    Component::OnDisable();
}

} // namespace Engine
