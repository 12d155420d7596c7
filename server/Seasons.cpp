/*
 * Derives seasons from the clock by cutting time into equal periods, and settles rankings once
 * they have ended. seasonAt() does this arithmetic for rankings, the quest pass and campaigns.
 * closeRankings() drives Closing in two phases: collectEnded() fixes the ranks in the ended
 * rankings of each account, then settleAll() sends gifts, moves divisions and stores results. The
 * players' records keep the IsClosed flags and gift ids, so a ranking can be settled again after
 * the clock was moved back.
 */
#include "server/Seasons.h"

#include <algorithm>

#include "data/tables/EventQuestTables.h"
#include "data/tables/RankingTables.h"
#include "net/game/QuestInfos.h"
#include "server/Leagues.h"
#include "server/Rules.h"

namespace archery {

static constexpr TimeSpan Hour = TimeSpan::seconds(3'600), Day = TimeSpan::seconds(86'400);
// The lengths include the breaks: a ranking runs for 6 days and 23 hours, the quest pass for 27
// days.
static constexpr TimeSpan RankingSeason = TimeSpan::seconds(7 * 86'400), PassSeason = TimeSpan::seconds(28 * 86'400);

struct Season {
    int32_t number;
    DateTime start, end, next;
    bool isRunning(DateTime now) const { return now < end; }
};

// Seasons follow each other from the first Monday of 2026 on. `length` includes the break at the end, `rest`.
static Season seasonAt(DateTime now, TimeSpan length, TimeSpan rest) {
    const DateTime first = DateTime::fromParts(2026, 1, 5);
    const int64_t since = (now - first).ticks;
    // Rounds down before the first season too, where plain division would round towards zero. One
    // tick before it, `since` is -1, so the index is 0 - 1 = -1 and the number 0. With a length of
    // 7 days, 9.5 days after it give index 1, number 2 and a start at day 7.
    const int64_t index = since >= 0 ? since / length.ticks : (since + 1) / length.ticks - 1;
    const DateTime start = first + TimeSpan{index * length.ticks};
    return {static_cast<int32_t>(index + 1), start, start + length - rest, start + length};
}

static Season rankingAt(DateTime now) {
    return seasonAt(now, RankingSeason, Hour);
}

CNotifyQuestPassSeasonInfo questPassSeason(DateTime now) {
    const Season season = seasonAt(now, PassSeason, Day);
    const auto state = season.isRunning(now) ? EQuestPassSeasonState::Running : EQuestPassSeasonState::Dormancy;
    return {season.number, season.start, season.end, state, season.next, season.end, season.next};
}

static CNotifyRankingSeasonInfo makeSeasonInfo(const Season& season, ERankingType type, DateTime now) {
    auto info = std::make_shared<CRankingSeasonInfo>();
    info->SeasonNum = season.number;
    info->RankingType = type;
    info->StartTime = season.start;
    info->EndTime = season.end;
    info->State = season.isRunning(now) ? ERankingSeasonState::Running : ERankingSeasonState::Dormancy;
    info->NextSeasonStartTime = season.next;
    return {info};
}

CNotifyRankingSeasonInfo rankingSeason(DateTime now, ERankingType type) {
    return makeSeasonInfo(rankingAt(now), type, now);
}

// ---- campaigns

using Cycle = EEventQuestCampaignProgressType;

// Weekly campaigns last as long as the rankings, those of type Once as long as the quest pass.
static Season campaignAt(const CRefEventQuestCampaign& row, DateTime time) {
    const bool isWeekly = static_cast<Cycle>(row.ProgressType) == Cycle::WeeklyRepeat;
    return isWeekly ? rankingAt(time) : seasonAt(time, PassSeason, Day);
}

DateTime campaignEnd(const CRefEventQuestCampaign& row, DateTime start) {
    if (static_cast<Cycle>(row.ProgressType) == Cycle::OnceByPlayerLevel)
        return start + TimeSpan::seconds(60.0 * row.DurationMinute);
    const Season season = campaignAt(row, start);
    // A campaign begun during a break lasts until the end of the following season: a weekly one
    // begun on Sunday at 23:30 ends a week later at 23:00.
    return season.isRunning(start) ? season.end : campaignAt(row, season.next).end;
}

CNotifyRankingSeasonInfo rankingSeason(const CReferenceManager& tables, const Campaign& campaign, DateTime now) {
    const CRefEventQuestCampaign* row = tables.FindRefEventQuestCampaign(campaign.Info.CampaignID);
    // Looks the season up by the campaign's end, because its start can lie in the break, which
    // still belongs to the season before.
    Season season = campaignAt(row ? *row : CRefEventQuestCampaign{}, campaign.end());
    season.start = season.start - (season.next - season.end);  // campaigns follow each other without a break
    season.end = campaign.end();
    CNotifyRankingSeasonInfo info = makeSeasonInfo(season, ERankingType::EventQuestCampaign, now);
    info.RankingSeasonInfo->EventQuestCampaignID = campaign.Info.CampaignID;
    return info;
}

DateTime nextSeasonChange(DateTime now) {
    const Season pass = seasonAt(now, PassSeason, Day), ranking = rankingAt(now);
    // Both candidates lie after `now`. On Sunday at 23:30 the ranking's end is past, so its
    // candidate is Monday at 0:00.
    return std::min(pass.isRunning(now) ? pass.end : pass.next, ranking.isRunning(now) ? ranking.end : ranking.next);
}

// ---- a player's season

SeasonRecord* enterSeason(Account& account, const CReferenceManager& tables, DateTime now) {
    const Season season = rankingAt(now);
    if (!season.isRunning(now)) return nullptr;
    if (switchRecord(account.Season, account.Others.Seasons, &SeasonRecord::Number, season.number))
        return &account.Season;
    // Copies the division once. The previous ranking must be settled by then, or the division that
    // settle() stores in the account comes too late for this copy.
    account.Season = {.Number = season.number, .WinPointDivision = account.WinPointDivision};
    // The last row that fits wins, so this relies on ascending rows. With starts at 1, 10 and 20,
    // level 15 gets the second row's ID.
    for (const CRefChampionshipDivision& row : tables.GetRefChampionshipDivisions())
        if (row.UserLevelStart <= account.State.Level.Level)
            account.Season.ChampionshipDivision = static_cast<uint8_t>(row.ID);
    return &account.Season;
}

// ---- the end of a ranking

using Rewards = std::vector<std::shared_ptr<CRewardInfo>>;

template <class Row>
static const Row* rowFor(const std::vector<const Row*>* rows, int32_t rank) {
    // Both ends of a range count. Without a matching row the result is null, which asRewards()
    // skips, so there is no reward.
    if (rows)
        for (const Row* row : *rows)
            if (row->RankStart <= rank && rank <= row->RankEnd) return row;
    return nullptr;
}

static Rewards rewardsOf(const CReferenceManager& tables, const League& league, int32_t rank) {
    if (league.type == ERankingType::Championship)
        return asRewards(std::vector{rowFor(tables.FindRefChampionshipReward(league.division), rank)});
    if (league.type == ERankingType::WinPoint)
        return asRewards(std::vector{rowFor(tables.FindRefWinPointReward(league.division), rank)});
    // Any other type is treated as a campaign. Here the rank leads to a group that can hold
    // several rewards, while a division gives one at most. A missing row at any step gives an
    // empty list.
    const auto* campaign = tables.FindRefEventQuestCampaign(league.campaignID);
    const auto* place =
        campaign ? rowFor(tables.FindRefEventQuestRankingReward(campaign->EventQuestRankingReward), rank) : nullptr;
    const auto* group = place ? tables.FindRefEventQuestRankingRewardGroup(place->RewardGroupID) : nullptr;
    return group ? asRewards(*group) : Rewards();
}

static CNotifyRankingPrevSeasonResultInfo resultOf(const CReferenceManager& tables, const League& league) {
    CNotifyRankingPrevSeasonResultInfo result{league.type, league.division, league.number,
                                              {},          league.division, league.campaignID};
    for (const auto& record : league.records) {
        // The result shows the first reward alone; the gift from sendReward() holds all of them.
        const Rewards rewards = rewardsOf(tables, league, record->Rank);
        result.PrevSeasonRankingRecordInfos.push_back(std::make_shared<CPrevSeasonRankingRecordInfo>(
            CPrevSeasonRankingRecordInfo{record->PID, league.type, record->Rank, record->Score,
                                         record->RankingProfileInfo, rewards.empty() ? nullptr : rewards.front()}));
    }
    return result;
}

// Promotion comes first and needs a higher division to exist. DemotionRange is the first rank that
// goes down, not a number of players; 0 turns demotion off. With ranges of 10 and 40, rank 10 goes
// up, 11 to 39 stay and 40 goes down, except from division 1.
static uint8_t nextDivision(const CReferenceManager& tables, uint8_t division, int32_t rank) {
    const CRefWinPointDivision* row = tables.FindRefWinPointDivision(division);
    if (row && rank <= row->PromotionRange && tables.FindRefWinPointDivision(division + 1)) return division + 1;
    if (row && row->DemotionRange > 0 && rank >= row->DemotionRange && division > 1) return division - 1;
    return division;
}

static EGiftType giftFor(ERankingType type) {
    return type == ERankingType::Championship ? EGiftType::ChampionshipRankingReward
           : type == ERankingType::WinPoint   ? EGiftType::WinPointRankingReward
                                              : EGiftType::EventQuestCampaignRankingReward;
}

// A player's place in a ranking that is over.
struct Outcome {
    // The references lead into the player's records and Closing's leagues, so these must stay in
    // place until settleAll() has run.
    Account& player;
    const League& league;
    int32_t rank;
    int64_t& gift;  // id of the gift that the player got for this ranking; 0: none
};

// Rewards the player. If the clock was ahead, a ranking can end twice: then the later reward replaces the first, unless
// the player has already collected the first.
static void sendReward(const CReferenceManager& tables, const Outcome& outcome) {
    const auto& [player, league, rank, gift] = outcome;
    const bool isFirst = gift == 0;
    const auto isFormer = [former = gift](const auto& other) { return other->GiftID == former; };
    // An earlier gift that is no longer waiting counts as collected: nothing is sent and its id
    // stays.
    if (!isFirst && std::erase_if(player.State.Gifts.GiftInfos, isFormer) == 0) return;
    // Writes the id through the reference into the player's record. It is 0 if the rank has no
    // reward. The comment names campaign and rank, such as 12:3.
    gift = sendGift(player, giftFor(league.type), rewardsOf(tables, league, rank),
                    std::to_string(league.campaignID) + ":" + std::to_string(rank));
    if (isFirst && league.type == ERankingType::Championship && rank == 1)
        ++player.State.Careers.ChampionshipRankingTop1Cnt;
}

static void settle(const CReferenceManager& tables, const Outcome& outcome) {
    sendReward(tables, outcome);
    const auto& [player, league, rank, gift] = outcome;
    CNotifyRankingPrevSeasonResultInfo result = resultOf(tables, league);
    // Starts from the league's division, not the player's present one, so settling the same
    // ranking again does not move the player twice.
    if (league.type == ERankingType::WinPoint)
        result.NewSeasonDivisionID = player.WinPointDivision = nextDivision(tables, league.division, rank);
    std::erase_if(player.Results, [&](const auto& old) {
        return old.RankingType == result.RankingType && old.EventQuestCampaignID == result.EventQuestCampaignID;
    });
    player.Results.push_back(std::move(result));
}

// Settles the rankings that have ended. Looks up all players' places before it changes any player's division.
class Closing {
public:
    Closing(PlayerStore& players, const CReferenceManager& tables, DateTime now)
        : m_players(players), m_tables(tables), m_now(now), m_current(rankingAt(now)), m_leagues(players, tables) {}

