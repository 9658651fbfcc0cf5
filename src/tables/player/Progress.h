/*
 * Holds a count and its target, and derives completion, share and text from them.
 */
#pragma once

#include "engine/core/Format.h"

#include <algorithm>

namespace Dusktide {

// How far something has come.
struct Progress {
    int Count = 0, Of = 0;

    bool IsComplete() const { return Count >= Of; }
    // 3 of 4 gives 0.75 and 5 of 4 gives 1; 0 of 0 gives 0, though IsComplete is then true.
    float Ratio() const { return Of > 0 ? std::min(static_cast<float>(Count) / static_cast<float>(Of), 1.0f) : 0; }
    std::string GetDesc() const { return Engine::Format("{0} / {1}", std::min(Count, Of), Of); }
};

} // namespace Dusktide
