#pragma once

// Shows what a lure's next level gives and costs. After the upgrade, PanelPopupLureUpgradedirect shows the result.

#include "pages/cards/UIAnimalInfo.h"
#include "pages/frame/SubPage.h"
#include "pages/lures/UIAnimalLureUpgradeInfo.h"
#include "ui/controls/UICostButton.h"

namespace archery {

class PanelPopupLureUpgrade : public SubPage {
public:
    Ref<UIAnimalInfo> m_AnimalLureInfo;
    std::vector<Ref<UIAnimalLureUpgradeInfo>> m_listUpgradeInfo;
    Ref<UICostButton> m_btnUpgradeOn, m_btnUpgradeOff;  // with enough cards, with too few
    Ref<SceneObject> m_objFullUpgrade, m_objExp;
    Ref<UILabel> m_labelExp;
    FIELDS_DERIVED(PanelPopupLureUpgrade, SubPage, m_AnimalLureInfo, m_listUpgradeInfo, m_btnUpgradeOn, m_btnUpgradeOff,
                   m_objFullUpgrade, m_objExp, m_labelExp)

    static void PlayPopupAnimalLureLevelUp(int32_t animalID, const Bar& bar);

    inline static Signal<> OnTutorialLeft;  // the page has closed, and its coach mark has not been followed

    PopupTopInfoState State() const override { return PopupTopInfoState::AnimalLureUpgrade; }
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    bool SetAnimalLureInfo(int32_t animalID);
    void showStep(const LureStep& step);
    void SetNextUpgradeInfo();
    void endTutorial();
    Routine pointAtUpgrade();

    int32_t m_AnimalID = 0;  // 0: none
    bool m_isTutorial = false;
    RoutineSlot m_TutorialCoroutine;
};

}  // namespace archery
