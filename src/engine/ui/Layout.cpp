/*
 * Computes rectangles that depend on content, writing the results into the fields of the
 * RectTransforms themselves. SettleAbove walks to the root first and then works downwards, since a
 * group can only place its children once its own rectangle is right. RectIn and MatrixIn serve
 * callers that already come from the top and know the parent's rectangle. ParentRect and
 * PreferredSize never settle, so the settling steps can call them without starting over.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/Graphic.h"

namespace Engine {
namespace {

bool FitsWidth(const RectTransform& rect) { return rect.Fit == SizeFit::Width || rect.Fit == SizeFit::Both; }
bool FitsHeight(const RectTransform& rect) { return rect.Fit == SizeFit::Height || rect.Fit == SizeFit::Both; }

Float2 ContentSize(const RectTransform& rect, float width) {
    // The layout group goes first: an object with both a group and a picture takes the size of its
    // children.
    if (rect.Parts.Layout) return rect.Parts.Layout->ContentSize(width);
    if (rect.Parts.Graphic) return rect.Parts.Graphic->PreferredSize(width);
    return {};
}

bool IsPlacedByGroup(const RectTransform& rect) {
    const RectTransform* parent = rect.Parent();
    if (!parent || !parent->Parts.Layout || !parent->Parts.Layout->IsEnabled()) return false;
    return !rect.Parts.Element || !rect.Parts.Element->Ignore;
}

void FitToContent(const RectTransform& rect, Rect parent) {
    // The group above writes SizeDelta too, and fitting here would overwrite its result.
    if (IsPlacedByGroup(rect)) return;
    const Float2 beyond = parent.Size() * (rect.AnchorMax - rect.AnchorMin), size = Layout::PreferredSize(rect);
    Float2& delta = const_cast<RectTransform&>(rect).SizeDelta;
    // Takes off what the anchors already span: in a parent 400 wide with anchors from 0 to 1,
    // content of 150 needs 150 - 400 = -250.
    if (FitsWidth(rect)) delta.X = size.X - beyond.X;
    if (FitsHeight(rect)) delta.Y = size.Y - beyond.Y;
}

} // namespace

Rect Layout::ParentRect(const RectTransform& rect) {
    const RectTransform* parent = rect.Parent();
    return parent ? parent->RectIn(ParentRect(*parent)) : Rect{};
}

void Layout::SettleAbove(const RectTransform& rect) {
    if (const RectTransform* parent = rect.Parent()) {
        SettleAbove(*parent);
        if (parent->Parts.Layout) PlaceChildren(*parent, parent->RectIn(ParentRect(*parent)));
    }
    if (rect.Fit != SizeFit::None) FitToContent(rect, ParentRect(rect));
}

void Layout::PlaceChildren(const RectTransform& rect, Rect own) {
    if (rect.Parts.Layout && rect.Parts.Layout->IsEnabled()) rect.Parts.Layout->Place(own);
}

Rect Layout::RectIn(const RectTransform& rect, Rect parent) {
    if (rect.Fit != SizeFit::None) FitToContent(rect, parent);
    return rect.RectIn(parent);
}

Float4x4 Layout::MatrixIn(const RectTransform& rect, Rect parent) {
    // Comes before the matrix because it also updates the owner's X and Y; only Z is read from
    // there.
    const Float2 at = rect.PlaceIn(parent);
    const Object& owner = rect.Owner();
    return Float4x4::Trs({at.X, at.Y, owner.LocalPosition.Z}, owner.LocalRotation, owner.LocalScale);
}

Float2 Layout::PreferredSize(const RectTransform& rect, float width) {
    const bool stretched = rect.AnchorMin != rect.AnchorMax;
    Float2 size = stretched ? rect.RectIn(ParentRect(rect)).Size() : rect.SizeDelta;

    Float2 asked{-1, -1};
    if (const LayoutElement* element = rect.Parts.Element.Get(); element && element->IsEnabled()) {
        // The larger of the two wishes, or -1 for no say. It is a lower bound where the size is
        // fitted, and replaces the size elsewhere.
        asked.X = std::max(element->MinSize.X, element->PreferredSize.X);
        asked.Y = std::max(element->MinSize.Y, element->PreferredSize.Y);
    }
    if (width >= 0)
        size.X = width;
    else if (FitsWidth(rect))
        size.X = std::max(asked.X, ContentSize(rect, -1).X);
    else if (asked.X >= 0)
        size.X = asked.X;

    // Height comes after width because content such as wrapped text grows taller as it gets
    // narrower.
    if (FitsHeight(rect))
        size.Y = std::max(asked.Y, ContentSize(rect, size.X).Y);
    else if (asked.Y >= 0)
        size.Y = asked.Y;
    return size;
}

} // namespace Engine
