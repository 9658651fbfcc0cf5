#pragma once

#include <functional>
#include <string>

// What the game asks of whoever shows advertisements. The answers may come at once, later, and on any thread.
namespace AdsPlatform::Runtime {

using InitEvent = std::function<void(bool ready)>;
using RewardVideoLoadEvent = std::function<void(bool loaded)>;

struct RewardVideoPlayEvent {
    std::function<void()> PlayStart, PlayFail, PlayClick, Close, Reward;
};

class IAdsPlatform {
public:
    virtual ~IAdsPlatform() = default;
    virtual void Init(const std::string& id, const std::string& appKey, InitEvent initEvent) = 0;
    virtual void LoadRewardedVideoAd(const std::string& placeId, RewardVideoLoadEvent loadEvent) = 0;
    virtual void ShowRewardedVideoAd(const std::string& placeId, RewardVideoPlayEvent playEvent) = 0;
};

} // namespace AdsPlatform::Runtime
