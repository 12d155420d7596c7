#pragma once

// A client as a person: logs in, asks, and is told of every change of the account before the answer.
// What was granted is on disk before the client hears of it.

#include "server/Requests.h"
#include "server/ServerSettings.h"
#include "server/Session.h"

namespace archery {

class Player {
public:
    // All of them outlive the player.
    Player(Session& session, const ServerSettings& settings, PlayerStore& players, Matches& matches);

    void handle(const CMessage& message);
    void update();      // several times a second
    void leave();       // for good
    void tellMissed();  // what has ended while the player was elsewhere
    int64_t pid() const { return m_account ? m_account->PID : 0; }

private:
    void login(const CLoginReq& request);
    template <class Request>
    void respond(const Request& request);
    void checkPlatform(const CCheckInterlockedPlatformReq& request);
    void linkPlatform(const CInterlockPlatformReq& request);

    void conclude(Visit& visit);  // tells what is new, then what else there is to say

    // If it differs from what the client was told last. Of some there are several, each about something else.
    template <class Notice>
    void sendChange(const Notice& notice, int32_t part = 0);
    template <class Part>
    void sendChanges(const Part& part);  // of the account
    Visit visit();
    void save();
    bool followTime(Visit& visit);
    void tellNews();
    void tellCampaigns(DateTime now);

    Session& m_session;
    const ServerSettings& m_settings;
    PlayerStore& m_players;
    Matches& m_matches;
    Account* m_account = nullptr;
    std::optional<Hunt> m_hunt;
    std::map<std::pair<EProtocolID, int32_t>, Bytes> m_told;  // payloads by message and what it is about
    DateTime m_upToDate;  // nothing that began or ended by then is missing in the account
    std::mt19937 m_random{std::random_device{}()};
};

}  // namespace archery
