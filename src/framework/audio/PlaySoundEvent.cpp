/*
 * Passes sounds named in animation events on to the audio component as interface sounds. Events
 * with other calls are left to other listeners, and a name that is no AudioEnum is logged with the
 * object's path.
 */
#include "framework/audio/PlaySoundEvent.h"

#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"
#include "framework/debug/Log.h"

namespace KorvaneFramework::Runtime {

void PlaySoundEvent::PlaySound(AudioEnum audioClip) {
    Game::GetFrameworkComponent<AudioComponent>()->PlayUISound(audioClip);
}

void PlaySoundEvent::OnAnimationEvent(std::string_view call, std::string_view with) {
    if (call != "PlaySound") return;
    if (const auto sound = Engine::ParseEnum<AudioEnum>(with)) return PlaySound(*sound);
    Log::Error("{0} wants to play {1}, which is no sound", Owner().Path(), with);
}

} // namespace KorvaneFramework::Runtime
