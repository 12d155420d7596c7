#pragma once

// Changes the player's name, which they have to enter twice. The first change is free, each later one costs more.

#include "engine/ui/UILabel.h"
#include "ui/controls/UICustomInput.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupProfileChange : public UIPopupPanel {
public:
    Ref<SceneObject> m_FreeStep, m_PayStep, m_CommonStep;  // free or paid offer, then entering the name
    Ref<UILabel> m_labelNoti, m_labelWarning;
    Ref<UICustomInput> m_Input;
    Ref<SceneObject> m_btnClose, m_btnChangCost, m_btnFree, m_btnContinue, m_btnConfirm;
    Ref<UILabel> m_labelChangeCost;
    Ref<SceneObject> m_objNoContinue, m_objNoConfirm;
    FIELDS_DERIVED(PanelPopupProfileChange, UIPopupPanel, m_FreeStep, m_PayStep, m_CommonStep, m_labelNoti,
                   m_labelWarning, m_Input, m_btnClose, m_btnChangCost, m_btnFree, m_btnContinue, m_btnConfirm,
                   m_labelChangeCost, m_objNoContinue, m_objNoConfirm)

    static void PlayPopupNickNameChange();  // unless it is open

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { OutNow(); }

private:
    enum class NickNameChangeStep { Start, NameChange, ReConfirm };

    void SetStartStep();
    void showStep(const Ref<SceneObject>& step);
    void SetNameChange();
    void askForName(NickNameChangeStep step, const std::string& question);
    void showCost();
    void OnChangeInput();
    void compare(const std::string& name);  // with the one entered first
    void SetButton(bool isConfirm);
    void acceptName();

    NickNameChangeStep m_Step = NickNameChangeStep::Start;
    int32_t m_Cost = 0;
    std::string m_NickName;  // as entered first
};

}  // namespace archery
