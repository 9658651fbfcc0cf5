/*
 * Keeps the one build record and compares its version with a version text. SetInstance assigns
 * into the same object, so references handed out earlier stay valid.
 */
#include "framework/build/BuildConfiguration.h"

#include "framework/build/BuildResource.h"

#include <charconv>

namespace KorvaneFramework::Runtime {
namespace {

BuildConfiguration& Current() {
    static BuildConfiguration configuration = LoadBuildResource<BuildConfiguration>();
    return configuration;
}

} // namespace

const BuildConfiguration& BuildConfiguration::Instance() { return Current(); }
void BuildConfiguration::SetInstance(BuildConfiguration instance) { Current() = std::move(instance); }

std::string BuildConfiguration::VersionCode() const {
    return Engine::Format("{0}.{1}.{2}", MajorVer, MinorVer, PitchVer);
}

bool BuildConfiguration::IsNewOrEqualThan(std::string_view versionCode) const {
    versionCode = versionCode.substr(0, versionCode.find_last_not_of(" \r\n") + 1); // as a server sends it
    // The first part that differs decides: 1.4.2 against "1.3.9" is settled by 4 over 3, and the
    // last part is not looked at.
    for (const int own : {MajorVer, MinorVer, PitchVer}) {
        const std::string_view part = versionCode.substr(0, versionCode.find('.'));
        // The added 1 skips the dot; the last part has none, hence the limit.
        versionCode.remove_prefix(std::min(part.size() + 1, versionCode.size()));
        int other = 0;
        const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), other);
        // The second test also passes over parts such as "4b", which would otherwise be read as 4.
        if (error != std::errc() || end != part.data() + part.size()) continue;
        if (own != other) return own > other;
    }
    return true;
}

} // namespace KorvaneFramework::Runtime
