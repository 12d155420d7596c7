#pragma once

// The animal book: every animal, stage by stage, with the effects of the player's lure and their best hunt. The lure
// that is equipped here is used in the next hunts.

#include "pages/animalbook/PanelAnimalBookPointInfo.h"
#include "pages/frame/SubPage.h"
#include "pages/lures/LureEffects.h"
#include "ui/controls/UIToolTipButton.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

class PanelAnimalBook : public SubPage {
public:
    Ref<CustomUIWrapContent> m_wrapStageList, m_wrapAnimalList;
    Ref<UILabel> m_labelGrade, m_labelName, m_labelDesc;
    Ref<UITexture> m_RenderTexture;
    Ref<UILureInfo> m_LureInfo;
    Ref<PanelAnimalBookPointInfo> m_PointInfo;
    Ref<UIGrid> m_gridKeys;
    Ref<SceneObject> m_btnLevelUpgrade, m_objNoLevelUpgrade;  // the button, and its mark for missing cards
    Ref<UIToolTipButton> m_NoUpgradeToolTip;
    Ref<UILabel> m_labelLevelUpExp;
    Ref<SceneObject> m_btnEquip, m_objNotHaveAnimalBack;
    Ref<UILabel> m_labelNotHaveAnimal;
    FIELDS_DERIVED(PanelAnimalBook, SubPage, m_wrapStageList, m_wrapAnimalList, m_labelGrade, m_labelName, m_labelDesc,
                   m_RenderTexture, m_LureInfo, m_PointInfo, m_gridKeys, m_btnLevelUpgrade, m_objNoLevelUpgrade,
                   m_NoUpgradeToolTip, m_labelLevelUpExp, m_btnEquip, m_objNotHaveAnimalBack, m_labelNotHaveAnimal)

    static void PlayPopupAnimalBook(int32_t stageID, int32_t animalID);  // 0: none in particular

    PopupTopInfoState State() const override { return PopupTopInfoState::AnimalBook; }
    Back OnBack(bool isOnlyPage) override { return isOnlyPage ? Back::Home : Back::Close; }
    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    void subscribe();
    void SelectStage(int32_t stageID);
    void SelectAnimal(int32_t animalID);
    void ActiveAnimalSlot();
    int32_t firstChoice() const;
    void Refresh();
    void SetAnimalInfo();
    void OnClickUpgrade();
    void OnClickEquip();

    // --- tutorial ---
    void SetTutorial();
    Routine pointAtStep();
    void pointAtEquip();
    void pointAt(SceneObject* target);
    void EndTutorialStep();
    SceneObject* slotOf(int32_t animalID) const;

    int32_t m_SelectStage = 0, m_SelectAnimalID = 0;
    int32_t m_LevelUpgradeRequire = 0;  // cards that are missing
    bool m_isUpgradePayable = false;
    CommonDefine::TutorialStep m_TutorialStep = CommonDefine::TutorialStep::None;
    RoutineSlot m_TutorialCoroutine;
};

}  // namespace archery
