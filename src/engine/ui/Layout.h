#pragma once

#include "engine/ui/LayoutGroup.h"

namespace Engine {

// Works out the sizes that depend on content. Nothing is ever marked as changed: a question settles what lies above the
// element asked about, and drawing settles everything once, from the top.
struct Layout {
    static void SettleAbove(const RectTransform& rect);             // and the element's own fitted size
    static void PlaceChildren(const RectTransform& rect, Rect own); // where it has a layout group

    // In a parent whose rectangle is known and settled.
    static Rect RectIn(const RectTransform& rect, Rect parent);
    static Float4x4 MatrixIn(const RectTransform& rect, Rect parent);

    static Rect ParentRect(const RectTransform& rect);                        // as things stand, without settling
    static Float2 PreferredSize(const RectTransform& rect, float width = -1); // 0 or more: the width is decided
};

} // namespace Engine
