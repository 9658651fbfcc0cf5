/*
 * Builds quads for meshes and settles which material a graphic draws with. A shared material is
 * used as it is until OwnMaterial replaces it with a private copy.
 */
#include "engine/ui/Graphic.h"

namespace Engine {

void Mesh::Clear() {
    Vertices.clear();
    Triangles.clear();
}

void Mesh::AddQuad(Rect place, Float4 uv, uint32_t color) {
    const auto first = static_cast<uint16_t>(Vertices.size());
    // Indices have 16 bits and reach 65536 vertices; a quad that would pass that is left out
    // whole.
    if (Vertices.size() + 4 > 65536) return;
    const Float2 min = place.Min(), max = place.Max();
    Vertices.push_back({{min.X, min.Y, 0}, {uv.Z, uv.W}, color});
    Vertices.push_back({{min.X, max.Y, 0}, {uv.Z, uv.W + uv.Y}, color});
    Vertices.push_back({{max.X, max.Y, 0}, {uv.Z + uv.X, uv.W + uv.Y}, color});
    Vertices.push_back({{max.X, min.Y, 0}, {uv.Z + uv.X, uv.W}, color});
    for (int corner : {0, 1, 2, 0, 2, 3}) Triangles.push_back(static_cast<uint16_t>(first + corner));
}

void Graphic::OnCreate() {
    Component::OnCreate();
    Owner().GetOrAdd<RectTransform>();
}

Engine::Material& Graphic::OwnMaterial() {
    if (!m_OwnsMaterial) {
        // Copied, so that changes don't reach other graphics that share the material.
        Material = std::make_shared<Engine::Material>(Material ? *Material : Engine::Material{});
        if (!Shader.empty()) Material->Shader = Shader;
        m_OwnsMaterial = true;
    }
    return *Material;
}

const Engine::Material* Graphic::DrawingMaterial() {
    // A maskable graphic with neither material nor shader makes none and returns null.
    if (!Material && (!Shader.empty() || !Maskable)) OwnMaterial();
    if (m_OwnsMaterial && !Maskable) Material->Mask = Engine::Material::Stencil::Anywhere;
    return Material.get();
}

} // namespace Engine
