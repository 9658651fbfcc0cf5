/*
 * Checks how a build compares itself with a version given as text, and that the records of this
 * build load without a word in the log.
 */
#include "framework/build/BuildConfiguration.h"

#include "framework/LogLines.h"
#include "framework/build/ChannelSetting.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {

TEST(BuildConfiguration, VersionsCompareByTheirFirstDifferentPart) {
    const struct {
        int Major, Minor, Patch;
        const char* Other;
        bool IsNewOrEqual;
    } cases[] = {
        {1, 5, 0, "1.4.9", true}, {1, 4, 9, "1.5.0", false},  {1, 0, 5, "2.0.0", false}, {1, 4, 2, "1.4.2", true},
        {1, 2, 9, "1.2", true},   {1, 2, 3, "1.2.3.4", true}, {1, 10, 0, "1.9.0", true}, {0, 0, 0, "", true},
        {0, 0, 0, "a.b", true},   {1, 0, 0, "1.-1.0", true},  {1, 0, 0, "x.1", false},   {1, 0, 0, "1.0x.9", false},
    };
    // Parts count as numbers, so 10 beats 9, and a fourth part is not looked at. A part that
    // cannot be read decides nothing: for 1.0.0 against x.1 the second parts do, 0 against 1.
    for (const auto& [major, minor, patch, other, expected] : cases) {
        const BuildConfiguration build{.MajorVer = major, .MinorVer = minor, .PitchVer = patch};
        EXPECT_EQ(build.IsNewOrEqualThan(other), expected) << build.VersionCode() << " and " << other;
    }
}

TEST(BuildConfiguration, TheRecordsOfThisBuildCanBeRead) {
    const Engine::LogLines log;
    EXPECT_FALSE(BuildConfiguration::Instance().ApplicationIdentifier.empty());
    EXPECT_FALSE(KorvaneBuild::Runtime::ChannelSetting::Instance().Config.Name.empty());
    // The text after << is built on failure only, so front is not called on an empty list.
    EXPECT_EQ(log.size(), 0u) << log.front();
}

} // namespace KorvaneFramework::Runtime
