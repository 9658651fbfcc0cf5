/*
 * Turns anchors, pivot and size into rectangles, positions and matrices whenever asked. Public
 * questions first let Layout settle what lies above, then use RectIn and PlaceIn, which need
 * nothing but the parent's rectangle. AnchoredPosition and the object's LocalPosition describe the
 * same place, and PlaceIn keeps the two in step. A canvas that covers the screen takes its size
 * from the screen and its matrix from the main camera.
 */
#include "engine/ui/RectTransform.h"

#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Mask.h"

namespace Engine {
namespace {

// Where the canvas stands in the battlefield: exactly over the main camera's view.
Float4x4 OverTheView() {
    const Camera* camera = Camera::Main();
    if (!camera) return {};
    // World units per canvas unit: an OrthographicSize of 5 and a canvas 1000 high give 10 / 1000
    // = 0.01.
    const float unit = 2 * camera->OrthographicSize / Screen::CanvasSize().Y;
    const Float3 at = camera->Owner().WorldPosition();
    return Float4x4::Trs({at.X, at.Y, 0}, {}, {unit, unit, 1});
}

Float2 Span(const RectTransform& rect) { return rect.AnchorMax - rect.AnchorMin; }

} // namespace

void RectTransform::Notice(Component& added) {
    Object& owner = added.Owner();
    if (auto* rect = dynamic_cast<RectTransform*>(&added)) {
        owner.Rectangle = rect;
        // Components added before the RectTransform were skipped for lack of a Rectangle, so they
        // are gone through again now. Of two of one kind, the one noticed last is kept.
        for (Component* component : owner.Components())
            if (component != rect) Notice(*component);
        return;
    }
    if (!owner.Rectangle) return;
    PartList& parts = owner.Rectangle->Parts;
    if (auto* graphic = dynamic_cast<Engine::Graphic*>(&added))
        parts.Graphic = graphic;
    else if (auto* layout = dynamic_cast<LayoutGroup*>(&added))
        parts.Layout = layout;
    else if (auto* element = dynamic_cast<LayoutElement*>(&added))
        parts.Element = element;
    else if (auto* group = dynamic_cast<CanvasGroup*>(&added))
        parts.Group = group;
    else if (auto* mask = dynamic_cast<Engine::Mask*>(&added))
        parts.Mask = mask;
    else if (auto* canvas = dynamic_cast<Engine::Canvas*>(&added))
        parts.Canvas = canvas;
}

void RectTransform::OnDestroy() {
    if (Owner().Rectangle == this) Owner().Rectangle = nullptr;
    Component::OnDestroy();
}

RectTransform* RectTransform::Parent() const {
    const Object* parent = Owner().Parent();
    // A parent object without a RectTransform ends the chain, and this element then counts as a
    // root.
    return parent ? parent->Rectangle : nullptr;
}

bool RectTransform::CoversScreen() const { return Parts.Canvas && Parts.Canvas->CoversScreen(); }

Rect RectTransform::RectIn(Rect parent) const {
    const Float2 size = CoversScreen() ? Screen::CanvasSize() : parent.Size() * Span(*this) + SizeDelta;
    // The pivot is the origin: a centred pivot and size {200, 100} give {-100, -50, 200, 100}.
    return {-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y};
}

Float2 RectTransform::PlaceIn(Rect parent) const {
    Float3& at = Owner().LocalPosition;
    if (Parts.Canvas && Parts.Canvas->InWorld) return at.Xy();
    const Float2 anchor = parent.Min() + parent.Size() * (AnchorMin + Span(*this) * Pivot);
    // A LocalPosition that differs from the last result was set by somebody else. With the anchor
    // at 50 and the element placed at 60, moving the object to 90 makes AnchoredPosition 40.
    // Before the first placing there is nothing to compare, and the anchored position wins.
    if (m_HasPlace && at.Xy() != m_Placed) const_cast<RectTransform*>(this)->AnchoredPosition = at.Xy() - anchor;
    m_Placed = anchor + AnchoredPosition;
    m_HasPlace = true;
    at.X = m_Placed.X;
    at.Y = m_Placed.Y;
    return m_Placed;
}

Float2 RectTransform::Size() const { return LocalRect().Size(); }

Rect RectTransform::LocalRect() const {
    // Has to come first, since ParentRect takes the fields as they stand.
    Layout::SettleAbove(*this);
    return RectIn(Layout::ParentRect(*this));
}

void RectTransform::SetSize(Float2 size) {
    Layout::SettleAbove(*this);
    // Inverts RectIn: 300 wide in a parent of 400 with anchors from 0 to 1 stores -100.
    SizeDelta = size - Layout::ParentRect(*this).Size() * Span(*this);
}

Float2 RectTransform::OffsetMin() const { return AnchoredPosition - SizeDelta * Pivot; }
Float2 RectTransform::OffsetMax() const { return AnchoredPosition + SizeDelta * (Float2{1, 1} - Pivot); }

void RectTransform::SetOffsets(Float2 min, Float2 max) {
    SizeDelta = max - min;
    AnchoredPosition = min + SizeDelta * Pivot;
}

void RectTransform::Stretch(float margin) {
    AnchorMin = {0, 0};
    AnchorMax = {1, 1};
    // A margin of 10 leaves SizeDelta at -20, so the element is 20 smaller than its parent each
    // way.
    SetOffsets({margin, margin}, {-margin, -margin});
}

Float3 RectTransform::LocalPosition() const {
    if (CoversScreen()) return OverTheView().Position();
    Layout::SettleAbove(*this);
    const Float2 at = PlaceIn(Layout::ParentRect(*this));
    return {at.X, at.Y, Owner().LocalPosition.Z};
}

void RectTransform::SetLocalPosition(Float3 position) {
    if (Parts.Canvas && Parts.Canvas->InWorld) { // its object says where it stands
        Owner().LocalPosition = position;
        return;
    }
    // Called for its effect: it brings m_Placed up to date and takes over a move of the object, so
    // that the difference below is right. X and Y of the object follow at the next PlaceIn.
    LocalPosition();
    AnchoredPosition += position.Xy() - m_Placed;
    Owner().LocalPosition.Z = position.Z;
}

Float4x4 RectTransform::LocalMatrix() const {
    if (CoversScreen()) return OverTheView();
    return Float4x4::Trs(LocalPosition(), Owner().LocalRotation, Owner().LocalScale);
}

void RectTransform::WorldCorners(Float3 corners[4]) const {
    const Rect rect = LocalRect();
    const Float4x4 world = Owner().WorldMatrix();
    const Float2 min = rect.Min(), max = rect.Max();
    const Float2 places[4] = {min, {min.X, max.Y}, max, {max.X, min.Y}};
    for (int i = 0; i < 4; i++) corners[i] = TransformPoint(world, {places[i].X, places[i].Y, 0});
}

} // namespace Engine
