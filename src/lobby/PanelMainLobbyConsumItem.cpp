/*
 * Fills the booster strip from the DataManager's rows and repaints it later. OnInConsumItem
 * decides which cells are active and gives them their rows; RefreshConsumItem touches only active
 * cells, so it depends on that pass.
 */
#include "lobby/PanelMainLobbyConsumItem.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(PanelMainLobbyConsumItem);

using GameObjectUtility::SafeSetActive;

void PanelMainLobbyConsumItem::OnInConsumItem() {
    for (const auto* list : {&m_listBoosterItems, &m_listInGameItems})
        for (const auto& item : *list) SafeSetActive(item, false);
    for (const CRefGameItem* row : DataManager::Instance().GetConsumBoosterItemList()) {
        const auto item = std::ranges::find_if(m_listBoosterItems, [&](const auto& candidate) {
            return candidate && static_cast<int32_t>(candidate->EffectType()) == row->EffectType;
        });
        // A row whose effect has no cell is skipped, and a cell without a row stays hidden.
        if (item == m_listBoosterItems.end()) continue;
        SafeSetActive(*item, true);
        (*item)->SetData(row);
    }
    // Comes last, once the set of active cells is final.
    if (m_gridConsumItem) m_gridConsumItem->Reposition();
}

void PanelMainLobbyConsumItem::RefreshConsumItem() {
    for (const auto& item : m_listBoosterItems)
        if (item && item->activeSelf()) item->RefreshItem();
}

}  // namespace archery
