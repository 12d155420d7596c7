#pragma once

// The lobby's home page, in front of the player's archer: buttons for hunt and duel, lure, boosters and chests. The tab
// bar calls OnMainActive() when the home tab is selected or left. The next tutorial step decides which parts are shown.

#include "engine/animation/Animation.h"
#include "lobby/PanelMainLobbyBoard.h"
#include "lobby/PanelMainLobbyConsumItem.h"
#include "pages/cards/UIAnimalInfo.h"
#include "pages/chests/UIDuelChestInfo.h"
#include "pages/chests/UIVictoryChestInfo.h"
#include "pages/frame/PanelEffectDirection.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "ui/controls/UIToolTipAnimation.h"
#include "ui/controls/UIToolTipButton.h"

namespace archery {

class PanelMainLobby : public PanelMainLobbyBoard {
public:
    Ref<SceneObject> m_Root;
    Ref<SceneObject> m_btnPlay, m_objPlayEffect;
    Ref<SceneObject> m_btnDuelPlay, m_objDuelPlayEffect;
    Ref<UIToolTipButton> m_ToolTip;               // of the chests
    Ref<UIToolTipAnimation> m_ToolTipConsumItem;  // of the boosters
    Ref<Animation> m_aniBottomContents;           // shows the duel button being unlocked
    Ref<UILabel> m_labelUnlockDuel;
    Ref<UIAnimalInfo> m_AnimalLureInfo;
    Ref<SceneObject> m_objNewInfo;
    Ref<PanelMainLobbyConsumItem> m_ConsumItem;
    std::vector<Ref<UIVictoryChestInfo>> m_liseVictoryChest;
    Ref<UIDuelChestInfo> m_DuelChest;
    FIELDS_DERIVED(PanelMainLobby, PanelMainLobbyBoard, m_Root, m_btnPlay, m_objPlayEffect, m_btnDuelPlay,
                   m_objDuelPlayEffect, m_ToolTip, m_ToolTipConsumItem, m_aniBottomContents, m_labelUnlockDuel,
                   m_AnimalLureInfo, m_objNewInfo, m_ConsumItem, m_liseVictoryChest, m_DuelChest)

    void OnMainActive(bool isActive, bool isTutorial);
    bool IsMainActive() const { return m_isMainActive; }
    void SetTutorial();  // updates the page for the next tutorial step
    float StartMainLobbyOutro();

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnFocus() override;
    void OnBackButton() override;

protected:
    void hideCoachMark() override;

private:
    void RefreshAnimalLureInfo();
    void RefreshAnimalLureNewInfo(bool isSave);
    void openLure();
    void RefreshVictoryChest(uint8_t prevSlotEmpty);
    void RefreshDuelChest(uint8_t prevValue);

    // --- rewards after a duel ---
    void SetLobbyChest();
    UIVictoryChestInfo* firstWonChest() const;
    Routine PrevEffectCoroutine(std::vector<EffectDirectionTargetInfo> targets, Ref<UIVictoryChestInfo> won);

    // --- arrangement ---
    void arrange(bool isInSight);
    Routine TutorialCoroutine();
    void SetBottomContents(bool isAniPlay, bool isUnlockForce);
    Routine DuelAniInitCoroutine(bool isUnlock);
    Routine DuelUnlockDirection();
    void pointAt(ETutorialStep step);
    bool mayToggle(const UIConsumItemInfo& item);
    void OnClickBoosterItem();

    bool m_isMainActive = false;
    bool m_isInit = false;  // OnMainActive(true) has run since the page opened
    bool m_isDuelUnlock = false;
    bool m_hasEvents = false;                            // the tutorial has introduced event quests
    ETutorialStep m_TutorialStep = ETutorialStep::None;  // its coach mark is shown
    RoutineSlot m_DuelUnlockDirection, m_DuelAniInitCoroutine, m_TutorialCoroutine, m_PrevEffectCoroutine;
};

}  // namespace archery
