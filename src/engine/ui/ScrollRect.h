#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"

namespace Engine {

// A window onto something larger, which a finger or the wheel moves. What it shows is its descendant "Viewport/Content"
// or "Content". A drag along an axis that it doesn't scroll goes to the next handler above, so a row of cards can slide
// sideways inside a list.
class ScrollRect : public Component, public PointerHandler {
public:
    bool Horizontal = false, Vertical = true;
    bool Inertia = true;
    bool Elastic = true; // gives way at its ends instead of stopping dead
    float WheelStep = 120;
    Signal<Float2> Moved; // the normalised position

    RectTransform* Content() const;
    RectTransform* Viewport() const;
    Float2 NormalizedPosition() const; // (0, 1) is the upper left end
    void SetNormalizedPosition(Float2 position);
    void Stop(); // where it is
    bool IsDragging() const { return m_Dragging; }

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDisable() override;

    virtual void OnBeginDrag(PointerEvent& event);
    virtual void OnDrag(PointerEvent& event);
    virtual void OnEndDrag(PointerEvent& event);
    virtual void OnWheel(float notches); // above 0 towards the start

    // How far the content has to move to lie within its limits.
    Float2 Correction() const;
    void MoveContent(Float2 by);
    Rect ContentRect() const; // in the viewport's space
    Float2 Velocity() const { return m_Velocity; }

private:
    Float2 MeasuredVelocity() const; // of what moves under a finger
    Float2 OwnAxes(Float2 v) const { return {Horizontal ? v.X : 0, Vertical ? v.Y : 0}; }

    bool m_Dragging = false;
    Ref<Object> m_PassedTo;
    Float2 m_TouchedAt, m_ContentAt; // as the drag began
    Float2 m_Velocity, m_LastPlace, m_LastPosition;
};
REFLECT_DERIVED(ScrollRect, Component, Horizontal, Vertical, Inertia, Elastic, WheelStep)

} // namespace Engine
