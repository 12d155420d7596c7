/*
 * Keeps the clock, the sockets and the timers in memory, so that time and traffic move when the
 * test says so. CreateSocket() gives the client a handle and shares the Socket behind it with the
 * test, which finds it in the list after Open(). Sent frames collect there, and the test replies
 * through deliver() or the other events. Timers run inside advanceTime(), on the caller's thread
 * and in order of their due times.
 */
#pragma once

// A simulated network: tests control the clock, see what the client sends and decide what the server does.

#include <algorithm>
#include <list>

#include "net/engine/CMessage.h"
#include "net/engine/NetEnvironment.h"

namespace archery {

class FakeNetwork : public NetEnvironment {
public:
    struct Socket {
        std::string address;
        WebSocketEvents events;
        std::vector<CMessage> sent;
        bool isAlive = true;

        // Passes bytes and not the message itself, so the client has to parse them as it would
        // from a real link.
        void deliver(const CMessage& message) const { events.received(message.ToArray()); }
        std::vector<CMessage> takeSent() { return std::exchange(sent, {}); }
    };

    TimeSpan now = TimeSpan::seconds(1000);
    DateTime utcNow = DateTime::fromUnixSeconds(1'700'000'000);
    bool isBroken = false;                         // no socket can be made
    std::vector<std::shared_ptr<Socket>> sockets;  // all that were ever opened

    Socket& last() { return *sockets.back(); }

    // Stops at each due time on the way, so work sees the clock at its own moment. With a timer
    // due at 1003 s and a period of 5 s, going from 1000 to 1010 s runs it at 1003 and 1008.
    void advanceTime(TimeSpan time) {
        const TimeSpan end = now + time;
        for (;;) {
            // Searched anew in each round, because the work may have started or stopped timers.
            auto due = std::min_element(m_timers.begin(), m_timers.end(),
                                        [](const auto& a, const auto& b) { return a->next < b->next; });
            if (due == m_timers.end() || (*due)->next > end) break;
            // The copy keeps the timer alive if its own work removes it from the list.
            const std::shared_ptr<Periodic> timer = *due;
            // An overdue timer runs at the present time, as the clock mustn't go back.
            moveTo(std::max(now, timer->next));
            // Needs a positive period: with zero the timer would stay due and the loop would go on
            // until something removed it.
            timer->next = timer->next + timer->period;
            timer->work();
        }
        moveTo(end);
    }

    TimeSpan Now() override { return now; }
    DateTime UtcNow() override { return utcNow; }

    std::unique_ptr<WebSocket> CreateSocket(const std::string& address, WebSocketEvents events) override {
        if (isBroken) throw std::runtime_error("no socket");
        struct Handle : WebSocket {
            Handle(FakeNetwork& owner, std::shared_ptr<Socket> target) : network(owner), socket(std::move(target)) {}
            // The test shares the Socket, so it can still read it after the client has dropped the
            // handle.
            ~Handle() override { socket->isAlive = false; }
            void Open() override { network.sockets.push_back(socket); }
            void Send(std::shared_ptr<const Bytes> message) override { socket->sent.emplace_back(*message); }
            FakeNetwork& network;
            std::shared_ptr<Socket> socket;
        };
        return std::make_unique<Handle>(*this, std::make_shared<Socket>(Socket{address, std::move(events), {}}));
    }

    Timer StartTimer(TimeSpan delay, TimeSpan period, std::function<void()> work) override {
        m_timers.push_back(std::make_shared<Periodic>(Periodic{now + delay, period, std::move(work)}));
        // Destroying the returned Timer takes the entry off this list, so the Timer mustn't
        // outlive the network.
        return Timer(m_timers.back().get(), [this](void* timer) {
            m_timers.remove_if([&](const auto& other) { return other.get() == timer; });
        });
    }

private:
    struct Periodic {
        TimeSpan next;
        TimeSpan period;
        std::function<void()> work;
    };
    void moveTo(TimeSpan time) {
        utcNow = utcNow + (time - now);
        now = time;
    }

    std::list<std::shared_ptr<Periodic>> m_timers;
};

}  // namespace archery
