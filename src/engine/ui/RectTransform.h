#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// The place of an interface element: anchors are fractions of the parent's rectangle, y grows upwards.
class RectTransform : public Component {
public:
    Float2 AnchorMin{0.5f, 0.5f}, AnchorMax{0.5f, 0.5f};
    Float2 Pivot{0.5f, 0.5f};
    Float2 AnchoredPosition; // of the pivot, from the anchors
    Float2 SizeDelta;        // size beyond the anchors; the size itself where they are one point

    Float2 Size() const;
    Rect LocalRect() const;  // around the pivot
    void SetSize(Float2 size); // whatever the anchors are
    Float2 OffsetMin() const;
    Float2 OffsetMax() const;
    void SetOffsets(Float2 min, Float2 max);
    void Stretch(float margin = 0); // fills the parent

    Float3 LocalPosition() const; // of the pivot in the parent's space, as the layout puts it
    void SetLocalPosition(Float3 position);
    Float4x4 LocalMatrix() const; // what Object::LocalMatrix answers for interface elements
    void WorldCorners(Float3 corners[4]) const; // bottom left, top left, top right, bottom right
};

} // namespace Engine
