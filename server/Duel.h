#pragma once

// One duel, owned by both who play it. Their connections do not know each other: each player leaves news
// here, and whatever concerns the other is picked up at the other's next update, a tenth of a second later.
// What has been decided stays decided, whoever comes back late.

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "net/game/GS2CProtocolData.h"

namespace archery {

class Session;
struct Visit;

// An opponent whom the server plays when nobody else waits.
struct Rival {
    int32_t round = 0;
    bool isHunting = false;
    DateTime next;         // when it begins a round, or ends the one that it hunts
    int32_t animalID = 0;  // what it hunts now
    std::vector<int32_t> boosters;
};

struct Duel {
    enum class Phase { Waiting, Preparing, Running, Over };
    struct Side {
        std::map<int32_t, std::shared_ptr<CFieldPlayerInfo>> hunters;  // as whom they would come, by stage
        std::vector<int32_t> lures;                                    // the animals that they can lure
        int32_t target = 0;                                            // the lure chosen; 0: not ready yet
        std::map<int32_t, int32_t> best;                               // best score of a single round, by animal
        bool isLeft = false;
        bool isGiveUp = false;
        bool isAway = false;                              // without a link; until they are back nobody meets them
        std::vector<std::function<void(Session&)>> news;  // about the other
    };

    Phase phase = Phase::Waiting;
    DateTime phaseEnd;
    std::vector<Side> sides;  // whoever waited longer comes first
    std::optional<Rival> rival;
    bool isClockWaiting = false;  // for a beginner who still reads
    int32_t stageID = 0;
    int64_t fieldID = 0;
    std::vector<int16_t> randomValues;
    std::vector<int32_t> targets;  // those to choose from, then the two that count
    bool isTimeOut = false;

    // The sum of the best round on each of the two animals, as the scoreboard shows it.
    int32_t scoreOf(size_t side) const;
    EFieldResultType resultOf(size_t side) const;
};

// Where players wait for each other. A duel that nobody waits for any more is gone from here by itself.
struct Matches {
    TimeSpan patience = TimeSpan::seconds(6);  // then the server plays the opponent
    std::vector<std::weak_ptr<Duel>> waiting;
};

// Those who ask first wait; the next brings the duel together.
void joinDuel(Visit& visit, int32_t stageID);
void chooseTarget(Visit& visit, int32_t animalID);
void startClock(Visit& visit);  // with the player's first round, if it has waited for that
void noteRoundStart(Duel& duel, size_t side);
void noteRoundEnd(Duel& duel, size_t side, CNotifyHuntingRoundEndInfo end);
void leaveDuel(Visit& visit, bool isGiveUp);  // once two have been brought together
// Tells the player what has happened since the last time, to the end.
void updateDuel(Visit& visit);
// Gives the player what the duel has brought, and ends the player's part in it.
CNotifyFieldEndInfo settleDuel(Visit& visit);

// Rival.cpp
Duel::Side makeRival(Visit& visit, int32_t stageID);
void playRival(Visit& visit, Duel& duel);

}  // namespace archery
