#pragma once

#include "framework/debug/Log.h"

namespace KorvaneFramework::Runtime {

// Frames a second, worked out anew after each interval.
class FpsCounter {
public:
    explicit FpsCounter(float updateInterval) { SetUpdateInterval(updateInterval); }

    float CurrentFps() const { return m_CurrentFps; }
    float UpdateInterval() const { return m_UpdateInterval; }
    void SetUpdateInterval(float seconds) {
        if (seconds <= 0) return Log::Error("Update interval is invalid.");
        m_UpdateInterval = seconds;
        Reset();
    }
    void Reset() {
        m_CurrentFps = m_Accumulator = m_TimeLeft = 0;
        m_Frames = 0;
    }

    void Update(float realElapseSeconds) {
        ++m_Frames;
        m_Accumulator += realElapseSeconds;
        m_TimeLeft -= realElapseSeconds; // none at first, so that the first frame tells something already
        if (m_TimeLeft > 0) return;
        m_CurrentFps = m_Accumulator > 0 ? static_cast<float>(m_Frames) / m_Accumulator : 0;
        m_Frames = 0;
        m_Accumulator = 0;
        m_TimeLeft += m_UpdateInterval;
    }

private:
    float m_UpdateInterval = 0; // real seconds, like the other two
    float m_CurrentFps = 0;
    int m_Frames = 0;
    float m_Accumulator = 0, m_TimeLeft = 0;
};

} // namespace KorvaneFramework::Runtime
