/*
 * Shows two players side by side and carries out the user's choice between them. Show stores the
 * other player and the popup to return to, and OnIn then fills both rows and resets the
 * confirmation. Keeping the current player signs out of the service; switching needs the typed
 * word and then goes through AccountLinking::Link, whose answer does the actual switch. Both ways
 * out end in OnBackButton, which brings back the former popup.
 */
#include "pages/settings/PanelPopupLoginLink.h"

#include "core/GameObjectUtility.h"
#include "core/StringUtility.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/settings/AccountLinking.h"
#include "platform/SignInServices.h"
#include "player/account/AccountManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupLoginLink);

using namespace GameObjectUtility;

void PanelPopupLoginLink::Show(const CInterlockedPlatformPlayerInfo& otherPlayer) {
    // The same range as in AccountLinking::Link; for other types the confirming button would have
    // no effect.
    if (otherPlayer.PlatformType == EPlatformType::None || otherPlayer.PlatformType > EPlatformType::Facebook) return;
    auto* popup = PrefabManager::panel<PanelPopupLoginLink>();
    if (!popup) return;
    UIPopupPanelManager& panels = *UIPopupPanelManager::Instance();
    // If this popup is already open, the earlier predecessor is kept. Otherwise the popup would
    // become its own predecessor and OnBackButton would open it again.
    if (panels.CurrentPopup() != popup) popup->m_prevPanel = panels.CurrentPopup();
    // Stored before the popup is played, since OnIn draws the second row from it.
    popup->m_otherPlayer = otherPlayer;
    panels.ClosePopup(true);
    UIPopupPanelManager::PlayPopup(popup);
}

void PanelPopupLoginLink::awake() {
    // Closing counts as keeping the current player, so it signs out as well.
    for (const auto& button : {m_btnClose, m_btnOwnerPlayerSelect}) SafeSetClickEvent(button, [this] { keepPlayer(); });
    SafeSetClickEvent(m_btnOtherPlayerSelect, [this] { showConfirmation(true); });
    SafeSetClickEvent(m_btnEnableChangeOtherPlayer, [this] {
        // The popup closes without waiting for the server; AccountLinking handles the answer on
        // its own.
        AccountLinking::Link(m_otherPlayer.PlatformType);
        OnBackButton();
    });
    if (m_otherPlayerChangeConfirmInput)
        m_otherPlayerChangeConfirmInput->onChange.add(this, [this] { ChangeOtherPlayerInputText(); });
}

// --- the two players ---

static void RefreshProfileSlot(const PanelPopupLoginLink::PlayerInfo& row,
                               const CInterlockedPlatformPlayerInfo& player) {
    // A player with type None gets the guest icon.
    const std::pair<Ref<SceneObject>, EPlatformType> marks[] = {{row.guestIcon, EPlatformType::None},
                                                                {row.googleIcon, EPlatformType::GooglePlayGames},
                                                                {row.appleIcon, EPlatformType::GameCenter},
                                                                {row.facebookIcon, EPlatformType::Facebook}};
    for (const auto& [mark, type] : marks) SafeSetActive(mark, player.PlatformType == type);
    SafeText(row.nickName,
             LocalizeUtility::LocalizeFormat("Common_LevelNum", player.PlayerLevel) + " " + player.NickName);
    SafeText(row.trophyCount, std::to_string(player.Trophy));
    SafeText(row.coinCount, std::to_string(player.Coin));
    SafeText(row.cashCount, std::to_string(player.Cash));
    // A stage id that is not in the tables leaves the name empty.
    const CRefStage* stage = DataManager::Instance().GetStageRef(player.MaxUnlockStageID);
    SafeText(row.stageName, stage ? LocalizeUtility::Localize(stage->StageName) : "");
}

// Puts the current player into the same structure that the server sends for the other one, so that
// RefreshProfileSlot can draw both rows.
static CInterlockedPlatformPlayerInfo ownPlayer() {
    const AccountManager& account = AccountManager::Instance();
    CInterlockedPlatformPlayerInfo player;
    // If both flags are set, Facebook wins.
    player.PlatformType = FacebookManager::Instance().IsInterlock         ? EPlatformType::Facebook
                          : GooglePlayGameManager::Instance().IsInterlock ? EPlatformType::GooglePlayGames
                                                                          : EPlatformType::None;
    player.PlayerLevel = static_cast<int16_t>(account.Level());
    player.NickName = account.NickName();
    player.Trophy = account.Trophy();
    player.MaxUnlockStageID = account.MaxUnlockStageID();
    player.Coin = account.Coin();
    player.Cash = account.Cash();
    return player;
}

void PanelPopupLoginLink::OnIn(bool) {
    RefreshProfileSlot(m_ownerPlayerInfo, ownPlayer());
    RefreshProfileSlot(m_otherPlayerInfo, m_otherPlayer);
    // A word typed on an earlier visit must not leave the switch confirmed.
    if (m_otherPlayerChangeConfirmInput) m_otherPlayerChangeConfirmInput->setValue("");
    // Called directly, so that the buttons are right whether or not setValue raises onChange.
    ChangeOtherPlayerInputText();
    showConfirmation(false);
}

// --- the choice ---

void PanelPopupLoginLink::keepPlayer() {
    // The signed-in account belongs to the other player, so it is not kept when the user stays
    // with this one.
    AccountLinking::SignOut(m_otherPlayer.PlatformType);
    OnBackButton();
}

// The two lists are opposites: one appears when the other player is chosen, and the other
// disappears.
void PanelPopupLoginLink::showConfirmation(bool isOtherChosen) {
    for (const auto& object : m_listEnableObjectWhenSelectOtherPlayer) SafeSetActive(object, isOtherChosen);
    for (const auto& object : m_listDisableObjectWhenSelectOtherPlayer) SafeSetActive(object, !isOtherChosen);
}

void PanelPopupLoginLink::ChangeOtherPlayerInputText() {
    const std::string& word = m_otherPlayerChangeConfirmString;
    // Without a configured word or an input field the switch cannot be confirmed, so an untouched
    // field never counts as a match.
    const bool isConfirmed = !word.empty() && m_otherPlayerChangeConfirmInput &&
                             StringUtility::IsSameWord(m_otherPlayerChangeConfirmInput->value(), word);
    SafeSetActive(m_btnEnableChangeOtherPlayer, isConfirmed);
    SafeSetActive(m_btnDisableChangeOtherPlayer, !isConfirmed);
}

void PanelPopupLoginLink::OnBackButton() {
    OutNow();
    // The reference is cleared while it is read, so a former popup is reopened only once.
    if (const Ref<UIPopupPanel> former = std::exchange(m_prevPanel, nullptr))
        UIPopupPanelManager::PlayPopup(former.get());
}

}  // namespace archery
