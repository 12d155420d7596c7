/*
 * Opens, fills and refreshes the profile popup, which shares the lobby's animal stand with other
 * pages. OnIn() empties the stand, switches the game state and then lets the parts fill
 * themselves; OnOut() undoes this in turn. Other code reaches the open panel through the static
 * methods.
 */
#include "pages/profile/PanelPopupProfile.h"

#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/animals/AnimalManager.h"
#include "pages/profile/PanelPopupProfileChange.h"
#include "ui/controls/Motion.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupProfile);

void PanelPopupProfile::PlayPopupPlayerProfile() {
    auto* panel = PrefabManager::panel<PanelPopupProfile>();
    if (panel && !panel->activeSelf()) UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupProfile::RefreshPlayerProfile(bool isCloseChange) {
    auto* profile = PrefabManager::panel<PanelPopupProfile>();
    if (profile && profile->activeSelf()) profile->RefreshNickName();
    // The name popup is looked up only if it has to close; with false it stays as it is.
    auto* change = isCloseChange ? PrefabManager::panel<PanelPopupProfileChange>() : nullptr;
    if (change && change->activeSelf()) change->Out();
}

void PanelPopupProfile::awake() {
    GameObjectUtility::SafeSetClickEvent(m_btnBack, [this] { OnBackButton(); });
}

void PanelPopupProfile::RefreshNickName() {
    if (m_Detail) m_Detail->SetUIData();
}

void PanelPopupProfile::OnIn(bool) {
    // This must come before m_BestScorAnimal->SetUIData(), which puts the profile's animal on the
    // stand.
    AnimalManager::Instance()->ClearLobby();
    LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::Profile, false);
    RefreshNickName();
    if (m_Career) m_Career->SetUIData();
    if (m_BestScorAnimal) m_BestScorAnimal->SetUIData();
    m_layout.play(this, UIUtility::ScrollViewWaitAnchorResetPositon(m_scvProfile, nullptr, m_tableProfile));
}

void PanelPopupProfile::OnOut() {
    LobbyManager::Instance()->ResetGameState(CommonDefine::GameStateTypes::Profile);
    AnimalManager::Instance()->ClearLobby();
    // Raised last: if a listener puts its own animal on the stand, a later ClearLobby() would
    // remove it again.
    OnStandFree();
}

}  // namespace archery
