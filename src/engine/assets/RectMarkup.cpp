/*
 * Turns the placing attributes of markup into the numbers of a RectTransform. Set handles one
 * attribute at a time, and later ones build on what earlier ones left: the anchor also sets the
 * pivot, and a margin is worked out from both. So the caller has to sort the attributes by Order
 * first, or a margin would be measured from an old anchor.
 */
#include "engine/assets/RectMarkup.h"

#include "engine/assets/ValueMarkup.h"
#include "engine/ui/RectTransform.h"

#include <algorithm>

namespace Engine {
namespace {

// An anchor says where its rectangle touches: the size and the distances that follow mean different things for a point
// and for a span.
constexpr std::string_view InOrder[] = {"anchor", "pivot", "size", "width", "height", "margin", "pos"};

bool SetAnchor(RectTransform& rect, std::string_view text) {
    Float2& min = rect.AnchorMin;
    Float2& max = rect.AnchorMax;
    const std::vector<float> numbers = ParseNumbers(text);
    if (numbers.size() == 2 || numbers.size() == 4) {
        min = {numbers[0], numbers[1]};
        // Counted from the end, so that two numbers give the same pair twice, a point, and four
        // give a span.
        max = {numbers[numbers.size() - 2], numbers[numbers.size() - 1]};
    } else {
        bool stretch = false, namesX = false, namesY = false;
        min = max = {0.5f, 0.5f};
        while (!text.empty()) {
            const std::size_t end = std::min(text.find('-'), text.size());
            const std::string_view word = text.substr(0, end);
            text.remove_prefix(std::min(end + 1, text.size()));
            if (word == "left" || word == "right") {
                min.X = max.X = word == "right";
                namesX = true;
            } else if (word == "top" || word == "bottom") {
                min.Y = max.Y = word == "top";
                namesY = true;
            } else if (word == "stretch") {
                stretch = true;
            } else if (word != "center") {
                return false;
            }
        }
        // Stretch fills just the axes that no side names: "top-stretch" spans X from 0 to 1 and
        // leaves Y at 1, while "stretch" alone spans both.
        if (stretch && !namesX) min.X = 0, max.X = 1;
        if (stretch && !namesY) min.Y = 0, max.Y = 1;
    }
    rect.Pivot = (min + max) / 2;
    return true;
}

// Keeps the distances from the sides that one axis of the anchor touches.
void SetMargin(float min, float max, float pivot, float low, float high, float& size, float& position) {
    // With the pivot at 0.5, margins of 10 and 30 give a span the size -40 and the position 10 *
    // 0.5 - 30 * 0.5 = -10. A point keeps its size and only moves, or gets position 0 when it is
    // at neither side.
    if (min != max) {
        size = -low - high;
        position = low * (1 - pivot) - high * pivot;
    } else {
        position = min == 0 ? low : min == 1 ? -high : 0;
    }
}

} // namespace

int RectMarkup::Order(std::string_view name) {
    const auto found = std::ranges::find(InOrder, name);
    return found == std::end(InOrder) ? 0 : static_cast<int>(found - InOrder) + 1;
}

bool RectMarkup::Set(RectTransform& rect, std::string_view name, std::string_view value) {
    if (name == "anchor") return SetAnchor(rect, value);

    const std::vector<float> n = ParseNumbers(value);
    if (name == "margin") {
        if (n.size() != 1 && n.size() != 2 && n.size() != 4) return false;
        // The comparison serves as index 0 or 1, so a single number counts for both axes.
        const Float2 low{n[0], n[n.size() > 1]};
        const Float2 high = n.size() == 4 ? Float2{n[2], n[3]} : low;
        SetMargin(rect.AnchorMin.X, rect.AnchorMax.X, rect.Pivot.X, low.X, high.X, rect.SizeDelta.X,
                  rect.AnchoredPosition.X);
        SetMargin(rect.AnchorMin.Y, rect.AnchorMax.Y, rect.Pivot.Y, low.Y, high.Y, rect.SizeDelta.Y,
                  rect.AnchoredPosition.Y);
        return true;
    }
    if (name == "width" || name == "height") {
        if (n.size() != 1) return false;
        (name == "width" ? rect.SizeDelta.X : rect.SizeDelta.Y) = n[0];
        return true;
    }
    // Any name but pivot and size ends up as the position, so callers pass only names that Order
    // knows.
    if (n.size() != 2) return false;
    (name == "pivot" ? rect.Pivot : name == "size" ? rect.SizeDelta : rect.AnchoredPosition) = Float2{n[0], n[1]};
    return true;
}

} // namespace Engine
