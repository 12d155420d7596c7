#pragma once

// The bar at the top of every sub-page: the back button, the player's level, coins and cash. It keeps the stack of
// pages that were opened from each other; closing the bar clears the stack.

#include "pages/frame/SubPage.h"
#include "pages/frame/TopInfoPanel.h"

namespace archery {

class PanelPopupMainTopInfo : public TopInfoPanel {
public:
    Ref<SceneObject> m_btnBack;
    Ref<SceneObject> m_objRewardBoxTap;
    float m_ExpLabelTime = 0.5f;   // seconds in which gained experience is counted up
    float m_ExpEffectTime = 0.5f;  // seconds in which it flies to this bar, before that
    Ref<SceneObject> m_objLockTopButton, m_objTutorialBackButton;
    FIELDS_DERIVED(PanelPopupMainTopInfo, TopInfoPanel, m_btnBack, m_objRewardBoxTap, m_ExpLabelTime, m_ExpEffectTime,
                   m_objLockTopButton, m_objTutorialBackButton)

    // Closes all pages and selects a tab of the lobby; set by the tab bar.
    inline static std::function<void(CommonDefine::MainStateTypes)> MoveMainPanel = [](CommonDefine::MainStateTypes) {};

    void OpenPage(SubPage& page, const SubPage::Bar& bar);
    void SetTutorialBackButton();           // shows a coach mark at the back button
    void StartExpEffect(const Vec3& from);  // gained experience flies into the level's progress bar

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
    void closeButKeepPages();
    std::vector<PanelPopupTopData>::iterator find(CommonDefine::PopupTopInfoState state);
    Routine StartExpEffectCoroutine();

    std::vector<PanelPopupTopData> m_listStates;  // the stack of pages, the top one last
    PanelPopupTopData m_CurrData;
    int32_t m_CurrLevel = 0, m_CurrExp = 0;  // as shown before the gain is counted up
    RoutineSlot m_expCountUp;
};

}  // namespace archery
