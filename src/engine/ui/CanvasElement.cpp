/*
 * Works out where an element lies on its canvas: Of climbs to the uppermost element, then Below
 * adds one level at a time on the way back, multiplying matrices and the alphas of canvas groups.
 * Each parent places its children before a child is measured, because the child's matrix depends
 * on it. Layers picks the canvases that start a walk of their own and sorts them from back to
 * front.
 */
#include "engine/ui/CanvasElement.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"

#include <algorithm>

namespace Engine {
namespace {

// The uppermost element; plain objects may stand in between.
Object& RootOf(Object& object) {
    Object* root = &object;
    for (Object* above = object.Parent(); above; above = above->Parent())
        if (above->Rectangle) root = above;
    return *root;
}

// The order in which a walk down the scene meets two objects.
bool ComesFirst(const Object& a, const Object& b) {
    const auto pathTo = [](const Object* object) {
        std::vector<int> path;
        for (; object->Parent(); object = object->Parent()) path.push_back(object->SiblingIndex());
        return std::vector<int>(path.rbegin(), path.rend());
    };
    // Sibling indices are compared from the top down, so {1} comes before {1, 0}, and that before
    // {2}: a parent is met before its children.
    return pathTo(&a) < pathTo(&b);
}

} // namespace

void CanvasElement::ApplyGroup() {
    const RectTransform* rect = Owner->Rectangle;
    const CanvasGroup* group = rect ? rect->Parts.Group.Get() : nullptr;
    if (!group || !group->IsEnabled()) return;
    // Cuts off what the groups above gave, before this group's own values count.
    if (group->IgnoreParents) {
        Tint.W = 1;
        Touchable = true;
    }
    Tint.W *= group->Alpha;
    Touchable = Touchable && group->BlocksTouches;
}

CanvasElement CanvasElement::Of(Object& object) {
    if (&RootOf(object) != &object) {
        const CanvasElement parent = Of(*object.Parent());
        parent.PlaceChildren();
        return parent.Below(object);
    }
    CanvasElement element{&object};
    const RectTransform* rect = object.Rectangle;
    if (!rect) return element;
    element.Area = rect->LocalRect();
    // An uppermost element without a canvas counts as standing in the world.
    element.InWorld = !rect->Parts.Canvas || rect->Parts.Canvas->InWorld;
    element.ToCanvas =
        element.InWorld ? object.WorldMatrix() : Float4x4::Trs({-element.Area.X, -element.Area.Y, 0}, {}, {1, 1, 1});
    element.ApplyGroup();
    return element;
}

CanvasElement CanvasElement::Below(Object& child) const {
    CanvasElement element = *this;
    element.Owner = &child;
    if (const RectTransform* rect = child.Rectangle) {
        element.Area = Layout::RectIn(*rect, Area);
        element.ToCanvas = ToCanvas * Layout::MatrixIn(*rect, Area);
        element.ApplyGroup();
    } else {
        element.Area = {};
        element.ToCanvas = ToCanvas * child.LocalMatrix();
    }
    return element;
}

void CanvasElement::PlaceChildren() const {
    if (Owner->Rectangle) Layout::PlaceChildren(*Owner->Rectangle, Area);
}

bool CanvasElement::HasOwnLayer(const Object& object) {
    const Canvas* canvas = object.Rectangle ? object.Rectangle->Parts.Canvas.Get() : nullptr;
    // A disabled canvas is left out of the walk from above, and everything below it too.
    return canvas && (canvas->Layer != 0 || !canvas->IsEnabled());
}

std::vector<CanvasElement> CanvasElement::Layers(bool inWorld) {
    std::vector<Canvas*> canvases;
    for (Canvas* canvas : Canvas::Running()) {
        Object& root = RootOf(canvas->Owner());
        const Canvas* rootCanvas = root.Rectangle ? root.Rectangle->Parts.Canvas.Get() : nullptr;
        // A canvas of layer 0 inside another element is reached by the walk from above; listing it
        // here would draw it twice.
        const bool drawnAlone = &root == &canvas->Owner() || canvas->Layer != 0;
        if (drawnAlone && inWorld == (!rootCanvas || rootCanvas->InWorld)) canvases.push_back(canvas);
    }
    std::sort(canvases.begin(), canvases.end(), [inWorld](const Canvas* a, const Canvas* b) {
        if (a->Layer != b->Layer) return a->Layer < b->Layer;
        if (inWorld) {
            // The greater Z is drawn first, so the smaller one covers it.
            const float depthA = a->Owner().WorldPosition().Z, depthB = b->Owner().WorldPosition().Z;
            if (depthA != depthB) return depthA > depthB;
        }
        return ComesFirst(a->Owner(), b->Owner());
    });

    std::vector<CanvasElement> layers;
    for (Canvas* canvas : canvases) layers.push_back(Of(canvas->Owner()));
    return layers;
}

bool CanvasElement::Contains(Float2 point) const {
    const auto local = ToLocal(ToCanvas, point);
    return local && Area.Contains(*local);
}

Float2 CanvasElement::Touched(Object& object, const PointerEvent& event) {
    const CanvasElement element = Of(object);
    return ToLocal(element.ToCanvas, element.InWorld ? event.World.Xy() : event.Position).value_or(Float2{});
}

// Solves point = position + a * x + b * y for a and b. With x = {2, 0}, y = {0, 4}, position {1,
// 1} and point {5, 9}, det is 8 and both come out as 2.
std::optional<Float2> ToLocal(const Float4x4& matrix, Float2 point) {
    const Float2 x{matrix.C0.X, matrix.C0.Y}, y{matrix.C1.X, matrix.C1.Y};
    const float det = Det(x, y);
    if (std::abs(det) < 1e-12f) return {};
    const Float2 from = point - matrix.Position().Xy();
    return Float2{Det(from, y) / det, Det(x, from) / det};
}

} // namespace Engine
