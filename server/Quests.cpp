// Requests about daily quests, daily gifts and the quest pass.

#include "data/tables/QuestTables.h"
#include "net/game/QuestInfos.h"
#include "server/Rules.h"

namespace archery {

// The reference is to the record, not to the list's pointer, so it stays valid when further tiers
// are added. A new tier has only its id set and counts as not rewarded.
CQuestPassTierInfo& findOrAddTier(CNotifyQuestPassTierInfos& pass, uint8_t id) {
    if (CQuestPassTierInfo* tier = findRecord(pass.QuestPassTierInfos, &CQuestPassTierInfo::TierID, id)) return *tier;
    pass.QuestPassTierInfos.push_back(std::make_shared<CQuestPassTierInfo>(CQuestPassTierInfo{id}));
    return *pass.QuestPassTierInfos.back();
}

static CDailyQuestInfo& dailyQuest(Context& context, uint8_t slot) {
    CNotifyDailyQuestInfos& quests = context.account.State.DailyQuests;
    // When the day of these quests is over, they can be neither changed nor rewarded until the
    // refresh has replaced them.
    require(quests.NextDailyRefreshTime > context.now, EErrorCode::QUEST_NEED_TO_DAILY_REFRESH);
    CDailyQuestInfo* quest = findRecord(quests.DailyQuestInfos, &CDailyQuestInfo::Slot, slot);
    require(quest, EErrorCode::INVALID);
    return *quest;
}

CChangeDailyQuestAck answer(Context& context, const CChangeDailyQuestReq& request) {
    CDailyQuestInfo& quest = dailyQuest(context, request.Slot);
    uint8_t& changes = context.account.State.DailyQuests.DailyQuestChangeableCnt;
    // Refuses completed quests as well as rewarded ones, both with the same code.
    require(quest.State == EDailyQuestState::Progress, EErrorCode::QUEST_ALREADY_REWARDED_DAILY_QUEST);
    require(changes > 0, EErrorCode::QUEST_NOT_ENOUGH_DAILY_QUEST_CHANGEABLE_CNT);
    // Counted only after all checks, so a refused request doesn't use up a change.
    --changes;
    drawDailyQuest(context, quest);
    return {EErrorCode::SUCCESS, request.Slot};
}

CRewardDailyQuestAck answer(Context& context, const CRewardDailyQuestReq& request) {
    CDailyQuestInfo& quest = dailyQuest(context, request.Slot);
    // Tested before the next line because a rewarded quest isn't in state Complete either, and
    // would be reported as not completed.
    require(quest.State != EDailyQuestState::Rewarded, EErrorCode::QUEST_ALREADY_REWARDED_DAILY_QUEST);
    require(quest.State == EDailyQuestState::Complete, EErrorCode::QUEST_NOT_COMPLETED_DAILY_QUEST);
    require(!quest.IsProPassQuest || context.account.State.QuestPass.IsHaveProPass,
            EErrorCode::QUEST_NOT_HAVE_PRO_PASS);
    quest.State = EDailyQuestState::Rewarded;
    addQuestPoints(context, quest.QuestPoint);
    // The reward is optional; a quest without one gives only its points.
    if (const auto reward = quest.RewardInfo) grant(context, reward->ItemType, reward->ItemID, reward->ItemAmount);
    return {EErrorCode::SUCCESS, request.Slot};
}

CRewardDailyGiftAck answer(Context& context, const CRewardDailyGiftReq& request) {
    CNotifyDailyGiftInfos& gifts = context.account.State.DailyGifts;
    require(gifts.NextDailyRefreshTime > context.now, EErrorCode::QUEST_NEED_TO_DAILY_REFRESH);
    // Gifts are taken strictly in order. With RewardedSlot at 2, slots 1 and 2 have already been
    // rewarded, 3 is next, and 4 is refused below as not yet rewardable.
    require(request.Slot > gifts.RewardedSlot, EErrorCode::QUEST_ALREADY_REWARDED_DAILY_GIFT);
    const CDailyGiftInfo* gift = findRecord(gifts.DailyGiftInfos, &CDailyGiftInfo::Slot, request.Slot);
    require(gift && request.Slot == gifts.RewardedSlot + 1, EErrorCode::QUEST_NOT_REWARDABLE_DAILY_GIFT_SLOT);
    // Allows one second for a client whose countdown ends slightly early: a gift due at 12:00:10
    // can be taken from 12:00:09.
    require(gifts.RewardTime <= context.now + TimeSpan::seconds(1), EErrorCode::QUEST_REMAIN_DAILY_GIFT_REWARD_TIME);
    const CRefQuestConfig* lastForPro = context.tables.FindRefQuestConfig("DailyGift_Is4thSlotForProOnly");
    // Only the last gift of the list can be reserved for the pro pass, and only if the table says
    // 1; a missing row counts as 0. The list can't be empty here, since the gift was found in it.
    const bool isForPro =
        gift == gifts.DailyGiftInfos.back().get() && configNumber(lastForPro ? &lastForPro->value : nullptr, 0) == 1;
    require(!isForPro || gifts.IsProPassApplied, EErrorCode::QUEST_NOT_HAVE_PRO_PASS);
    gifts.RewardedSlot = request.Slot;
    gifts.RewardTime = context.now + BetweenGifts;
    addQuestPoints(context, gift->QuestPoint);
    grant(context, gift->ItemType, gift->ItemID, gift->ItemAmount);
    return {EErrorCode::SUCCESS, request.Slot};
}

CRewardQuestPassTierAck answer(Context& context, const CRewardQuestPassTierReq& request) {
    CNotifyQuestPassTierInfos& pass = context.account.State.QuestPass;
    const CRefQuestPass* row = context.tables.FindRefQuestPass(request.TierID);
    // UnlockTierID is the highest tier reached. A tier that isn't in the table is reported as
    // locked, too.
    require(row && request.TierID <= pass.UnlockTierID, EErrorCode::QUEST_LOCKED_QUEST_PASS_TIER);
    require(!request.IsProPassReward || pass.IsHaveProPass, EErrorCode::QUEST_NOT_HAVE_PRO_PASS);
    const auto type = static_cast<EItemType>(request.IsProPassReward ? row->ProRewardType : row->FreeRewardType);
    const int32_t key = request.IsProPassReward ? row->ProRewardKey : row->FreeRewardKey;
    const int32_t amount = request.IsProPassReward ? row->ProRewardAmount : row->FreeRewardAmount;
    // A tier may have a reward in only one of its two columns; asking for the empty one is an
    // error.
    require(type != EItemType::None, EErrorCode::INVALID);

    // The free and the pro reward of a tier are recorded in separate fields, so taking one doesn't
    // block the other.
    const auto received =
        request.IsProPassReward ? &CQuestPassTierInfo::ProPassRewardInfo : &CQuestPassTierInfo::FreePassRewardInfo;
    // Only looks the tier up. Adding it here would leave an empty record behind when the request
    // is refused.
    const auto* known = findRecord(pass.QuestPassTierInfos, &CQuestPassTierInfo::TierID, request.TierID);
    require(!known || !(known->*received), EErrorCode::QUEST_ALREADY_REWARDED_QUEST_PASS_TIER);
    // The right side of an assignment is evaluated first: the tier is added only after grant() has
    // returned, and not at all if it throws. The stored reward is what marks the tier as received.
    findOrAddTier(pass, request.TierID).*received = grant(context, type, key, amount);
    return {EErrorCode::SUCCESS, request.TierID, request.IsProPassReward};
}

CRefreshDailyGiftAndDailyQuestAck answer(Context& context,
                                         const EmptyRequest<C2GSProtocol::RefreshDailyGiftAndDailyQuestReq>&) {
    // What this changes in the account reaches the client as notices, which respond() sends before
    // the answer, so the answer itself carries nothing.
    refreshDay(context);
    return {};
}

}  // namespace archery
