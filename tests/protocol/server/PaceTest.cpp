// Simulates how soon players get to chests, levels and grounds with the design tables and the server's rules. After a
// change to the tables, this prints the result:
//     build/test/test_protocol --gtest_filter=PaceTest.*

#include <iomanip>
#include <iostream>

#include "protocol/server/SteadyPlayer.h"
#include "server/Seasons.h"

namespace archery {

static constexpr int Players = 9;
static constexpr double FirstDay = 3'600, LaterDays = 1'800;  // seconds of play
static constexpr int LastDay = 28;

struct Moment {
    int day = LastDay + 1;
    double minute = 0;
    auto operator<=>(const Moment&) const = default;
};

static std::ostream& operator<<(std::ostream& out, const Moment& moment) {
    if (moment.day > LastDay) return out << std::setw(10) << "never";
    if (moment.day > 1) return out << std::setw(10) << "day " + std::to_string(moment.day);
    return out << std::setw(6) << std::fixed << std::setprecision(1) << moment.minute << " min";
}

// The goals in the order in which players should reach them. Goals of the first day must be reached in time by every
// player, later ones by the median player.
struct Goal {
    std::string_view name;
    DiaryEntry::Event event;
    int32_t number;
    Moment from, to;
};
static constexpr Goal Goals[] = {
    {"first chest", DiaryEntry::OpenedChest, 0, {1, 3}, {1, 10}},
    {"lure improved", DiaryEntry::ImprovedLure, 2, {1, 3}, {1, 10}},
    {"level 2", DiaryEntry::ReachedLevel, 2, {1, 3}, {1, 10}},
    {"bow improved", DiaryEntry::ImprovedBow, 2, {1, 3}, {1, 10}},
    {"first duel", DiaryEntry::Duelled, 0, {1, 10}, {1, 30}},
    {"second ground", DiaryEntry::HuntedOnGround, 2, {1, 10}, {1, 30}},
    {"level 3", DiaryEntry::ReachedLevel, 3, {1, 10}, {1, 20}},
    {"level 4", DiaryEntry::ReachedLevel, 4, {1, 20}, {1, 35}},
    {"level 5", DiaryEntry::ReachedLevel, 5, {1, 35}, {1, 55}},
    {"third ground", DiaryEntry::HuntedOnGround, 3, {2, 0}, {2, 60}},
    {"fourth ground", DiaryEntry::HuntedOnGround, 4, {3, 0}, {7, 60}},
    {"fifth ground", DiaryEntry::HuntedOnGround, 5, {7, 0}, {14, 60}},
    {"last ground", DiaryEntry::HuntedOnGround, 6, {14, 0}, {28, 60}},
};

class PaceTest : public RulesTest {
protected:
    struct Life {
        std::vector<DiaryEntry> diary;
        std::map<int32_t, std::string> equipment;
        int64_t coinsAfterAnHour = 0;
        std::optional<int32_t> nextPrice;

        Moment first(const Goal& goal) const {
            for (const DiaryEntry& entry : diary)
                if (entry.event == goal.event && entry.number >= goal.number) return {entry.day, entry.minute};
            return {};
        }
        // The longest time of the first day with nothing to collect, open or improve.
        double longestWait() const {
            double last = 0, longest = 0;
            for (const DiaryEntry& entry : diary) {
                if (entry.day > 1) break;
                longest = std::max(longest, entry.minute - last);
                if (entry.isGain()) last = entry.minute;
            }
            return longest;
        }
    };

    // Simulates one player. Each begins on another day of the season and never meets the others.
    Life live(int number) {
        PlayerStore alone{folder / std::to_string(number), 1};
        const DateTime start = DateTime::fromParts(2026, 3, 1 + 3 * number, 18);
        random.seed(static_cast<uint32_t>(number));
        now = start;
        SteadyPlayer player({*alone.create(), alone, now, random, matchQueue});
        Life life;
        for (int day = 0; day < LastDay; ++day) {
            now = start + TimeSpan::seconds(day * 86'400.0);
            closeRankings(alone, CReferenceManager::Instance(), now);
            player.playOneDay(day == 0 ? FirstDay : LaterDays);
            if (day > 0) continue;
            life.coinsAfterAnHour = player.account.State.Money.Coin;
            life.nextPrice = player.nextPrice();
        }
        life.diary = std::move(player.diary);
        life.equipment = std::move(player.equipment);
        return life;
    }
};

TEST_F(PaceTest, PlayersReachTheirGoalsInTimeAndNeverWaitLong) {
    std::vector<Life> lives;
    for (int number = 1; number <= Players; ++number) lives.push_back(live(number));

    std::cout << std::left << std::setw(16) << "" << std::right << "  earliest    middle    latest\n";
    Moment previous;
    previous.day = 0;
    for (const Goal& goal : Goals) {
        std::ranges::sort(lives, {}, [&](const Life& life) { return life.first(goal); });
        const Life& middle = lives[Players / 2];
        const Moment moment = middle.first(goal);
        std::cout << std::left << std::setw(16) << goal.name << std::right << lives.front().first(goal) << moment
                  << lives.back().first(goal) << "\n";
        if (const auto equipment = middle.equipment.find(goal.number);
            goal.event == DiaryEntry::HuntedOnGround && equipment != middle.equipment.end())
            std::cout << "    " << equipment->second << "\n";
        const bool isForAll = goal.to.day == 1;
        EXPECT_GE(isForAll ? lives.front().first(goal) : moment, goal.from) << goal.name;
        EXPECT_LE(isForAll ? lives.back().first(goal) : moment, goal.to) << goal.name;
        EXPECT_GT(moment, previous) << goal.name << " must come after the goal before it";
        previous = moment;
    }
    std::cout << "After the first hour, of each player:\n";
    int idle = 0;  // players who have nothing to buy
    for (const Life& life : lives) {
        std::cout << "    longest wait " << std::lround(life.longestWait()) << " minutes, " << life.coinsAfterAnHour
                  << " coins left, ";
        if (life.nextPrice)
            std::cout << "the next improvement costs " << *life.nextPrice << "\n";
        else
            std::cout << "nothing to buy\n";
        EXPECT_LE(life.longestWait(), 10);
        idle += !life.nextPrice;
    }
    // One player may have had bad luck with the cards.
    EXPECT_LE(idle, 1) << "players have nothing to buy: are the cards spread over more animals or bows than before?";
}

}  // namespace archery
