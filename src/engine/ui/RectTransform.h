#pragma once

#include "engine/scene/Component.h"

namespace Engine {

class Canvas;
class CanvasGroup;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Mask;

enum class SizeFit { None, Width, Height, Both };
ENUM_NAMES(SizeFit, None, Width, Height, Both)

// The place of an interface element: anchors are fractions of the parent's rectangle, y grows upwards. All functions
// answer for the fields as they are at that moment, layouts above included.
class RectTransform : public Component {
public:
    Float2 AnchorMin{0.5f, 0.5f}, AnchorMax{0.5f, 0.5f};
    Float2 Pivot{0.5f, 0.5f};
    Float2 AnchoredPosition;     // of the pivot, from the anchors
    Float2 SizeDelta;            // size beyond the anchors; the size itself where they are one point
    SizeFit Fit = SizeFit::None; // takes the size of its text or of the children it lays out

    Float2 Size() const;
    Rect LocalRect() const;    // around the pivot
    void SetSize(Float2 size); // whatever the anchors are
    Float2 OffsetMin() const;
    Float2 OffsetMax() const;
    void SetOffsets(Float2 min, Float2 max);
    void Stretch(float margin = 0); // fills the parent

    Float3 LocalPosition() const; // of the pivot in the parent's space, as the layout puts it
    void SetLocalPosition(Float3 position);
    Float4x4 LocalMatrix() const;               // what Object::LocalMatrix answers for interface elements
    void WorldCorners(Float3 corners[4]) const; // bottom left, top left, top right, bottom right

    RectTransform* Parent() const;

    // What else on this object concerns its rectangle, so that drawing looks nothing up.
    struct PartList {
        Ref<Engine::Canvas> Canvas;
        Ref<CanvasGroup> Group;
        Ref<Engine::Graphic> Graphic;
        Ref<Engine::Mask> Mask;
        Ref<LayoutGroup> Layout;
        Ref<LayoutElement> Element;
    } Parts;
    static void Notice(Component& added); // by the object, of each component it gets

    // How a control shows that it is pressed or locked, with all that is in it. Nothing else takes notice of it.
    struct Look {
        float Scale = 1;
        float Sink = 0; // how much lower its children lie
        Color Tint = White;
        bool operator==(const Look&) const = default;
    } Feedback;
    bool IsAwaited = false; // its pictures are still on their way, so neither it nor what is in it is drawn yet

protected:
    void OnDestroy() override;

private:
    friend struct Layout;
    bool CoversScreen() const;
    Rect RectIn(Rect parent) const;
    Float2 PlaceIn(Rect parent) const;

    // Whoever moves the object by its LocalPosition means that; the anchored position then follows.
    mutable Float2 m_Placed;
    mutable bool m_HasPlace = false;
};
REFLECT_DERIVED(RectTransform, Component, AnchorMin, AnchorMax, Pivot, AnchoredPosition, SizeDelta, Fit)

} // namespace Engine
