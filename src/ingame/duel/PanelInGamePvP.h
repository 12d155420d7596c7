#pragma once

// The display of a whole duel. Between the player's rounds it is the ready screen: two lure cards, of which the front
// one is hunted next, the boosters, and the button that starts the round. In a round it is the display of a hunt.

#include "ingame/duel/PanelInGamePvPBoard.h"
#include "ingame/duel/UIAnimalLureSelectSlot.h"
#include "ui/controls/UIToolTipAnimation.h"

namespace archery {

class PanelInGamePvP : public PanelInGamePvPBoard {
public:
    // --- set in the template ---
    Ref<Animation> m_aniStartHuntingButton;  // the button with the cards
    std::shared_ptr<AnimationClip> m_clipStartHuntingButtonIn, m_clipStartHuntingButtonOut;
    Ref<SceneObject> m_btnStartHunt;
    Ref<SceneObject> m_btnAnimalLureUpgrade;
    Ref<SceneObject> m_objStartHuntEffect, m_objStartHuntDimmed;       // glow or dimming: this lure is advised, or not
    Ref<SceneObject> m_objChangeLureCard;                              // advises to change the lure
    Ref<Animation> m_aniAniamlLure;                                    // swaps the cards
    Ref<UIAnimalLureSelectSlot> m_AnimalLureInfo1, m_AnimalLureInfo2;  // in front and behind
    Ref<Animation> m_aniReady;                                         // the strip of boosters
    std::shared_ptr<AnimationClip> m_clipReadyIn, m_clipReadyOut;
    Ref<UIGrid> m_gridStartConsumItem;
    std::vector<Ref<UIConsumItemInfo>> m_listStartCounsumItems;  // one for each effect
    Ref<UIToolTipAnimation> m_ToolTipConsumItem;
    std::shared_ptr<AnimationClip> m_clipRaderIn;  // the controls of a round appear
    Ref<SceneObject> m_objFinish;                  // banner: animals got away, or duel over
    Ref<Animation> m_aniFinish;
    Ref<UILabel> m_labelResult;          // banner text after a round
    Ref<SceneObject> m_objlabelFisish;   // banner text after the duel
    Ref<SceneObject> m_btnTutorialStep;  // covers the screen; a touch shows the next hint
    Ref<SceneObject> m_objTutorialStepContinue, m_objTutorialStepMsg, m_objTutorialStep1Arrow;
    Ref<UILabel> m_labelTutorialsStepMsg;
    Ref<SceneObject> m_objTutorialArrowStart, m_objTutorialArrowAnimalLure;
    Ref<SceneObject> m_objTutorialArrowRight, m_objTutorialArrowLeft;
    FIELDS_DERIVED(PanelInGamePvP, PanelInGamePvPBoard, m_aniStartHuntingButton, m_clipStartHuntingButtonIn,
                   m_clipStartHuntingButtonOut, m_btnStartHunt, m_btnAnimalLureUpgrade, m_objStartHuntEffect,
                   m_objStartHuntDimmed, m_objChangeLureCard, m_aniAniamlLure, m_AnimalLureInfo1, m_AnimalLureInfo2,
                   m_aniReady, m_clipReadyIn, m_clipReadyOut, m_gridStartConsumItem, m_listStartCounsumItems,
                   m_ToolTipConsumItem, m_clipRaderIn, m_objFinish, m_aniFinish, m_labelResult, m_objlabelFisish,
                   m_btnTutorialStep, m_objTutorialStepContinue, m_objTutorialStepMsg, m_objTutorialStep1Arrow,
                   m_labelTutorialsStepMsg, m_objTutorialArrowStart, m_objTutorialArrowAnimalLure,
                   m_objTutorialArrowRight, m_objTutorialArrowLeft)

    // --- for the phase ---
    void ReadyHunting();  // the player may begin a round
    void StartHunting();  // the round has begun
    // Called when a round of either player is over. Does nothing if `info` is null.
    void SetResultPacket(const std::shared_ptr<CNotifyHuntingRoundEndInfo>& info);
    void SetFinishMode();  // the duel is over

    void OnAnimaitonEventAnimalLure();  // animation event halfway through the swap: the other card comes to the front

    void OnAwake() override;
    void OnIn(bool isFirstCall) override;
    void OnFocus() override;
    bool OnPressFunction(SceneObject* touched, bool isPressed) override;

protected:
    void SetFindAnimalInfo(Animal* animal, bool isMoveAim) override;

private:
    void HideReady();
    void endHunting();
    void StartHunt();
    void showBanner(bool isDuelOver);
    Routine hideBanner();

    // --- the lures ---
    void RefreshSelectAnimalLure();
    void OnClickSelectAnimalLure();
    void RefreshWinningAnimalInfo();
    bool isAhead(const Ref<UIAnimalLureSelectSlot>& card) const;
    bool IsAnimalLureAniPlay() const { return m_aniAniamlLure && m_aniAniamlLure->isPlaying(); }
    Routine swapLures();

    // --- boosters ---
    void InitConsumItem();
    void RefreshConsumItem();
    void SetBoosterItem();
    bool mayToggle(const UIConsumItemInfo& widget);

    // --- lessons: hints in the first duel, later the boosters ---
    NESTED_ENUM(Hint, int32_t, Scores, Lures, Start, None)
    void SetTutorial();
    void RefreshTutorialReadyStep();  // shows the next hint
    void showHint(std::string_view term);
    void HideTutorialStep();
    void showArrows();
    Routine waitToContinue();
    void startBoosterLesson();
    Routine endBoosterLesson();

    CommonDefine::TutorialStep m_tutorialStep = CommonDefine::TutorialStep::None;  // the lesson of this duel
    Hint m_nextHint = Hint::None;
    bool m_isTutorialAnimalLure = false, m_isTutorialStart = false;  // hint arrows that the player has yet to follow
    bool m_isTutorialArrowRight = false, m_isTutorialArrowLeft = false;

    bool m_isStartHunting = false;  // a round of the player runs
    bool m_isReadyBeneath = false;  // the next round can begin, but the trophy page still covers the button
    RoutineSlot m_AnimalLureInfoCoroutine, m_FinishAniCoroutine, m_TutorialContinueCoroutine;
};

}  // namespace archery
