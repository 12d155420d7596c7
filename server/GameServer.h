#pragma once

// Accepts connections and gives each client a session, which it can resume after a lost connection. Everything runs on
// the given io_context; the server must outlive the io_context's last run.

#include <boost/asio/io_context.hpp>
#include <boost/asio/steady_timer.hpp>
#include <map>

#include "server/Player.h"

namespace archery {

class GameServer {
public:
    // Without a TLS context, connections are not encrypted. Listens on loopback only. Throws a runtime_error when the
    // settings are unusable.
    GameServer(boost::asio::io_context& io, boost::asio::ssl::context* tls, const ServerSettings& settings);

    uint16_t port() const { return m_port; }
    std::string address() const;  // "wss://localhost:8444/"

private:
    struct Client {
        Session session;
        Player player;
        int requests = 0;
        bool isSilent = false;

        Client(EPeerID peer, Bytes sharedKey, const ServerSettings& settings, PlayerStore& players,
               MatchQueue& matchQueue);
    };
    using ClientPtr = std::shared_ptr<Client>;

    boost::asio::awaitable<void> accept();
    boost::asio::awaitable<void> serve(boost::asio::ip::tcp::socket socket);
    boost::asio::awaitable<void> handleConnection(std::shared_ptr<Link> link);
    boost::asio::awaitable<void> update();
    void update(const ClientPtr& client);

    ClientPtr authenticate(const std::shared_ptr<Link>& link, const CMessage& greeting);
    ClientPtr findSession(const C2SSystemProtocolData::CAuthReq& request) const;
    ClientPtr openSession(const C2SSystemProtocolData::CAuthReq& request, Bytes& publicKey);
    void limitSessions();
    void takeRequest(const ClientPtr& client, const CMessage& message);
    void answerRequest(const ClientPtr& client, const CMessage& message);
    void forget(const ClientPtr& client);
    void end(const ClientPtr& client, std::string_view reason);

    const ServerSettings m_settings;
    boost::asio::io_context& m_io;
    boost::asio::ssl::context* m_tls;
    boost::asio::ip::tcp::acceptor m_acceptor;
    uint16_t m_port;
    PlayerStore m_players;
    MatchQueue m_matchQueue;
    std::map<EPeerID, ClientPtr> m_clients;
    int32_t m_lastPeer = 0;
    int m_connections = 0;
};

}  // namespace archery
