#pragma once

// The home page's strip of boosters. The items used within a hunt stay hidden here.

#include "engine/ui/UIGrid.h"
#include "pages/cards/UIConsumItemInfo.h"

namespace archery {

class PanelMainLobbyConsumItem : public MonoBehaviourObject {
public:
    Ref<UIGrid> m_gridConsumItem;
    std::vector<Ref<UIConsumItemInfo>> m_listBoosterItems, m_listInGameItems;
    FIELDS(PanelMainLobbyConsumItem, m_gridConsumItem, m_listBoosterItems, m_listInGameItems)

    void OnInConsumItem();
    void RefreshConsumItem();
};

}  // namespace archery