    void collectEnded(Account& player) {
        for (SeasonRecord& season : player.Others.Seasons) collectEnded(player, season);
        // Comes after the former seasons, so if several are due, this one is settled last and its
        // division and result remain.
        collectEnded(player, player.Season);
        for (Campaign& campaign : player.Others.Campaigns) collectEnded(player, campaign);
        for (Campaign& campaign : player.Campaigns) collectEnded(player, campaign);
    }

    void settleAll() {
        for (const Outcome& outcome : m_outcomes) settle(m_tables, outcome);
        // Set last, so that rankings stay due if settling throws.
        for (bool* isClosed : m_closed) *isClosed = true;
    }

private:
    void collectEnded(Account& player, SeasonRecord& season) {
        // In the break of season 5, record 5 is over. Record 6, made while the clock was ahead, is
        // neither running nor over and waits. Number 0 is no season.
        const bool isRunning = season.Number == m_current.number && m_current.isRunning(m_now);
        const bool isOver = 0 < season.Number && season.Number <= m_current.number && !isRunning;
        if (!isDue(player, season.IsClosed, isRunning, isOver)) return;
        // Seasons are equally long: if the current number is 5, season 3 ended 14 days before
        // m_current.end.
        const DateTime end = m_current.end - TimeSpan{(m_current.number - season.Number) * RankingSeason.ticks};
        addOutcome(player, {&player, ERankingType::Championship, &season}, end, season.ChampionshipGift);
        addOutcome(player, {&player, ERankingType::WinPoint, &season}, end, season.WinPointGift);
    }

