/*
 * Keeps the player's chests in step with the server's notices and queues opened chests so that
 * their rewards are shown one at a time. OnAwake connects the network events: chest notices update
 * the slots and the duel chest, while acknowledgements and reward notices both end in
 * OpenChestAck. To find what a duel brought, SetPrevItem must run before its results arrive, and
 * the Valid... queries compare with that snapshot afterwards. Logout runs Clear, after which the
 * next notices count as first ones again.
 */
#include "player/chests/ChestManager.h"

#include <algorithm>

#include "core/Session.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/Prices.h"
#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "player/quests/QuestManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

void ChestManager::OnAwake() {
    Session::OnLogout.add(this, [this] { Clear(); });
    // Generic, so that it takes both kinds of acknowledgement. One that reports an error opens
    // nothing.
    const auto open = [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) OpenChestAck(ack->ChestRewardInfo);
    };
    QuestManager::Instance()->OnProPass.add(this, [this] { RefreshVictoryChest(); });  // it makes chests unlock faster
    CNetworkManager& network = CNetworkManager::Instance();
    network.NotifyVictoryChestInfosEvent.add(this, [this](const auto& info) { SetVictoryChestInfo(*info); });
    network.NotifyDuelChestInfoEvent.add(this, [this](const auto& info) { SetDuelChestInfo(info->DuelChestInfo); });
    network.OpenVictoryChestAckEvent.add(this, open);
    network.OpenDuelChestAckEvent.add(this, open);
    network.NotifyOpenedChestRewardInfoEvent.add(this,
                                                 [this](const auto& notice) { OpenChestAck(notice->ChestRewardInfo); });
}

void ChestManager::SetVictoryChestInfo(const CNotifyVictoryChestInfos& notice) {
    // The exchange returns the old flag, so isFirst is true just for the first notice since Clear.
    const bool isFirst = !std::exchange(m_isVictoryChestInfo, true);
    for (const auto& info : notice.VictoryChestInfos) {
        if (!info) continue;
        // A known slot is updated in place, so pointers handed out earlier see the new state.
        // Slots that the notice leaves out keep theirs, and an emptied slot stays in the list with
        // chest ID 0.
        if (const auto chest = GetSlotVictoryChestInfo(info->Slot))
            chest->SetChestInfo(info);
        else
            m_listVictoryChest.push_back(std::make_shared<VictoryChestInfo>(info));
    }
    if (!isFirst) RefreshVictoryChest();
}

void ChestManager::SetDuelChestInfo(const std::shared_ptr<CDuelChestInfo>& info) {
    m_DuelChestInfo = info;
    if (std::exchange(m_isDuelChestInfo, true)) RefreshDuelhest();
}

std::shared_ptr<VictoryChestInfo> ChestManager::GetSlotVictoryChestInfo(int slot) const {
    for (const auto& chest : m_listVictoryChest)
        if (chest->Slot() == slot) return chest;
    return nullptr;
}

std::vector<uint8_t> ChestManager::GetVictoryChestSlot() const {
    std::vector<uint8_t> slots;
    for (const auto& chest : m_listVictoryChest)
        if (chest->ChestInfo->ChestID > 0) slots.push_back(chest->Slot());
    return slots;
}

bool ChestManager::IsCheckQueueSlot(uint8_t slot) const {
    const auto chest = GetSlotVictoryChestInfo(slot);
    return chest && chest->OpenType == CommonDefine::VictoryChestOpenType::Queue;
}

static bool isAny(const std::vector<std::shared_ptr<VictoryChestInfo>>& chests,
                  CommonDefine::VictoryChestOpenType type) {
    return std::ranges::any_of(chests, [&](const auto& chest) { return chest->OpenType == type; });
}

bool ChestManager::IsUnlockingChest() const {
    return isAny(m_listVictoryChest, CommonDefine::VictoryChestOpenType::Unlocking);
}

bool ChestManager::ValidQueueVictoryChest() const {
    return QuestManager::Instance()->IsHaveQuestProPass() &&
           !isAny(m_listVictoryChest, CommonDefine::VictoryChestOpenType::Queue);
}

int32_t ChestManager::CalculateCash(const VictoryChestInfo* info) {
    if (!info || !info->IsChestInfo()) return HighestChestPrice;
    // UnlockTime may still hold the maximum, or the time of an earlier chest in this slot, so it
    // means something only together with the Unlocking state tested below.
    const double remaining = UIUtility::TimeUntil(info->UnlockTime).totalSeconds();
    if (info->OpenType != CommonDefine::VictoryChestOpenType::Unlocking || remaining <= 0 || info->OpenTotalSec() < 1)
        return info->OpenTotalCost();
    return ChestPrice(info->CalculateSecCash(), remaining);
}

