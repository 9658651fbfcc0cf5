/*
 * Remembers the context in which its vertex array and two buffers were made. Once
 * Device::Context() differs, the old names mean nothing any more, so the destructor leaves them
 * alone and Bind makes new ones.
 */
#include "engine/draw/VertexStore.h"

#include "engine/draw/Device.h"

#include <GLES3/gl3.h>

namespace Engine {

VertexStore::~VertexStore() {
    if (IsLost() || !Device::IsReady()) return;
    glDeleteVertexArrays(1, &m_Layout);
    glDeleteBuffers(2, m_Buffers);
}

bool VertexStore::IsLost() const { return m_Context != Device::Context(); }

void VertexStore::Bind() {
    if (IsLost()) {
        m_Context = Device::Context();
        glGenVertexArrays(1, &m_Layout);
        glGenBuffers(2, m_Buffers);
    }
    glBindVertexArray(m_Layout);
    glBindBuffer(GL_ARRAY_BUFFER, m_Buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Buffers[1]);
}

} // namespace Engine
