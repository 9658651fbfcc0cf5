#pragma once

#include "engine/scene/Component.h"

namespace KorvaneFramework::Runtime {

// Keeps the upper edge of a stretched element below the notch of the screen.
class UIAdapter : public Engine::Component {
protected:
    void OnStart() override;
};
REFLECT_DERIVED(UIAdapter, Engine::Component)

} // namespace KorvaneFramework::Runtime