// --- chests won in a duel ---

void ChestManager::SetPrevItem() {
    // Without open chances left today the points stay at NoDuelPoint. As no uint8_t is above 255,
    // ValidDuelPointIncrease then reports no rise. With 3 points remembered and 5 now, it returns
    // 3.
    InitPrevItem();
    if (m_DuelChestInfo && m_DuelChestInfo->DailyRemainOpenCnt != 0) m_PrevDuelPoint = DuelPoint();
    for (const auto& chest : m_listVictoryChest)
        if (chest->IsChestInfo() && chest->OpenType != CommonDefine::VictoryChestOpenType::None)
            m_listPrevVictorySlots.push_back(chest->Slot());
}

void ChestManager::InitPrevItem() {
    m_PrevDuelPoint = NoDuelPoint;
    m_listPrevVictorySlots.clear();
}

// A chest counts as won if it is locked now and its slot was not remembered as occupied. With
// slots 1 and 2 remembered and a locked chest in slot 3, the result is {3}. Without a snapshot,
// every known locked chest would count.
std::vector<uint8_t> ChestManager::ValidPrevVictoryChest() const {
    std::vector<uint8_t> won;
    for (const auto& chest : m_listVictoryChest)
        if (chest->IsChestInfo() && chest->OpenType == CommonDefine::VictoryChestOpenType::Lock &&
            std::ranges::find(m_listPrevVictorySlots, chest->Slot()) == m_listPrevVictorySlots.end())
            won.push_back(chest->Slot());
    return won;
}

// --- opened chests ---

// The sort order of rewards: money first, then cards of animals and bows, the rarest last, then items.
static std::array<int32_t, 4> sortKey(const CRewardInfo& reward) {
    const DataManager& data = DataManager::Instance();
    const auto card = [](int32_t kind, const auto* row) {
        // Both kinds of card share the first key, so they form one block. In it animals (0) come
        // before bows (1), then cards with a table row before those without, then lower rarity
        // before higher: an animal of rarity 4 still precedes a bow of rarity 2.
        return std::array{static_cast<int32_t>(EItemType::BowCard), kind, int32_t{!row},
                          row ? int32_t{row->Rarity} : 0};
    };
    if (reward.ItemType == EItemType::AnimalCard) return card(0, data.GetAnimalRef(reward.ItemID));
    if (reward.ItemType == EItemType::BowCard) return card(1, data.GetBowRef(reward.ItemID));
    return {static_cast<int32_t>(reward.ItemType), 0, 0, 0};
}

void ChestManager::OpenChestAck(const std::shared_ptr<CChestRewardInfo>& chest) {
    OpenedChest opened;
    opened.row = chest ? DataManager::Instance().GetChestRef(chest->ChestID) : nullptr;
    if (!opened.row) return;
    std::ranges::copy_if(chest->RewardInfos, std::back_inserter(opened.rewards),
                         [](const auto& reward) { return reward != nullptr; });
    if (opened.rewards.empty()) return;
    // Stable, so rewards with equal keys keep the order in which the server sent them.
    std::ranges::stable_sort(opened.rewards, {}, [](const auto& reward) { return sortKey(*reward); });
    m_opened.push_back(std::move(opened));
    // Only a chest that enters an empty queue is announced here. Later ones wait for EndChestOpen,
    // as the front chest is still on display.
    if (m_opened.size() == 1) ShowOpenedChest();
}

int64_t ChestManager::sumOf(EItemType type) const {
    int64_t sum = 0;
    const OpenedChest chest = CurrOpenChest();
    for (const auto& reward : chest.rewards)
        if (reward->ItemType == type) sum += reward->ItemAmount;
    return sum;
}

// Called when the page of the current chest closes. The next chest is shown a moment later.
void ChestManager::EndChestOpen() {
    // The front chest stays queued while its page is open, because CurrOpenChest and the reward
    // sums read it from there.
    if (!m_opened.empty()) m_opened.pop_front();
    // A chest that arrives before this call runs finds the queue not empty, so the signal is not
    // raised twice.
    if (!m_opened.empty()) invokeLater("next", 0, [this] { ShowOpenedChest(); });
}

void ChestManager::Clear() {
    InitPrevItem();
    m_opened.clear();
    // Otherwise a pending call would announce a chest from the queue just emptied.
    cancelInvoke("next");
    m_listVictoryChest.clear();
    m_isVictoryChestInfo = false;
    m_DuelChestInfo = nullptr;
    m_isDuelChestInfo = false;
}

}  // namespace archery
