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

// Null when the event, its reward table or the tier is missing. addProgress() relies on this to
// stop after the last tier.
static const CRefEventQuestPointReward* findTier(const Context& context, int32_t campaignID, int32_t tier) {
    const CRefEventQuestCampaign* campaign = context.tables.FindRefEventQuestCampaign(campaignID);
    if (const auto* rows =
            campaign ? context.tables.FindRefEventQuestPointReward(campaign->EventQuestPointReward) : nullptr)
        for (const CRefEventQuestPointReward* row : *rows)
            if (row->TierID == tier) return row;
    return nullptr;
}

// ---- beginning and end

DateTime endOfRewards(const Context& context, const Campaign& campaign) {
    const CRefQuestConfig* minutes = context.tables.FindRefQuestConfig("EventQuestRewardExpiryMinute");
    // Without the config row the time for collecting rewards ends together with the campaign.
    return campaign.end() + TimeSpan::seconds(60.0 * configNumber(minutes ? &minutes->value : nullptr, 0));
}

static bool canClaimRewards(const Context& context, const Campaign& campaign) {
    return context.now < endOfRewards(context, campaign);
}

static bool isOver(const Context& context, const Campaign& campaign) {
    // The taken list has one entry per tier, so comparing its size with the unlocked number is
    // enough. With three unlocked and two taken, the campaign is not over until the time for
    // rewards has passed; with none unlocked, it is over at its end.
    const bool isTaken = campaign.Tiers.EventMilestoneTierInfos.size() >= campaign.Info.UnlockTierID;
    return campaign.end() <= context.now && (isTaken || !canClaimRewards(context, campaign));
}

static std::vector<std::shared_ptr<CRewardInfo>> rewardsOf(const Context& context, int32_t campaignID, int32_t tier) {
    const auto* row = findTier(context, campaignID, tier);
    const auto* group = row ? context.tables.FindRefEventQuestPointRewardGroup(row->RewardGroupID) : nullptr;
    return group ? asRewards(*group) : std::vector<std::shared_ptr<CRewardInfo>>();
}

// Sends the milestone rewards that the player has earned but not collected as gifts.
static void sendUnclaimedRewards(Context& context, Campaign& campaign) {
    auto& taken = campaign.Tiers.EventMilestoneTierInfos;
    // The counter is wider than the tier's number: a uint8_t would wrap to 0 after 255.
    for (int32_t number = 1; number <= campaign.Info.UnlockTierID; ++number) {
        const auto tier = static_cast<uint8_t>(number);
        if (findRecord(taken, &CEventMilestoneTierInfo::TierID, tier)) continue;
        const auto rewards = rewardsOf(context, campaign.Info.CampaignID, tier);
        sendGift(context.account, EGiftType::System, rewards);
        // Noting the tier as taken makes a repeated call harmless, which matters because
        // refreshCampaigns() calls this again on each run after the rewards have expired.
        taken.push_back(std::make_shared<CEventMilestoneTierInfo>(
            CEventMilestoneTierInfo{campaign.Info.CampaignID, tier, rewards}));
    }
}

// Updates the event's quests from the design tables. The player's progress stays where the type of quest is the same.
static void updateQuests(const Context& context, Campaign& campaign) {
    const auto* row = context.tables.FindRefEventQuestCampaign(campaign.Info.CampaignID);
    const auto* quests = row ? context.tables.FindRefEventQuestGroup(row->EventQuestGroup) : nullptr;
    // Without table rows the quests stay as they are.
    if (!quests) return;
    // The old list must live until the end of the loop, since `known` points into it. Quests whose
    // slot is no longer in the table disappear with it.
    const auto former = std::exchange(campaign.Quests.EventQuestInfos, {});
    for (const CRefEventQuestGroup* quest : *quests) {
        const auto slot = static_cast<uint8_t>(quest->OrderID);
        const auto type = static_cast<EEventQuestType>(quest->QuestType);
        const CEventQuestInfo* known = findRecord(former, &CEventQuestInfo::Slot, slot);
        // Slot and type decide, not the quest's id: if slot 2 changes from one kill quest to
        // another, a progress of 3 stays 3. With another type the quest begins anew.
        const bool isSame = known && known->QuestType == type;
        auto info = std::make_shared<CEventQuestInfo>(isSame ? *known : CEventQuestInfo{row->CampaignID, slot});
        info->QuestID = quest->QuestID;
        info->QuestType = type;
        campaign.Quests.EventQuestInfos.push_back(std::move(info));
    }
}

