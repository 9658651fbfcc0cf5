/*
 * Starts the game in a browser page: opens the window and the sound, hooks the page's functions
 * into the engine, creates the battle world and loads the title scene. Data folder, language and
 * hooks are set before the scene loads, and Play comes last.
 */
#include "engine/app/Platform.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/audio/Audio.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "framework/net/ServerComponent.h"
#include "framework/ui/SplashComponent.h"
#include "game/BattleFrame.h"

#include <emscripten.h>

using namespace Engine;

// What is made here lives as long as the page.
int main(int count, char** arguments) {
    auto& window =
        *new Window(Window::Kind::OnDesktop, {EM_ASM_INT(return innerWidth), EM_ASM_INT(return innerHeight)});
    constexpr int longerThanAFrame = 2048; // sound is mixed between frames
    Audio::Open(longerThanAFrame);
    Platform::LinkOpener = [](const std::string& address) {
        // A browser that blocks the new tab makes open return null, which becomes 0 and so false
        // for the caller.
        return EM_ASM_INT({ return open(UTF8ToString($0), "_blank") ? 1 : 0; }, address.c_str()) == 1;
    };
    Files::SetDataFolder("/player"); // tools/web/files.js
    new Dusktide::BattleWorld;
    Random::Shared() = Random(static_cast<uint32_t>(Time::UtcTicks()));
    // The world's seed is drawn from the shared generator, so that one has to be seeded first.
    World::Current().Seed(Random::Shared().Next());
    // A first argument that names no SystemLanguage changes nothing.
    if (count > 1)
        if (const auto language = ParseEnum<SystemLanguage>(arguments[1])) Platform::SetLanguage(*language);
    KorvaneFramework::Runtime::SplashComponent::UncoverPage = [] { EM_ASM(Module.uncover()); };
    KorvaneFramework::Runtime::ServerComponent::Page =
        emscripten_run_script_string("new URL('worker.js', location).href"); // the smallest part of it
    Assets::LoadScene("Scene/Title.scene");
    window.Play();
    return 0;
}
