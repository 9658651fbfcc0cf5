#pragma once

#include "engine/draw/Painter.h"
#include "engine/ui/RectTransform.h"

#include <vector>

namespace Engine {

// Triangles in the space of a rectangle.
struct Mesh {
    std::vector<Vertex> Vertices;
    std::vector<uint16_t> Triangles;
    std::shared_ptr<Engine::Texture> Texture; // none: plain colour

    void Clear();
    void AddQuad(Rect place, Float4 uv, uint32_t color = 0xFFFFFFFF); // uv: width, height, x, y
};

// What an interface element shows. Fields may be written at any time; the mesh is remade only when they changed.
class Graphic : public Component {
public:
    Engine::Color Color = White;
    bool RaycastTarget = true; // catches touches
    bool Maskable = true;
    std::string Shader;                         // of content/shaders/; none: the ordinary one
    std::shared_ptr<Engine::Material> Material; // may be shared; none: made of Shader when it is needed

    void SetAlpha(float alpha) { Color.W = alpha; }
    Engine::Material& OwnMaterial(); // this element's alone: OwnMaterial().Values["_WaveSlider"] = {0.4f}
    const Engine::Material* DrawingMaterial();

    virtual Float2 PreferredSize(float width) const = 0; // width -1: not decided

protected:
    void OnCreate() override;

    virtual bool Remake(Mesh& mesh, Rect rect, float pixelsPerUnit) = 0; // false: nothing changed since the last call
    virtual Engine::Color Tint() const { return Color; }                 // what the mesh doesn't carry already
    virtual bool OnWholePixels() const { return false; }

private:
    friend class CanvasPainter;
    static constexpr Engine::Color Unplaced{-1, 0, 0, 0};
    bool m_OwnsMaterial = false;
    Mesh m_Mesh;
    std::vector<Vertex> m_Placed; // the mesh on its canvas, as last drawn
    Float4x4 m_PlacedBy;
    Engine::Color m_PlacedTint = Unplaced;
};
REFLECT_DERIVED(Graphic, Component, Color, RaycastTarget, Maskable, Shader)

} // namespace Engine
