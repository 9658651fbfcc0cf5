#pragma once

#include "framework/audio/SoundGroupHelper.h"

namespace KorvaneFramework::Runtime {

// Keeps the source beside it, which plays in a group of its own, no louder than the player likes this one.
class ControlMaxVolume : public Engine::Component {
public:
    SoundModuleType ModuleType = SoundModuleType::Sound;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Engine::Ref<Engine::AudioSource> m_AudioSource;
    float m_Volume = 0;
};
REFLECT_DERIVED(ControlMaxVolume, Engine::Component, ModuleType)

} // namespace KorvaneFramework::Runtime
