#pragma once

#include "engine/draw/Picture.h"

namespace Engine {

// The graphics card, reached through the thread's current OpenGL ES 3 context.
namespace Device {

bool Start();       // with the window's context current; false, with a logged reason, when it can't draw
bool StartHidden(); // with a context that needs no display, for scripts, tests and tools; later calls do nothing
void Stop();        // before the window and its context go
bool IsReady();

// Begins a picture of this size in what is drawn to: the window, or the bound RenderTarget.
void Clear(Int2 pixels, Color color);
Picture Read(Int2 size); // its lower left part

void DeleteTexture(unsigned handle); // from any thread; happens with the next Clear

} // namespace Device

// A picture to draw into in place of the window.
class RenderTarget {
public:
    explicit RenderTarget(Int2 size);
    ~RenderTarget();
    RenderTarget(const RenderTarget&) = delete;

    Int2 Size() const { return m_Size; }
    void Bind();          // until another target is bound, or this one is gone
    Picture Read() const; // binds it too

private:
    Int2 m_Size;
    unsigned m_Framebuffer = 0, m_Buffers[2] = {};
};

} // namespace Engine
