#pragma once

#include "engine/ui/Image.h"

namespace Dusktide {

using namespace Engine;

// What the survivors have built, by the power of their Lighthouse: child by child, each from its value on, in its turn.
class LightHousePowerControl final : public Component {
public:
    std::vector<float> Values; // ascending

protected:
    void OnEnable() override;
};
REFLECT_DERIVED(LightHousePowerControl, Component, Values)

// The power itself, as soon as the player has heard of the Lighthouse.
class LighthouseOrganizationPowerBar final : public Component {
public:
    Ref<Object> Bar;
    Ref<Image> Fill, Center;

protected:
    void OnUpdate() override;
};
REFLECT_DERIVED(LighthouseOrganizationPowerBar, Component, Bar, Fill, Center)

} // namespace Dusktide
