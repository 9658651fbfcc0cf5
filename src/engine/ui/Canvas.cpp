/*
 * Keeps the list of enabled canvases, from which CanvasElement::Layers picks, and hands drawing to
 * a CanvasPainter made for each call.
 */
#include "engine/ui/Canvas.h"

#include "engine/ui/CanvasPainter.h"

#include <algorithm>

namespace Engine {
namespace {

std::vector<Canvas*> s_Running;

} // namespace

const std::vector<Canvas*>& Canvas::Running() { return s_Running; }

void Canvas::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<RectTransform>();
}

void Canvas::OnEnable() {
    Component::OnEnable();
    s_Running.push_back(this);
}

void Canvas::OnDisable() {
    std::erase(s_Running, this);
    Component::OnDisable();
}

// False for a canvas inside another element at any depth: plain objects in between are passed
// over, and one Rectangle above is enough.
bool Canvas::CoversScreen() const {
    if (InWorld) return false;
    for (const Object* above = Owner().Parent(); above; above = above->Parent())
        if (above->Rectangle) return false;
    return true;
}

void Canvas::DrawOnGround(Painter& painter) { CanvasPainter(painter).DrawWorld(true); }
void Canvas::DrawAll(Painter& painter) { CanvasPainter(painter).DrawAll(); }

} // namespace Engine
