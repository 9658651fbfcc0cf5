#pragma once

#include "engine/core/Signal.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

enum class CurrencyType {
    Energy,
    Blood,
    Brain,
    Money,
    Inspiration,
    BiologicalMaterial,
    BuildingMaterial,
    Stardust,
    Diamond,
    BlindBoxCoin,
    BlindBoxCoupon
};
ENUM_NAMES(CurrencyType, Energy, Blood, Brain, Money, Inspiration, BiologicalMaterial, BuildingMaterial, Stardust,
           Diamond, BlindBoxCoin, BlindBoxCoupon)

// What the player has of one currency.
struct Currency {
    static constexpr double NoLimit = 2147483647;
    double Value = 0;
    double MaxLimitValue = NoLimit;
    Engine::Signal<double> OnValueChanged; // by how much; not saved

    bool CanAfford(double cost) const { return cost <= Value; }
    void Modify(double amount); // gains stop at the limit, losses at nothing
    void ModifyWithOutMaxValue(double amount);
};
REFLECT(Currency, Value, MaxLimitValue)

// An amount, as a price or a reward.
struct CurrencyReward {
    CurrencyType Type = CurrencyType::Energy;
    int64_t Count = 0;

    std::string GetDesc() const; // "100 Money"
};
REFLECT(CurrencyReward, Type, Count)

} // namespace Dusktide
