/*
 * Holds the victory chests and the duel chest as the server's notices report them, and prices an
 * early opening. The first notice of each sort only fills the store; later ones also raise the
 * matching signal. Logout clears both, so the next notice counts as a first one again.
 */
#include "ranking/ChestManager.h"

#include <algorithm>
#include <cmath>

#include "data/account/AccountManager.h"
#include "quests/QuestManager.h"
#include "ui/UIUtility.h"

namespace archery {

void ChestManager::OnAwake() {
    AccountManager::Instance().OnLogout.add(this, [this] { Clear(); });
}

void ChestManager::SetVictoryChestInfo(const CNotifyVictoryChestInfos& notice) {
    const bool isFirst = !std::exchange(m_isVictoryChestInfo, true);
    for (const auto& info : notice.VictoryChestInfos) {
        if (!info) continue;
        // A known slot is updated in place, so holders of the shared chest object see its new
        // state; a new slot is appended.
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

static bool isAny(const std::vector<std::shared_ptr<VictoryChestInfo>>& chests,
                  CommonDefine::VictoryChestOpenType type) {
    return std::ranges::any_of(chests, [&](const auto& chest) { return chest->OpenType == type; });
}

bool ChestManager::IsUnlockingChest() const {
    return isAny(m_listVictoryChest, CommonDefine::VictoryChestOpenType::Unlocking);
}

// Allows one queued chest at most. Whether a chest is unlocking is a separate question, answered
// by IsUnlockingChest.
bool ChestManager::ValidQueueVictoryChest() const {
    return QuestManager::Instance()->IsHaveQuestProPass() &&
           !isAny(m_listVictoryChest, CommonDefine::VictoryChestOpenType::Queue);
}

int32_t ChestManager::CalculateCash(const VictoryChestInfo* info) {
    constexpr int32_t NotForSale = 999'999;
    if (!info || !info->IsChestInfo()) return NotForSale;
    const double remaining = UIUtility::TimeUntil(info->UnlockTime).totalSeconds();
    // Only a running countdown is priced by the second; otherwise the full cost applies. With 90
    // seconds left at 0.25 cash a second, the price is 22.5, rounded up to 23.
    if (info->OpenType != CommonDefine::VictoryChestOpenType::Unlocking || remaining <= 0 || info->OpenTotalSec() < 1)
        return info->OpenTotalCost();
    // In single precision, as the server reckons.
    const float price = std::ceil(info->CalculateSecCash() * static_cast<float>(remaining));
    // The cap comes before the cast, because converting a float too large for int32_t is
    // undefined.
    return static_cast<int32_t>(std::min(price, float{NotForSale}));
}

void ChestManager::Clear() {
    m_listVictoryChest.clear();
    m_isVictoryChestInfo = false;
    m_DuelChestInfo = nullptr;
    m_isDuelChestInfo = false;
}

}  // namespace archery
