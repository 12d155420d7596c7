/*
 * Measures elapsed real time as the distance from a start time. Pausing is handled by moving that
 * start time forward on Resume(), while a pause time of 0 means not paused.
 */
#pragma once

#include "core/MonoBehaviourObject.h"
#include "core/TimeHelper.h"

namespace archery {

// A stopwatch in real time that its owner pauses and resumes with the app.
class IgnoreTimeScaleTimer : public MonoBehaviourObject {
public:
    void Play() {
        m_fStartTime = TimeHelper::realtimeSinceStartup();
        m_fLastPauseTime = 0;
        m_isPlaying = true;
    }
    void Stop() { m_isPlaying = false; }
    void Pause() {
        if (m_isPlaying) m_fLastPauseTime = TimeHelper::realtimeSinceStartup();
    }
    void Resume() {
        if (!m_isPlaying || m_fLastPauseTime <= 0) return;
        // Started at 10, paused at 15 and resumed at 20, the start becomes 15, so at 22 time()
        // gives 7.
        m_fStartTime += TimeHelper::realtimeSinceStartup() - m_fLastPauseTime;
        m_fLastPauseTime = 0;
    }
    bool IsPlaying() const { return m_isPlaying; }
    float time() const { return m_isPlaying ? TimeHelper::realtimeSinceStartup() - m_fStartTime : 0; }

private:
    float m_fStartTime = 0;
    float m_fLastPauseTime = 0;
    bool m_isPlaying = false;
};

}  // namespace archery
