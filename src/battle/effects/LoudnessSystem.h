#pragma once

#include "engine/ecs/System.h"

namespace Dusktide {

using namespace Engine;

// Battles breathe: they are quiet while the horde is on its way, louder in a fight, and swell for what the player has
// waited for.
class LoudnessSystem final : public System {
public:
    static void Swell() { s_Swell = SwellSeconds; } // main thread

    static constexpr float SwellSeconds = 2.5f;
    static constexpr float Waiting = 0.45f, Fighting = 0.7f; // of the full loudness, which only swells have

    float Current() const { return m_Loudness; }

private:
    void OnUpdate() override;

    static inline float s_Swell = 0;
    float m_Fight = 0; // seconds until it counts as over
    float m_Loudness = 1;
};

} // namespace Dusktide
