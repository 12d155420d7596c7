#pragma once

// The settings page: the player's options, and buttons for support and the legal pages.

#include "engine/ui/UIGrid.h"
#include "net/game/ProfileInfos.h"
#include "ui/controls/UIToolTipAnimation.h"
#include "ui/panels/UIPopupChangeLanguage.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupSetting : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnClose;
    Ref<UIToolTipAnimation> m_ToolTip;
    // The switches for sound, music and blood need no code here: see UIOptionSwitch.
    Ref<SceneObject> m_btnEffectSound, m_objEffectSoundOn, m_objEffectSoundOff;
    Ref<SceneObject> m_btnBGM, m_objBGMOn, m_objBGMOff;
    Ref<SceneObject> m_btnPush, m_objPushOn, m_objPushDayTimeOn, m_objPushOff;
    Ref<SceneObject> m_btnBlood, m_objBloodOn, m_objBloodOff;
    Ref<SceneObject> m_btnLanguage, m_btnSupport;
    Ref<UILabel> m_labelVersion;
    Ref<UIPopupChangeLanguage> m_PopupChangeLanguage;
    Ref<SceneObject> m_objNormalSetting;  // everything but the list of languages
    Ref<UILabel> m_labelPID;
    Ref<UILabel> m_labelSocialNoti;
    Ref<SceneObject> m_btnEnableFaceBook, m_btnDisableFaceBook, m_btnEnableGoogle, m_btnDisableGoogle, m_btnEnableApple,
        m_btnDisableApple;
    Ref<UIGrid> m_Grid;  // of the legal buttons
    Ref<SceneObject> m_btnTerms, m_btnPolicy, m_btnProfileUpdate, m_btnGDPR;
    FIELDS_DERIVED(PanelPopupSetting, UIPopupPanel, m_btnClose, m_ToolTip, m_btnEffectSound, m_objEffectSoundOn,
                   m_objEffectSoundOff, m_btnBGM, m_objBGMOn, m_objBGMOff, m_btnPush, m_objPushOn, m_objPushDayTimeOn,
                   m_objPushOff, m_btnBlood, m_objBloodOn, m_objBloodOff, m_btnLanguage, m_btnSupport, m_labelVersion,
                   m_PopupChangeLanguage, m_objNormalSetting, m_labelPID, m_labelSocialNoti, m_btnEnableFaceBook,
                   m_btnDisableFaceBook, m_btnEnableGoogle, m_btnDisableGoogle, m_btnEnableApple, m_btnDisableApple,
                   m_Grid, m_btnTerms, m_btnPolicy, m_btnProfileUpdate, m_btnGDPR)

    static void PlayPopupSetting();  // unless it is open

    // The level that a tap on the push button requests from the server. NightPushOff is offered only where the law
    // requires it.
    static EPushConfigLevel NextPushLevel(EPushConfigLevel level, std::string_view countryCode);
    void SetPushSetting(EPushConfigLevel push);
    void SetSocialButton();

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override;

private:
    void SetTermsButton();
    void SetSetting();
    void SetChangeLanguage();

    bool m_isChangeLanguage = false;  // the list of languages is open
    EPushConfigLevel m_PushOption = EPushConfigLevel::None;
};

}  // namespace archery
