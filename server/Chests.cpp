// Gifts, victory chests and the duel chest.

#include <algorithm>

#include "data/tables/PlayerTables.h"
#include "data/tables/Prices.h"
#include "data/tables/QuestTables.h"
#include "data/tables/RewardTables.h"
#include "net/game/QuestInfos.h"
#include "server/Rules.h"

namespace archery {

int64_t sendGift(Account& account, EGiftType type, std::vector<std::shared_ptr<CRewardInfo>> rewards,
                 const std::string& comment) {
    if (rewards.empty()) return 0;
    auto& gifts = account.State.Gifts.GiftInfos;
    auto gift = std::make_shared<CGiftInfo>();
    for (const auto& known : gifts) account.LastGift = std::max(account.LastGift, known->GiftID);
    gift->GiftID = ++account.LastGift;
    gift->GiftType = type;
    gift->Comment = comment;
    gift->RewardInfos = std::move(rewards);
    gifts.push_back(std::move(gift));
    return account.LastGift;
}

CRecvGiftAck answer(Visit& visit, const CRecvGiftReq& request) {
    auto& gifts = visit.account.State.Gifts.GiftInfos;
    const CGiftInfo* gift = findRecord(gifts, &CGiftInfo::GiftID, request.GiftID);
    require(gift, EErrorCode::COMMON_NOT_EXIST_GIFT);
    require(!gift->ExpirationTime || *gift->ExpirationTime > visit.now, EErrorCode::COMMON_EXPIRED_GIFT);
    for (const auto& reward : gift->RewardInfos) grant(visit, reward->ItemType, reward->ItemID, reward->ItemAmount);
    std::erase_if(gifts, [&](const auto& other) { return other.get() == gift; });
    return {EErrorCode::SUCCESS, request.GiftID};
}

// ---- victory chests: one unlocks at a time, another may wait its turn

static CVictoryChestInfo& victoryChest(Visit& visit, uint8_t slot) {
    CVictoryChestInfo* chest =
        findRecord(visit.account.State.VictoryChests.VictoryChestInfos, &CVictoryChestInfo::Slot, slot);
    require(chest && chest->ChestID != 0, EErrorCode::CHEST_EMPTY_VICTORY_CHEST_SLOT);
    return *chest;
}

static bool isUnlocking(const Visit& visit) {
    for (const auto& chest : visit.account.State.VictoryChests.VictoryChestInfos)
        if (chest->ChestID != 0 && chest->OpenTime && *chest->OpenTime > visit.now) return true;
    return false;
}

static const CRefVictoryChest* gradeOf(const Visit& visit, const CVictoryChestInfo& chest) {
    const CRefChest* row = visit.tables.FindRefChest(chest.ChestID);
    return row ? visit.tables.FindRefVictoryChest(row->VictoryChestGrade) : nullptr;
}

static int32_t tutorialNumber(const Visit& visit, std::string_view name, int32_t fallback) {
    const CRefFTUEConfig* row = visit.tables.FindRefFTUEConfig(name);
    return configNumber(row ? &row->value : nullptr, fallback);
}

static bool isTutorialChest(const Visit& visit, const CVictoryChestInfo& chest) {
    return chest.ChestID == tutorialNumber(visit, "ChestTutorial_ChestID", 0);
}

static TimeSpan unlockTime(const Visit& visit, const CVictoryChestInfo& chest) {
    if (isTutorialChest(visit, chest)) return TimeSpan::seconds(tutorialNumber(visit, "ChestTutorial_OpenTimeSec", 5));
    const CRefVictoryChest* grade = gradeOf(visit, chest);
    if (!grade) return {};
    const CRefQuestConfig* percent =
        visit.tables.FindRefQuestConfig("QuestPass_ProPass_Perk_ReduceVictoryChestUnlockTime_Percent");
    const bool hasPass = visit.account.State.QuestPass.IsHaveProPass;
    const float percentOff = hasPass ? configNumber(percent ? &percent->value : nullptr, 0.0f) : 0;
    const int32_t ratio = chest.IsQuicklyUnlockable
                              ? tutorialNumber(visit, "Chest_ExceptionVictoryChests_Waiting_Reduction_Ratio", 10'000)
                              : 10'000;
    return TimeSpan::seconds(ChestSeconds(*grade, percentOff, static_cast<float>(ratio)));
}

static int32_t priceToOpenNow(const Visit& visit, const CVictoryChestInfo& chest) {
    const CRefVictoryChest* grade = gradeOf(visit, chest);
    if (!grade || isTutorialChest(visit, chest)) return 0;
    if (!chest.OpenTime) return grade->OpenCost;
    return ChestPrice(ChestSecondPrice(*grade), (*chest.OpenTime - visit.now).totalSeconds());
}

CUnlockVictoryChestAck answer(Visit& visit, const CUnlockVictoryChestReq& request) {
    CVictoryChestInfo& chest = victoryChest(visit, request.Slot);
    require(!chest.OpenTime, EErrorCode::CHEST_ALREADY_UNLOCKED_VICTORY_CHEST);
    require(!isUnlocking(visit), EErrorCode::CHEST_EXIST_ANOTHER_UNLOCKED_VICTORY_CHEST);
    chest.OpenTime = visit.now + unlockTime(visit, chest);
    chest.IsOpenReserved = false;
    return {EErrorCode::SUCCESS, request.Slot};
}

CReserveUnlockVictoryChestAck answer(Visit& visit, const CReserveUnlockVictoryChestReq& request) {
    CVictoryChestInfo& chest = victoryChest(visit, request.Slot);
    require(visit.account.State.QuestPass.IsHaveProPass, EErrorCode::QUEST_NOT_HAVE_PRO_PASS);
    require(!chest.OpenTime, EErrorCode::CHEST_ALREADY_UNLOCKED_VICTORY_CHEST);
    require(isUnlocking(visit), EErrorCode::CHEST_NOT_EXIST_ANOTHER_UNLOCKED_VICTORY_CHEST);
    for (const auto& other : visit.account.State.VictoryChests.VictoryChestInfos)
        require(!other->IsOpenReserved, EErrorCode::CHEST_ALREADY_RESERVED_VICTORY_CHEST_FOR_OPEN);
    chest.IsOpenReserved = true;
    return {EErrorCode::SUCCESS, request.Slot};
}

// The reserved chest begins to unlock at the time at which the one before it was done, even if the player was offline
// then.
bool startReservedChest(Visit& visit) {
    auto& chests = visit.account.State.VictoryChests.VictoryChestInfos;
    for (const auto& chest : chests) {  // a longer wait than usual: the clock was ahead when the chest was begun
        const CRefVictoryChest* grade = gradeOf(visit, *chest);
        const DateTime latest = visit.now + TimeSpan::seconds(grade ? grade->OpenTimeSec : 0);
        if (chest->OpenTime) chest->OpenTime = std::min(*chest->OpenTime, latest);
    }
    if (isUnlocking(visit)) return false;
    DateTime start;
    for (const auto& chest : chests)
        if (chest->ChestID != 0 && chest->OpenTime) start = std::max(start, *chest->OpenTime);
    const auto next = std::ranges::find(chests, true, [](const auto& chest) { return chest->IsOpenReserved; });
    if (next == chests.end()) return false;
    (*next)->IsOpenReserved = false;
    (*next)->OpenTime = (start.isSet() ? start : visit.now) + unlockTime(visit, **next);
    return true;
}

COpenVictoryChestAck answer(Visit& visit, const COpenVictoryChestReq& request) {
    CVictoryChestInfo& chest = victoryChest(visit, request.Slot);
    if (request.IsImmediatelyOpen) {
        pay(visit, ECostType::Cash, priceToOpenNow(visit, chest));
    } else {
        require(chest.OpenTime.has_value(), EErrorCode::CHEST_LOCKED_VICTORY_CHEST);
        require(*chest.OpenTime <= visit.now + TimeSpan::seconds(1), EErrorCode::CHEST_REMAIN_VICTORY_CHEST_OPEN_TIME);
    }
    const int32_t chestID = chest.ChestID, stageID = chest.UnlockStageID;
    const bool wasUnlocking = chest.OpenTime && *chest.OpenTime > visit.now;
    chest = {.Slot = request.Slot};
    if (wasUnlocking || !isUnlocking(visit)) startReservedChest(visit);
    countForQuests(visit, EGeneralQuestConditionType::VictoryChestOpen);
    return {EErrorCode::SUCCESS, request.Slot, openChest(visit, chestID, stageID, EChestType::Victory)};
}

// ---- the duel chest

COpenDuelChestAck answer(Visit& visit, const Bare<C2GSProtocol::OpenDuelChestReq>&) {
    CDuelChestInfo& chest = *visit.account.State.DuelChest.DuelChestInfo;
    require(chest.DailyRemainOpenCnt > 0, EErrorCode::CHEST_EXCEED_DAILY_DUEL_CHEST_CNT);
    require(chest.Point >= chest.TargetPoint, EErrorCode::CHEST_NOT_ENOUGH_DUEL_POINT);
    chest.Point = 0;
    --chest.DailyRemainOpenCnt;
    return {EErrorCode::SUCCESS, openChest(visit, chest.ChestID, chest.UnlockStageID, EChestType::Duel)};
}

CRefillDuelChestAck answer(Visit& visit, const Bare<C2GSProtocol::RefillDuelChestReq>&) {
    refreshDay(visit);
    return {};
}

}  // namespace archery
