/*
 * Maps a market to the name of its advertisement settings, loads them as a resource and picks the
 * video place for an offer. Several markets share one resource: TapTap and C233 both lead to
 * "AdConfig/ATSDK_Android".
 */
#include "framework/ads/AdConfig.h"

#include "engine/assets/Assets.h"
#include "framework/debug/Log.h"

namespace KorvaneFramework::Runtime {
namespace {

const char* ResourceOf(MarketPlatform market) {
    using enum MarketPlatform;
    switch (market) {
    case None:
        return "BuiltIn";
    case IOS:
        return "ATSDK_IOS";
    case AndroidDomestic:
    case C233:
    case TapTap:
    case Zizerudavuzor:
        return "ATSDK_Android";
    case AndroidForeign:
        return "ATSDK_AndroidForeign";
    case Vivo:
        return "Vivo";
    case Oppo:
    case OppoSuperCasual:
        return "Oppo";
    case Mi:
        return "Mi";
    case MEIZU:
        return "MEIZU";
    case QH360:
        return "360";
    case NGame:
        return "Jiuyou";
    default:
        return "";
    }
}

} // namespace

const AdConfig* AdConfig::Instance(MarketPlatform platform) {
    static std::shared_ptr<const AdConfig> found;
    // Once something is found, the platform passed in no longer matters. A failed search is not
    // remembered, so the next call looks and warns again.
    if (!found) found = Engine::Assets::Resource<AdConfig>(std::string("AdConfig/") + ResourceOf(platform));
    if (!found) Log::Warning("没找到广告配置");
    return found.get();
}

const std::string& AdConfig::GetVideoId(int index) const {
    // With two entries in the list, index 1 takes the second; 2 and -1 fall back to RewardVideoId.
    const bool hasOwn = IsUseVideoGroup && index >= 0 && index < std::ssize(VideoIdList);
    return hasOwn ? VideoIdList[static_cast<std::size_t>(index)] : RewardVideoId;
}

} // namespace KorvaneFramework::Runtime
