#pragma once

#include <cstdint>

namespace Engine {

// The frame's clocks. All of them stand still during a frame; the frame loop advances them once.
struct Time {
    static float Delta();     // game seconds since the last frame: real seconds × Scale
    static float RealDelta(); // real seconds since the last frame, at most MaxDelta
    static double Now();      // game seconds since the start
    static double RealNow();
    static int64_t Frame();

    static inline float Scale = 1; // 0 stops everything that runs on game time
    static constexpr float FixedStep = 0.02f;
    static constexpr float MaxDelta = 0.1f; // after a stall the game goes on slowly instead of jumping

    static int64_t UtcTicks(); // of 100 ns, since year 1
    static int64_t LocalTicks();

    static void Advance(float realSeconds);
    static constexpr int64_t ScriptStart = 638'397'072'000'000'000; // 2024-01-01 12:00
    static void StartScriptClock(int64_t ticks = ScriptStart);      // from now on dates follow the frames
    static void StopScriptClock();
    static bool IsScripted();
    static inline bool IsTold = true; // false: as if no time server answered
};

} // namespace Engine
