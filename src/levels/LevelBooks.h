#pragma once

#include "engine/core/Signal.h"
#include "engine/ecs/System.h"

namespace Dusktide {

// Keeps the books of the battle (LevelAttempt): it counts the fallen, clears them away and lets some rise again.
class LevelBooks final : public Engine::System {
public:
    static inline Engine::Signal<> OnCountsChanged;
    static void CountUnits();
    static void CountDeaths(); // those who have fallen since the last time

private:
    void OnUpdate() override;
    void RaiseInfected();
    void FadeAndRemove(float dt);
};

} // namespace Dusktide
