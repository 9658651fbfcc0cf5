#pragma once

#include "engine/draw/Painter.h"
#include "engine/draw/VertexStore.h"

namespace Engine {

// Triangles that stay on the graphics card from frame to frame: the ground, blood, trails.
class DynamicMesh {
public:
    void Set(std::span<const Vertex> vertices, std::span<const uint32_t> triangles);
    void Draw(const Float4x4& viewProjection, const std::shared_ptr<Texture>& texture, const Material& material = {});

private:
    void Upload();

    VertexStore m_Store;
    std::vector<Vertex> m_Vertices; // kept, for when the graphics card loses them
    std::vector<uint32_t> m_Triangles;
    PageSet m_Pages = 0;
    bool m_IsChanged = false;
};

} // namespace Engine
