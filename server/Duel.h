#pragma once

// One duel, shared by its two players. Their sessions do not know each other: what a player does is left here as
// messages, and sent to the other at their next update, up to a tenth of a second later. The result stands even for a
// player who reconnects after the end.

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "net/game/GS2CProtocolData.h"

namespace archery {

class Session;
struct Context;

// An opponent played by the server, when no other player is waiting.
struct Rival {
    int32_t round = 0;
    bool isHunting = false;
    DateTime next;         // when its next round begins, or the current one ends
    int32_t animalID = 0;  // what it hunts now
    std::vector<int32_t> boosters;
};

struct Duel {
    enum class Phase { Waiting, Preparing, Running, Over };
    struct Side {
        std::map<int32_t, std::shared_ptr<CFieldPlayerInfo>> hunters;  // the player as they would appear, by stage id
        std::vector<int32_t> lures;                                    // the animals that they can lure
        int32_t target = 0;                                            // the lure chosen; 0: not ready yet
        std::map<int32_t, int32_t> best;                               // best score of a single round, by animal
        bool hasLeft = false;
        bool hasGivenUp = false;
        bool isAway = false;  // disconnected: gets no opponent until they are back
        std::vector<std::function<void(Session&)>> pendingMessages;  // messages about the opponent, not sent yet
    };

    Phase phase = Phase::Waiting;
    DateTime phaseEnd;
    std::vector<Side> sides;  // the player who has waited longer comes first
    std::optional<Rival> rival;
    bool isClockWaiting = false;  // the time does not run yet: a beginner is still reading
    int32_t stageID = 0;
    int64_t fieldID = 0;
    std::vector<int16_t> randomValues;
    std::vector<int32_t> targets;  // the animals to choose from; after the start, the two that count
    bool isTimeOut = false;

    // The sum of the best round on each of the two animals, as the scoreboard shows it.
    int32_t scoreOf(size_t side) const;
    EFieldResultType resultOf(size_t side) const;
};

// The duels of players who are waiting for an opponent. When such a player leaves, the duel is deleted and its pointer
// here expires.
struct MatchQueue {
    TimeSpan maxWait = TimeSpan::seconds(6);  // waiting time; then the server plays the opponent
    std::vector<std::weak_ptr<Duel>> waiting;
};

// Joins a waiting player's duel, or else creates one and waits.
void joinDuel(Context& context, int32_t stageID);
void chooseTarget(Context& context, int32_t animalID);
void startClock(Context& context);  // if it was waiting for the player's first round
void noteRoundStart(Duel& duel, size_t side);
void noteRoundEnd(Duel& duel, size_t side, CNotifyHuntingRoundEndInfo end);
void leaveDuel(Context& context, bool isGiveUp);  // only once an opponent has been found
// Moves the duel on and tells the player what has happened since the last call, including the end.
void updateDuel(Context& context);
// Rewards the player and ends the duel for them. Returns the result for the client.
CNotifyFieldEndInfo settleDuel(Context& context);

// Rival.cpp
Duel::Side makeRival(Context& context, int32_t stageID);
void playRival(Context& context, Duel& duel);

}  // namespace archery
