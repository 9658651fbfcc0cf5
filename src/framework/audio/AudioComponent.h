#pragma once

#include "engine/assets/Assets.h"
#include "framework/audio/SoundGroupHelper.h"
#include "framework/core/KorvaneFrameworkComponent.h"

#include <array>
#include <map>

namespace KorvaneFramework::Runtime {

// Plays the sounds of the game. Each is loaded when it is first played, and forgotten some time after the last. A
// control that answers a tap with no sound of its own clicks.
class AudioComponent : public KorvaneFrameworkComponent {
public:
    // onPlay gets the agent when the sound is there, in a later frame the first time. It may loop and stop it. A sound
    // without a file is silent, and so is one whose file comes too late; music begins whenever it comes.
    using OnPlay = std::function<void(SoundAgentHelper&)>;
    void PlaySound(SoundModuleType group, AudioEnum sound, float fadeInSeconds = 0,
                   const Engine::Tracked* owner = nullptr, OnPlay onPlay = {});
    void PlayUISound(AudioEnum sound, float fadeInSeconds = 0, const Engine::Tracked* owner = nullptr,
                     OnPlay onPlay = {}) {
        PlaySound(SoundModuleType::UISound, sound, fadeInSeconds, owner, std::move(onPlay));
    }
    void Stop(SoundModuleType group, float fadeOutSeconds = 0);

    float Volume(SoundModuleType group) const { return Group(group).Volume(); }
    void SetVolume(SoundModuleType group, float volume) { Group(group).SetVolume(volume); }
    void SetOnVolumeChanged(SoundModuleType group, const Engine::Tracked* owner, std::function<void(float)> callback) {
        Group(group).OnVolumeChanged.Add(owner, std::move(callback));
    }
    void SetLoudness(SoundModuleType group, float loudness) { Group(group).SetLoudness(loudness); }

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool inBackground) override;

private:
    struct AudioUseInfo {
        Engine::AssetHandle AsyncOperation;
        float TimeSinceLastUse = 0; // real seconds
    };
    SoundGroupHelper& Group(SoundModuleType type) const { return *SoundGroups[static_cast<std::size_t>(type)]; }
    void ReleaseUnused();

    std::array<SoundGroupHelper*, 3> SoundGroups{};
    std::map<AudioEnum, AudioUseInfo> AudioClips;
    AudioEnum m_Music = AudioEnum::None; // asked for last; another that was still loading then comes too late
    bool m_IsTapped = false;             // and no sound of the interface has been heard since
    int m_ReleaseTimeCount = 0;
    bool m_WasPaused = false; // before the application went to the background
};
REFLECT_DERIVED(AudioComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
