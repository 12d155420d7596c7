#pragma once

// The player behind a session: handles the login and all requests, and tells the client of every change of the account
// before the answer. Changes are saved before the client is told of them.

#include "server/Requests.h"
#include "server/ServerSettings.h"
#include "server/Session.h"

namespace archery {

class Player {
public:
    // All arguments must outlive the object.
    Player(Session& session, const ServerSettings& settings, PlayerStore& players, MatchQueue& matchQueue);

    void handle(const CMessage& message);
    void update();              // several times a second
    void leave();               // the session is over: ends the hunt
    void sendMissedMessages();  // sends what the player's former session could not
    int64_t pid() const { return m_account ? m_account->PID : 0; }

private:
    void login(const CLoginReq& request);
    template <class Request>
    void respond(const Request& request);
    void checkPlatform(const CCheckInterlockedPlatformReq& request);
    void linkPlatform(const CInterlockPlatformReq& request);

    void saveAndSend(Context& context);  // saves; sends the account's changes, then the answer and further messages

    // Sends the notice if it differs from the one sent last. `part` tells apart notices of the same type that are about
    // different things, for instance campaigns.
    template <class Notice>
    void sendChange(const Notice& notice, int32_t part = 0);
    template <class Part>
    void sendChanges(const Part& part);  // each notice in this part of the account
    Context makeContext();
    void save();
    bool refreshIfDue(Context& context);
    void sendAllChanges();
    void sendCampaignChanges(DateTime now);

    Session& m_session;
    const ServerSettings& m_settings;
    PlayerStore& m_players;
    MatchQueue& m_matchQueue;
    Account* m_account = nullptr;
    std::optional<Hunt> m_hunt;
    std::map<std::pair<EProtocolID, int32_t>, Bytes> m_lastSent;  // what was sent last, by message and part
    DateTime m_lastRefresh;                                       // when refreshIfDue() last updated the account
    std::mt19937 m_random{std::random_device{}()};
};

}  // namespace archery
