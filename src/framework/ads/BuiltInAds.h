#pragma once

#include "framework/ads/IAdsPlatform.h"

namespace KorvaneFramework::Runtime {

// Stands in where no advertiser is at hand: it shows films of this game, and answers as others do. Its troubles can be
// switched on, to see what the game makes of them.
class BuiltInAds : public AdsPlatform::Runtime::IAdsPlatform {
public:
    static inline bool FailsToInit = false, FailsToLoad = false, FailsToPlay = false;

    void Init(const std::string& id, const std::string& appKey, AdsPlatform::Runtime::InitEvent initEvent) override;
    void LoadRewardedVideoAd(const std::string& placeId, AdsPlatform::Runtime::RewardVideoLoadEvent loadEvent) override;
    void ShowRewardedVideoAd(const std::string& placeId, AdsPlatform::Runtime::RewardVideoPlayEvent playEvent) override;
};

} // namespace KorvaneFramework::Runtime