    void collectEnded(Account& player, Campaign& campaign) {
        if (!isDue(player, campaign.IsClosed, campaign.isRunning(m_now), campaign.end() <= m_now)) return;
        const auto* row = m_tables.FindRefEventQuestCampaign(campaign.Info.CampaignID);
        // isDue() has queued the campaign for closing already, so one without a row or of this
        // type is closed without an outcome.
        if (row && static_cast<Cycle>(row->ProgressType) != Cycle::OnceByPlayerLevel)
            addOutcome(player, {&player, ERankingType::EventQuestCampaign, &player.Season, row->CampaignID, &campaign},
                       campaign.end(), campaign.RankingGift);
    }

    // Whether the ranking has ended and is not settled yet. One that was settled while the clock was ahead, and is
    // running again now, is reopened.
    bool isDue(const Account& player, bool& isClosed, bool isRunning, bool isOver) {
        // Does more than test: it has the player saved and reopens a ranking at once, but only
        // queues the flag of a due one for settleAll().
        const bool isDue = isOver && !isClosed, runsAgain = isRunning && isClosed;
        if (isDue || runsAgain) m_players.saveLater(player);
        if (isDue) m_closed.push_back(&isClosed);
        if (runsAgain) isClosed = false;
        return isDue;
    }

    void addOutcome(Account& player, const RankingEntry& entry, DateTime end, int64_t& gift) {
        const League& league = m_leagues.of(entry, end);
        const auto own = std::ranges::find(league.records, player.PID, &CRankingRecordInfo::PID);
        // Copies the rank before anything is settled. Players without a record or with rank 0 get
        // neither gift nor result.
        if (own != league.records.end() && (*own)->Rank > 0) m_outcomes.push_back({player, league, (*own)->Rank, gift});
    }

    PlayerStore& m_players;
    const CReferenceManager& m_tables;
    DateTime m_now;
    Season m_current;
    Leagues m_leagues;
    std::vector<Outcome> m_outcomes;
    std::vector<bool*> m_closed;
};

void closeRankings(PlayerStore& players, const CReferenceManager& tables, DateTime now) {
    Closing closing(players, tables, now);
    for (const auto& [pid, account] : players.accounts()) closing.collectEnded(*account);
    closing.settleAll();
}

}  // namespace archery
