/*
 * Keeps a copy of its triangles in memory and sends them to the graphics card when they changed or
 * the card lost them. Set touches no OpenGL state; the upload waits for the next Draw that gets
 * past its first check.
 */
#include "engine/draw/DynamicMesh.h"

#include "engine/draw/Device.h"
#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include <cstddef>

namespace Engine {

void DynamicMesh::Set(std::span<const Vertex> vertices, std::span<const uint32_t> triangles) {
    m_Vertices.assign(vertices.begin(), vertices.end());
    m_Triangles.assign(triangles.begin(), triangles.end());
    m_Pages = PagesOf(vertices);
    m_IsChanged = true;
}

// The store must be bound first: each glVertexAttribPointer call records the vertex buffer that is
// bound at that moment.
void DynamicMesh::Upload() {
    m_IsChanged = false;
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_Vertices.size() * sizeof(Vertex)), m_Vertices.data(),
                 GL_DYNAMIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_Triangles.size() * sizeof(uint32_t)),
                 m_Triangles.data(), GL_DYNAMIC_DRAW);
    const auto attribute = [](GLuint place, int count, GLenum type, bool normalized, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, normalized, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, Position));
    attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, Uv));
    // Normalized, so that a byte of 255 reaches the shader as 1.0.
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, Color));
}

void DynamicMesh::Draw(const Float4x4& viewProjection, const std::shared_ptr<Texture>& texture,
                       const Material& material) {
    if (m_Triangles.empty() || !Device::IsReady()) return;
    Shader& shader = Shader::Get("picture", material.Shader);
    shader.Use(viewProjection);
    shader.Apply(material);
    shader.SetTexture(texture, m_Pages);
    // Asked before Bind, because the state before it decides on the upload.
    const bool isLost = m_Store.IsLost();
    m_Store.Bind();
    if (isLost || m_IsChanged) Upload();
    glDrawElements(GL_TRIANGLES, static_cast<int>(m_Triangles.size()), GL_UNSIGNED_INT, nullptr);
    // Otherwise a later bind of an index buffer would change this mesh's vertex array.
    glBindVertexArray(0);
}

} // namespace Engine
