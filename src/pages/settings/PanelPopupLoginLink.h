#pragma once

// Shown when the account of a sign-in service is already linked with another player: keep the current player, or switch
// to the other one? To switch, the user has to type a word, since there may be no way back.

#include "engine/ui/UIInput.h"
#include "engine/ui/UILabel.h"
#include "net/game/ProfileInfos.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupLoginLink : public UIPopupPanel {
public:
    struct PlayerInfo {
        Ref<SceneObject> facebookIcon, googleIcon, appleIcon, guestIcon;  // one is shown
        Ref<UILabel> nickName, trophyCount, stageName, coinCount, cashCount;
        FIELDS(PlayerInfo, facebookIcon, googleIcon, appleIcon, guestIcon, nickName, trophyCount, stageName, coinCount,
               cashCount)
    };
    PlayerInfo m_ownerPlayerInfo, m_otherPlayerInfo;
    Ref<SceneObject> m_btnClose, m_btnOwnerPlayerSelect, m_btnOtherPlayerSelect;
    Ref<SceneObject> m_btnEnableChangeOtherPlayer, m_btnDisableChangeOtherPlayer;
    std::vector<Ref<SceneObject>> m_listEnableObjectWhenSelectOtherPlayer, m_listDisableObjectWhenSelectOtherPlayer;
    std::string m_otherPlayerChangeConfirmString;  // the word to type
    Ref<UIInput> m_otherPlayerChangeConfirmInput;
    FIELDS_DERIVED(PanelPopupLoginLink, UIPopupPanel, m_ownerPlayerInfo, m_otherPlayerInfo, m_btnClose,
                   m_btnOwnerPlayerSelect, m_btnOtherPlayerSelect, m_btnEnableChangeOtherPlayer,
                   m_btnDisableChangeOtherPlayer, m_listEnableObjectWhenSelectOtherPlayer,
                   m_listDisableObjectWhenSelectOtherPlayer, m_otherPlayerChangeConfirmString,
                   m_otherPlayerChangeConfirmInput)

    // Replaces the popup that is open now, which is shown again afterwards.
    static void Show(const CInterlockedPlatformPlayerInfo& otherPlayer);

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override;

private:
    void keepPlayer();
    void showConfirmation(bool isOtherChosen);
    void ChangeOtherPlayerInputText();

    CInterlockedPlatformPlayerInfo m_otherPlayer;
    Ref<UIPopupPanel> m_prevPanel;
};

}  // namespace archery
