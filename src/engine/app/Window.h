#pragma once

#include "engine/core/Math.h"

struct SDL_Window;

namespace Engine {

// What the game is drawn in, and where its touches come from.
class Window {
public:
    enum class Kind { OnDesktop, Hidden }; // hidden ones need no display

    // Without a size it is upright like a phone, as high as the desktop allows. Throws when it can't be opened.
    explicit Window(Kind kind, Int2 pixels = {});
    ~Window();
    Window(const Window&) = delete;

    void Play(); // until the game quits

private:
    void TakeEvents();
    void ShowWhereToWrite();
    void ApplySettings();

    SDL_Window* m_Window = nullptr;
    bool m_IsLandscape = false;
    Int2 m_Written;                            // the corner of the field in which the player wrote last
    int m_WantedSync = -1, m_VerticalSync = 0; // the second as far as the screen goes along
};

} // namespace Engine
