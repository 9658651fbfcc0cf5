#pragma once

#include "engine/draw/Painter.h"

namespace Engine {

// Triangles that stay on the graphics card from frame to frame: the ground, blood, trails.
class DynamicMesh {
public:
    DynamicMesh() = default;
    ~DynamicMesh();
    DynamicMesh(const DynamicMesh&) = delete;

    void Set(std::span<const Vertex> vertices, std::span<const uint32_t> triangles);
    void Draw(const Float4x4& viewProjection, const std::shared_ptr<Texture>& texture, const Material& material = {});

private:
    unsigned m_Layout = 0, m_Buffers[2] = {};
    int m_Count = 0; // corners of all triangles
};

} // namespace Engine
