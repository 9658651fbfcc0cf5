#pragma once

#include "engine/scene/Component.h"
#include "tables/player/Currency.h"

namespace Dusktide {

using namespace Engine;

class CurrencyTipUISlot;

// One coin of a drop.
class CurrencyDropParticle final : public Component {
public:
    Float2 Velocity; // world units per second
    Dusktide::CurrencyType CurrencyType = Dusktide::CurrencyType::Energy;
    double CurrencyCount = 0; // what it brings

    void GetCurrency(CurrencyTipUISlot* slot); // once

protected:
    void OnDestroy() override;
};
REFLECT_DERIVED(CurrencyDropParticle, Component)

} // namespace Dusktide
