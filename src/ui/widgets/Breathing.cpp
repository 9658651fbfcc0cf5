/*
 * Stretches the height on a sine of about 2.4 seconds while the width shrinks by 0.6 of that; the
 * Id shifts the phase.
 */
#include "ui/widgets/Breathing.h"

#include "engine/core/Time.h"

#include <cmath>

namespace Dusktide {

void Breathing::OnUpdate() {
    // Taken once, since LocalScale is overwritten below; the width is built from it too.
    if (m_Size == 0) m_Size = Owner().LocalScale.Y;
    const double breath = std::sin(Engine::Time::RealNow() * 2.6 + Owner().Id() * 1.7);
    const float by = Strength * static_cast<float>(breath);
    Owner().LocalScale = {m_Size * (1 - by * 0.6f), m_Size * (1 + by), 1};
}

} // namespace Dusktide
