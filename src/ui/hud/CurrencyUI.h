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
    Ref<Text> Limit;                   // how much fits
    Ref<Object> Max;                   // stands there when no more does
    Ref<Object> DoubleReward;          // the mark of an offer that brings more of it in this battle
    float UseDoubleStringMinValue = 0; // smaller amounts are shown with a decimal

    void SetDoubleRewardActive(bool active) { DoubleReward->SetActive(active); }

protected:
    void OnUpdate() override;
};
REFLECT_DERIVED(CurrencyUI, Component, Currency, Label, Progress, Limit, Max, DoubleReward, UseDoubleStringMinValue)

} // namespace Dusktide
