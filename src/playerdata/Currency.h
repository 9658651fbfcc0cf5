/*
 * Names the game's currencies and pairs one with a count, so that prices and rewards share a type.
 */
#pragma once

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
// Repeats the enum's names in its order; a new currency has to be added to both.
ENUM_NAMES(CurrencyType, Energy, Blood, Brain, Money, Inspiration, BiologicalMaterial, BuildingMaterial, Stardust,
           Diamond, BlindBoxCoin, BlindBoxCoupon)

// An amount, as a price or a reward.
struct CurrencyReward {
    CurrencyType Type = CurrencyType::Energy;
    int64_t Count = 0;

    std::string GetDesc() const; // "100 Money"
};
REFLECT(CurrencyReward, Type, Count)

} // namespace Dusktide
