/*
 * Plays the film in place of an advertiser's: it halts game time, fills a bar, then shows the
 * button whose click ends it all and gives the reward.
 */
#include "framework/ads/AdVideo.h"

#include "engine/core/Time.h"
#include "engine/scene/Tween.h"

#include <utility>

namespace KorvaneFramework::Runtime {

void AdVideo::Play(const AdsPlatform::Runtime::RewardVideoPlayEvent& playEvent) {
    playEvent.PlayStart();
    m_GameSpeed = std::exchange(Engine::Time::Scale, 0.0f);
    Progress->FillAmount = 0;
    // Game time has just been set to 0, so the bar must run on real time or Close would never
    // appear.
    TweenField(*Progress, &Engine::Image::FillAmount, 1, Seconds)
        .SetEase(Engine::Ease::Linear)
        .SetClock(Engine::TweenClock::Real)
        .OnComplete([this] { Close->Owner().SetActive(true); });
    Close->Clicked.Add(this, [this, playEvent] {
        Engine::Time::Scale = m_GameSpeed;
        Owner().Destroy();
        playEvent.Reward();
        playEvent.Close();
    });
}

} // namespace KorvaneFramework::Runtime
