/*
 * Holds the frame clocks, which Advance alone moves, and takes dates either from the system clock
 * or, while the script clock runs, from real frame time.
 */
#include "engine/core/Time.h"

#include <algorithm>
#include <chrono>
#include <ctime>

namespace Engine {
namespace {

constexpr int64_t TicksPerSecond = 10'000'000;
constexpr int64_t UnixEpochTicks = 621'355'968'000'000'000;

float s_Delta = 0, s_RealDelta = 0;
double s_Now = 0, s_RealNow = 0;
int64_t s_Frame = 0;
bool s_ScriptClock = false;
int64_t s_ScriptClockTicks = 0;
double s_ScriptClockStart = 0;

} // namespace

float Time::Delta() { return s_Delta; }
float Time::RealDelta() { return s_RealDelta; }
double Time::Now() { return s_Now; }
double Time::RealNow() { return s_RealNow; }
int64_t Time::Frame() { return s_Frame; }

int64_t Time::UtcTicks() {
    // A script clock started at RealNow 5 and read at 7.5 gives its start ticks plus 25,000,000.
    if (s_ScriptClock)
        return s_ScriptClockTicks + static_cast<int64_t>((s_RealNow - s_ScriptClockStart) * TicksPerSecond);
    using namespace std::chrono;
    return UnixEpochTicks + duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100;
}

int64_t Time::LocalTicks() {
    const int64_t utc = UtcTicks();
    if (s_ScriptClock) return utc;
    const std::time_t seconds = (utc - UnixEpochTicks) / TicksPerSecond;
    std::tm local{};
    tzset(); // the device may have travelled since
    localtime_r(&seconds, &local);
    // tm_gmtoff counts seconds east of UTC, daylight saving included: two hours are 7,200 s or
    // 72,000,000,000 ticks.
    return utc + local.tm_gmtoff * TicksPerSecond;
}

void Time::Advance(float realSeconds) {
    s_RealDelta = std::clamp(realSeconds, 0.0f, MaxDelta);
    // The clamp comes before Scale: a stall of 0.25 s counts as 0.1 s, and at Scale 2 Delta is
    // then 0.2. A negative Scale stops game time instead of turning it back.
    s_Delta = s_RealDelta * std::max(Scale, 0.0f);
    s_RealNow += s_RealDelta;
    s_Now += s_Delta;
    ++s_Frame;
}

void Time::StartScriptClock(int64_t ticks) {
    s_ScriptClock = true;
    s_ScriptClockTicks = ticks;
    s_ScriptClockStart = s_RealNow;
}
void Time::StopScriptClock() { s_ScriptClock = false; }
bool Time::IsScripted() { return s_ScriptClock; }

} // namespace Engine
