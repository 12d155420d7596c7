/*
 * Switches one page between four states, with m_CurrStateType choosing both the visible objects
 * and the GearTab that does the work. Opening the page, the back step and the outfit button go
 * through SetEquipState, which sets the toggle; OnToggleClick then closes the old tab, shows the
 * new state's objects and opens the new tab. Answers from the server and a change of language
 * refresh whichever tab is current at that moment.
 */
#include "pages/gear/PanelEquip.h"

#include "backdrop/CostumeManager.h"
#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/shots/PlayerManager.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/AccountManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelEquip).madeFrom("UI/PanelPopupEquip");

using namespace GameObjectUtility;
using EquipTypes = CommonDefine::EquipTypes;

void PanelEquip::PanelEquipInfo::SetVisible(bool isVisible) const {
    for (const auto& object : ListObjects) SafeSetActive(object, isVisible);
}

void PanelEquip::PlayPopupEquipItem() {
    if (auto* page = PrefabManager::panel<PanelEquip>()) page->Open();
}

// OnOut puts the page back to Bow and calls Forget on each tab, so the bow is chosen after OutNow
// and before Open.
void PanelEquip::PlayPopupEquipItemMoveUIBow(int32_t countryID, int32_t bowID) {
    auto* page = PrefabManager::panel<PanelEquip>();
    if (!page) return;
    page->OutNow();  // it may show something else
    page->m_bows.Choose(countryID, bowID);
    page->Open();
}

void PanelEquip::awake() {
    for (GearTab* tab : m_tabs) tab->Awake();
    if (m_ToggleController)
        m_ToggleController->SetCallback(
            [this](const UIObjectToggle* tab) { OnToggleClick(static_cast<EquipStateType>(tab->ToggleIndex())); });
    SafeSetClickEvent(m_btnChangeCoustum, [this] { SetEquipState(EquipStateType::Costume); });
    const auto turn = [this](Vec2 movement) {
        constexpr float MaxDegrees = 5;
        // Limits one drag event to 5 degrees and turns against its sign: a movement of 12 becomes
        // -5, one of -3 becomes 3.
        tab().Turn(-std::clamp(movement.x, -MaxDegrees, MaxDegrees));
    };
    for (const auto& picture : {m_texBowRender, m_texCharacterRender}) SafeSetDragEvent(picture, turn);
}

// --- opening and closing ---

void PanelEquip::OnIn(bool) {
    LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::EquipItem, false);
    if (m_NoUpgradeToolTip) m_NoUpgradeToolTip->Clear();
    SafeSetActive(m_ToolTipCharacter, false);
    CostumeManager::Instance()->SetCostumeItem();
    SetEquipState(m_CurrStateType);
    subscribe();
}

// Updates the tab when the server answers. The account already contains the change by then.
void PanelEquip::subscribe() {
    CNetworkManager& network = CNetworkManager::Instance();
    const auto refresh = [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) tab().Refresh();
    };
    const auto refreshAt = [&](auto&... answers) { (answers.add(whileOpen(), refresh), ...); };
    refreshAt(network.AttachBowAckEvent, network.LevelUpBowAckEvent, network.RankUpBowAckEvent,
              network.ImmediatelyCompleteBowRankUpMissionAckEvent, network.AttachCharacterAckEvent,
              network.PurchaseCharacterAckEvent, network.AttachCostumeAckEvent, network.PurchaseCostumeAckEvent,
              network.RecvGiftAckEvent);
    // A second handler on the same event: refresh redraws the tab, this one hands the newly
    // equipped bow to CostumeManager.
    network.AttachBowAckEvent.add(whileOpen(), "dressing room", [](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS)
            CostumeManager::Instance()->RefreshItem(EquipTypes::Bow, ack->BowID, false);
    });
    AccountManager::Instance().RefreshBowItem.add(whileOpen(), [this] { tab().Refresh(); });  // a gift may bring cards
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { tab().Refresh(); });
}

// Closes the dressing room: the archer wears the equipped items again, not those that were only tried on.
void PanelEquip::OnOut() {
    PlayerManager::Instance()->ApplyCostumeItem();
    LobbyManager::Instance()->ClearLobby();
    LobbyManager::Instance()->ResetGameState(CommonDefine::GameStateTypes::EquipItem);
    // Must come before the state is reset, since tab() looks up the tab by m_CurrStateType; after
    // the reset, Close would go to the bows even if the outfits were open.
    tab().Close();
    m_CurrStateType = EquipStateType::Bow;
    for (GearTab* tab : m_tabs) tab->Forget();
}

PanelEquip::Back PanelEquip::OnBack(bool) {
    if (m_CurrStateType != EquipStateType::Costume) return Back::Home;
    SetEquipState(EquipStateType::Character);
    return Back::Stay;
}

// --- states ---

// Outfits have no tab button of their own: they belong to the hunters tab.
void PanelEquip::SetEquipState(EquipStateType type) {
    if (!m_ToggleController) return;
    const bool isCostume = type == EquipStateType::Costume;
    const EquipStateType tab = isCostume ? EquipStateType::Character : type;
    // An outfit passes false and calls OnToggleClick itself, because the toggle's index is that of
    // Character, 2, and the callback could not tell the two apart.
    m_ToggleController->ResetToggle(static_cast<int>(tab), !isCostume);
    if (isCostume) OnToggleClick(type);
}

void PanelEquip::OnToggleClick(EquipStateType type) {
    // Closing comes before the assignment, while tab() still means the old tab. The same state
    // again, as when the page opens, skips Close. Whatever Open hides stays hidden, because
    // ShowObjects has run by then.
    if (type != m_CurrStateType) tab().Close();
    m_CurrStateType = type;
    ShowObjects(type);
    tab().Open();
}

// Takes two passes because one object may be listed under both Character and Costume: on entering
// Costume, the first pass hides it and the second shows it again. In a single pass, a later entry
// could hide what an earlier one had shown.
void PanelEquip::ShowObjects(EquipStateType type) {
    for (const PanelEquipInfo& info : m_listEquipStateInfos)
        if (info.EquipState != type) info.SetVisible(false);
    for (const PanelEquipInfo& info : m_listEquipStateInfos)
        if (info.EquipState == type) info.SetVisible(true);
}

}  // namespace archery
