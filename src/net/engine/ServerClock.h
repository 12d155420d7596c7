#pragma once

// The server's time as the client knows it, and how far away the server is. Every contact sets the
// clock; between contacts it runs on the device's steady time, so that setting the device's clock
// changes nothing. Its owner guards it.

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

    // Only the answer to a ping that really left counts; false for any other.
    bool OnPong(const S2CSystemProtocolData::CNotifyPongInfo& pong, TimeSpan now);

    // The last ping left that long after the last contact.
    bool IsServerSilent(TimeSpan limit) const;

    int32_t LastLatencyMs() const { return m_latency.LastValue(); }
    int32_t AvgLatencyMs();
    int32_t LatencyStddevMs() const { return m_latencyStddevMs; }  // as of the last average
    DateTime LastSendPingTime() const { return m_lastSendPingTime; }
    void ResetLatency();

private:
    struct Ping {
        DateTime sentTime;  // as the server echoes it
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
