#pragma once

// The page on which a duel finds its opponent. PhaseInGameDuelReady calls, in this order:
//
//     PlaySearch(true)          once the page has opened
//     PlaySearch(false)         the opponent is registered, the stage chosen: both are shown
//     SetReadyToStart(lures)    all has loaded; after a look at the opponent the lures can be chosen
//
// Until the match is made the player can cancel it.

#include "engine/base/OrderedMap.h"
#include "pages/profile/UIProfile.h"
#include "ui/controls/AssetPicture.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelInGameReadyPvP : public UIPopupPanel {
public:
    Ref<SceneObject> m_objStage;  // hidden until the match is made
    Ref<UITexture> m_texStage;
    Ref<UILabel> m_labelStage;
    Ref<UIProfile> m_UIProfileMy, m_UIProfileOpponet;
    Ref<SceneObject> m_objSearchProfile;  // in the opponent's place during the search
    Ref<SceneObject> m_btnCancel;
    FIELDS_DERIVED(PanelInGameReadyPvP, UIPopupPanel, m_objStage, m_texStage, m_labelStage, m_UIProfileMy,
                   m_UIProfileOpponet, m_objSearchProfile, m_btnCancel)

    void PlaySearch(bool isSearch);
    void SetVisibleCancel(bool isVisible);  // a beginner's first duel cannot be cancelled
    bool CanCancel() const { return m_btnCancel && m_btnCancel->activeSelf(); }
    // `dicLure` lists the animals to choose from, and whether the player owns their lure. Call it once per match.
    void SetReadyToStart(const OrderedMap<int32_t, bool>& dicLure);

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override;

private:
    void SetMyProfile();
    void SetStageInfo();
    Routine chooseLure(OrderedMap<int32_t, bool> dicLure);

    RoutineSlot m_ReadyToStartCoroutine;
    bool m_isTutorial = false;
    AssetPicture m_stageIcon;
};

}  // namespace archery
