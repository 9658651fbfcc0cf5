/*
 * Moves the brightness by one per second, so a swing between 0.4 and 1 takes about 0.6 seconds.
 */
#include "ui/widgets/Flashing.h"

#include "engine/core/Time.h"

namespace Dusktide {

void Flashing::OnUpdate() {
    FlashingValue += Time::Delta() * static_cast<float>(Direction);
    // The value may overshoot by a frame's step before it turns.
    if (FlashingValue > 1) Direction = -1;
    if (FlashingValue < 0.4f) Direction = 1;
    Get<Image>()->Color = White * FlashingValue;
}

void Flashing::Pause() {
    Get<Image>()->Color = White;
    SetEnabled(false);
}

void Flashing::Resume() {
    SetEnabled(true);
    FlashingValue = 1;
    Direction = 1;
}

} // namespace Dusktide
