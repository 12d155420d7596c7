#pragma once

// The bar above every sub-page: its way back, the player's level and what they own. It keeps the pages that were
// opened from each other; closing it forgets them.

#include "pages/frame/SubPage.h"
#include "pages/frame/TopInfoPanel.h"

namespace archery {

class PanelPopupMainTopInfo : public TopInfoPanel {
public:
    Ref<SceneObject> m_btnBack;
    Ref<SceneObject> m_objRewardBoxTap;
    float m_ExpLabelTime = 0.5f;   // counts won experience up
    float m_ExpEffectTime = 0.5f;  // before that it flies here
    Ref<SceneObject> m_objLockTopButton, m_objTutorialBackButton;
    FIELDS_DERIVED(PanelPopupMainTopInfo, TopInfoPanel, m_btnBack, m_objRewardBoxTap, m_ExpLabelTime, m_ExpEffectTime,
                   m_objLockTopButton, m_objTutorialBackButton)

    // Leaves all pages for a tab of the lobby; set by the tab bar.
    inline static std::function<void(CommonDefine::MainStateTypes)> MoveMainPanel = [](CommonDefine::MainStateTypes) {};

    void OpenPage(SubPage& page, const SubPage::Bar& bar);
    void SetTutorialBackButton();           // a coach mark points at the way back
    void StartExpEffect(const Vec3& from);  // won experience flies into the level's bar

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override;

protected:
    bool IsTopButtonClickAble() const override;
    void RefreshLevel(bool isSeen) override;
    void RefreshRewardCount() override;

private:
    struct PanelPopupTopData {
        Ref<SubPage> page;
        SubPage::Bar bar;
    };

    void SetTopInfoState(const PanelPopupTopData& entry);
    void closeForAMoment();
    std::vector<PanelPopupTopData>::iterator find(CommonDefine::PopupTopInfoState state);
    Routine StartExpEffectCoroutine();

    std::vector<PanelPopupTopData> m_listStates;  // the latest last
    PanelPopupTopData m_CurrData;
    int32_t m_CurrLevel = 0, m_CurrExp = 0;  // as shown before the player has won any
    RoutineSlot m_expCountUp;
};

}  // namespace archery
