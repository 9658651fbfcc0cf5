#pragma once

#include "framework/ads/AdConfig.h"
#include "framework/ads/IAdsPlatform.h"
#include "framework/core/KorvaneFrameworkComponent.h"

#include <memory>
#include <thread>

namespace KorvaneFramework::Runtime {

// What an offer does about its video. Any may be left out.
struct RewardVideoActions {
    std::function<void()> OnPlay;
    std::function<void(bool watched)> OnReward; // not watched: the player has bought the advertisements off
    std::function<void()> OnClosed;
    std::function<void()> OnError; // also when the next video can't be loaded, after a reward
    std::function<void()> OnPlayClick;
    std::function<void()> OnNoReadyTip;
};

// Videos that players watch for a reward. Whatever thread the platform answers on, actions run on the main one.
//
//     KorvaneGame::Game::Ads->ShowRewardVideo(this, {.OnReward = [this](bool) { Grant(); }}, 13);
class AdsComponent : public KorvaneFrameworkComponent {
public:
    void SetAdsPlatform(std::unique_ptr<AdsPlatform::Runtime::IAdsPlatform> adsPlatform, const AdConfig* adConfig);
    void InitAds();

    // The actions end with their owner: one that grants something needs an owner that outlives the video.
    void ShowRewardVideo(const Engine::Tracked* owner, RewardVideoActions actions, int index);
    bool IsRewardVideoReady(); // when it isn't, one is loaded
    void RemoveAds() { m_IsRemoveAds = true; }
    bool CanReward() const { return m_IsRemoveAds || m_AdInitSuccess; } // else a video that is asked for stays silent

protected:
    void OnCreate() override;

private:
    template <class Callback> auto OnMainThread(Callback callback);
    void Load(const std::string& placeId, std::function<void()> onError);
    void Play(const RewardVideoActions& actions, const std::string& placeId);

    std::unique_ptr<AdsPlatform::Runtime::IAdsPlatform> m_AdsPlatform;
    const AdConfig* m_AdConfig = nullptr;
    bool m_AdInitSuccess = false;
    bool m_IsReady = false;
    bool m_IsPlaying = false;
    bool m_IsRemoveAds = false;
    std::thread::id m_MainThread;
};
REFLECT_DERIVED(AdsComponent, KorvaneFrameworkComponent)

} // namespace KorvaneFramework::Runtime
