#pragma once

// Opens a chest: each tap reveals a card, and in the end all cards lie side by side. A tap that comes too early is
// remembered. Until all cards are shown, the back key counts as a tap.

#include "pages/chests/UIOpenCardInfo.h"
#include "player/chests/ChestManager.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupChestOpenDirect : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnOk;
    std::shared_ptr<AnimationClip> m_clipDirection;  // reveals a card
    Ref<SceneObject> m_objOpenCount;
    Ref<UILabel> m_labelOpenCount;  // cards still in the chest
    Ref<UITexture> m_texChest, m_texOpened;
    Ref<SceneObject> m_objTap;
    Ref<Animation> m_aniRewardItem;  // shows all cards side by side
    Ref<UIGrid> m_gridRewardItem;
    Ref<UIScrollView> m_scvRewardItem;
    std::vector<Ref<UIOpenCardInfo>> m_listOpenCardInfo;
    Ref<UIOpenCardInfo> m_OpenCardDetailInfo;
    Ref<SceneObject> m_objDivision;
    Ref<UILabel> m_labelDivisionName, m_labelDivisionBonus;
    float m_SkipWaitingTIme = 0.3f;  // seconds that a card stays at least
    float m_NormalWaitingTime = 1;   // seconds after that until the player is asked to tap
    float m_AllCardOpenWatingTime = 0.3f;
    FIELDS_DERIVED(PanelPopupChestOpenDirect, UIPopupPanel, m_btnOk, m_clipDirection, m_objOpenCount, m_labelOpenCount,
                   m_texChest, m_texOpened, m_objTap, m_aniRewardItem, m_gridRewardItem, m_scvRewardItem,
                   m_listOpenCardInfo, m_OpenCardDetailInfo, m_objDivision, m_labelDivisionName, m_labelDivisionBonus,
                   m_SkipWaitingTIme, m_NormalWaitingTime, m_AllCardOpenWatingTime)

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override;

private:
    void showDivisionBonus();
    Routine play();
    Routine reveal(size_t index);
    Routine untilTapped(float atMost);
    Routine showAll();
    void RefreshItem();

    ChestManager::OpenedChest m_chest;
    bool m_isAllCardOpen = false;
    bool m_isOpenCardSkip = false;  // the player has tapped
};

}  // namespace archery
