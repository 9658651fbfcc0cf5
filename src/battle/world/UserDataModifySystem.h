#pragma once

#include "battle/world/EcsEvent.h"
#include "engine/core/Signal.h"
#include "engine/ecs/System.h"
#include "tables/player/Currency.h"

#include <array>

namespace Dusktide {

// Brings what the battle earns to the player, once a frame.
class UserDataModifySystem final : public Engine::System {
public:
    // Battle loops add what they have earned.
    static Engine::ParallelQueue<float>& GetCurrencyTypeParallelWriter(CurrencyType type) {
        return s_CurrencyDictionary[static_cast<size_t>(type)];
    }
    // What the last frame has brought.
    static float Result(CurrencyType type) { return s_CurrencyResultDictionary[static_cast<size_t>(type)]; }

    // Whether more of it would bring the player anything in this level, as offers promise.
    static bool CanEarn(CurrencyType type);

    // Somebody leaves currency behind, for the player to pick up. The screen shows it.
    static inline Signal<CurrencyType, int64_t, Float3> OnCurrencyDrop;
    static inline Signal<int, Float3> OnItemDrop;
    struct OnCurrencyDropEvent {
        Dusktide::CurrencyType CurrencyType;
        int64_t Count;
        Float3 Translation;
        void Action() const;
    };

    // Energy was earned there.
    static inline Signal<Float3> OnEnergyPaid;
    struct OnEnergyPaidEvent {
        Float3 At;
        void Action() const { OnEnergyPaid.Raise(At); }
    };

    // And things, which the player doesn't have yet.
    struct OnItemRewardEvent {
        int Id;
        Float3 Position;
        void Action() const;
    };

private:
    static constexpr size_t Currencies = static_cast<size_t>(CurrencyType::BlindBoxCoupon) + 1;

    void OnUpdate() override;
    static int RatioOf(CurrencyType type);

    static inline std::array<Engine::ParallelQueue<float>, Currencies> s_CurrencyDictionary;
    static inline std::array<float, Currencies> s_CurrencyResultDictionary{};
    EcsEvent<OnItemRewardEvent> m_OnItemRewardEvents;
    EcsEvent<OnCurrencyDropEvent> m_OnCurrencyDropEvents;
};

} // namespace Dusktide
