#pragma once

#include "engine/draw/Atlas.h"
#include "engine/draw/DynamicMesh.h"

namespace Engine {

// The ground of a level: coloured areas and pictures laid over each other once, and from then on drawn in one call.
class Ground {
public:
    void Fill(std::span<const Float2> corners, std::span<const Color> colors); // convex; one colour, or one a corner
    // All pictures come from one atlas. Turned about their middle, in radians; a negative width mirrors.
    void Place(const Sprite& picture, Float2 middle, Float2 size, float turn = 0, Color color = White);

    void Draw(const Float4x4& viewProjection);

private:
    void Add(Float2 at, Float2 uv, Color color);

    std::vector<Vertex> m_Vertices;
    std::vector<uint32_t> m_Triangles;
    std::shared_ptr<Texture> m_Texture;
    DynamicMesh m_Mesh;
    bool m_Changed = false;
};

} // namespace Engine
