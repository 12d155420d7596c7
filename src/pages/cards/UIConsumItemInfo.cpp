/*
 * Shows one booster from its table row and the player's account, and turns taps into server
 * requests. SetData keeps the row, requests the picture and calls RefreshItem, which reads the
 * amount and the switch state. A tap does not change the widget itself: it sends the opposite of
 * m_isToggle.
 */
#include "pages/cards/UIConsumItemInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/PlayerTables.h"
#include "engine/object/ComponentRegistry.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIConsumItemInfo);

int32_t UIConsumItemInfo::ConsumItemID() const {
    return m_RefData ? m_RefData->ID : 0;
}

void UIConsumItemInfo::awake() {
    GameObjectUtility::SafeSetClickEvent(&object(), [this] { tap(); });
}

// By now the page has set OnTap, if it wants taps at all.
void UIConsumItemInfo::start() {
    GameObjectUtility::SafeSetPressable(&object(), OnTap != nullptr);
}

void UIConsumItemInfo::SetData(const CRefGameItem* row) {
    if (!row) return;
    m_RefData = row;
    // An OrderID of 30 gives 9970 and one of 20 gives 9980, so 30 comes first.
    object().name = UIUtility::GetSortName(10000 - row->OrderID);  // highest OrderID first in a grid sorted by name
    ResourceManager::GetRewardIcon(row->AssetID, {this, &UIConsumItemInfo::OnCompleteTexture});
    RefreshItem();
}

void UIConsumItemInfo::OnCompleteTexture(bool, const std::string& name, AssetEnum, const AssetObject& icon) {
    // The picture may arrive after SetData has chosen another row. Comparing the names keeps a
    // late picture from replacing the right one.
    if (!icon || !m_RefData || name != std::string(m_RefData->AssetID)) return;
    for (const auto& widget : m_texIcons)
        if (widget) widget->mainTexture = icon.as<Texture>();
}

void UIConsumItemInfo::RefreshItem() {
    if (!m_RefData) return;
    // An item missing from the account counts as amount 0 and switched off.
    const auto item = AccountManager::Instance().GetConsumeItem(m_RefData->ID);
    m_Amount = item ? item->Amount : 0;
    SetVisibleOn(item && item->IsAttach);
    GameObjectUtility::SafeText(m_labelCount, UIUtility::GetNumberChange(m_Amount));
}

void UIConsumItemInfo::SetVisibleOn(bool isOn) {
    m_isToggle = isOn;
    GameObjectUtility::SafeSetActive(m_objOn, isOn);
    GameObjectUtility::SafeSetActive(m_objOff, !isOn);
}

void UIConsumItemInfo::tap() {
    // OnTap comes before the check of the amount, so the page hears of taps on a booster that the
    // player has run out of.
    if (!OnTap || !OnTap(*this) || !m_RefData || m_Amount <= 0) return;
    if (m_RefData->Type != static_cast<int32_t>(EConsumableItemType::Booster)) return;
    ServerRequests::SendToggleConsumableItemReq(m_RefData->ID, !m_isToggle);
}

}  // namespace archery