static Campaign startCampaign(const Context& context, const CRefEventQuestCampaign& row) {
    Campaign campaign;
    // The registration time is the server's present time, not the event's start.
    // handleClockChange() later compares it with the clock to notice that the clock was set back.
    campaign.Info = {row.CampaignID, 0, 0, context.now, campaignEnd(row, context.now)};
    campaign.Quests.CampaignID = campaign.Tiers.CampaignID = row.CampaignID;
    return campaign;
}

// For a clock that was set back or forward: puts campaigns aside that were begun later than now, and brings back those
// that fit the present time. If an event has two records, the running one counts; if both run, the one in which the
// player has come further.
static void handleClockChange(Context& context) {
    auto& campaigns = context.account.Campaigns;
    auto& others = context.account.Others.Campaigns;
    const auto isToCome = [&](const Campaign& c) { return c.Info.RegistrationTime > context.now; };
    for (Campaign& campaign : campaigns) {
        if (!isToCome(campaign)) continue;
        // Rewards are paid before the record is put aside, because addToHistory() may drop it
        // later.
        sendUnclaimedRewards(context, campaign);
        // The empty record keeps the id, so the loop below can find it and put a fitting record in
        // its place. It has no end time, and is erased at the end if nothing replaced it.
        const Campaign none{.Info = {.CampaignID = campaign.Info.CampaignID}};  // its place in the list stays
        addToHistory(others, std::exchange(campaign, none));
    }
    // Tuples compare from left to right: a running record beats a finished one whatever their
    // points, running ones compare by points, and the later end decides between finished ones.
    const auto worth = [&](const Campaign& c) {
        const bool isRunning = c.isRunning(context.now);
        return std::tuple(isRunning, isRunning ? campaignPoints(context.tables, c) : 0, c.end());
    };
    std::vector<Campaign> replaced;  // they go to the end of `others`: addToHistory() drops from the front
    for (Campaign& other : others) {
        if (isToCome(other)) continue;
        Campaign* known = findCampaign(context.account, other.Info.CampaignID);
        // A new empty record has the lowest worth, so a record with a real end time replaces it.
        // The pointer is looked up again on each pass, since emplace_back() may move the
        // campaigns.
        if (!known) known = &campaigns.emplace_back();
        // On a tie the current record stays.
        if (worth(other) <= worth(*known)) continue;
        sendUnclaimedRewards(context, *known);
        // The inner exchange takes the record out of `others` and leaves an empty one; the outer
        // one puts it in place and returns the former. Adding that to `others` right here would
        // invalidate the loop's iterators.
        replaced.push_back(std::exchange(*known, std::exchange(other, {})));
    }
    std::ranges::move(replaced, std::back_inserter(others));
    const auto isNone = [](const Campaign& c) { return !c.Info.EndTime; };
    std::erase_if(campaigns, isNone);
    // Empty records go, and so do running ones that lost the comparison, so that an event keeps a
    // single running record. Their unclaimed rewards were sent before they were put aside.
    std::erase_if(others, [&](const Campaign& c) { return isNone(c) || c.isRunning(context.now); });
}

// The order matters: the clock is dealt with first, so that the later steps see the records of the
// present time; expired rewards are sent before a new round can replace their record; and quests
// are filled in last, because startCampaign() leaves them empty.
void refreshCampaigns(Context& context) {
    handleClockChange(context);
    for (Campaign& campaign : context.account.Campaigns)
        if (!canClaimRewards(context, campaign)) sendUnclaimedRewards(context, campaign);
    for (const CRefEventQuestCampaign& row : context.tables.GetRefEventQuestCampaigns()) {
        const bool isOffered = row.StartTime <= context.now && context.now < row.EndTime &&
                               row.StartUserLevel <= context.account.State.Level.Level;
        Campaign* known = findCampaign(context.account, row.CampaignID);
        const bool isRepeated = static_cast<Cycle>(row.ProgressType) == Cycle::WeeklyRepeat;
        // A campaign the player already has starts again only if it repeats weekly and is over. A
        // player with an uncollected tier thus stays in the old round until they take it or the
        // time for rewards ends.
        if (!isOffered || (known && !(isRepeated && isOver(context, *known)))) continue;
        // The old record is moved away first and its place is then filled again, so the campaign
        // keeps its position in the list.
        if (known) addToHistory(context.account.Others.Campaigns, std::move(*known));
        (known ? *known : context.account.Campaigns.emplace_back()) = startCampaign(context, row);
    }
    for (Campaign& campaign : context.account.Campaigns) updateQuests(context, campaign);
}

