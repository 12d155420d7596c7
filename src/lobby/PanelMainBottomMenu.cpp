/*
 * Drives the lobby's tabs and what appears with them. A click goes through OnToggleClick, which
 * opens the tab's page or brings back the home view, and records the tab only when that has
 * worked. When a page closes, the focus returns here and the home tab is selected again. Each
 * arrival at home restarts the popup queue and then activates the lobby panel. The hooks set in
 * awake() let other code play the closing animation or change the tab without holding this menu.
 */
#include "lobby/PanelMainBottomMenu.h"

#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "lobby/DisplayPopupManager.h"
#include "lobby/PanelMainLobby.h"
#include "lobby/PanelMainTopInfo.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/gear/PanelEquip.h"
#include "pages/gifts/PanelPopupRewardBox.h"
#include "pages/leaderboards/animals/PanelPopupRankingAnimal.h"
#include "pages/shop/PanelShop.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelMainBottomMenu);

using Tab = CommonDefine::MainStateTypes;

static bool openPage(Tab tab) {
    switch (tab) {
        case Tab::Rank:
            PanelPopupRankingAnimal::PlayPopupRankingAnimal();
            break;
        case Tab::Shop:
            PanelShop::PlayPopupShop();
            break;
        case Tab::Item:
            PanelEquip::PlayPopupEquipItem();
            break;
        default:
            return false;
    }
    // Tells whether the page has really opened, since the calls above report nothing.
    return PrefabManager::panel<PanelPopupMainTopInfo>()->activeSelf();  // this top bar opens with every page
}

void PanelMainBottomMenu::awake() {
    // The hook can outlive the menu, hence the Ref and the check. PhaseInGameReady::begin() waits
    // for the returned seconds, so a hidden menu gives 0 and causes no delay.
    UIPopupPanelManager::StartMainOutro = [menu = Ref<PanelMainBottomMenu>(this)] {
        return menu && menu->activeSelf() ? menu->StartMainBottomOutro() : 0.0f;
    };
    PanelPopupMainTopInfo::MoveMainPanel = [menu = Ref<PanelMainBottomMenu>(this)](Tab tab) {
        // Comes before the tab change, so that it cannot close the page which the new tab opens.
        UIPopupPanelManager::Instance()->ClosePopup(true);
        if (menu && menu->activeSelf()) menu->SetMainPanel(tab);
    };
    TopInfoPanel::PlayPopupRewardBox = PanelPopupRewardBox::PlayPopupRewardBox;
    AccountManager::Instance().RefreshBowItem.add(this, [this] { RefreshEquipButton(); });
    // Without a toggle controller the hooks above still work; only the tabs are missing.
    if (!m_ToggleController) return;
    m_ToggleController->SetCallback(
        [this](const UIObjectToggle* toggle) { OnToggleClick(static_cast<Tab>(toggle->ToggleIndex())); });
    for (const Tab tab : {Tab::Clan, Tab::Shop}) m_ToggleController->SetLockToggle(static_cast<int>(tab), true);
}

void PanelMainBottomMenu::OnIn(bool) {
    QuestManager::Instance()->LoadEventQuestProcessStatus();
    SetMainPanel(Tab::Main);
}

void PanelMainBottomMenu::OnOut() {
    // Popups still waiting must not appear once the menu has gone.
    DisplayPopupManager::Instance()->Clear();
    m_MainStateType = Tab::Main;
}

void PanelMainBottomMenu::OnFocus() {
    if (m_MainStateType == Tab::Main)
        arriveHome();
    else
        SetMainPanel(Tab::Main);  // the tab's page has closed
}

float PanelMainBottomMenu::StartMainBottomOutro() {
    Out();
    PrefabManager::panel<PanelMainTopInfo>()->StartMainTopOutro();
    PrefabManager::panel<PanelMainLobby>()->StartMainLobbyOutro();
    // Only this menu's animation sets the waiting time, as the three outros run side by side;
    // without one, a second is assumed.
    return OutroAnimation ? OutroAnimation->length : 1;
}

// --- tabs ---

void PanelMainBottomMenu::SetMainPanel(Tab type) {
    if (m_ToggleController) m_ToggleController->ResetToggle(static_cast<int>(type), true);
}

void PanelMainBottomMenu::OnToggleClick(Tab type) {
    // If the page did not open, the current tab stays selected.
    if (type != Tab::Main && !openPage(type))
        return m_ToggleController->ResetToggle(static_cast<int>(m_MainStateType), false);
    // Set only after the page has opened, because the return above needs the old tab: if Item
    // fails to open from Main, the selection goes back to Main.
    m_MainStateType = type;
    GameObjectUtility::SafeSetActive(m_objRootB, type == Tab::Main);
    if (type == Tab::Main) {
        // Forced, because the lobby may already be in this state, for instance when the menu comes
        // in again.
        LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::MainLobby, true);
        arriveHome();
    } else {
        PrefabManager::panel<PanelMainLobby>()->OnMainActive(false, false);
    }
    PrefabManager::panel<PanelMainTopInfo>()->OnMainTopActive(type);
    RefreshEquipButton();
}

void PanelMainBottomMenu::arriveHome() {
    // The queue has to start first: if the lobby panel were activated before it, there would be no
    // popups yet to wait for.
    DisplayPopupManager::Instance()->ExecuteDisplayingPopups(DisplayPopupManager::CheckPosition::Home);
    PrefabManager::panel<PanelMainLobby>()->OnMainActive(true, false);  // its coach marks wait for the popups
}

void PanelMainBottomMenu::RefreshEquipButton() {
    const AccountManager& account = AccountManager::Instance();
    // Both values are read afresh each time: two new bows and three that can be upgraded give
    // {true, 3}.
    if (m_ToggleController)
        m_ToggleController->SetDataIndex(
            static_cast<int>(Tab::Item),
            {account.GetEquipNewItemCount(CommonDefine::EquipTypes::Bow) > 0, account.GetBowUpgradeAbleItemCount()});
}

}  // namespace archery
