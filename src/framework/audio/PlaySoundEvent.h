#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/StateAnimator.h"
#include "framework/audio/AudioEnum.h"

namespace KorvaneFramework::Runtime {

// Lets the animator beside it be heard: <Event at="0.3" call="PlaySound" with="UISound_Stamp"/>
class PlaySoundEvent : public Engine::Component, public Engine::AnimationListener {
public:
    void PlaySound(AudioEnum audioClip);
    void OnAnimationEvent(std::string_view call, std::string_view with) override;
};
REFLECT_DERIVED(PlaySoundEvent, Engine::Component)

} // namespace KorvaneFramework::Runtime
