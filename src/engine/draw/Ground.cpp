/*
 * Gathers coloured polygons and turned pictures into one list of vertices and triangles, and draws
 * them as one mesh. Fill and Place only append, so what comes later lies over what came before.
 * The lists go to the mesh at the first Draw after a change.
 */
#include "engine/draw/Ground.h"

#include "engine/core/Log.h"

namespace Engine {

void Ground::Add(Float2 at, Float2 uv, Color color) {
    m_Vertices.push_back({{at.X, at.Y, 0}, uv, PackColor(color)});
    m_Changed = true;
}

void Ground::Fill(std::span<const Float2> corners, std::span<const Color> colors) {
    if (colors.empty()) return;
    const auto first = static_cast<uint32_t>(m_Vertices.size());
    for (size_t i = 0; i < corners.size(); ++i) {
        // When there are fewer colours than corners, the last one serves for the rest.
        Add(corners[i], Vertex::NoPicture, colors[std::min(i, colors.size() - 1)]);
        const auto corner = first + static_cast<uint32_t>(i);
        // A fan around the first corner, which is why the shape must be convex: five corners give
        // 0-1-2, 0-2-3 and 0-3-4.
        if (i >= 2) m_Triangles.insert(m_Triangles.end(), {first, corner - 1, corner});
    }
}

void Ground::Place(const Sprite& picture, Float2 middle, Float2 size, float turn, Color color) {
    if (m_Texture && m_Texture != picture.Texture) {
        EngineLog::Error("the ground takes its pictures from one atlas, and " + picture.Name + " is in another");
        return;
    }
    m_Texture = picture.Texture;
    // Half the width and half the height as turned vectors; a quarter turn makes them (0, width /
    // 2) and (-height / 2, 0).
    const Float2 right = Float2{std::cos(turn), std::sin(turn)} * (size.X / 2);
    const Float2 up = Float2{-std::sin(turn), std::cos(turn)} * (size.Y / 2);
    const Float4 uv = picture.Uv;
    const auto first = static_cast<uint32_t>(m_Vertices.size());
    Add(middle - right - up, {uv.Z, uv.W}, color);
    Add(middle + right - up, {uv.Z + uv.X, uv.W}, color);
    Add(middle + right + up, {uv.Z + uv.X, uv.W + uv.Y}, color);
    Add(middle - right + up, {uv.Z, uv.W + uv.Y}, color);
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) m_Triangles.push_back(first + corner);
}

void Ground::Draw(const Float4x4& viewProjection) {
    if (m_Changed) m_Mesh.Set(m_Vertices, m_Triangles);
    m_Changed = false;
    m_Mesh.Draw(viewProjection, m_Texture);
}

} // namespace Engine
