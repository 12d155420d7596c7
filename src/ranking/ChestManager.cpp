#include "ranking/ChestManager.h"

#include "data/account/AccountManager.h"

namespace archery {

void ChestManager::OnAwake() {
    AccountManager::Instance().OnLogout.add(this, [this] { Clear(); });
}

void ChestManager::SetVictoryChestInfo(const CNotifyVictoryChestInfos& notice) {
    const bool isFirst = !std::exchange(m_isVictoryChestInfo, true);
    for (const auto& info : notice.VictoryChestInfos) {
        if (!info) continue;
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

void ChestManager::Clear() {
    m_listVictoryChest.clear();
    m_isVictoryChestInfo = false;
    m_DuelChestInfo = nullptr;
    m_isDuelChestInfo = false;
}

}  // namespace archery
