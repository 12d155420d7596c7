#pragma once

// The account of a sign-in service belongs to another player: stay, or go on as them? Whoever wants to switch types a
// word first, since there may be no way back.

#include "engine/ui/UIInput.h"
#include "engine/ui/UILabel.h"
#include "net/game/ProfileInfos.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupLoginLink : public UIPopupPanel {
public:
    struct PlayerInfo {
        Ref<SceneObject> facebookIcon, googleIcon, appleIcon, guestIcon;  // one of them
        Ref<UILabel> nickName, trophyCount, stageName, coinCount, cashCount;
        FIELDS(PlayerInfo, facebookIcon, googleIcon, appleIcon, guestIcon, nickName, trophyCount, stageName, coinCount,
               cashCount)
    };
    PlayerInfo m_ownerPlayerInfo, m_otherPlayerInfo;
    Ref<SceneObject> m_btnClose, m_btnOwnerPlayerSelect, m_btnOtherPlayerSelect;
    Ref<SceneObject> m_btnEnableChangeOtherPlayer, m_btnDisableChangeOtherPlayer;
    std::vector<Ref<SceneObject>> m_listEnableObjectWhenSelectOtherPlayer, m_listDisableObjectWhenSelectOtherPlayer;
    std::string m_otherPlayerChangeConfirmString;  // the word
    Ref<UIInput> m_otherPlayerChangeConfirmInput;
    FIELDS_DERIVED(PanelPopupLoginLink, UIPopupPanel, m_ownerPlayerInfo, m_otherPlayerInfo, m_btnClose,
                   m_btnOwnerPlayerSelect, m_btnOtherPlayerSelect, m_btnEnableChangeOtherPlayer,
                   m_btnDisableChangeOtherPlayer, m_listEnableObjectWhenSelectOtherPlayer,
                   m_listDisableObjectWhenSelectOtherPlayer, m_otherPlayerChangeConfirmString,
                   m_otherPlayerChangeConfirmInput)

    // In place of the popup that is open, which comes back afterwards.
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
