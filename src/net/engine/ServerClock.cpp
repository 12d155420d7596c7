/*
 * Turns pings and pongs into a clock and a latency. SendPing remembers each ping's UTC and
 * monotonic time; OnPong finds the ping by the first, measures the round trip with the second and
 * sets the clock, from which ServerTime counts on.
 */
#include "net/engine/ServerClock.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace archery {

static int64_t roundedMilliseconds(TimeSpan span) {
    return std::llround(static_cast<double>(span.ticks) / TimeSpan::TicksPerMillisecond);
}

// Before the server's first answer this is in the year 1, so that callers can tell it from a real time.
DateTime ServerClock::ServerTime(TimeSpan now) const {
    constexpr int64_t Longest = std::numeric_limits<int32_t>::max();
    const int64_t elapsed =
        m_updateServerTime ? std::clamp<int64_t>(roundedMilliseconds(now - *m_updateServerTime), 0, Longest) : Longest;
    return m_lastServerTime + TimeSpan::milliseconds(elapsed);
}

void ServerClock::SetServerTime(DateTime serverTime, TimeSpan now) {
    m_lastServerTime = serverTime;
    m_updateServerTime = now;
}

C2SSystemProtocolData::CNotifyPingInfo ServerClock::SendPing(TimeSpan now, DateTime utcNow) {
    constexpr size_t MaxUnanswered = 16;
    if (m_unansweredPings.size() >= MaxUnanswered) m_unansweredPings.pop_front();
    m_unansweredPings.push_back({utcNow, now});
    m_lastSendPingTime = utcNow;
    m_lastPing = now;
    // Must come before the return statement, because it also updates m_latencyStddevMs.
    const int32_t average = AvgLatencyMs();
    return {LastLatencyMs(), average, m_latencyStddevMs, utcNow};
}

bool ServerClock::OnPong(const S2CSystemProtocolData::CNotifyPongInfo& pong, TimeSpan now) {
    const auto ping = std::find_if(m_unansweredPings.begin(), m_unansweredPings.end(),
                                   [&](const Ping& sent) { return sent.sentTime == pong.PingSentTime; });
    if (ping == m_unansweredPings.end()) return false;
    const auto roundTrip = static_cast<int32_t>(std::clamp<int64_t>(roundedMilliseconds(now - ping->sent), 0, 60'000));
    // Older pings go too, so a late pong to one of them is refused and cannot set the clock again.
    m_unansweredPings.erase(m_unansweredPings.begin(), ping + 1);
    m_latency.Regist(roundTrip);
    // The answer is taken to have travelled for half the round trip, rounded up: 85 ms adds 43.
    SetServerTime(pong.ServerTime + TimeSpan::milliseconds((roundTrip + 1) / 2), now);
    return true;
}

bool ServerClock::IsServerSilent(TimeSpan limit) const {
    // Compares with the last ping and not with the present, so time in which no ping was sent does
    // not count as silence.
    return m_lastSendPingTime.isSet() && m_updateServerTime && m_lastPing >= *m_updateServerTime + limit;
}

int32_t ServerClock::AvgLatencyMs() {
    return m_latency.GetValue(m_latencyStddevMs);
}

// Leaves the server time alone, so the clock runs on.
void ServerClock::ResetLatency() {
    m_latency.Clear();
    m_latencyStddevMs = 0;
    m_lastSendPingTime = {};
    m_unansweredPings.clear();
}

}  // namespace archery
