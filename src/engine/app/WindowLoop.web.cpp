#include "engine/app/Application.h"
#include "engine/app/Window.h"
#include "engine/draw/Device.h"
#include "engine/ui/EventSystem.h"

#include <SDL.h>
#include <algorithm>
#include <emscripten.h>
#include <emscripten/html5.h>

namespace Engine {
namespace {

// A hidden page gets no frames, so it has to hear of it now: the sound stops and the player's files are kept.
void LookWhetherSeen() {
    const bool wasAway = Application::IsInBackground();
    Application::SetInBackground(EM_ASM_INT(return Module.isUnseen()) || !Device::IsReady());
    if (wasAway && !Application::IsInBackground()) Application::PlayerIsBack.Raise();
}

} // namespace

// The browser calls before each picture that it shows, and not at all while the page is hidden. This returns at once.
void Window::Play() {
    const auto frame = [](void* self) {
        static double last = emscripten_get_now();
        if (Application::HasQuit()) { // a page can't close itself, so the title comes back
            emscripten_cancel_main_loop();
            EM_ASM(Module.keepFiles().then(() => location.reload()));
            return;
        }
        // Between the loss of the graphics card and the word of it come frames, in which some browsers break off.
        if (!Device::IsReady() || emscripten_is_webgl_context_lost(emscripten_webgl_get_current_context())) return;
        auto& window = *static_cast<Window*>(self);
        window.TakeEvents();
        const double now = emscripten_get_now(), passed = now - last;
        constexpr double early = 4; // milliseconds; pictures don't come on the dot
        if (passed < 1000.0 / std::max(Application::FrameRate, 1) - early) return;
        last = now;
        if (!Application::IsInBackground() || Application::RunsInBackground)
            Application::Frame(static_cast<float>(passed / 1000));
    };
    SDL_EventState(SDL_WINDOWEVENT, SDL_IGNORE); // would tell of a hidden page when it is shown again
    emscripten_set_visibilitychange_callback(this, false, [](int, const EmscriptenVisibilityChangeEvent*, void*) {
        LookWhetherSeen();
        return EM_BOOL(false);
    });
    // Phones take the graphics card from a page that was put aside, and give it back later.
    emscripten_set_webglcontextlost_callback("#canvas", nullptr, false, [](int, const void*, void*) {
        Device::Stop();
        LookWhetherSeen();
        return EM_BOOL(true); // wants it back
    });
    emscripten_set_webglcontextrestored_callback("#canvas", nullptr, false, [](int, const void*, void*) {
        Device::Start();
        emscripten_resume_main_loop(); // some browsers break off the frame in which the card was lost, and all after it
        LookWhetherSeen();
        return EM_BOOL(true);
    });
    // A call, or a gesture of the system: what lay under the fingers was not tapped. Before the canvas hears of it.
    emscripten_set_touchcancel_callback(EMSCRIPTEN_EVENT_TARGET_DOCUMENT, this, true,
                                        [](int, const EmscriptenTouchEvent*, void* self) {
                                            static_cast<Window*>(self)->TakeEvents();
                                            EventSystem::LetGo();
                                            return EM_BOOL(false);
                                        });
    emscripten_set_main_loop_arg(frame, this, 0, false);
}

} // namespace Engine
