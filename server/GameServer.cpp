/*
 * Carries clients from an accepted socket to a running session and keeps that session apart from
 * the link it uses. Each link has its own coroutine, which authenticates the first frame and
 * passes the later ones to the session; the session hands requests back through onRequest, and
 * these reach the player by way of takeRequest and answerRequest. A second loop runs every tenth
 * of a second to update players, cut silent links and forget sessions that were not resumed. Both
 * work on m_clients, where a session stays after its link is gone. An exception while serving a
 * client ends that client's session and no other.
 */
#include "server/GameServer.h"

#include <openssl/crypto.h>

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/use_awaitable.hpp>

#include "engine/base/Log.h"
#include "net/engine/CCryptographicKey.h"
#include "server/MovableClock.h"

namespace archery {

namespace asio = boost::asio;
using asio::use_awaitable;
using asio::ip::tcp;
using namespace std::chrono_literals;

// The time a new link has to send its first frame. A refused client gets twice as long to
// disconnect.
static constexpr auto GreetingLimit = 5s;

// The player is constructed with the session, so session must stay declared before player in the
// struct.
GameServer::Client::Client(EPeerID peer, Bytes sharedKey, const ServerSettings& settings, PlayerStore& players,
                           MatchQueue& matchQueue)
    : session(peer, randomHex(16), std::move(sharedKey), settings.bulk),
      player(session, settings, players, matchQueue) {}

// The port is read back from the acceptor, so with game_port 0 m_port holds the one that the
// system chose. For this m_acceptor must be declared before m_port.
GameServer::GameServer(asio::io_context& io, asio::ssl::context* tls, const ServerSettings& settings)
    : m_settings(settings),
      m_io(io),
      m_tls(tls),
      m_acceptor(io, tcp::endpoint(asio::ip::address_v4::loopback(), static_cast<uint16_t>(settings.game_port))),
      m_port(m_acceptor.local_endpoint().port()),
      m_players(fs::path(settings.data_dir) / "players", static_cast<size_t>(settings.max_players)),
      m_matchQueue{TimeSpan::seconds(settings.duel_wait_seconds), {}} {
    if (settings.dh_prime.empty() || settings.dh_generator.empty())
        throw std::runtime_error("the settings lack dh_prime or dh_generator");
    CCryptographicKey({settings.dh_prime, settings.dh_generator});  // throws now if the key group is invalid
    // The loops are started last, so that none is left running for a server whose constructor has
    // thrown.
    asio::co_spawn(io, accept(), asio::detached);
    asio::co_spawn(io, update(), asio::detached);
}

std::string GameServer::address() const {
    return (m_tls ? "wss://localhost:" : "ws://localhost:") + std::to_string(m_port) + "/";
}

// ---- links

asio::awaitable<void> GameServer::accept() {
    for (;;) {
        boost::system::error_code error;
        tcp::socket socket = co_await m_acceptor.async_accept(asio::redirect_error(use_awaitable, error));
        // At the limit the accepted socket is closed as it goes out of scope. The pause keeps the
        // loop from spinning when accepting fails again and again.
        if (error || m_connections >= m_settings.max_connections) {
            asio::steady_timer pause(m_io, 50ms);
            co_await pause.async_wait(use_awaitable);
            continue;
        }
        asio::co_spawn(m_io, serve(std::move(socket)), asio::detached);
    }
}

asio::awaitable<void> GameServer::serve(tcp::socket socket) {
    ++m_connections;
    // The exception is caught here so that the count below is lowered on failure too. Otherwise
    // each failed link would take up a place of max_connections for good.
    try {
        auto link = co_await Link::open(std::move(socket), m_tls);
        if (link) co_await handleConnection(link);
    } catch (const std::exception& error) {
        log::throttledWarning("A link has failed: ", error.what());
    }
    --m_connections;
}

asio::awaitable<void> GameServer::handleConnection(std::shared_ptr<Link> link) {
    asio::steady_timer timeout(m_io, GreetingLimit);
    // The handler shares ownership of the link, so the link is still there when the time is up. On
    // an early return the timer's destructor cancels the wait.
    timeout.async_wait([link](boost::system::error_code cancelled) {
        if (!cancelled) link->close();
    });
    std::optional<Bytes> frame = co_await link->receive();
    if (!frame) co_return;
    const ClientPtr client = authenticate(link, CMessage(std::move(*frame)));
    if (!client) {  // the answer reported the error; the client disconnects
        // Setting a new time cancels the first wait, whose handler then does nothing. That is why
        // a second wait is started.
        timeout.expires_after(2 * GreetingLimit);
        timeout.async_wait([link](boost::system::error_code cancelled) {
            if (!cancelled) link->close();
        });
        co_await link->receive();
        link->close();
        co_return;
    }
    timeout.cancel();

    while ((frame = co_await link->receive())) {
        // Frames for a silent client are still read, but thrown away, so the link stays open
        // without an answer.
        if (client->isSilent) continue;
        try {
            client->session.receive(std::move(*frame));
            client->session.flush();
        } catch (const std::exception& error) {
            end(client, error.what());
            break;
        }
    }
    // The session is told which link has ended, because a reconnect may have attached a newer one
    // by now. It stays in m_clients and can be resumed.
    client->session.detach(link.get());
    link->close();
}

// ---- sessions

GameServer::ClientPtr GameServer::authenticate(const std::shared_ptr<Link>& link, const CMessage& greeting) {
    if (greeting.ProtocolID() != C2SSystemProtocol::AuthReq)
        throw std::runtime_error("its first message is not an authentication request");
    const auto request = greeting.ToProtocolData<C2SSystemProtocolData::CAuthReq>();
    if (!request) throw std::runtime_error("its first message is empty");

    const bool isReconnect = request->PrevPeerID != EPeerID::None;
    S2CSystemProtocolData::CAuthAck answer;
    // Only a new session fills in the public key. A resumed one goes on with the key derived when
    // it was opened.
    const ClientPtr client = isReconnect ? findSession(*request) : openSession(*request, answer.OpponentPublicKey);
    if (client) {
        answer.IsReConnect = isReconnect;
        answer.SessionID = client->session.id();
        answer.PeerID = client->session.peer();
    } else {
        answer.ErrorCode = isReconnect ? ESystemErrorCode::FAILED_RECONNECT : ESystemErrorCode::INVALID;
    }
    answer.TimeOutReConnectSec = m_settings.resume_seconds;
    answer.PingIntervalSec = m_settings.ping_seconds;
    answer.IsUtcServerTime = true;
    answer.EnableBulkSend = m_settings.bulk;
    answer.MaxProtocolLength = 8;
    answer.ServerTime = MovableClock::now();
    answer.ReSendCnt = 5;
    answer.CountryCode = m_settings.country_code;
    const auto message = std::make_shared<CMessage>(CMessage::FromProtocolData(answer));
    // The answer goes straight to the link and before attach, so that it precedes whatever the
    // session sends there.
    link->send({message, &message->ToArray()});
    if (client) {
        client->isSilent = false;
        client->session.attach(link);
    }
    return client;
}

GameServer::ClientPtr GameServer::findSession(const C2SSystemProtocolData::CAuthReq& request) const {
    const auto found = m_clients.find(request.PrevPeerID);
    if (found == m_clients.end() || m_settings.forget_sessions) return nullptr;
    const std::string& id = found->second->session.id();
    // The sizes are compared first because CRYPTO_memcmp reads the same number of bytes from both.
    // Its running time does not depend on where the ids differ.
    const bool isTheirs = id.size() == request.PrevSessionID.size() &&
                          CRYPTO_memcmp(id.data(), request.PrevSessionID.data(), id.size()) == 0;
    return isTheirs ? found->second : nullptr;
}

GameServer::ClientPtr GameServer::openSession(const C2SSystemProtocolData::CAuthReq& request, Bytes& publicKey) {
    CCryptographicKey key({m_settings.dh_prime, m_settings.dh_generator});
    if (request.KeySize != key.KeySize()) {
        log::throttledWarning("Refused a client with the wrong key size");
        return nullptr;
    }
    key.DeriveSharedKey(request.MyPublicKey);
    publicKey = key.PublicKey();
    // Room is made before the new client is added, so that it cannot be the one dropped.
    limitSessions();
    const EPeerID peer{++m_lastPeer};
    auto client = std::make_shared<Client>(peer, key.SharedKey(), m_settings, m_players, m_matchQueue);
    // The client owns the session, and the session owns this callback. A shared pointer in it
    // would form a cycle and keep the client alive for good.
    client->session.onRequest = [this, weak = std::weak_ptr(client)](const CMessage& message) {
        if (const ClientPtr owner = weak.lock()) takeRequest(owner, message);
    };
    return m_clients[peer] = client;
}

// Limits how many sessions are kept: drops the one that has been silent longest, disconnected clients first.
void GameServer::limitSessions() {
    // With max_connections at 100, the limit is 200 sessions, as those waiting to be resumed count
    // too.
    if (m_clients.size() < 2 * static_cast<size_t>(m_settings.max_connections)) return;
    const auto longest = std::min_element(m_clients.begin(), m_clients.end(), [](const auto& a, const auto& b) {
        return std::pair(a.second->session.isAttached(), a.second->session.lastHeard()) <
               std::pair(b.second->session.isAttached(), b.second->session.lastHeard());
    });
    // A copy of the pointer is passed, because forget erases the map entry and would otherwise
    // destroy the client it is still using.
    forget(ClientPtr(longest->second));
}

// Also ends the player's hunt or duel. A duel's opponent is told.
void GameServer::forget(const ClientPtr& client) {
    client->player.leave();
    m_clients.erase(client->session.peer());
}

void GameServer::end(const ClientPtr& client, std::string_view reason) {
    log::throttledWarning("Ended the session of peer ", static_cast<int>(client->session.peer()), ": ", reason);
    client->session.end();
    forget(client);
}

asio::awaitable<void> GameServer::update() {
    asio::steady_timer timer(m_io);
    for (;;) {
        timer.expires_after(100ms);
        co_await timer.async_wait(use_awaitable);
        m_players.savePending();
        const TimeSpan now = monotonicTime();
        for (const auto& [peer, client] : std::map(m_clients)) {  // a copy: ending a session changes m_clients
            const Session& session = client->session;
            const double silence = TimeSpan{now.ticks - session.lastHeard().ticks}.totalSeconds();
            // Cutting a link leaves the session resumable; only the first case deletes it. With
            // resume_seconds 60 and ping_seconds 10, an attached client is cut after more than 30
            // seconds of silence, and a detached one is forgotten after more than 60.
            if (!session.isAttached() && silence > m_settings.resume_seconds)
                forget(client);
            else if (session.isAttached() && silence > 3 * m_settings.ping_seconds)
                client->session.cutLink();
            else if (!client->isSilent)
                update(client);
        }
    }
}

void GameServer::update(const ClientPtr& client) {
    try {
        client->player.update();
        client->session.flush();
        client->session.update();
    } catch (const std::exception& error) {
        end(client, error.what());
    }
}

// ---- requests

void GameServer::takeRequest(const ClientPtr& client, const CMessage& message) {
    if (m_settings.late_ms <= 0) return answerRequest(client, message);
    auto timer = std::make_shared<asio::steady_timer>(m_io, std::chrono::milliseconds(m_settings.late_ms));
    // A delayed answer runs outside the receiving loop, so it has to flush and catch errors by
    // itself. The handler holds the timer, which would otherwise be destroyed, and its wait
    // cancelled, on return.
    timer->async_wait([this, timer, client, message](boost::system::error_code) {
        try {
            answerRequest(client, message);
            client->session.flush();
        } catch (const std::exception& error) {
            end(client, error.what());
        }
    });
}

void GameServer::answerRequest(const ClientPtr& client, const CMessage& message) {
    // A delayed request can arrive after its session has ended, since its timer keeps the client
    // alive.
    if (client->session.hasEnded()) return;
    // The count rises once, when the lambda is created, so the checks below all test the same
    // number. With drop_after 3, requests 3, 6 and 9 are due; 0 switches a setting off.
    const auto isDue = [count = ++client->requests](int32_t after) { return after > 0 && count % after == 0; };
    if (isDue(m_settings.silent_after)) client->isSilent = true;
    if (client->isSilent || static_cast<int32_t>(message.ProtocolID()) == m_settings.deaf_to) return;
    if (isDue(m_settings.reject_after)) return end(client, "the setting reject_after asks for it");

    const int64_t before = client->player.pid();
    client->player.handle(message);
    // Ending a session erases it from m_clients, hence the copy of the map. The others are ended
    // before this player gets the missed messages.
    if (client->player.pid() != before) {  // a login ends the player's other sessions
        for (const auto& [peer, other] : std::map(m_clients))
            if (other != client && other->player.pid() == client->player.pid()) end(other, "logged in elsewhere");
        client->player.sendMissedMessages();
    }
    if (isDue(m_settings.drop_after)) {
        // The flush comes first, so that the answer is handed over before the link is cut.
        client->session.flush();
        client->session.cutLink();
    }
}

}  // namespace archery
