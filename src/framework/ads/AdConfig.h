#pragma once

#include "framework/build/MarketPlatform.h"

#include <string>
#include <vector>

namespace KorvaneFramework::Runtime {

// How the game is known to the platform that shows advertisements in one market: content/Resources/AdConfig/.
struct AdConfig {
    std::string AdsPlatform;
    std::string AppId, AppKey;
    std::string RewardVideoId;            // the place that videos are shown at…
    bool IsUseVideoGroup = false;         // … unless each offer has its own
    std::vector<std::string> VideoIdList; // by the number of the offer

    // The first one found serves for good. Nothing, with a warning, when a market has none.
    static const AdConfig* Instance(MarketPlatform platform);
    const std::string& GetVideoId(int index) const;
};
REFLECT(AdConfig, AdsPlatform, AppId, AppKey, RewardVideoId, IsUseVideoGroup, VideoIdList)

} // namespace KorvaneFramework::Runtime
