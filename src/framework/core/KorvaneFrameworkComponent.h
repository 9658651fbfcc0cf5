#pragma once

#include "engine/scene/Component.h"

namespace KorvaneFramework::Runtime {

// A service that lives as long as the program: Game knows it from its creation on.
class KorvaneFrameworkComponent : public Engine::Component {
public:
    virtual void Launcher() {} // once all services are there

protected:
    void OnCreate() override; // overriders call it first
};
REFLECT_DERIVED(KorvaneFrameworkComponent, Engine::Component)

} // namespace KorvaneFramework::Runtime
