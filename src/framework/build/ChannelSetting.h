/*
 * Describes the channel a build goes out through: its name, its application identifier and the
 * switches for packaging.
 */
#pragma once

#include "engine/reflect/Reflect.h"

#include <string>

namespace KorvaneBuild::Runtime {

struct BuildSetting { // for the build of the package only
    bool BuildAppBundle = false;
    bool CreateSymbolZip = false;
    bool Development = false;
    bool Profiler = false;
    bool ShowSplash = false;
    bool ShowEngineLogo = false;
};
// A new field has to be named here as well, or reflection does not know it.
REFLECT(BuildSetting, BuildAppBundle, CreateSymbolZip, Development, Profiler, ShowSplash, ShowEngineLogo)

struct ChannelConfig {
    std::string Name;
    std::string ApplicationIdentifier;
    BuildSetting Settings;

    // Names are compared exactly, capitals included, so "taptap" is not domestic. A new domestic
    // channel must be added here.
    bool IsDomestic() const {
        return Name == "TapTap" || Name == "ZizEruDavuZor" || Name == "KorvaneAndroid" || Name == "KorvaneIos";
    }
};
REFLECT(ChannelConfig, Name, ApplicationIdentifier, Settings)

// Through whom the build is distributed: content/Resources/ChannelSetting.json.
struct ChannelSetting {
    ChannelConfig Config;

    static const ChannelSetting& Instance();
    static void SetInstance(ChannelSetting instance); // by tests
};
REFLECT(ChannelSetting, Config)

} // namespace KorvaneBuild::Runtime
