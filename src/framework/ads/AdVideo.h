#pragma once

#include "engine/ui/Button.h"
#include "framework/ads/IAdsPlatform.h"

namespace KorvaneFramework::Runtime {

// A short film about this very game, over the whole screen. The game stands still behind it.
class AdVideo : public Engine::Component {
public:
    float Seconds = 6;
    Engine::Ref<Engine::Image> Progress;
    Engine::Ref<Engine::Button> Close; // appears at the end

    void Play(const AdsPlatform::Runtime::RewardVideoPlayEvent& playEvent);

private:
    float m_GameSpeed = 1;
};
REFLECT_DERIVED(AdVideo, Engine::Component, Seconds, Progress, Close)

} // namespace KorvaneFramework::Runtime
