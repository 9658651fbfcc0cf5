#pragma once

#include "engine/ecs/ParallelQueue.h"
#include "engine/ecs/System.h"
#include "playerdata/Currency.h"

#include <array>

namespace Dusktide {

// Brings what the battle earns to the player, once a frame.
class UserDataModifySystem final : public Engine::System {
public:
    static inline float EnergyRatio = 1; // of the energy that flows in by itself; offers raise it for a battle

    // Battle loops add what they have earned.
    static Engine::ParallelQueue<float>& GetCurrencyTypeParallelWriter(CurrencyType type) {
        return s_CurrencyDictionary[static_cast<size_t>(type)];
    }
    // What the last frame has brought.
    static float Result(CurrencyType type) { return s_CurrencyResultDictionary[static_cast<size_t>(type)]; }

private:
    static constexpr size_t Currencies = static_cast<size_t>(CurrencyType::BlindBoxCoupon) + 1;

    void OnUpdate() override;

    static inline std::array<Engine::ParallelQueue<float>, Currencies> s_CurrencyDictionary;
    static inline std::array<float, Currencies> s_CurrencyResultDictionary{};
};

} // namespace Dusktide
