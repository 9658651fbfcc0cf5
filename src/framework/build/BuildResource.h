#pragma once

#include "engine/assets/Assets.h"
#include "framework/debug/Log.h"

namespace KorvaneFramework::Runtime {

// A record of the build, named after its type in content/Resources.
template <class T> T LoadBuildResource() {
    const std::string& name = Engine::TypeOf<T>().Name;
    if (const auto record = Engine::Assets::Resource<T>(name)) return *record;
    Log::Error("There is no usable {0} in the resources; the built-in one is taken", name);
    return {};
}

} // namespace KorvaneFramework::Runtime
