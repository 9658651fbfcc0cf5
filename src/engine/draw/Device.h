#pragma once

#include "engine/draw/Picture.h"

namespace Engine {

// The graphics card, reached through the thread's current OpenGL ES 3 context.
namespace Device {

bool Start();       // with the window's context current; false, with a logged reason, when it can't draw
bool StartHidden(); // with a context that needs no display, for scripts, tests and tools; later calls do nothing
void Stop();        // before the window and its context go, or when the system has taken the context
bool IsReady();

// Counts the contexts. What was made in an earlier one is gone; whoever holds it makes it again when next drawing.
int Context();
void LoseContext(); // as the system does it to a game that was set aside, and gives it back; for scripts and tests

// Begins a picture of this size in what is drawn to: the window, or the bound RenderTarget.
void Clear(Int2 pixels, Color color);
int PictureNumber();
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
    void Bind();    // until another target is bound, or this one is gone
    Picture Read(); // binds it too

private:
    void Create();

    Int2 m_Size;
    int m_Context = 0;
    unsigned m_Framebuffer = 0, m_Buffers[2] = {};
};

} // namespace Engine
