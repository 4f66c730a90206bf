#pragma once

namespace ZCore {

// A count-down that its owner advances by hand: SetCountDown, then Update and IsJustDone in every step.
class ZTimer {
public:
    void SetCountDown(float time) { m_Time = m_LastTime = m_TotalTime = time; }
    void Update(float dt) {
        m_LastTime = m_Time;
        m_Time = m_Time > 0 ? m_Time - dt : -1;
        // Sums of floats drift: what is left of ten steps of 0.1 s must not take an eleventh.
        if (m_Time > 0 && m_Time < dt / 25) m_Time = 0;
    }

    bool IsDone() const { return m_Time <= 0; }
    // True once for each time that it runs out.
    bool IsJustDone() {
        const bool justDone = m_Time <= 0 && (m_LastTime != m_Time || m_Time == 0);
        if (justDone) m_Time = m_LastTime = -1;
        return justDone;
    }
    // How much of the time has passed; more than 1 after it ran out.
    float GetPercent() const { return m_TotalTime == 0 ? 1 : 1 - m_Time / m_TotalTime; }
    // The seconds that are left.
    float GetExistTime() const { return m_Time; }

private:
    float m_Time = 0;  // -1 once it ran out and was noticed
    float m_LastTime = -1;
    float m_TotalTime = 0;
};

}  // namespace ZCore
