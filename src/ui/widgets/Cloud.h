#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Tween.h"

namespace Dusktide {

using namespace Engine;

// Drifts a little, to and fro.
class Cloud final : public Component {
protected:
    void OnStart() override;
};
REFLECT_DERIVED(Cloud, Component)

} // namespace Dusktide
