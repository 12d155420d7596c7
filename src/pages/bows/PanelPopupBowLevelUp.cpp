/*
 * Offers the next level of one bow and reacts to the server's answer. The page is filled before it
 * opens and again when the player's bows are refreshed. A successful answer for the bow on display
 * closes it and opens the result page. m_BowID links the display, the request and the answer.
 */
#include "pages/bows/PanelPopupBowLevelUp.h"

#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/bows/PanelPopupBowLevelUpdirect.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupBowLevelUp);

using namespace GameObjectUtility;

void PanelPopupBowLevelUp::PlayPopupBowLevelUp(int32_t bowID, const Bar& bar) {
    auto* page = PrefabManager::panel<PanelPopupBowLevelUp>();
    // Filling comes first, because it can fail: for an unknown bow, or one without data for its
    // level, the page does not open.
    if (page && page->SetBowLevelInfo(bowID)) page->Open(bar);
}

void PanelPopupBowLevelUp::OnIn(bool) {
    // Answers with an error or for another bow leave the page as it is.
    CNetworkManager::Instance().LevelUpBowAckEvent.add(whileOpen(), [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS && ack->BowID == m_BowID) SetNextUpgradeInfo();
    });
    // When the bow changes, the page is updated, so that the price matches the level shown.
    AccountManager::Instance().RefreshBowItem.add(whileOpen(), [this] { SetBowLevelInfo(m_BowID); });
}

// Clears the bow, so that an answer that arrives later does not open the result page.
void PanelPopupBowLevelUp::OnOut() {
    m_BowID = 0;
}

bool PanelPopupBowLevelUp::SetBowLevelInfo(int32_t bowID) {
    const auto own = AccountManager::Instance().GetBowEquipment(bowID);
    const CRefBow* bow = DataManager::Instance().GetBowRef(bowID);
    if (!bow) return false;
    const BowStep step = StepOf(*bow);
    if (!step.Current) return false;
    // A bow that the player does not own is shown with rank 0.
    const int32_t rank = own ? own->Rank() : 0;
    ShowBow(*bow, rank);
    if (m_BowLevelInfo)
        m_BowLevelInfo->SetBowUpgradeInfo(*step.Current, step.Next,
                                          DataManager::Instance().GetBowRankGroupRef(bow->RankGroupID, rank), nullptr,
                                          bow->Zoom);
    showStep(step);
    return true;
}

void PanelPopupBowLevelUp::showStep(const BowStep& step) {
    SafeText(m_labelLevel, std::to_string(step.Level));
    ShowCards(m_labelLevelCount, m_pbLevel, step.Cards, step.Needed());
    SafeSetActive(m_objLevelUp, step.IsReady());
    // At the highest level there is no next step, so the mastery is 0 and its display is hidden.
    const int32_t mastery = step.Next ? step.Next->BowMasteryExp : 0;
    SafeSetActive(m_objMastery, mastery > 0);
    SafeText(m_labelMasteryExp, "+" + UIUtility::GetNumberChange(mastery));
    // The request takes m_BowID when the callback runs, not when the offer is shown.
    UpgradeOffer{m_btnUpgradeOn, m_btnUpgradeOff, m_objFullUpgrade}.Show(
        step, [this] { ServerRequests::SendLevelUpBowReq(m_BowID); }, {whileOpen(), [this] { OnBackButton(); }});
}

// Copies the bow and the popup level before closing, because OnOut sets m_BowID to 0 and the
// result page still needs the bow. That page opens at the same popup level as this one.
void PanelPopupBowLevelUp::SetNextUpgradeInfo() {
    const int32_t bow = m_BowID;
    const UIPopupLevel level = PopupLevel;
    OnBackButton();
    PanelPopupBowLevelUpdirect::PlayPopupBowLevelUpDirect(bow, level);
}

}  // namespace archery