// ---- progress

static void addProgress(Context& context, Campaign& campaign, CEventQuestInfo& quest, int32_t progress, int32_t goal,
                        int32_t points, int32_t limit) {
    CEventQuestCampaignInfo& info = campaign.Info;
    quest.ProgressValue += progress;
    // Surplus progress carries over: with a goal of 3, a progress of 2 and 5 more, the quest is
    // cleared twice and 1 remains. A goal of 0 or less clears nothing, which also keeps the loop
    // from running forever. A limit of 0 or less means no limit; once a limit is reached, progress
    // still grows but brings no points.
    while (goal > 0 && quest.ProgressValue >= goal && (limit <= 0 || quest.ClearedCnt < limit)) {
        quest.ProgressValue -= goal;
        ++quest.ClearedCnt;
        quest.EventQuestPoint += points;
        info.EventQuestPoint += points;
    }
    // Unlocking a tier spends the campaign's points, so the campaign holds what counts towards the
    // next tier, while the quest keeps its own total. If the tiers need 10 and 20, then 35 points
    // unlock both and leave 5.
    for (const auto* next = findTier(context, info.CampaignID, info.UnlockTierID + 1);
         next && info.EventQuestPoint >= next->EventQuestPointRequired;
         next = findTier(context, info.CampaignID, info.UnlockTierID + 1)) {
        info.EventQuestPoint -= next->EventQuestPointRequired;
        ++info.UnlockTierID;
    }
}

template <class Count>
static void forRunningQuests(Context& context, Count count) {
    // `count` must not add or remove campaigns or quests, as the loops hold references into both
    // lists. Just the end is checked here; refreshCampaigns() is what puts aside campaigns
    // registered later than now.
    for (Campaign& campaign : context.account.Campaigns)
        if (context.now < campaign.end())
            for (const auto& quest : campaign.Quests.EventQuestInfos) count(campaign, *quest);
}

void countForCampaign(Context& context, CountedCondition condition, int32_t times) {
    forRunningQuests(context, [&](Campaign& campaign, CEventQuestInfo& quest) {
        // The row is looked up before the quest's type is known, so the type has to be checked as
        // well: another type's QuestID refers to another table.
        const CRefGeneralQuest* row = context.tables.FindRefGeneralQuest(quest.QuestID);
        if (quest.QuestType == EEventQuestType::General && row &&
            row->Condition == static_cast<int32_t>(condition.type))
            addProgress(context, campaign, quest, times, row->ConditionValue, row->EventQuestPoint,
                        row->EventClearCountLimit);
    });
}

