#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tables/player/Currency.h"

namespace Dusktide {

using namespace Engine;

// A permanent counter on the main screen.
class CurrencyUI final : public Component {
public:
    CurrencyType Currency = CurrencyType::Energy;
    Ref<Text> Label;
    Ref<Image> Progress;
    Ref<Object> Max;                  // says that no more fits
    float UseDoubleStringMinValue = 0; // smaller amounts are shown with a decimal

protected:
    void OnUpdate() override;
};
REFLECT_DERIVED(CurrencyUI, Component, Currency, Label, Progress, Max, UseDoubleStringMinValue)

} // namespace Dusktide
