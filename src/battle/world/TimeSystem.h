#pragma once

#include "engine/app/Application.h"
#include "engine/ecs/World.h"

#include <algorithm>
#include <cmath>

namespace Dusktide {

// The battle's clock. Everything that belongs to a battle runs on it, so that it pauses and speeds up as one.
struct TimeSystem {
    static inline int GameSpeed = 1;             // 0 stops, 2 is double speed, all others normal speed
    static inline float DefaultTimeSpeed = 1.1f; // at normal speed the battle runs a little faster than the clock
    static inline float TimeScale = 1;           // 0 while paused

    // Nothing moves while one of these lives, whoever else pauses and resumes meanwhile.
    class Hold {
    public:
        Hold() { ++s_Holds; }
        ~Hold() { --s_Holds; }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
    };

    static float GameTimeScale() {
        if (GameSpeed == 0 || s_Holds > 0 || Engine::Application::IsInBackground()) return 0; // nobody plays it
        return TimeScale * (GameSpeed == 2 ? 2 : DefaultTimeSpeed);
    }
    static float DeltaTime() { return Engine::World::Current().DeltaTime() * GameTimeScale(); }
    // For what comes again and again: a usual frame begins to count anew when it is due. Of what a long one is late by,
    // all counts for the next time but what usual frames would be late by too, so that both keep the same pace.
    static float CarryOver(float late, float interval) {
        constexpr float usualFrame = 1.1f / 30, rounding = 0.01f;
        const float dt = DeltaTime();
        if (dt < (1 + rounding) * usualFrame) return std::clamp(late - usualFrame, 0.0f, dt);
        return std::min(late + interval - std::ceil(interval / usualFrame - rounding) * usualFrame, dt);
    }
    static void Pause() { TimeScale = 0; }
    static void Resume() { TimeScale = 1; }

private:
    static inline int s_Holds = 0;
};

} // namespace Dusktide
