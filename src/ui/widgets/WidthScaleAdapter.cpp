/*
 * Stretches an object's width once, when it starts, in proportion to its parent's.
 */
#include "ui/widgets/WidthScaleAdapter.h"

namespace Dusktide {

void WidthScaleAdapter::OnStart() {
    RectTransform& rect = *Owner().Rectangle;
    // A width of 300 made for a parent of 1000 becomes 360 under one of 1200.
    if (OriginalWidth > 0 && rect.Parent()) rect.SizeDelta.X *= rect.Parent()->Size().X / OriginalWidth;
}

} // namespace Dusktide
