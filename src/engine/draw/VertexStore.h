#pragma once

namespace Engine {

// Vertices and triangles on the graphics card. They are lost with its context.
class VertexStore {
public:
    VertexStore() = default;
    ~VertexStore();
    VertexStore(const VertexStore&) = delete;

    bool IsLost() const; // nothing is there: not yet, or not any more
    void Bind();         // and makes what is lost, empty

private:
    int m_Context = 0;
    unsigned m_Layout = 0, m_Buffers[2] = {};
};

} // namespace Engine
