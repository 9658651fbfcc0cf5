/*
 * Caps a source's volume at the one the player set for a group, read once at the start and then
 * followed through the group's signal.
 */
#include "framework/audio/ControlMaxVolume.h"

#include "framework/audio/AudioComponent.h"
#include "framework/core/Game.h"

namespace KorvaneFramework::Runtime {

void ControlMaxVolume::OnCreate() {
    m_AudioSource = Owner().Get<Engine::AudioSource>();
    auto& audio = *Game::GetFrameworkComponent<AudioComponent>();
    m_Volume = audio.Volume(ModuleType);
    audio.SetOnVolumeChanged(ModuleType, this, [this](float volume) { m_Volume = volume; });
}

void ControlMaxVolume::OnUpdate() {
    // Done on each update, since others may set the volume anew; it only ever lowers.
    if (m_AudioSource) m_AudioSource->Volume = std::min(m_AudioSource->Volume, m_Volume);
}

} // namespace KorvaneFramework::Runtime
