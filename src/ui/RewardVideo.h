#pragma once

#include "engine/core/Ref.h"

#include <functional>

namespace Dusktide {

// A film for a reward, of the offer with this number. Whoever gets no film is told why. The reward comes only while its
// owner is there; without one it comes in any case.
void ShowRewardVideo(const Engine::Tracked* owner, int offer, std::function<void()> onReward);
void ShowAdErrorDialog();

bool AreFilmsShown(); // in this build; where they aren't, nobody offers one

} // namespace Dusktide
