#include "engine/audio/Limiter.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {

void Limiter::Process(Block& block) {
    constexpr float recovery = 0.01f; // back to full in a third of a second: slow enough not to be heard as pumping
    float peak = 0;
    for (const float sample : block) peak = std::max(peak, std::fabs(sample));
    const float allowedNext = peak > m_Ceiling ? m_Ceiling / peak : 1;

    // Between two gains that the held block bears, every gain is borne.
    const float from = m_Gain;
    const float to = std::min({from + recovery, m_Allowed, allowedNext});
    for (size_t i = 0; i < m_Held.size(); ++i)
        m_Held[i] *= from + (to - from) * static_cast<float>(i / 2) / static_cast<float>(Frames);

    m_Gain = to;
    m_Allowed = allowedNext;
    std::swap(m_Held, block);
}

} // namespace Engine
