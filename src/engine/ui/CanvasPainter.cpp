/*
 * Draws canvases through the Painter, first those in the world as the main camera sees them, then
 * those on the screen. DrawWorld and DrawAll set the visible rectangle, the pixel density and the
 * world flag, which the steps below them read. Draw walks down the elements, narrows the visible
 * rectangle inside masks and skips graphics that lie outside it. Placed vertices are kept in the
 * graphic and made anew only when its mesh, matrix or tint changes.
 */
#include "engine/ui/CanvasPainter.h"

#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

namespace Engine {
namespace {

constexpr float Overhang = 60; // letters and outlines may reach this far beyond their rectangle, in pixels

// The upright box around the four transformed corners, so it is larger than the element when that
// is turned.
Rect Bounds(const CanvasElement& element) {
    const Float2 min = element.Area.Min(), max = element.Area.Max();
    Float2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (const Float2 corner : {min, Float2{min.X, max.Y}, max, Float2{max.X, min.Y}}) {
        const Float3 at = TransformPoint(element.ToCanvas, {corner.X, corner.Y, 0});
        low = {std::min(low.X, at.X), std::min(low.Y, at.Y)};
        high = {std::max(high.X, at.X), std::max(high.Y, at.Y)};
    }
    return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
}

// Width or height comes out negative when the two don't meet; Draw checks for that.
Rect Common(Rect a, Rect b) {
    const Float2 min{std::max(a.X, b.X), std::max(a.Y, b.Y)};
    return {min.X, min.Y, std::min(a.Max().X, b.Max().X) - min.X, std::min(a.Max().Y, b.Max().Y) - min.Y};
}

bool Meet(Rect a, Rect b, float margin) {
    return a.X - margin < b.Max().X && b.X - margin < a.Max().X && a.Y - margin < b.Max().Y && b.Y - margin < a.Max().Y;
}

uint32_t Multiply(uint32_t packed, Color tint) {
    uint32_t result = 0;
    const float parts[]{tint.X, tint.Y, tint.Z, tint.W};
    // One byte for each channel, X in the lowest. Clamping keeps a channel from spilling into the
    // next, and the 0.5 rounds: 255 * 0.5 + 0.5 gives 128.
    for (int i = 0; i < 4; i++)
        result |= static_cast<uint32_t>(static_cast<float>(packed >> 8 * i & 0xFF) * Clamp01(parts[i]) + 0.5f) << 8 * i;
    return result;
}

// Letters are made for whole pixels, so a text that isn't turned or scaled is moved onto them.
Float4x4 OntoPixels(Float4x4 matrix, Rect area, float pixelsPerUnit) {
    if (matrix.C0 != Float4{1, 0, 0, 0} || matrix.C1 != Float4{0, 1, 0, 0}) return matrix;
    const Float2 corner = matrix.Position().Xy() + area.Min();
    // With 2 pixels per unit, a corner at 3.3 is pixel 6.6, which rounds to 7 and moves the text
    // by 0.2 to 3.5.
    matrix.C3.X += std::round(corner.X * pixelsPerUnit) / pixelsPerUnit - corner.X;
    matrix.C3.Y += std::round(corner.Y * pixelsPerUnit) / pixelsPerUnit - corner.Y;
    return matrix;
}

} // namespace

void CanvasPainter::DrawWorld(bool onGround) {
    auto inWorld = CanvasElement::Layers(true);
    std::erase_if(inWorld, [onGround](const CanvasElement& canvas) {
        return (canvas.Owner->Rectangle->Parts.Canvas->Layer < 0) != onGround;
    });
    // Without a main camera nothing in the world is drawn.
    if (const Camera* camera = Camera::Main(); camera && !inWorld.empty()) {
        const Float2 half = camera->HalfView(), corner = camera->Owner().WorldPosition().Xy() - half;
        m_Visible = {corner.X, corner.Y, half.X * 2, half.Y * 2};
        m_PixelsPerUnit = static_cast<float>(Screen::Pixels().Y) / m_Visible.Height;
        m_InWorld = true;
        m_Painter.Begin(camera->ViewProjection(), Screen::Pixels());
        for (const CanvasElement& canvas : inWorld) Draw(canvas);
        m_Painter.End();
    }
}

void CanvasPainter::DrawAll() {
    DrawWorld(false);
    m_InWorld = false;
    const Float2 size = Screen::CanvasSize();
    m_Visible = {0, 0, size.X, size.Y};
    m_PixelsPerUnit = Screen::PixelsPerUnit();
    m_Painter.Begin(Float4x4::Orthographic(0, size.X, 0, size.Y, -1000, 1000), Screen::Pixels());
    for (const CanvasElement& canvas : CanvasElement::Layers(false)) Draw(canvas);
    m_Painter.End();
}

void CanvasPainter::Draw(CanvasElement element) {
    const RectTransform* rect = element.Owner->Rectangle;
    if (rect && rect->IsAwaited) return;
    if (rect && rect->Feedback != RectTransform::Look{}) {
        const Float2 middle = element.Area.Center();
        // The offset keeps the middle in place: with the middle at 50 and a scale of 0.9 it is 5,
        // and 5 + 45 is 50 again. The element is a copy, so only what lies below it is affected
        // too.
        const float scale = rect->Feedback.Scale;
        element.ToCanvas = element.ToCanvas *
                           Float4x4::Trs({middle.X * (1 - scale), middle.Y * (1 - scale), 0}, {}, {scale, scale, 1});
        element.Tint = element.Tint * rect->Feedback.Tint;
    }

    Graphic* graphic = rect ? rect->Parts.Graphic.Get() : nullptr;
    const Mask* mask = rect ? rect->Parts.Mask.Get() : nullptr;
    if (graphic && !graphic->IsEnabled()) graphic = nullptr;
    if (mask && !mask->IsEnabled()) mask = nullptr;
    if (graphic && (!mask || mask->ShowGraphic)) DrawGraphic(*graphic, element);
    // Comes after the graphic is drawn, so what lies below sinks while the graphic stays.
    if (rect && rect->Feedback.Sink != 0)
        element.ToCanvas = element.ToCanvas * Float4x4::Trs({0, -rect->Feedback.Sink, 0}, {}, {1, 1, 1});
    if (!mask) {
        element.ForEachBelow([&](const CanvasElement& child) { Draw(child); });
        return;
    }

    // Put back at the end, because the neighbours of a masked element are drawn with the wider
    // rectangle. PushMask and PopMask are left out together when nothing remains visible.
    const Rect outside = m_Visible;
    m_Visible = Common(outside, Bounds(element));
    if (m_Visible.Width > 0 && m_Visible.Height > 0) {
        PushMask(element, graphic);
        element.ForEachBelow([&](const CanvasElement& child) { Draw(child); });
        m_Painter.PopMask();
    }
    m_Visible = outside;
}

void CanvasPainter::PushMask(const CanvasElement& element, Graphic* graphic) {
    Mesh mesh;
    if (graphic) {
        // The graphic may not have been drawn, so its mesh is brought up to date here. Place may
        // then find nothing to remake, and the reset tint makes it place the vertices again.
        if (graphic->Remake(graphic->m_Mesh, element.Area, m_PixelsPerUnit)) graphic->m_PlacedTint = Graphic::Unplaced;
        mesh = graphic->m_Mesh;
    }
    // Without a texture the plain rectangle is the mask.
    if (!mesh.Texture) {
        mesh.Clear();
        mesh.AddQuad(element.Area, {});
    }
    for (Vertex& vertex : mesh.Vertices) vertex.Position = TransformPoint(element.ToCanvas, vertex.Position);
    m_Painter.PushMask(mesh.Vertices, mesh.Triangles, mesh.Texture);
}

void CanvasPainter::DrawGraphic(Graphic& graphic, const CanvasElement& element) {
    if (element.Tint.W * graphic.Color.W <= 0) return;
    const Material* material = graphic.DrawingMaterial();
    // Graphics without a width, or with a material whose Mask is not Inside, skip the test against
    // the visible rectangle.
    const bool anywhere = element.Area.Width <= 0 || (material && material->Mask != Material::Stencil::Inside);
    if (!anywhere && !Meet(Bounds(element), m_Visible, Overhang / m_PixelsPerUnit)) return;
    Place(graphic, element);
    if (!graphic.m_Placed.empty())
        m_Painter.Draw(graphic.m_Placed, graphic.m_Mesh.Triangles, graphic.m_Mesh.Texture, material);
}

void CanvasPainter::Place(Graphic& graphic, const CanvasElement& element) {
    // In the world, letters are made for the next doubling of their size, so that a zoom doesn't remake them each
    // frame.
    const Float4 side = element.ToCanvas.C1;
    const float pixels = m_PixelsPerUnit * (m_InWorld ? Length(Float2{side.X, side.Y}) : 1);
    // In the world, 3 pixels give 4, and 5 give 8. The lower bound keeps log2 away from 0.
    const float sharpness = m_InWorld ? std::exp2(std::ceil(std::log2(std::max(pixels, 1e-3f)))) : pixels;
    const bool remade = graphic.Remake(graphic.m_Mesh, element.Area, sharpness);

    const Float4x4 matrix = graphic.OnWholePixels() && !m_InWorld
                                ? OntoPixels(element.ToCanvas, element.Area, m_PixelsPerUnit)
                                : element.ToCanvas;
    const Color tint = element.Tint * graphic.Tint();
    if (!remade && matrix == graphic.m_PlacedBy && tint == graphic.m_PlacedTint) return;
    graphic.m_PlacedBy = matrix;
    graphic.m_PlacedTint = tint;
    graphic.m_Placed = graphic.m_Mesh.Vertices;
    for (Vertex& vertex : graphic.m_Placed) {
        vertex.Position = TransformPoint(matrix, vertex.Position);
        vertex.Color = Multiply(vertex.Color, tint);
    }
}

} // namespace Engine
