/*
 * Moves a group of icons towards the counter in Slot, one frame for each call of Step. The caller
 * keeps the list and calls again until Step returns false. Icons still in the list when time runs
 * out or the counter disappears aren't destroyed here but left to the caller.
 */
#include "levels/hud/CounterFlight.h"

#include "engine/core/Time.h"
#include "framework/utility/Coroutine.h"
#include "levels/hud/CurrencyDrop.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

bool CounterFlight::Step(std::vector<Ref<Object>>& icons) {
    if (!Slot || !Slot->Value || TimeLeft <= 0) return false;
    constexpr int mostSounds = 5;
    const Float3 counter = Slot->Value->Icon->Owner().WorldPosition();
    std::erase_if(icons, [&](const Ref<Object>& icon) {
        if (!icon) return true;
        if (!HasArrived(*icon, counter)) return false;
        if (OnArrive) OnArrive(*icon);
        icon->Destroy();
        // Icons that arrive together are heard 0.1 seconds apart, the fifth after 0.4. The type is
        // copied because the flight may be over by then.
        if (Sounds < mostSounds)
            Utility::Coroutine::Run(Utility::Coroutine::DelaySecondMethod(
                0.1f * static_cast<float>(Sounds++), [type = Type] { CurrencyDrop::PlayCurrencySound(type); }));
        return true;
    });
    // From 0.01 with a growth of 1.5 and a limit of 100, full speed is reached after 23 frames.
    Speed = std::min(Speed * Growth, Fastest);
    TimeLeft -= Time::Delta();
    return !icons.empty();
}

bool CounterFlight::HasArrived(Object& icon, Float3 counter) const {
    constexpr float near = 1;
    const Float3 at = icon.WorldPosition();
    const Float2 left = counter.Xy() - at.Xy();
    const float distance = Length(left);
    if (distance <= near) return true;
    // The distance is above 1 here, so the division can't fail.
    const Float2 step = left * (std::min(Speed * Time::Delta(), distance) / distance); // never past the counter
    icon.SetWorldPosition(at + Float3{step.X, step.Y});
    return false;
}

} // namespace Dusktide
