#pragma once

#include "engine/app/Application.h"
#include "engine/ecs/World.h"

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
    static int Holds() { return s_Holds; }

    static float GameTimeScale() {
        if (GameSpeed == 0 || s_Holds > 0 || Engine::Application::IsInBackground()) return 0; // nobody plays it
        return TimeScale * (GameSpeed == 2 ? 2 : DefaultTimeSpeed);
    }
    static float DeltaTime() { return Engine::World::Current().DeltaTime() * GameTimeScale(); }
    static constexpr float UsualFrame = 1.1f / 30; // in seconds of the battle: all its rules are made for such
    static void Pause() { TimeScale = 0; }
    static void Resume() { TimeScale = 1; }

private:
    static inline int s_Holds = 0;
};

} // namespace Dusktide
