#pragma once

// A simulated player who hits with every other shot, collects every reward at once, and keeps a diary.

#include "protocol/server/RulesTest.h"

namespace archery {

struct DiaryEntry {
    enum Event { Collected, OpenedChest, ImprovedLure, ImprovedBow, ReachedLevel, Duelled, HuntedOnGround };

    Event event;
    int32_t number = 0;  // the level or the ground
    int day = 0;
    double minute = 0;  // of that day's play

    bool isGain() const { return event <= ImprovedBow; }
};

class SteadyPlayer : public RulesPlayer {
public:
    static constexpr double HuntSeconds = 90;  // with the way there, the trophy and the way home
    static constexpr double DuelSeconds = 240;
    static constexpr double TakingSeconds = 10;  // to find, read and collect, open or improve one thing
    static constexpr int HuntsBetweenDuels = 2;

    explicit SteadyPlayer(RulesPlayer self) : RulesPlayer(std::move(self)) { withContext(fillNewAccount); }

    void playOneDay(double seconds);
    // The price of the cheapest improvement that the player already has the cards for. None: there is nothing to buy.
    std::optional<int32_t> nextPrice();

    std::vector<DiaryEntry> diary;
    std::map<int32_t, std::string> equipment;  // by ground: what the player had on reaching it

private:
    struct Improvement {
        int32_t price = 0;
        std::function<bool()> buy;
    };

    double elapsed() const { return (now - m_begin).totalSeconds(); }
    void note(DiaryEntry::Event event, int32_t number = 0);

    void huntAlone();
    bool playDuel();  // once duels are open
    void shoot(double seconds);

    void takeEverything();
    bool takeSomething();
    bool openSomething();
    bool improveSomething();
    template <class Request>
    bool take(const Request& request, DiaryEntry::Event event = DiaryEntry::Collected, int32_t number = 0);
    std::vector<Improvement> improvements();  // those with enough cards, the cheapest first
    void equipBest();
    std::string describeEquipment();

    DateTime m_begin;
    int m_day = 0;
    int m_huntsSinceDuel = HuntsBetweenDuels;
    bool m_hits = true, m_wins = true;  // the result of the next shot and duel
};

}  // namespace archery
