#pragma once

namespace KorvaneFramework::Runtime {

// Frames a second, worked out anew after each interval.
class FpsCounter {
public:
    explicit FpsCounter(float updateInterval) : m_UpdateInterval(updateInterval) {}

    float CurrentFps() const { return m_CurrentFps; }
    float UpdateInterval() const { return m_UpdateInterval; }
    void SetUpdateInterval(float seconds) { *this = FpsCounter(seconds); }
    void Reset() { *this = FpsCounter(m_UpdateInterval); }

    void Update(float realElapseSeconds) {
        ++m_Frames;
        m_Accumulator += realElapseSeconds;
        if (m_Accumulator < m_UpdateInterval) return;
        m_CurrentFps = static_cast<float>(m_Frames) / m_Accumulator;
        m_Frames = 0;
        m_Accumulator = 0;
    }

private:
    float m_UpdateInterval; // real seconds
    float m_CurrentFps = 0;
    int m_Frames = 0;
    float m_Accumulator = 0;
};

} // namespace KorvaneFramework::Runtime
