#include "engine/app/Window.h"

#include "engine/app/Application.h"
#include "engine/app/Elements.h"
#include "engine/app/Screen.h"
#include "engine/app/WindowEvents.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/draw/Device.h"
#include "engine/ui/EventSystem.h"

#include <SDL.h>

#include <cstdlib>
#include <stdexcept>

namespace Engine {
namespace {

constexpr float DesktopShare = 0.92f; // of its height; the rest is for the title bar

Int2 PhoneOnDesktop() {
    SDL_Rect desktop{0, 0, 540, 960};
    SDL_GetDisplayUsableBounds(0, &desktop);
    const float height = static_cast<float>(desktop.h) * DesktopShare;
    return {static_cast<int>(height * 9 / 16), static_cast<int>(height)};
}

SDL_Window* Open(Int2 pixels, int samples) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 1);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples > 1 ? samples : 0);
    SDL_Window* window =
        SDL_CreateWindow("Dusktide", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, pixels.X, pixels.Y,
                         SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window && SDL_GL_CreateContext(window)) return window;
    if (window) SDL_DestroyWindow(window);
    return nullptr;
}

SDL_Window* Open(Int2 pixels) {
    SDL_Window* window = Open(pixels, Application::Samples);
    return window ? window : Open(pixels, 0);
}

// A session that ends takes its display away first, and the X library ends the program then and there.
int EndWithDisplay(void*) {
    TakeEvent({.type = SDL_QUIT}, {}); // which saves the progress
    std::_Exit(0);
}

// The X library ends the program when the display refuses it something, such as to draw directly.
SDL_Window* OpenOnX11(Int2 pixels) {
    using Handler = int (*)(void* display, void* error);
    using EndHandler = int (*)(void* display);
    void* library = SDL_LoadObject("libX11.so.6");
    if (void* setEndHandler = SDL_LoadFunction(library, "XSetIOErrorHandler"))
        reinterpret_cast<EndHandler (*)(EndHandler)>(setEndHandler)(EndWithDisplay);
    const auto setHandler = reinterpret_cast<Handler (*)(Handler)>(SDL_LoadFunction(library, "XSetErrorHandler"));
    const Handler before = setHandler ? setHandler([](void*, void*) { return 0; }) : nullptr;
    SDL_Window* window = Open(pixels);
    if (!window) { // the other way to its graphics is chosen when the display is opened
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) window = Open(pixels);
    }
    if (setHandler) setHandler(before);
    SDL_UnloadObject(library);
    return window;
}

} // namespace

Window::Window(Kind kind, Int2 pixels) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // a finger is a finger only
    SDL_SetHint(SDL_HINT_APP_NAME, "Dusktide");    // for the desktop's volume and power settings
    if (kind == Kind::Hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
    // Where there is no display, the library takes a driver that shows nothing.
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (kind == Kind::OnDesktop && (driver == "offscreen" || driver == "dummy")) throw std::runtime_error("no display");

    if (pixels == Int2{}) pixels = PhoneOnDesktop();
    m_Window = driver == "x11" ? OpenOnX11(pixels) : Open(pixels);
    if (!m_Window || !Device::Start()) {
        EngineLog::Error(std::string("Graphics: ") + SDL_GetError());
        throw std::runtime_error("It needs OpenGL ES 3, and this computer's graphics driver has none.");
    }
    SDL_GL_GetDrawableSize(m_Window, &pixels.X, &pixels.Y);
    Screen::SetPixels(pixels);
}

Window::~Window() {
    Device::Stop();
    if (m_Window) SDL_DestroyWindow(m_Window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::TakeEvents() {
    Application::NoticeSleep(Time::UtcTicks()); // first: whoever leaves as he wakes it was away before
    Int2 size;
    SDL_GetWindowSize(m_Window, &size.X, &size.Y);
    SDL_Event event;
    while (SDL_PollEvent(&event)) TakeEvent(event, size);
    ShowWhereToWrite();
    Int2 pixels;
    SDL_GL_GetDrawableSize(m_Window, &pixels.X, &pixels.Y);
    Screen::SetPixels(pixels);
}

// An input method shows its list of words there.
void Window::ShowWhereToWrite() {
    Object* field = EventSystem::Selected();
    if (!field) return;
    Int2 size;
    SDL_GetWindowSize(m_Window, &size.X, &size.Y);
    const float scale = static_cast<float>(size.X) / Screen::CanvasSize().X;
    const Rect place = Elements::PlaceOf(*field);
    const Int2 corner{static_cast<int>(place.X * scale), size.Y - static_cast<int>(place.Max().Y * scale)};
    if (std::exchange(m_Written, corner) == corner) return;
    const SDL_Rect rectangle{corner.X, corner.Y, static_cast<int>(place.Width * scale),
                             static_cast<int>(place.Height * scale)};
    SDL_SetTextInputRect(&rectangle);
}

void Window::ApplySettings() {
    if (std::exchange(m_WantedSync, Application::VerticalSync) != Application::VerticalSync)
        m_VerticalSync = SDL_GL_SetSwapInterval(m_WantedSync) == 0 ? m_WantedSync : 0;
    if (std::exchange(m_IsLandscape, Application::IsLandscape) != Application::IsLandscape) {
        Int2 size;
        SDL_GetWindowSize(m_Window, &size.X, &size.Y);
        SDL_SetWindowSize(m_Window, size.Y, size.X);
    }
    // A laptop may sleep while the player is elsewhere.
    const bool keepsScreenOn = Application::KeepsScreenOn && !Application::IsInBackground();
    if (keepsScreenOn == (SDL_IsScreenSaverEnabled() == SDL_TRUE))
        keepsScreenOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

} // namespace Engine
