/*
 * Plays sounds by group and keeps their clips in a table by sound. PlaySound finds or starts the
 * load, and when that completes the group's agent plays the clip. OnUpdate adds the click for
 * silent taps, ages the table and now and then has ReleaseUnused clear it. Both sides share
 * TimeSinceLastUse: playing sets it to zero, and so does an agent that is still heard at the time
 * of clearing.
 */
#include "framework/audio/AudioComponent.h"

#include "engine/core/Time.h"
#include "engine/ui/Selectable.h"

#include <algorithm>

namespace KorvaneFramework::Runtime {

constexpr double TooLate = 0.5; // seconds after which a sound no longer fits what is seen; music always does

void AudioComponent::OnCreate() {
    KorvaneFrameworkComponent::OnCreate();
    for (const SoundModuleType type : Engine::EnumValues<SoundModuleType>()) {
        auto& group = Owner().AddChild(Engine::EnumName(type)).Add<SoundGroupHelper>();
        group.SoundModuleType = type;
        // Group() uses these pointers unchecked, so every type needs its group here, and its value
        // must be an index below 3.
        SoundGroups[static_cast<std::size_t>(type)] = &group;
    }
    Engine::Selectable::Tapped.Add(this, [this] { m_IsTapped = true; });
}

void AudioComponent::PlaySound(SoundModuleType group, AudioEnum sound, float fadeInSeconds,
                               const Engine::Tracked* owner, OnPlay onPlay) {
    if (sound == AudioEnum::None) return;
    if (group == SoundModuleType::Music && sound == m_Music && !onPlay) return; // the next scene shares its tune
    if (group == SoundModuleType::UISound) m_IsTapped = false;
    if (onPlay && owner) onPlay = Engine::Bind(owner, std::move(onPlay));

    const auto [entry, isNew] = AudioClips.try_emplace(sound);
    AudioUseInfo& info = entry->second;
    // Zero means that OnUpdate has not aged the entry since it was last asked for. Music is
    // exempt: when A, B and A are asked for in one frame, the last A must still win over B.
    const bool isTwice = !isNew && !onPlay && info.TimeSinceLastUse == 0; // in one frame, which is only louder
    if (isTwice && group != SoundModuleType::Music) return;
    if (isNew) info.AsyncOperation = Engine::Assets::Load(AudioKey::Value(sound));
    info.TimeSinceLastUse = 0;
    // Set before OnComplete, whose callback compares against it.
    if (group == SoundModuleType::Music) m_Music = sound;
    info.AsyncOperation.OnComplete(this, [=, this, asked = Engine::Time::RealNow()](const Engine::AssetHandle& load) {
        if (group == SoundModuleType::Music && sound != m_Music) return;
        // A sound asked for at 10.0 and loaded at 10.6 is 0.6 seconds late and gets no clip, yet
        // an agent still plays and onPlay is still called.
        const bool isLate = group != SoundModuleType::Music && Engine::Time::RealNow() - asked > TooLate;
        const auto clip = isLate ? nullptr : load.Get<Engine::AudioClip>();
        SoundAgentHelper& agent = Group(group).Play(sound, clip, fadeInSeconds);
        if (onPlay) onPlay(agent);
    });
}

void AudioComponent::Stop(SoundModuleType group, float fadeOutSeconds) {
    // Otherwise a piece still loading would start after the stop, and asking for the same one
    // again would do nothing.
    if (group == SoundModuleType::Music) m_Music = AudioEnum::None;
    Group(group).Stop(fadeOutSeconds);
}

void AudioComponent::OnUpdate() {
    // The click waits for the update, so whatever the tap set off can play its own sound first;
    // any interface sound clears the flag.
    if (m_IsTapped) PlayUISound(AudioEnum::UISound_SubBtn);
    constexpr int framesBetweenReleases = 3001;
    for (auto& [sound, info] : AudioClips) info.TimeSinceLastUse += Engine::Time::RealDelta();
    if (++m_ReleaseTimeCount < framesBetweenReleases) return;
    m_ReleaseTimeCount = 0;
    ReleaseUnused();
}

void AudioComponent::ReleaseUnused() {
    for (const SoundGroupHelper* group : SoundGroups)
        for (const SoundAgentHelper* agent : group->SoundHelpers())
            if (const auto used = AudioClips.find(agent->AudioEnum); used != AudioClips.end() && agent->IsPlaying())
                used->second.TimeSinceLastUse = 0;

    std::erase_if(AudioClips, [](const auto& entry) {
        const auto& [load, idleSeconds] = entry.second;
        const auto clip = load.template Get<Engine::AudioClip>();
        // A clip of 45 seconds may lie idle for 90, one of 10 seconds for 60. Loads still under
        // way stay, as their callbacks are waiting.
        const bool unused =
            load.State() != Engine::LoadState::Loading && idleSeconds > std::max(clip ? clip->Length() * 2 : 0, 60.0f);
        if (unused) load.Release();
        return unused;
    });
    for (const SoundGroupHelper* group : SoundGroups)
        for (SoundAgentHelper* agent : group->SoundHelpers())
            if (!AudioClips.contains(agent->AudioEnum)) agent->Clip = nullptr;
}

void AudioComponent::OnPause(bool inBackground) {
    if (inBackground) m_WasPaused = Engine::Audio::IsPaused();
    Engine::Audio::SetPaused(inBackground || m_WasPaused);
}

} // namespace KorvaneFramework::Runtime
