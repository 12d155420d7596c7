/*
 * Shows the season's pro pass in a popup and starts its purchase. OnIn fills the popup once and
 * then again on each RefreshQuest, so a purchase or a change of season shows up while it is open.
 * SetUIData picks one of three states, which are owned, on sale or sale ended, and runs the
 * countdown only while the pass is on sale.
 */
#include "pages/questbook/PanelPopupBuyProPass.h"

#include "assets/ResourceManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/ShopManager.h"
#include "player/quests/QuestManager.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupBuyProPass);

using namespace GameObjectUtility;

void PanelPopupBuyProPass::Show() {
    if (auto* panel = PrefabManager::panel<PanelPopupBuyProPass>()) UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupBuyProPass::awake() {
    SafeSetClickEvent(m_btnClose, [this] { OutNow(); });
}

void PanelPopupBuyProPass::OnIn(bool) {
    // Taken once on opening and captured by value, so the handler can tell a pass gained while the
    // popup is open from one the player already had. With an older pass, the popup stays open and
    // is only refreshed.
    const bool hadPass = QuestManager::Instance()->IsHaveQuestProPass();
    QuestManager::Instance()->RefreshQuest.add(whileOpen(), [this, hadPass] {
        if (!hadPass && QuestManager::Instance()->IsHaveQuestProPass()) return OutNow();  // the page below celebrates
        SetUIData();
    });
    SetUIData();
}

void PanelPopupBuyProPass::SetUIData() {
    const QuestManager& quests = *QuestManager::Instance();
    const CNotifyQuestPassSeasonInfo* season = quests.QuestPassSeasonInfo();
    const CRefShopProduct* product = quests.QuestPassShopProduct();
    if (m_texProPass) m_texProPass->mainTexture = ResourceManager::GetQuestIcon(QuestPass::ProPassAssetID());
    SafeText(m_labelSeasonName, QuestPass::QuestPassSeasonName());
    SafeText(m_labelSeasonNum, quests.QuestPassSeasonNumText());
    SafeText(m_lableUnlockVictoryChestReduce,
             LocalizeUtility::LocalizeFormat("ProPass_ChestReduce", QuestPass::ReduceVictoryChestOpenTimePer()));

    const bool hasPass = quests.IsHaveQuestProPass();
    // A missing shop product counts as not on sale: without a pass, the popup then shows the end
    // of the sale even if the sale period is still running.
    const bool isOnSale = !hasPass && !quests.IsProPassSaleEnd() && product;
    SafeSetActive(m_objActivated, hasPass);
    SafeSetActive(m_objSaleEnd, !hasPass && !isOnSale);
    SafeSetActive(m_btnBuy, isOnSale);
    // Stops the countdown of an earlier call before the early return below. Otherwise it would go
    // on writing to the label after the zero time is set.
    m_SaleEndTimeCoroutine.clear();
    if (!isOnSale) return SafeText(m_labelSaleEndTime, UIUtility::GetTimeString(0));
    // The button is set up again on each refresh, so its price and the product it buys come from
    // the same lookup.
    if (m_btnBuy)
        m_btnBuy->SetCostButton(product, [product](ECostType, int) { ShopManager::PurchaseProduct(*product); });
    m_SaleEndTimeCoroutine.play(this, UIUtility::CountDown(m_labelSaleEndTime, season->ProPassSaleEndTime));
}

}  // namespace archery
