#pragma once

// The display of a solo hunt. Adds to the display of every hunt the button that leaves it, a text on how it has ended,
// and hints for beginners.

#include "ingame/display/PanelIngameHunt.h"
#include "ingame/display/UIAnimalFindDir.h"

namespace archery {

class PanelInGame : public PanelIngameHunt {
public:
    // --- set in the template ---
    Ref<SceneObject> m_btnGiveup;
    Ref<UIAnimalFindDir> m_AnimalFindNear;
    Ref<SceneObject> m_AnchorL, m_AnchorB;  // hidden when the result text appears
    Ref<SceneObject> m_objResult;
    Ref<UILabel> m_labelResult;
    Ref<SceneObject> m_objTutorial, m_objTutorialNoti;
    Ref<UILabel> m_labelTutorialNoti;
    std::vector<Ref<SceneObject>> m_listTutorialPictures;  // beside the hint, one for each step that has a text
    Ref<SceneObject> m_objTutorialDraw;                    // a hand that shows how to draw the bow
    FIELDS_DERIVED(PanelInGame, PanelIngameHunt, m_btnGiveup, m_AnimalFindNear, m_AnchorL, m_AnchorB, m_objResult,
                   m_labelResult, m_objTutorial, m_objTutorialNoti, m_labelTutorialNoti, m_listTutorialPictures,
                   m_objTutorialDraw)

    NESTED_ENUM(TutorialInGameStep, int32_t, DragAim = 0, ReleaseShot, Shot)

    // --- for the phase ---
    void SetVisibleGiveUp(bool isVisible);  // never shown to beginners
    void SetResultMode();                   // shows the result text: a flawless hunt, or the animal got away

    void SetTutorialStep(TutorialInGameStep step);

    void OnAwake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override;  // asks whether to give up
    void OnUpdate() override;
    bool CheckAnimalInAim() override;
    void SetShotReadyCancel() override;
    void SetShotStepNone(bool isEvent) override;
    void SetShotStepShot() override;

protected:
    void findAnimals(std::vector<Vec3>& offScreen) override;

private:
    void SetBoosterItem();
    void updateDrawHint();

    bool m_isTutorial = false;
    TutorialInGameStep m_TutorialStep{};
    float m_lastDrawn = 0;  // game time at which the bow was last fully drawn; 0: not in this hunt
};

}  // namespace archery
