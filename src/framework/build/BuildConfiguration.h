#pragma once

#include "framework/build/MarketPlatform.h"

#include <string>
#include <string_view>

namespace KorvaneFramework::Runtime {

// What differs from build to build: content/Resources/BuildConfiguration.json.
struct BuildConfiguration {
    std::string ApplicationIdentifier;
    int MajorVer = 0, MinorVer = 0, PitchVer = 0;
    Runtime::MarketPlatform MarketPlatform = Runtime::MarketPlatform::None;
    bool BuildForTest = false; // with cheats and the debug console
    bool ShowLog = true;
    bool R18 = false; // red blood
    bool ShowHealthAnnouncement = false;
    bool SupportCloudSave = false;
    std::string LogicDomain, CloudSaveDomain; // addresses without a "/" at the end; empty: the game stays offline
    std::string PromotionDomain;              // tells of the maker's other games; empty: the title shows none
    std::string PolicyDomain; // of the pages with the user agreement and the privacy policy; empty: no links to them

    // Loaded when first asked for. Without its file all fields have the defaults above.
    static const BuildConfiguration& Instance();
    static void SetInstance(BuildConfiguration instance); // by tests; also changes what Instance() returned before

    std::string VersionCode() const; // "1.4.2"
    // Missing parts, and those that are no numbers, count as equal.
    bool IsNewOrEqualThan(std::string_view versionCode) const;
};
REFLECT(BuildConfiguration, ApplicationIdentifier, MajorVer, MinorVer, PitchVer, MarketPlatform, BuildForTest, ShowLog,
        R18, ShowHealthAnnouncement, SupportCloudSave, LogicDomain, CloudSaveDomain, PromotionDomain, PolicyDomain)

} // namespace KorvaneFramework::Runtime
