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

    // 100 ns ticks since year 1. A script's clock starts at a fixed date and follows its frames.
    static int64_t UtcTicks();
    static int64_t LocalTicks();

    static void Advance(float realSeconds);
    static void StartScriptClock(); // from now on dates follow the frames
    static bool IsScripted();
};

} // namespace Engine
