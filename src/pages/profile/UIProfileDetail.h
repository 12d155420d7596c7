/*
 * Extends the shared profile card with what only the owner sees: the name button with its tooltip,
 * the player's ID and the division.
 */
#pragma once

// The player's own card, with the button for changing the name.

#include "pages/profile/UIProfile.h"
#include "ui/controls/UIToolTipAnimation.h"

namespace archery {

class UIProfileDetail : public UIProfile {
public:
    Ref<SceneObject> m_btnNickNameChange;
    Ref<UIToolTipAnimation> m_ToolTip;
    Ref<SceneObject> m_objDivision;
    Ref<UITexture> m_texDivision;
    Ref<UILabel> m_labelDivison;
    // SetUIData hides both of these each time.
    Ref<SceneObject> m_objClan, m_objNoneClan;
    Ref<UILabel> m_labelPID;
    FIELDS_DERIVED(UIProfileDetail, UIProfile, m_btnNickNameChange, m_ToolTip, m_objDivision, m_texDivision,
                   m_labelDivison, m_objClan, m_objNoneClan, m_labelPID)

    void SetUIData();

    void awake() override;

private:
    // Opens the popup if a change is allowed now, otherwise shows the remaining wait in m_ToolTip.
    void changeNickName();
    void showDivision();
};

}  // namespace archery
