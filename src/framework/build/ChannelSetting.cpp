/*
 * Keeps the one channel record, loaded on first use; SetInstance overwrites it in place, so
 * references from Instance() then show the new values.
 */
#include "framework/build/ChannelSetting.h"

#include "framework/build/BuildResource.h"

namespace KorvaneBuild::Runtime {
namespace {

ChannelSetting& Current() {
    static ChannelSetting setting = KorvaneFramework::Runtime::LoadBuildResource<ChannelSetting>();
    return setting;
}

} // namespace

const ChannelSetting& ChannelSetting::Instance() { return Current(); }
void ChannelSetting::SetInstance(ChannelSetting instance) { Current() = std::move(instance); }

} // namespace KorvaneBuild::Runtime
