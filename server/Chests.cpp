// Gifts, victory chests and the duel chest.

#include <algorithm>

#include "data/tables/PlayerTables.h"
#include "data/tables/Prices.h"
#include "data/tables/QuestTables.h"
#include "data/tables/RewardTables.h"
#include "net/game/QuestInfos.h"
#include "server/Rules.h"

namespace archery {

// Returns the new gift's ID, or 0 if there was nothing to give, so callers such as
// sendQuestRewards can pass a list that may be empty. The gift takes over the list of rewards.
int64_t sendGift(Account& account, EGiftType type, std::vector<std::shared_ptr<CRewardInfo>> rewards,
                 const std::string& comment) {
    if (rewards.empty()) return 0;
    auto& gifts = account.State.Gifts.GiftInfos;
    auto gift = std::make_shared<CGiftInfo>();
    // The counter may lag behind the gifts in the list, so it is first raised to the highest ID in
    // use. With LastGift 3 and a held gift 7, the new gift gets 8; counting on from 3 alone would
    // reach 7 again, and findRecord could not tell the two apart.
    for (const auto& known : gifts) account.LastGift = std::max(account.LastGift, known->GiftID);
    gift->GiftID = ++account.LastGift;
    gift->GiftType = type;
    gift->Comment = comment;
    gift->RewardInfos = std::move(rewards);
    gifts.push_back(std::move(gift));
    return account.LastGift;
}

// Every check comes before the first reward is granted, so a refused request leaves the account as
// it was.
CRecvGiftAck answer(Context& context, const CRecvGiftReq& request) {
    auto& gifts = context.account.State.Gifts.GiftInfos;
    const CGiftInfo* gift = findRecord(gifts, &CGiftInfo::GiftID, request.GiftID);
    require(gift, EErrorCode::COMMON_NOT_EXIST_GIFT);
    // A gift without an expiration time can be collected at any time. The comparison is strict: at
    // the very moment of expiry it is already too late.
    require(!gift->ExpirationTime || *gift->ExpirationTime > context.now, EErrorCode::COMMON_EXPIRED_GIFT);
    for (const auto& reward : gift->RewardInfos) grant(context, reward->ItemType, reward->ItemID, reward->ItemAmount);
    // Comes last because `gift` points at an object that the list owns. After this line the
    // pointer must not be used, so the answer takes the ID from the request.
    std::erase_if(gifts, [&](const auto& other) { return other.get() == gift; });
    return {EErrorCode::SUCCESS, request.GiftID};
}

// ---- victory chests: one unlocks at a time, another may wait its turn

static CVictoryChestInfo& victoryChest(Context& context, uint8_t slot) {
    // An empty slot keeps its record, with ChestID 0. Both a missing record and an empty one are
    // refused here, so callers get a chest that can be changed in place.
    CVictoryChestInfo* chest =
        findRecord(context.account.State.VictoryChests.VictoryChestInfos, &CVictoryChestInfo::Slot, slot);
    require(chest && chest->ChestID != 0, EErrorCode::CHEST_EMPTY_VICTORY_CHEST_SLOT);
    return *chest;
}

// A chest that is done but not yet opened does not count, so it does not keep the next one from
// starting.
static bool isUnlocking(const Context& context) {
    for (const auto& chest : context.account.State.VictoryChests.VictoryChestInfos)
        if (chest->ChestID != 0 && chest->OpenTime && *chest->OpenTime > context.now) return true;
    return false;
}

// Takes two lookups, from the chest to its row and from there to its grade. The result is null if
// either row is missing, and the callers have to deal with that.
static const CRefVictoryChest* gradeOf(const Context& context, const CVictoryChestInfo& chest) {
    const CRefChest* row = context.tables.FindRefChest(chest.ChestID);
    return row ? context.tables.FindRefVictoryChest(row->VictoryChestGrade) : nullptr;
}

static int32_t tutorialNumber(const Context& context, std::string_view name, int32_t fallback) {
    const CRefFTUEConfig* row = context.tables.FindRefFTUEConfig(name);
    return configNumber(row ? &row->value : nullptr, fallback);
}

static bool isTutorialChest(const Context& context, const CVictoryChestInfo& chest) {
    // The fallback 0 matches no real chest, because ChestID 0 marks an empty slot.
    return chest.ChestID == tutorialNumber(context, "ChestTutorial_ChestID", 0);
}

// The tutorial chest has its own fixed time, which neither the pro pass nor the quick unlock
// shortens. For other chests both reductions go into ChestSeconds together.
static TimeSpan unlockTime(const Context& context, const CVictoryChestInfo& chest) {
    if (isTutorialChest(context, chest))
        return TimeSpan::seconds(tutorialNumber(context, "ChestTutorial_OpenTimeSec", 5));
    const CRefVictoryChest* grade = gradeOf(context, chest);
    if (!grade) return {};
    const CRefQuestConfig* percent =
        context.tables.FindRefQuestConfig("QuestPass_ProPass_Perk_ReduceVictoryChestUnlockTime_Percent");
    const bool hasPass = context.account.State.QuestPass.IsHaveProPass;
    const float percentOff = hasPass ? configNumber(percent ? &percent->value : nullptr, 0.0f) : 0;
    // 10'000 is both the ratio of an ordinary chest and the fallback, so without the setting a
    // quickly unlockable chest waits as long as any other.
    const int32_t ratio = chest.IsQuicklyUnlockable
                              ? tutorialNumber(context, "Chest_ExceptionVictoryChests_Waiting_Reduction_Ratio", 10'000)
                              : 10'000;
    return TimeSpan::seconds(ChestSeconds(*grade, percentOff, static_cast<float>(ratio)));
}

// A chest that has not been started costs the full OpenCost of its grade. Once it is unlocking,
// the price follows the seconds that are left: with 90 seconds to go, 90 seconds are charged.
static int32_t priceToOpenNow(const Context& context, const CVictoryChestInfo& chest) {
    const CRefVictoryChest* grade = gradeOf(context, chest);
    if (!grade || isTutorialChest(context, chest)) return 0;
    if (!chest.OpenTime) return grade->OpenCost;
    return ChestPrice(ChestSecondPrice(*grade), (*chest.OpenTime - context.now).totalSeconds());
}

CUnlockVictoryChestAck answer(Context& context, const CUnlockVictoryChestReq& request) {
    CVictoryChestInfo& chest = victoryChest(context, request.Slot);
    require(!chest.OpenTime, EErrorCode::CHEST_ALREADY_UNLOCKED_VICTORY_CHEST);
    require(!isUnlocking(context), EErrorCode::CHEST_EXIST_ANOTHER_UNLOCKED_VICTORY_CHEST);
    chest.OpenTime = context.now + unlockTime(context, chest);
    // The chest may have been waiting its turn. If the mark stayed, startReservedChest would later
    // start it a second time and the player would wait again.
    chest.IsOpenReserved = false;
    return {EErrorCode::SUCCESS, request.Slot};
}

CReserveUnlockVictoryChestAck answer(Context& context, const CReserveUnlockVictoryChestReq& request) {
    CVictoryChestInfo& chest = victoryChest(context, request.Slot);
    require(context.account.State.QuestPass.IsHaveProPass, EErrorCode::QUEST_NOT_HAVE_PRO_PASS);
    require(!chest.OpenTime, EErrorCode::CHEST_ALREADY_UNLOCKED_VICTORY_CHEST);
    // A reservation needs a chest to wait for, as startReservedChest sets it off when that one is
    // done. With nothing unlocking, the player can start the chest directly.
    require(isUnlocking(context), EErrorCode::CHEST_NOT_EXIST_ANOTHER_UNLOCKED_VICTORY_CHEST);
    // The loop includes the chest itself, so there is at most one reservation and asking twice for
    // the same slot is refused too.
    for (const auto& other : context.account.State.VictoryChests.VictoryChestInfos)
        require(!other->IsOpenReserved, EErrorCode::CHEST_ALREADY_RESERVED_VICTORY_CHEST_FOR_OPEN);
    chest.IsOpenReserved = true;
    return {EErrorCode::SUCCESS, request.Slot};
}

// The reserved chest begins to unlock at the time at which the one before it was done, even if the player was offline
// then.
bool startReservedChest(Context& context) {
    // Returns true only if a chest was started. It does nothing while another one is unlocking or
    // when none is reserved, so it can be called at any time.
    auto& chests = context.account.State.VictoryChests.VictoryChestInfos;
    for (const auto& chest : chests) {  // a longer wait than usual: the clock was ahead when the chest was begun
        const CRefVictoryChest* grade = gradeOf(context, *chest);
        // If a grade takes 3 hours and the clock was a day ahead, the chest would show 27 hours;
        // this cuts it to 3. A chest of unknown grade is cut to the present and is ready.
        const DateTime latest = context.now + TimeSpan::seconds(grade ? grade->OpenTimeSec : 0);
        if (chest->OpenTime) chest->OpenTime = std::min(*chest->OpenTime, latest);
    }
    // Must follow the correction above, since it judges by the times just changed.
    if (isUnlocking(context)) return false;
    DateTime start;
    // By now all these times lie in the past, and the latest is when the last chest was done. If
    // that was 14:00 and the player returns at 16:00, a reserved chest of 3 hours is ready at
    // 17:00, not at 19:00.
    for (const auto& chest : chests)
        if (chest->ChestID != 0 && chest->OpenTime) start = std::max(start, *chest->OpenTime);
    const auto next = std::ranges::find(chests, true, [](const auto& chest) { return chest->IsOpenReserved; });
    if (next == chests.end()) return false;
    (*next)->IsOpenReserved = false;
    (*next)->OpenTime = (start.isSet() ? start : context.now) + unlockTime(context, **next);
    return true;
}

// The order matters: payment or time check, then the start of the reserved chest, then the
// emptying of the slot, then the rewards.
COpenVictoryChestAck answer(Context& context, const COpenVictoryChestReq& request) {
    CVictoryChestInfo& chest = victoryChest(context, request.Slot);
    if (request.IsImmediatelyOpen) {
        pay(context, ECostType::Cash, priceToOpenNow(context, chest));
    } else {
        require(chest.OpenTime.has_value(), EErrorCode::CHEST_LOCKED_VICTORY_CHEST);
        // Allows a request that comes up to one second early: a chest due at 12:00:01 opens at
        // 12:00:00.
        require(*chest.OpenTime <= context.now + TimeSpan::seconds(1),
                EErrorCode::CHEST_REMAIN_VICTORY_CHEST_OPEN_TIME);
    }
    // Copied because the slot is emptied before openChest needs them.
    const int32_t chestID = chest.ChestID, stageID = chest.UnlockStageID;
    // A chest bought open at 14:00 instead of 15:00 now counts as done at 14:00, and the reserved
    // one starts from there. One that was done earlier keeps its earlier time. startReservedChest
    // reads this time, so the slot must not be cleared before it has run.
    chest.OpenTime = std::min(chest.OpenTime.value_or(context.now), context.now);  // the next one may begin now
    startReservedChest(context);
    // Everything but the slot number falls back to its default, including the time and any
    // reservation, which leaves the slot empty for the next chest.
    chest = {.Slot = request.Slot};
    countForQuests(context, EGeneralQuestConditionType::VictoryChestOpen);
    return {EErrorCode::SUCCESS, request.Slot, openChest(context, chestID, stageID, EChestType::Victory)};
}

// ---- the duel chest

COpenDuelChestAck answer(Context& context, const EmptyRequest<C2GSProtocol::OpenDuelChestReq>&) {
    CDuelChestInfo& chest = *context.account.State.DuelChest.DuelChestInfo;
    require(chest.DailyRemainOpenCnt > 0, EErrorCode::CHEST_EXCEED_DAILY_DUEL_CHEST_CNT);
    require(chest.Point >= chest.TargetPoint, EErrorCode::CHEST_NOT_ENOUGH_DUEL_POINT);
    // Points above the target are lost: with 12 points and a target of 10, the player starts again
    // from 0, not from 2.
    chest.Point = 0;
    --chest.DailyRemainOpenCnt;
    return {EErrorCode::SUCCESS, openChest(context, chest.ChestID, chest.UnlockStageID, EChestType::Duel)};
}

CRefillDuelChestAck answer(Context& context, const EmptyRequest<C2GSProtocol::RefillDuelChestReq>&) {
    // The request does not force a refill. refreshDay renews the chest only if its refill time has
    // passed, so asking repeatedly gains nothing.
    refreshDay(context);
    return {};
}

}  // namespace archery
