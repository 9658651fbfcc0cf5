#pragma once

#include "engine/ui/RectTransform.h"

#include <optional>

namespace Engine {

struct PointerEvent;

// An interface element as it lies on its canvas. Drawing and touching both walk down a canvas in this form.
struct CanvasElement {
    Object* Owner = nullptr;
    Rect Area;          // its rectangle, in its own space
    Float4x4 ToCanvas;  // canvas units from the lower left corner; world units for canvases in the world
    Color Tint = White; // of the canvas groups
    bool Touchable = true;
    bool InWorld = false;

    static CanvasElement Of(Object& object);
    static std::vector<CanvasElement> Layers(bool inWorld); // canvases that are drawn on their own, lowest first

    bool Contains(Float2 point) const;                                // of the canvas
    static Float2 Touched(Object& object, const PointerEvent& event); // the point that a pointer touches, in its space

    // Calls back for each child that is drawn together with this element, in drawing order.
    template <class Visit> void ForEachBelow(Visit visit) const {
        PlaceChildren();
        for (Object* child : Owner->Children())
            if (child->IsActive() && !HasOwnLayer(*child)) visit(Below(*child));
    }

private:
    CanvasElement Below(Object& child) const;
    void PlaceChildren() const;
    void ApplyGroup();
    static bool HasOwnLayer(const Object& object);
};

// A point of the plane as an object sees it. Nothing when the object is turned edge-on or has no size.
std::optional<Float2> ToLocal(const Float4x4& matrix, Float2 point);

} // namespace Engine
