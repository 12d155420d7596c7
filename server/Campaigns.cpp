// The event campaigns: quests that may be cleared again and again, and milestones for their points.

#include <algorithm>

#include "data/tables/EventQuestTables.h"
#include "data/tables/QuestTables.h"
#include "net/game/QuestInfos.h"
#include "server/Conditions.h"
#include "server/Leagues.h"
#include "server/Rules.h"
#include "server/Seasons.h"

namespace archery {

using Cycle = EEventQuestCampaignProgressType;

static const CRefEventQuestPointReward* findTier(const Visit& visit, int32_t campaignID, int32_t tier) {
    const CRefEventQuestCampaign* campaign = visit.tables.FindRefEventQuestCampaign(campaignID);
    if (const auto* rows =
            campaign ? visit.tables.FindRefEventQuestPointReward(campaign->EventQuestPointReward) : nullptr)
        for (const CRefEventQuestPointReward* row : *rows)
            if (row->TierID == tier) return row;
    return nullptr;
}

// ---- beginning and end

DateTime endOfRewards(const Visit& visit, const Campaign& campaign) {
    const CRefQuestConfig* minutes = visit.tables.FindRefQuestConfig("EventQuestRewardExpiryMinute");
    return campaign.end() + TimeSpan::seconds(60.0 * configNumber(minutes ? &minutes->value : nullptr, 0));
}

static bool canClaimRewards(const Visit& visit, const Campaign& campaign) {
    return visit.now < endOfRewards(visit, campaign);
}

static bool isOver(const Visit& visit, const Campaign& campaign) {
    const bool isTaken = campaign.Tiers.EventMilestoneTierInfos.size() >= campaign.Info.UnlockTierID;
    return campaign.end() <= visit.now && (isTaken || !canClaimRewards(visit, campaign));
}

static std::vector<std::shared_ptr<CRewardInfo>> rewardsOf(const Visit& visit, int32_t campaignID, int32_t tier) {
    const auto* row = findTier(visit, campaignID, tier);
    const auto* group = row ? visit.tables.FindRefEventQuestPointRewardGroup(row->RewardGroupID) : nullptr;
    return group ? asRewards(*group) : std::vector<std::shared_ptr<CRewardInfo>>();
}

// Sends the milestone rewards that the player has earned but not collected as gifts.
static void sendUnclaimedRewards(Visit& visit, Campaign& campaign) {
    auto& taken = campaign.Tiers.EventMilestoneTierInfos;
    for (int32_t number = 1; number <= campaign.Info.UnlockTierID; ++number) {
        const auto tier = static_cast<uint8_t>(number);
        if (findRecord(taken, &CEventMilestoneTierInfo::TierID, tier)) continue;
        const auto rewards = rewardsOf(visit, campaign.Info.CampaignID, tier);
        sendGift(visit.account, EGiftType::System, rewards);
        taken.push_back(std::make_shared<CEventMilestoneTierInfo>(
            CEventMilestoneTierInfo{campaign.Info.CampaignID, tier, rewards}));
    }
}

// Updates the event's quests from the design tables. The player's progress stays where the type of quest is the same.
static void updateQuests(const Visit& visit, Campaign& campaign) {
    const auto* row = visit.tables.FindRefEventQuestCampaign(campaign.Info.CampaignID);
    const auto* quests = row ? visit.tables.FindRefEventQuestGroup(row->EventQuestGroup) : nullptr;
    if (!quests) return;
    const auto former = std::exchange(campaign.Quests.EventQuestInfos, {});
    for (const CRefEventQuestGroup* quest : *quests) {
        const auto slot = static_cast<uint8_t>(quest->OrderID);
        const auto type = static_cast<EEventQuestType>(quest->QuestType);
        const CEventQuestInfo* known = findRecord(former, &CEventQuestInfo::Slot, slot);
        const bool isSame = known && known->QuestType == type;
        auto info = std::make_shared<CEventQuestInfo>(isSame ? *known : CEventQuestInfo{row->CampaignID, slot});
        info->QuestID = quest->QuestID;
        info->QuestType = type;
        campaign.Quests.EventQuestInfos.push_back(std::move(info));
    }
}

static Campaign startCampaign(const Visit& visit, const CRefEventQuestCampaign& row) {
    Campaign campaign;
    campaign.Info = {row.CampaignID, 0, 0, visit.now, campaignEnd(row, visit.now)};
    campaign.Quests.CampaignID = campaign.Tiers.CampaignID = row.CampaignID;
    return campaign;
}

// For a clock that was set back or forward: puts campaigns aside that were begun later than now, and brings back those
// that fit the present time. If an event has two records, the running one counts; if both run, the one in which the
// player has come further.
static void handleClockChange(Visit& visit) {
    auto& campaigns = visit.account.Campaigns;
    auto& others = visit.account.Others.Campaigns;
    const auto isToCome = [&](const Campaign& c) { return c.Info.RegistrationTime > visit.now; };
    for (Campaign& campaign : campaigns) {
        if (!isToCome(campaign)) continue;
        sendUnclaimedRewards(visit, campaign);
        const Campaign none{.Info = {.CampaignID = campaign.Info.CampaignID}};  // its place in the list stays
        keep(others, std::exchange(campaign, none));
    }
    const auto worth = [&](const Campaign& c) {
        const bool isRunning = c.isRunning(visit.now);
        return std::tuple(isRunning, isRunning ? campaignPoints(visit.tables, c) : 0, c.end());
    };
    std::vector<Campaign> replaced;  // they go to the end of `others`: keep() drops from the front
    for (Campaign& other : others) {
        if (isToCome(other)) continue;
        Campaign* known = findCampaign(visit.account, other.Info.CampaignID);
        if (!known) known = &campaigns.emplace_back();
        if (worth(other) <= worth(*known)) continue;
        sendUnclaimedRewards(visit, *known);
        replaced.push_back(std::exchange(*known, std::exchange(other, {})));
    }
    std::ranges::move(replaced, std::back_inserter(others));
    const auto isNone = [](const Campaign& c) { return !c.Info.EndTime; };
    std::erase_if(campaigns, isNone);
    std::erase_if(others, [&](const Campaign& c) { return isNone(c) || c.isRunning(visit.now); });
}

void refreshCampaigns(Visit& visit) {
    handleClockChange(visit);
    for (Campaign& campaign : visit.account.Campaigns)
        if (!canClaimRewards(visit, campaign)) sendUnclaimedRewards(visit, campaign);
    for (const CRefEventQuestCampaign& row : visit.tables.GetRefEventQuestCampaigns()) {
        const bool isOffered = row.StartTime <= visit.now && visit.now < row.EndTime &&
                               row.StartUserLevel <= visit.account.State.Level.Level;
        Campaign* known = findCampaign(visit.account, row.CampaignID);
        const bool isRepeated = static_cast<Cycle>(row.ProgressType) == Cycle::WeeklyRepeat;
        if (!isOffered || (known && !(isRepeated && isOver(visit, *known)))) continue;
        if (known) keep(visit.account.Others.Campaigns, std::move(*known));
        (known ? *known : visit.account.Campaigns.emplace_back()) = startCampaign(visit, row);
    }
    for (Campaign& campaign : visit.account.Campaigns) updateQuests(visit, campaign);
}

// ---- progress

static void addProgress(Visit& visit, Campaign& campaign, CEventQuestInfo& quest, int32_t progress, int32_t goal,
                        int32_t points, int32_t limit) {
    CEventQuestCampaignInfo& info = campaign.Info;
    quest.ProgressValue += progress;
    while (goal > 0 && quest.ProgressValue >= goal && (limit <= 0 || quest.ClearedCnt < limit)) {
        quest.ProgressValue -= goal;
        ++quest.ClearedCnt;
        quest.EventQuestPoint += points;
        info.EventQuestPoint += points;
    }
    for (const auto* next = findTier(visit, info.CampaignID, info.UnlockTierID + 1);
         next && info.EventQuestPoint >= next->EventQuestPointRequired;
         next = findTier(visit, info.CampaignID, info.UnlockTierID + 1)) {
        info.EventQuestPoint -= next->EventQuestPointRequired;
        ++info.UnlockTierID;
    }
}

template <class Count>
static void forRunningQuests(Visit& visit, Count count) {
    for (Campaign& campaign : visit.account.Campaigns)
        if (visit.now < campaign.end())
            for (const auto& quest : campaign.Quests.EventQuestInfos) count(campaign, *quest);
}

void countForCampaign(Visit& visit, CountedCondition condition, int32_t times) {
    forRunningQuests(visit, [&](Campaign& campaign, CEventQuestInfo& quest) {
        const CRefGeneralQuest* row = visit.tables.FindRefGeneralQuest(quest.QuestID);
        if (quest.QuestType == EEventQuestType::General && row &&
            row->Condition == static_cast<int32_t>(condition.type))
            addProgress(visit, campaign, quest, times, row->ConditionValue, row->EventQuestPoint,
                        row->EventClearCountLimit);
    });
}

void countKillForCampaign(Visit& visit, const Kill& kill) {
    using KillCondition = CDailyQuestInfo::CKillConditionInfo;
    using ScoreCondition = CDailyQuestInfo::CScoreConditionInfo;
    const CReferenceManager& tables = visit.tables;
    const auto isCounted = [&](const auto* row) {
        return row && meets(withMode(killCondition<KillCondition>(*row), *row).get(), kill);
    };
    forRunningQuests(visit, [&](Campaign& campaign, CEventQuestInfo& quest) {
        const auto count = [&](const auto& row) {
            addProgress(visit, campaign, quest, 1, row.KillCountGoal, row.EventQuestPoint, row.EventClearCountLimit);
        };
        switch (quest.QuestType) {
            case EEventQuestType::Kill:
                if (const auto* row = tables.FindRefKillQuest(quest.QuestID); isCounted(row)) count(*row);
                break;
            case EEventQuestType::Score:
                if (const auto* row = tables.FindRefScoreQuest(quest.QuestID);
                    row && meets(withMode(scoreCondition<ScoreCondition>(*row), *row).get(), kill))
                    count(*row);
                break;
            case EEventQuestType::HighScore:
                if (isCounted(tables.FindRefHighscoreQuest(quest.QuestID)))  // a point for each ten of the best score
                    addProgress(visit, campaign, quest,
                                std::max(kill.score - quest.ClearedCnt * 10 - quest.ProgressValue, 0), 10, 1, 0);
                break;
            case EEventQuestType::Stack:
                if (const auto* row = tables.FindRefStackQuest(quest.QuestID); isCounted(row))
                    addProgress(
                        visit, campaign, quest,
                        row->GoalType == static_cast<uint8_t>(EStackQuestGoalType::Score) ? kill.score : kill.stars,
                        row->GoalNumber, row->EventQuestPoint, 0);
                break;
            default:
                break;
        }
    });
}

// ---- requests

CResetEventQuestCampaignAck answer(Visit& visit, const CResetEventQuestCampaignReq& request) {
    const Campaign* campaign = findCampaign(visit.account, request.CampaignID);
    require(campaign && isOver(visit, *campaign), EErrorCode::QUEST_IS_NOT_RESETTABLE_EVENT_QUEST_CAMPAIGN);
    refreshCampaigns(visit);
    return {EErrorCode::SUCCESS, request.CampaignID};
}

CRewardEventMilestoneTierAck answer(Visit& visit, const CRewardEventMilestoneTierReq& request) {
    Campaign* campaign = findCampaign(visit.account, request.CampaignID);
    require(campaign && findTier(visit, request.CampaignID, request.TierID), EErrorCode::INVALID);
    if (!canClaimRewards(visit, *campaign))  // not Denied: the client needs the id to ask for the next round
        return {EErrorCode::QUEST_NEED_TO_RESET_EVENT_QUEST_CAMPAIGN, request.CampaignID, request.TierID};
    require(request.TierID <= campaign->Info.UnlockTierID, EErrorCode::QUEST_LOCKED_EVENT_MILESTONE_TIER);
    auto& taken = campaign->Tiers.EventMilestoneTierInfos;
    require(!findRecord(taken, &CEventMilestoneTierInfo::TierID, request.TierID),
            EErrorCode::QUEST_ALREADY_REWARDED_EVENT_MILESTONE_TIER);
    auto reward = std::make_shared<CEventMilestoneTierInfo>();
    reward->CampaignID = request.CampaignID;
    reward->TierID = request.TierID;
    for (const auto& one : rewardsOf(visit, request.CampaignID, request.TierID))
        reward->RewardedInfos.push_back(grant(visit, one->ItemType, one->ItemID, one->ItemAmount));
    taken.push_back(std::move(reward));
    return {EErrorCode::SUCCESS, request.CampaignID, request.TierID};
}

}  // namespace archery
