#pragma once

#include "engine/draw/Painter.h"
#include "engine/ui/CanvasElement.h"

namespace Engine {

// Draws canvases. Each element keeps its finished vertices, so a screen that stands still is only copied.
class CanvasPainter {
public:
    explicit CanvasPainter(Painter& painter) : m_Painter(painter) {}
    void DrawWorld(bool onGround);
    void DrawAll(); // but for those on the ground

private:
    void Draw(CanvasElement element);
    void DrawGraphic(Graphic& graphic, const CanvasElement& element);
    void Place(Graphic& graphic, const CanvasElement& element);
    void PushMask(const CanvasElement& element, Graphic* graphic);

    Painter& m_Painter;
    bool m_InWorld = false;
    float m_PixelsPerUnit = 1;
    Rect m_Visible;
};

} // namespace Engine
