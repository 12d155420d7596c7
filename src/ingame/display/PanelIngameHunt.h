#pragma once

// The parts that the displays of solo hunt and duel share: marks for animals beyond the screen's edges, arrow buttons
// for stepping aside, and the warning with its clock once all animals flee.
//
// Layout: the middle of the screen stays free for the animals. Above it is information: scores, clocks and reports. The
// upper left corner, where no aiming finger passes, has the button that leaves the hunt or, while the bow is drawn,
// lowers it. Below the middle are the controls: UI/Hunt/Controls. While the bow is drawn, marks and hints replace the
// controls that are of no use then. While an arrow flies, and until its hit has been shown, the display is faded out.

#include "engine/audio/AudioClip.h"
#include "ingame/display/PanelIngameRadar.h"
#include "ingame/display/UIAnimalFind.h"

namespace archery {

class PanelIngameHunt : public PanelIngameRadar {
public:
    // --- set in the template ---
    Ref<SceneObject> m_btnArrowRight, m_btnArrowLeft;
    Ref<UIAnimalFind> m_AnimalFindL, m_AnimalFindR;
    Ref<UISprite> m_sprSecondTimeOut;  // how much time is left
    Ref<SceneObject> m_objWarning;
    Ref<Animation> m_aniWarning;
    std::shared_ptr<AudioClip> m_clipWarning;
    std::vector<Ref<SceneObject>> m_listHiddenInAim;  // of no use while the bow is drawn
    FIELDS_DERIVED(PanelIngameHunt, PanelIngameRadar, m_btnArrowRight, m_btnArrowLeft, m_AnimalFindL, m_AnimalFindR,
                   m_sprSecondTimeOut, m_objWarning, m_aniWarning, m_clipWarning, m_listHiddenInAim)

    // --- for the phases ---
    void TimeOutWarning();
    virtual void HideWarning();  // also called when a killing shot is on its way

    void OnAwake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnUpdate() override;
    bool OnPressFunction(SceneObject* touched, bool isPressed) override;
    void SetShotStep(ShotSteps step, bool isEvent) override;
    void SetShotStepNone(bool isEvent) override;
    void SetShotStepReady() override;
    void SetShotStepShot() override;

protected:
    void clearWarning();
    void StopAnimalFindUpdateCoroutine();
    void stopWalking();  // and tells the archer to stop
    // `question` is a term: the key of a translated text.
    void AskToGiveUp(const std::string& question, std::function<void()> giveUp);
    // Fills `offScreen` with the positions of living animals out of sight. The screen reaches from (0, 0) to (1, 1).
    virtual void findAnimals(std::vector<Vec3>& offScreen);

private:
    void fade();
    void SetVisibleBesideAim(bool isVisible);  // shows or hides m_listHiddenInAim
    Routine showAnimals();
    Routine showWarning();
    Routine showTimeOut();
    Routine stepAside(float metres);
    void resetSideMove();

    bool m_isSideMove = false;
    RoutineSlot m_PressMoveButtonCoroutine, m_AnimalFindUpdateCoroutine;
    RoutineSlot m_SecondTimeUpdateCoroutine, m_WarningAniCoroutine;
};

}  // namespace archery
