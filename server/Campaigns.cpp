// The event campaign: quests that may be cleared again and again, and milestones for their points.

#include <algorithm>

#include "server/Conditions.h"
#include "server/Rules.h"

namespace archery {

static const CRefEventQuestCampaign* runningCampaign(const Visit& visit) {
    for (const CRefEventQuestCampaign& row : visit.tables.GetRefEventQuestCampaigns())
        if (row.StartTime <= visit.now && visit.now < row.EndTime &&
            row.StartUserLevel <= visit.account.State.Level.Level)
            return &row;
    return nullptr;
}

static CEventQuestCampaignInfo* ownCampaign(const Visit& visit) {
    const auto& campaigns = visit.account.State.Campaigns.EventQuestCampaignInfos;
    return campaigns.empty() || !campaigns.front()->EndTime ? nullptr : campaigns.front().get();
}

static const CRefEventQuestPointReward* findTier(const Visit& visit, int32_t campaignID, int32_t tier) {
    const CRefEventQuestCampaign* campaign = visit.tables.FindRefEventQuestCampaign(campaignID);
    if (const auto* rows =
            campaign ? visit.tables.FindRefEventQuestPointReward(campaign->EventQuestPointReward) : nullptr)
        for (const CRefEventQuestPointReward* row : *rows)
            if (row->TierID == tier) return row;
    return nullptr;
}

// Whoever has earned a milestone may still take it for a day.
static bool mayStillBeRewarded(const Visit& visit, const CEventQuestCampaignInfo& campaign) {
    const CRefQuestConfig* minutes = visit.tables.FindRefQuestConfig("EventQuestRewardExpiryMinute");
    const TimeSpan expiry = TimeSpan::seconds(60.0 * configNumber(minutes ? &minutes->value : nullptr, 0));
    return visit.now < *campaign.EndTime + expiry;
}

// They all end with the season; a later end was set while the clock was ahead.
static DateTime nextEnd(const Visit& visit) {
    return rankingSeason(visit.now, ERankingType::EventQuestCampaign).RankingSeasonInfo->EndTime;
}

static bool isOver(const Visit& visit, const CEventQuestCampaignInfo& campaign) {
    if (*campaign.EndTime > nextEnd(visit)) return true;
    const size_t taken = visit.account.State.CampaignTiers.EventMilestoneTierInfos.size();
    return *campaign.EndTime <= visit.now && (taken >= campaign.UnlockTierID || !mayStillBeRewarded(visit, campaign));
}

void refreshCampaign(Visit& visit) {
    Progress& state = visit.account.State;
    const CEventQuestCampaignInfo* current = ownCampaign(visit);
    const CRefEventQuestCampaign* row = runningCampaign(visit);
    if (!row || (current && !isOver(visit, *current))) return;

    auto campaign = std::make_shared<CEventQuestCampaignInfo>();
    campaign->CampaignID = row->CampaignID;
    campaign->RegistrationTime = visit.now;
    campaign->EndTime = nextEnd(visit);
    state.Campaigns.EventQuestCampaignInfos = {campaign};
    state.CampaignTiers = {row->CampaignID};
    state.CampaignQuests = {row->CampaignID};
    if (const auto* quests = visit.tables.FindRefEventQuestGroup(row->EventQuestGroup))
        for (const CRefEventQuestGroup* quest : *quests)
            state.CampaignQuests.EventQuestInfos.push_back(std::make_shared<CEventQuestInfo>(
                CEventQuestInfo{row->CampaignID, static_cast<uint8_t>(quest->OrderID), quest->QuestID,
                                static_cast<EEventQuestType>(quest->QuestType)}));
}

int32_t campaignPoints(const Visit& visit) {
    const CEventQuestCampaignInfo* campaign = ownCampaign(visit);
    if (!campaign) return 0;
    int32_t points = campaign->EventQuestPoint;
    for (int32_t tier = 1; tier <= campaign->UnlockTierID; ++tier)
        if (const auto* row = findTier(visit, campaign->CampaignID, tier)) points += row->EventQuestPointRequired;
    return points;
}

// ---- progress

static void advance(Visit& visit, CEventQuestInfo& quest, int32_t progress, int32_t goal, int32_t points,
                    int32_t limit) {
    CEventQuestCampaignInfo& campaign = *ownCampaign(visit);
    quest.ProgressValue += progress;
    while (goal > 0 && quest.ProgressValue >= goal && (limit == 0 || quest.ClearedCnt < limit)) {
        quest.ProgressValue -= goal;
        ++quest.ClearedCnt;
        quest.EventQuestPoint += points;
        campaign.EventQuestPoint += points;
    }
    for (const auto* next = findTier(visit, campaign.CampaignID, campaign.UnlockTierID + 1);
         next && campaign.EventQuestPoint >= next->EventQuestPointRequired;
         next = findTier(visit, campaign.CampaignID, campaign.UnlockTierID + 1)) {
        campaign.EventQuestPoint -= next->EventQuestPointRequired;
        ++campaign.UnlockTierID;
    }
}

template <class Count>
static void forRunningQuests(Visit& visit, Count count) {
    const CEventQuestCampaignInfo* campaign = ownCampaign(visit);
    if (!campaign || *campaign->EndTime <= visit.now) return;
    for (const auto& quest : visit.account.State.CampaignQuests.EventQuestInfos) count(*quest);
}

void countForCampaign(Visit& visit, EGeneralQuestConditionType condition, int32_t times) {
    forRunningQuests(visit, [&](CEventQuestInfo& quest) {
        const CRefGeneralQuest* row = visit.tables.FindRefGeneralQuest(quest.QuestID);
        if (quest.QuestType == EEventQuestType::General && row && row->Condition == static_cast<int32_t>(condition))
            advance(visit, quest, times, row->ConditionValue, row->EventQuestPoint, row->EventClearCountLimit);
    });
}

void countKillForCampaign(Visit& visit, const Kill& kill) {
    using KillCondition = CDailyQuestInfo::CKillConditionInfo;
    using ScoreCondition = CDailyQuestInfo::CScoreConditionInfo;
    const CReferenceManager& tables = visit.tables;
    const auto isCounted = [&](const auto* row) {
        return row && meets(withMode(killCondition<KillCondition>(*row), *row).get(), kill);
    };
    forRunningQuests(visit, [&](CEventQuestInfo& quest) {
        switch (quest.QuestType) {
            case EEventQuestType::Kill:
                if (const auto* row = tables.FindRefKillQuest(quest.QuestID); isCounted(row))
                    advance(visit, quest, 1, row->KillCountGoal, row->EventQuestPoint, row->EventClearCountLimit);
                break;
            case EEventQuestType::Score:
                if (const auto* row = tables.FindRefScoreQuest(quest.QuestID);
                    row && meets(withMode(scoreCondition<ScoreCondition>(*row), *row).get(), kill))
                    advance(visit, quest, 1, row->KillCountGoal, row->EventQuestPoint, row->EventClearCountLimit);
                break;
            case EEventQuestType::HighScore:
                if (isCounted(tables.FindRefHighscoreQuest(quest.QuestID)))
                    quest.ProgressValue = std::max(quest.ProgressValue, kill.score);
                break;
            case EEventQuestType::Stack:
                if (const auto* row = tables.FindRefStackQuest(quest.QuestID); isCounted(row))
                    advance(visit, quest,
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
    const CEventQuestCampaignInfo* campaign = ownCampaign(visit);
    require(campaign && campaign->CampaignID == request.CampaignID && isOver(visit, *campaign),
            EErrorCode::QUEST_IS_NOT_RESETTABLE_EVENT_QUEST_CAMPAIGN);
    refreshCampaign(visit);
    return {EErrorCode::SUCCESS, request.CampaignID};
}

CRewardEventMilestoneTierAck answer(Visit& visit, const CRewardEventMilestoneTierReq& request) {
    const CEventQuestCampaignInfo* campaign = ownCampaign(visit);
    auto& taken = visit.account.State.CampaignTiers.EventMilestoneTierInfos;
    const auto* tier = findTier(visit, request.CampaignID, request.TierID);
    require(campaign && campaign->CampaignID == request.CampaignID && tier, EErrorCode::INVALID);
    require(mayStillBeRewarded(visit, *campaign), EErrorCode::QUEST_NEED_TO_RESET_EVENT_QUEST_CAMPAIGN);
    require(request.TierID <= campaign->UnlockTierID, EErrorCode::QUEST_LOCKED_EVENT_MILESTONE_TIER);
    require(!findRecord(taken, &CEventMilestoneTierInfo::TierID, request.TierID),
            EErrorCode::QUEST_ALREADY_REWARDED_EVENT_MILESTONE_TIER);
    auto reward = std::make_shared<CEventMilestoneTierInfo>();
    reward->CampaignID = request.CampaignID;
    reward->TierID = request.TierID;
    if (const auto* rows = visit.tables.FindRefEventQuestPointRewardGroup(tier->RewardGroupID))
        for (const CRefEventQuestPointRewardGroup* row : *rows)
            reward->RewardedInfos.push_back(
                grant(visit, static_cast<EItemType>(row->RewardType), row->RewardKey, row->RewardAmount));
    taken.push_back(std::move(reward));
    return {EErrorCode::SUCCESS, request.CampaignID, request.TierID};
}

}  // namespace archery
