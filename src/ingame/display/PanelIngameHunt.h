#pragma once

// What the displays of hunt and duel show of the hunt itself: the signs of animals beyond the screen's edges,
// the arrows that step aside, and the warning, with its clock, once all animals flee.
//
// The middle of the picture belongs to the animals, on every screen. Above it stands what the hunt tells: scores,
// clocks and reports, and in the left corner the way out, of the hunt or of the drawn bow, where no aiming finger
// passes. Below it lies what the player uses: UI/Hunt/Controls. Once the bow is drawn, signs and hints take the place
// of what is of no use then, and an arrow on its way has the picture to itself until its hit has been seen.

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
    virtual void HideWarning();  // also when a killing shot is on its way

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
    void stopWalking();  // the archer too
    // The question is a term.
    void AskToGiveUp(const std::string& question, std::function<void()> giveUp);
    // Where the living ones are that the camera does not see, (0, 0) to (1, 1) being the screen.
    virtual void findAnimals(std::vector<Vec3>& offScreen);

private:
    void fade();
    void SetVisibleBesideAim(bool isVisible);  // what is of no use while the bow is drawn
    Routine showAnimals();
    Routine showWarning();
    Routine showTimeOut();
    Routine stepAside(float metres);
    void stopStepping();

    bool m_isSideMove = false;
    RoutineSlot m_PressMoveButtonCoroutine, m_AnimalFindUpdateCoroutine;
    RoutineSlot m_SecondTimeUpdateCoroutine, m_WarningAniCoroutine;
};

}  // namespace archery
