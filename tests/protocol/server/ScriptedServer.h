/*
 * Accepts WebSocket clients on a loopback port, takes the first message of each as a key exchange,
 * and answers it with a session that receives the client's later messages. All network work runs
 * on one thread inside m_io, so m_session is touched only there and needs no lock. The logins are
 * also read by the test's thread, hence the mutex. A test connects to address(), sends through
 * withSession and looks at logins.
 */
#pragma once

// A game server in the test's own process that sends exactly what the test wants, without encryption.

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <mutex>
#include <thread>

#include "net/engine/CCryptographicKey.h"
#include "net/game/GameSettings.h"
#include "server/Session.h"

namespace archery {

class ScriptedServer {
public:
    // Port 0 lets the system choose a free port, which address() reports. The acceptor already
    // listens before the thread starts, so a client may connect as soon as the constructor
    // returns.
    explicit ScriptedServer(const GameSettings& settings)
        : m_group{settings.dh_prime, settings.dh_generator},
          m_acceptor(m_io, {boost::asio::ip::address_v4::loopback(), 0}),
          m_thread([this] {
              boost::asio::co_spawn(m_io, accept(), boost::asio::detached);
              m_io.run();
          }) {}
    ~ScriptedServer() {
        // The thread uses the other members, so it must have ended before they are destroyed.
        m_io.stop();
        m_thread.join();
    }

    std::string address() const { return "ws://localhost:" + std::to_string(m_acceptor.local_endpoint().port()) + "/"; }

    // Sends messages to the client that connected last.
    void withSession(std::function<void(Session&)> action) {
        // Returns before the action has run. A client must have completed the key exchange by
        // then, because m_session is empty until that point.
        boost::asio::post(m_io, [this, action] {
            action(*m_session);
            m_session->flush();
        });
    }

    std::vector<CLoginInfo> logins() const {
        std::lock_guard guard(m_lock);
        return m_logins;
    }

private:
    boost::asio::awaitable<void> accept() {
        for (;;) {
            auto socket = co_await m_acceptor.async_accept(boost::asio::use_awaitable);
            boost::asio::co_spawn(m_io, converse(std::move(socket)), boost::asio::detached);
        }
    }

    boost::asio::awaitable<void> converse(boost::asio::ip::tcp::socket socket) {
        const auto link = co_await Link::open(std::move(socket), nullptr);
        std::optional<Bytes> frame = co_await link->receive();
        const auto request = CMessage(std::move(*frame)).ToProtocolData<C2SSystemProtocolData::CAuthReq>();
        CCryptographicKey key(m_group);
        key.DeriveSharedKey(request->MyPublicKey);
        const auto session = std::make_shared<Session>(EPeerID{1}, "session", key.SharedKey(), false);
        // Captures a plain pointer: a shared one would make the session own itself through its
        // handler and never be freed.
        session->onRequest = [this, self = session.get()](const CMessage& message) {
            if (message.ProtocolID() != C2GSProtocol::LoginReq) return;
            std::lock_guard guard(m_lock);
            m_logins.push_back(*self->read<CLoginReq>(message)->LoginInfo);
        };
        S2CSystemProtocolData::CAuthAck answer;
        answer.SessionID = session->id();
        answer.PeerID = session->peer();
        answer.OpponentPublicKey = key.PublicKey();
        answer.TimeOutReConnectSec = 60;
        answer.PingIntervalSec = 10;
        answer.ServerTime = DateTime::utcNow();
        // Set before the answer is sent, so a client that has the answer can be reached by
        // withSession.
        m_session = session;
        session->attach(link);
        session->send(answer);
        while ((frame = co_await link->receive())) session->receive(std::move(*frame));
    }

    const KeyGroup m_group;
    boost::asio::io_context m_io{1};
    boost::asio::ip::tcp::acceptor m_acceptor;
    std::shared_ptr<Session> m_session;
    mutable std::mutex m_lock;  // guards the logins
    std::vector<CLoginInfo> m_logins;
    // Declared last, so that everything the thread uses exists when it starts.
    std::thread m_thread;
};

}  // namespace archery
