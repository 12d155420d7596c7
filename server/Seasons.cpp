#include "server/Seasons.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "server/Leagues.h"
#include "server/Rules.h"

namespace archery {

static constexpr TimeSpan Hour = TimeSpan::seconds(3'600), Day = TimeSpan::seconds(86'400);
static constexpr TimeSpan RankingSeason = TimeSpan::seconds(7 * 86'400), PassSeason = TimeSpan::seconds(28 * 86'400);

struct Season {
    int32_t number;
    DateTime start, end, next;
    bool isRunning(DateTime now) const { return now < end; }
};

// They follow each other from the first Monday of 2026 on, each with a break at its end.
static Season seasonAt(DateTime now, TimeSpan length, TimeSpan rest) {
    const DateTime first = DateTime::fromParts(2026, 1, 5);
    const int64_t since = (now - first).ticks;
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

static CNotifyRankingSeasonInfo tell(const Season& season, ERankingType type, DateTime now) {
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
    return tell(rankingAt(now), type, now);
}

// ---- campaigns: weekly ones last as long as the rankings, those that come once as long as the quest pass

using Cycle = EEventQuestCampaignProgressType;

static Season campaignAt(const CRefEventQuestCampaign& row, DateTime time) {
    const bool isWeekly = static_cast<Cycle>(row.ProgressType) == Cycle::WeeklyRepeat;
    return isWeekly ? rankingAt(time) : seasonAt(time, PassSeason, Day);
}

DateTime campaignEnd(const CRefEventQuestCampaign& row, DateTime start) {
    if (static_cast<Cycle>(row.ProgressType) == Cycle::OnceByPlayerLevel)
        return start + TimeSpan::seconds(60.0 * row.DurationMinute);
    const Season season = campaignAt(row, start);
    return season.isRunning(start) ? season.end : campaignAt(row, season.next).end;
}

CNotifyRankingSeasonInfo rankingSeason(const CReferenceManager& tables, const Campaign& campaign, DateTime now) {
    const CRefEventQuestCampaign* row = tables.FindRefEventQuestCampaign(campaign.Info.CampaignID);
    Season season = campaignAt(row ? *row : CRefEventQuestCampaign{}, campaign.end());
    season.start = season.start - (season.next - season.end);  // it takes no break
    season.end = campaign.end();
    CNotifyRankingSeasonInfo info = tell(season, ERankingType::EventQuestCampaign, now);
    info.RankingSeasonInfo->EventQuestCampaignID = campaign.Info.CampaignID;
    return info;
}

DateTime nextSeasonChange(DateTime now) {
    const Season pass = seasonAt(now, PassSeason, Day), ranking = rankingAt(now);
    return std::min(pass.isRunning(now) ? pass.end : pass.next, ranking.isRunning(now) ? ranking.end : ranking.next);
}

// ---- a player's season

SeasonRecord* enterSeason(Account& account, const CReferenceManager& tables, DateTime now) {
    const Season season = rankingAt(now);
    if (!season.isRunning(now)) return nullptr;
    if (account.Season.Number != season.number) {
        const auto former = std::exchange(account.FormerSeason, account.Season);
        if (former && former->Number == season.number) {
            account.Season = *former;
            return &account.Season;
        }
        account.Season = {season.number};
        for (const CRefChampionshipDivision& row : tables.GetRefChampionshipDivisions())
            if (row.UserLevelStart <= account.State.Level.Level)
                account.Season.ChampionshipDivision = static_cast<uint8_t>(row.ID);
    }
    return &account.Season;
}

// ---- the end of a ranking

using Rewards = std::vector<std::shared_ptr<CRewardInfo>>;

template <class Row>
static const Row* rowFor(const std::vector<const Row*>* rows, int32_t rank) {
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
        const Rewards rewards = rewardsOf(tables, league, record->Rank);
        result.PrevSeasonRankingRecordInfos.push_back(std::make_shared<CPrevSeasonRankingRecordInfo>(
            CPrevSeasonRankingRecordInfo{record->PID, league.type, record->Rank, record->Score,
                                         record->RankingProfileInfo, rewards.empty() ? nullptr : rewards.front()}));
    }
    return result;
}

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

// A player's place in a ranking that is over; nothing for whoever has none.
struct Outcome {
    Account* player;
    League league;
    int32_t rank;
};

static void settle(const CReferenceManager& tables, const Outcome& outcome) {
    const auto& [player, league, rank] = outcome;
    CNotifyRankingPrevSeasonResultInfo result = resultOf(tables, league);
    if (league.type == ERankingType::WinPoint)
        result.NewSeasonDivisionID = player->WinPointDivision = nextDivision(tables, league.division, rank);
    if (league.type == ERankingType::Championship && rank == 1) ++player->State.Careers.ChampionshipRankingTop1Cnt;
    sendGift(*player, giftFor(league.type), rewardsOf(tables, league, rank),
             std::to_string(league.campaignID) + ":" + std::to_string(rank));
    std::erase_if(player->Results, [&](const auto& old) {
        return old.RankingType == result.RankingType && old.EventQuestCampaignID == result.EventQuestCampaignID;
    });
    player->Results.push_back(std::move(result));
}

// Everybody's place is looked up before anybody's division changes.
void closeRankings(PlayerStore& players, const CReferenceManager& tables, DateTime now) {
    std::vector<Outcome> outcomes;
    std::vector<Account*> changed;
    const auto note = [&](Account& player, ERankingType type, int32_t campaignID, DateTime end) {
        League league = leagueOf(players, tables, player, type, campaignID, end);
        const auto own = std::ranges::find(league.records, player.PID, &CRankingRecordInfo::PID);
        if (own == league.records.end() || (*own)->Rank <= 0) return;
        const int32_t rank = (*own)->Rank;
        outcomes.push_back({&player, std::move(league), rank});
    };
    const Season current = rankingAt(now);
    const auto hasChanged = [&](Account& player) {
        if (changed.empty() || changed.back() != &player) changed.push_back(&player);
    };
    for (const auto& [pid, account] : players.accounts()) {
        const SeasonRecord& season = account->Season;
        const bool isOver =
            season.Number < current.number || (season.Number == current.number && !current.isRunning(now));
        if (isOver && season.Number > 0 && !season.IsClosed) {
            const DateTime end = current.end - TimeSpan{(current.number - season.Number) * RankingSeason.ticks};
            for (const ERankingType type : {ERankingType::Championship, ERankingType::WinPoint})
                note(*account, type, 0, end);
            hasChanged(*account);
        }
        for (const Campaign& campaign : account->Campaigns)
            if (!campaign.IsClosed && campaign.end() <= now) {
                const auto* row = tables.FindRefEventQuestCampaign(campaign.Info.CampaignID);
                if (row && static_cast<Cycle>(row->ProgressType) != Cycle::OnceByPlayerLevel)
                    note(*account, ERankingType::EventQuestCampaign, row->CampaignID, campaign.end());
                hasChanged(*account);
            }
    }
    for (const Outcome& outcome : outcomes) settle(tables, outcome);
    for (Account* account : changed) {
        if (account->Season.Number < current.number || !current.isRunning(now)) account->Season.IsClosed = true;
        for (Campaign& campaign : account->Campaigns) campaign.IsClosed |= campaign.end() <= now;
        if (!players.save(*account)) log::warning("Player ", account->PID, " could not be saved after a season");
    }
}

}  // namespace archery
