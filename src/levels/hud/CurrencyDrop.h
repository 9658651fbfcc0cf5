#pragma once

#include "levels/hud/CurrencyDropParticle.h"

namespace Dusktide {

// Currency that lies on the battlefield in small pick-ups and flies to its counter. Whatever happens to the drop, the
// player gets all of it.
class CurrencyDrop final : public Component {
public:
    Ref<CurrencyDropParticle> PickUp; // copied for each

    static void Drop(CurrencyType type, int64_t count, Float3 at);
    static void CollectAll(); // what is still on its way arrives now
    static void PlayCurrencySound(CurrencyType type);
    static std::vector<double> Shares(int64_t count); // of its pick-ups

    void Create(CurrencyType type, int64_t count); // of what has been promised to the player

private:
    Routine Scatter(CurrencyType type);
    Routine FlyTo(CurrencyType type, Ref<CurrencyTipUISlot> slot);
    void Collect(CurrencyTipUISlot* slot);

    std::vector<Ref<CurrencyDropParticle>> m_CurrencyDropObjects;
};
REFLECT_DERIVED(CurrencyDrop, Component, PickUp)

} // namespace Dusktide