void countKillForCampaign(Context& context, const Kill& kill) {
    using KillCondition = CDailyQuestInfo::CKillConditionInfo;
    using ScoreCondition = CDailyQuestInfo::CScoreConditionInfo;
    const CReferenceManager& tables = context.tables;
    // Takes a pointer of any row type and treats a missing row as not met, so the cases below can
    // pass on the result of a lookup directly.
    const auto isCounted = [&](const auto* row) {
        return row && isMetBy(withMode(killCondition<KillCondition>(*row), *row).get(), kill);
    };
    forRunningQuests(context, [&](Campaign& campaign, CEventQuestInfo& quest) {
        // One kill is one step of progress here, whatever its score.
        const auto count = [&](const auto& row) {
            addProgress(context, campaign, quest, 1, row.KillCountGoal, row.EventQuestPoint, row.EventClearCountLimit);
        };
        switch (quest.QuestType) {
            case EEventQuestType::Kill:
                if (const auto* row = tables.FindRefKillQuest(quest.QuestID); isCounted(row)) count(*row);
                break;
            case EEventQuestType::Score:
                if (const auto* row = tables.FindRefScoreQuest(quest.QuestID);
                    row && isMetBy(withMode(scoreCondition<ScoreCondition>(*row), *row).get(), kill))
                    count(*row);
                break;
            case EEventQuestType::HighScore:
                // ClearedCnt * 10 + ProgressValue is the best score so far, so just the
                // improvement is added. After a best of 57 (5 cleared, 7 left) a kill worth 83
                // adds 26, which makes 8 cleared and 3 left; a lower score adds 0. The 10 in the
                // formula and the goal of 10 must stay equal.
                if (isCounted(tables.FindRefHighscoreQuest(quest.QuestID)))  // a point for each ten of the best score
                    addProgress(context, campaign, quest,
                                std::max(kill.score - quest.ClearedCnt * 10 - quest.ProgressValue, 0), 10, 1, 0);
                break;
            case EEventQuestType::Stack:
                // Adds up scores or stars over many kills: with a GoalNumber of 100, scores of 60
                // and 70 clear the quest once and leave 30. There is no limit on clears.
                if (const auto* row = tables.FindRefStackQuest(quest.QuestID); isCounted(row))
                    addProgress(
                        context, campaign, quest,
                        row->GoalType == static_cast<uint8_t>(EStackQuestGoalType::Score) ? kill.score : kill.stars,
                        row->GoalNumber, row->EventQuestPoint, 0);
                break;
            // General quests do not depend on a kill's details; countForCampaign() counts them.
            default:
                break;
        }
    });
}

// ---- requests

CResetEventQuestCampaignAck answer(Context& context, const CResetEventQuestCampaignReq& request) {
    const Campaign* campaign = findCampaign(context.account, request.CampaignID);
    // This has to be checked before the refresh, which may replace the record with a new round
    // that is not over. The refresh may also move the campaigns, so `campaign` must not be used
    // after it.
    require(campaign && isOver(context, *campaign), EErrorCode::QUEST_IS_NOT_RESETTABLE_EVENT_QUEST_CAMPAIGN);
    refreshCampaigns(context);
    return {EErrorCode::SUCCESS, request.CampaignID};
}

CRewardEventMilestoneTierAck answer(Context& context, const CRewardEventMilestoneTierReq& request) {
    Campaign* campaign = findCampaign(context.account, request.CampaignID);
    require(campaign && findTier(context, request.CampaignID, request.TierID), EErrorCode::INVALID);
    // Expiry is checked before the lock and the earlier claim, so after the deadline the client
    // gets this answer for a locked or taken tier too.
    if (!canClaimRewards(context, *campaign))  // not Denied: the client needs the id to ask for the next round
        return {EErrorCode::QUEST_NEED_TO_RESET_EVENT_QUEST_CAMPAIGN, request.CampaignID, request.TierID};
    require(request.TierID <= campaign->Info.UnlockTierID, EErrorCode::QUEST_LOCKED_EVENT_MILESTONE_TIER);
    auto& taken = campaign->Tiers.EventMilestoneTierInfos;
    require(!findRecord(taken, &CEventMilestoneTierInfo::TierID, request.TierID),
            EErrorCode::QUEST_ALREADY_REWARDED_EVENT_MILESTONE_TIER);
    auto reward = std::make_shared<CEventMilestoneTierInfo>();
    reward->CampaignID = request.CampaignID;
    reward->TierID = request.TierID;
    // Stores what grant() returns for each reward, whereas sendUnclaimedRewards() notes the
    // rewards as the table lists them.
    for (const auto& one : rewardsOf(context, request.CampaignID, request.TierID))
        reward->RewardedInfos.push_back(grant(context, one->ItemType, one->ItemID, one->ItemAmount));
    // This entry is what refuses a second claim and keeps sendUnclaimedRewards() from sending the
    // tier again as a gift.
    taken.push_back(std::move(reward));
    return {EErrorCode::SUCCESS, request.CampaignID, request.TierID};
}

}  // namespace archery
