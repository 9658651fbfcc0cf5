/*
 * Moves the credits down a little each frame, waits while the player drags them, and stops for
 * good at the bottom.
 */
#include "story/phone/CreditsPanel.h"

#include "engine/core/Time.h"

namespace Dusktide {

void CreditsPanel::OnUpdate() {
    constexpr float secondsToRead = 5;
    OpenTime += Time::Delta();
    if (OpenTime <= secondsToRead || Speed == 0 || ScrollRect->IsDragging()) return;
    const float place = ScrollRect->NormalizedPosition().Y - Time::Delta() * Speed;
    ScrollRect->SetNormalizedPosition({0, std::max(place, 0.0f)});
    // Zero is the bottom; from here on the check above returns early.
    if (place <= 0) Speed = 0;
}

} // namespace Dusktide
