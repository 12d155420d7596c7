#pragma once

// Estimates the server's time and measures the latency. Every answer to an authentication or a ping sets the clock; in
// between it follows the device's monotonic clock, so that changing the device's time has no effect. Not thread-safe.

#include <deque>
#include <optional>

#include "net/engine/CSampling.h"
#include "net/engine/SystemProtocol.h"

namespace archery {

class ServerClock {
public:
    DateTime ServerTime(TimeSpan now) const;
    void SetServerTime(DateTime serverTime, TimeSpan now);
    TimeSpan SinceContact(TimeSpan now) const { return now - m_updateServerTime.value_or(TimeSpan{}); }

    C2SSystemProtocolData::CNotifyPingInfo SendPing(TimeSpan now, DateTime utcNow);

    // Returns false and changes nothing when no sent ping belongs to this pong.
    bool OnPong(const S2CSystemProtocolData::CNotifyPongInfo& pong, TimeSpan now);

    // True when the last ping was sent at least `limit` after the server's last answer.
    bool IsServerSilent(TimeSpan limit) const;

    int32_t LastLatencyMs() const { return m_latency.LastValue(); }
    int32_t AvgLatencyMs();
    int32_t LatencyStddevMs() const { return m_latencyStddevMs; }  // updated by AvgLatencyMs()
    DateTime LastSendPingTime() const { return m_lastSendPingTime; }
    void ResetLatency();

private:
    struct Ping {
        DateTime sentTime;  // UTC time of the device; the pong repeats it
        TimeSpan sent;
    };

    CSampling m_latency;
    int32_t m_latencyStddevMs = 0;
    DateTime m_lastServerTime;
    std::optional<TimeSpan> m_updateServerTime;
    std::deque<Ping> m_unansweredPings;
    DateTime m_lastSendPingTime;
    TimeSpan m_lastPing;
};

}  // namespace archery
