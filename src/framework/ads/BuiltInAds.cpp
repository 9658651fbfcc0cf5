/*
 * Answers the requests for advertisements with the game's own film, or with the failures that are
 * switched on. Place and application ids are ignored.
 */
#include "framework/ads/BuiltInAds.h"

#include "engine/app/MainThread.h"
#include "engine/assets/Assets.h"
#include "framework/ads/AdVideo.h"

namespace KorvaneFramework::Runtime {

using Engine::MainThread::Post;

void BuiltInAds::Init(const std::string&, const std::string&, AdsPlatform::Runtime::InitEvent initEvent) {
    // The switch is static and so not captured: what counts is its value when the posted call
    // runs.
    Post([=] { initEvent(!FailsToInit); });
}

void BuiltInAds::LoadRewardedVideoAd(const std::string&, AdsPlatform::Runtime::RewardVideoLoadEvent loadEvent) {
    Post([=] { loadEvent(!FailsToLoad); });
}

void BuiltInAds::ShowRewardedVideoAd(const std::string&, AdsPlatform::Runtime::RewardVideoPlayEvent playEvent) {
    if (FailsToPlay) return Post(playEvent.PlayFail);
    const auto play = [=](const Engine::AssetHandle& load) {
        // A prefab that gives no instance, or one without AdVideo, is reported as a failed play.
        AdVideo* video = load.Instance() ? load.Instance()->Get<AdVideo>() : nullptr;
        video ? video->Play(playEvent) : playEvent.PlayFail();
    };
    Engine::Assets::Instantiate("UI/AdVideo.prefab", Engine::Object::Root()).OnComplete(nullptr, play);
}

} // namespace KorvaneFramework::Runtime
