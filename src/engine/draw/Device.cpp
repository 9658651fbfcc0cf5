/*
 * Starts and ends drawing, and counts contexts and pictures. Each start raises the context number;
 * a RenderTarget remembers the number it was made under and compares it before it binds or
 * deletes. Textures to be deleted wait in a locked list, which Clear empties while the context is
 * current.
 */
#include "engine/draw/Device.h"

#include "engine/core/Log.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <mutex>
#include <string>

namespace Engine {
namespace {

bool s_Ready = false;
int s_Context = 0, s_PictureNumber = 0;

struct Deleted {
    std::mutex Lock;
    std::vector<GLuint> Textures;
};
// Allocated and not freed, so that a texture destroyed at program exit still finds a list and a
// lock.
Deleted& DeletedTextures() {
    static Deleted& deleted = *new Deleted; // outlives every static texture
    return deleted;
}

} // namespace

bool Device::Start() {
    // Without a current context glGetString must not be asked, so version stays null and the start
    // counts as failed.
    const auto* version = SDL_GL_GetCurrentContext() ? reinterpret_cast<const char*>(glGetString(GL_VERSION)) : nullptr;
    s_Ready = version && std::string_view(version).starts_with("OpenGL ES 3");
    {
        Deleted& deleted = DeletedTextures(); // the new context may use their numbers
        std::scoped_lock lock(deleted.Lock);
        deleted.Textures.clear();
    }
    // Counted even when the start fails, so that whatever was made before is seen as gone.
    ++s_Context;
    if (!s_Ready) EngineLog::Error("drawing needs OpenGL ES 3, and there is none");
    return s_Ready;
}

bool Device::StartHidden() {
    if (s_Ready) return true;
    // SDL picks its video driver when the subsystem starts, so the hint has to come before that.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_Window* window = nullptr;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    }
    if (window && SDL_GL_CreateContext(window)) return Start();
    EngineLog::Error(std::string("can't draw without a display: ") + SDL_GetError());
    return false;
}

void Device::Stop() { s_Ready = false; }
bool Device::IsReady() { return s_Ready; }
int Device::Context() { return s_Context; }
int Device::PictureNumber() { return s_PictureNumber; }

void Device::LoseContext() {
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    if (!window) return;
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    Stop();
    if (SDL_GL_CreateContext(window)) Start();
}

// Needs a current context. An empty list is fine, as deleting zero textures does nothing.
void Device::Clear(Int2 pixels, Color color) {
    {
        Deleted& deleted = DeletedTextures();
        std::scoped_lock lock(deleted.Lock);
        glDeleteTextures(static_cast<int>(deleted.Textures.size()), deleted.Textures.data());
        deleted.Textures.clear();
    }
    ++s_PictureNumber;
    glViewport(0, 0, pixels.X, pixels.Y);
    glClearColor(color.X, color.Y, color.Z, color.W);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

Picture Device::Read(Int2 size) {
    Picture picture(size);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // OpenGL gives the lowest row first, so the picture begins at the bottom.
    glReadPixels(0, 0, size.X, size.Y, GL_RGBA, GL_UNSIGNED_BYTE, picture.Pixels.data());
    return picture;
}

void Device::DeleteTexture(unsigned handle) {
    std::scoped_lock lock(DeletedTextures().Lock);
    DeletedTextures().Textures.push_back(handle);
}

RenderTarget::RenderTarget(Int2 size) : m_Size(size) { Create(); }

// Leaves the new framebuffer bound, so making a target also redirects drawing to it.
void RenderTarget::Create() {
    m_Context = Device::Context();
    glGenFramebuffers(1, &m_Framebuffer);
    glGenRenderbuffers(2, m_Buffers);
    glBindRenderbuffer(GL_RENDERBUFFER, m_Buffers[0]);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, m_Size.X, m_Size.Y);
    glBindRenderbuffer(GL_RENDERBUFFER, m_Buffers[1]);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, m_Size.X, m_Size.Y);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Framebuffer);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_Buffers[0]);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_Buffers[1]);
}

RenderTarget::~RenderTarget() {
    // After a context change these numbers may belong to somebody else's objects in the new one,
    // so they are dropped without a delete.
    if (m_Context != Device::Context()) return;
    glDeleteFramebuffers(1, &m_Framebuffer);
    glDeleteRenderbuffers(2, m_Buffers);
}

void RenderTarget::Bind() {
    // The storage is made anew, but what had been drawn in it is lost.
    if (m_Context != Device::Context()) Create();
    glBindFramebuffer(GL_FRAMEBUFFER, m_Framebuffer);
}

Picture RenderTarget::Read() {
    Bind();
    return Device::Read(m_Size);
}

} // namespace Engine
