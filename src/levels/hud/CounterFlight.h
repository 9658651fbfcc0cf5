#pragma once

#include "ui/hud/CurrencyTipUISlot.h"

#include <functional>

namespace Dusktide {

// Icons on their way to their counter, ever faster. Only the first few are heard as they arrive.
struct CounterFlight {
    CurrencyType Type;
    Ref<CurrencyTipUISlot> Slot;
    float Growth, Fastest; // of the speed, by the frame; world units a second
    std::function<void(Object&)> OnArrive;
    float TimeLeft = 5, Speed = 0.01f;
    int Sounds = 0;

    // Moves them for a frame and destroys those that arrive. False when nobody flies any more, however that came.
    bool Step(std::vector<Ref<Object>>& icons);

private:
    bool HasArrived(Object& icon, Float3 counter) const;
};

} // namespace Dusktide
