#include "engine/draw/DynamicMesh.h"

#include "engine/draw/Device.h"
#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include <cstddef>

namespace Engine {

DynamicMesh::~DynamicMesh() {
    if (!m_Layout || !Device::IsReady()) return;
    glDeleteVertexArrays(1, &m_Layout);
    glDeleteBuffers(2, m_Buffers);
}

void DynamicMesh::Set(std::span<const Vertex> vertices, std::span<const uint32_t> triangles) {
    if (!Device::IsReady()) return;
    if (!m_Layout) {
        glGenVertexArrays(1, &m_Layout);
        glGenBuffers(2, m_Buffers);
    }
    m_Count = static_cast<int>(triangles.size());
    glBindVertexArray(m_Layout);
    glBindBuffer(GL_ARRAY_BUFFER, m_Buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_DYNAMIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size_bytes()), triangles.data(),
                 GL_DYNAMIC_DRAW);
    const auto attribute = [](GLuint place, int count, GLenum type, bool normalized, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, normalized, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, Position));
    attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, Uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, Color));
    glBindVertexArray(0);
}

void DynamicMesh::Draw(const Float4x4& viewProjection, const std::shared_ptr<Texture>& texture,
                       const Material& material) {
    if (m_Count == 0 || !Device::IsReady()) return;
    Shader& shader = Shader::Get("picture", material.Shader);
    shader.Use(viewProjection);
    shader.Apply(material);
    shader.SetTexture(texture);
    glBindVertexArray(m_Layout);
    glDrawElements(GL_TRIANGLES, m_Count, GL_UNSIGNED_INT, nullptr);
    glBindVertexArray(0);
}

} // namespace Engine
