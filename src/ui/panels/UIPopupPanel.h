#pragma once

// The base class of every screen and dialog, on the root object of a panel template. PrefabManager creates each panel
// once, inactive; from then on it is only activated and deactivated. UIPopupPanelManager decides where a panel is shown
// and which one has the focus. Subclasses override the On... hooks that they need.

#include <memory>
#include <vector>

#include "core/MonoBehaviourObject.h"
#include "engine/animation/Animation.h"
#include "engine/ui/UIPanel.h"

namespace archery {

// Quit is above even the input blocker: players can always leave.
enum class UIPopupLevel { Bottom, Middle, Top, Sky, Quit = 5 };

// A widget panel with the depth it had before its screen was stacked.
struct UIPanelChild {
    Ref<UIPanel> panel;
    int oridepth = -1;
};

class UIPopupPanel : public MonoBehaviourObject {
public:
    // --- set in the template ---
    std::shared_ptr<AnimationClip> IntroAnimation;  // null: the Animation component's default clip
    std::shared_ptr<AnimationClip> OutroAnimation;
    bool isAutomaticallyOut = false;  // closes itself once its intro has ended
    bool isLostFocusHide = false;     // waits at hidePosition while another popup covers it
    Vec3 hidePosition{-100000, 0, 0};
    FIELDS(UIPopupPanel, IntroAnimation, OutroAnimation, isAutomaticallyOut, isLostFocusHide, hidePosition)

    UIPopupLevel PopupLevel = UIPopupLevel::Bottom;

    // --- hooks ---
    virtual void OnUpdate() {}
    virtual void OnIn(bool /*isFirstCall*/) {}
    virtual void OnOut() {}
    virtual void OnFocus() {}
    virtual void OnLostFocus() {}
    virtual void OnBackButton() {}
    // Whether the game cannot go on without the player's answer. Then a change of phase leaves the panel open.
    virtual bool HasToBeAnswered() const { return false; }

    // --- showing and closing ---
    void SetActive(bool state) override;
    void StartPanel();
    void In();
    void BackIn();
    void Out(bool isFirstOut = false);  // plays the outro; isFirstOut: the next popup gets the focus at once
    void OutNow();
    void BackOut(bool isFirstOut = false);
    void StopPanel();

    // --- focus ---
    void Hide();
    void RestoreHide();
    void Focus();
    void LostFocus();

    bool IsIn() const { return m_isIn; }
    bool IsClosing() const { return m_isOut && !m_isIn; }
    float OpeningTime() const { return m_openingTime; }  // in real seconds since the start
    bool IsFirstOut() const { return m_isFirstOut; }
    bool IsFocus() const { return m_isFocus; }
    bool IsIn3DCamera();
    bool IsInOrOutAnimationPlaying() const;
    bool IsStopAnimation() const { return activeSelf() && !IsInOrOutAnimationPlaying() && !m_isOut; }

    // --- animation ---
    void PlayAnimation(const std::shared_ptr<AnimationClip>& clip);
    // Calls `arrange` every frame until the intro has ended. Needed for lists: while a screen grows, their views move.
    Routine UntilOpen(std::function<void()> arrange);
    void InitAnimation();
    void InitAnimation(const std::shared_ptr<AnimationClip>& clip, float time);  // below 0: the clip's end

    // --- depth: every widget panel of the screen moves together ---
    UIPanel* MainPanel();
    int PanelDepth();
    void SetPanelDepth(int depth);
    int CalculatePanelDepth();
    void CalculationPanelDepth(int base);
    // Gives the widget panels their own depths back and clears the list of them. Returns the base depth, to be set
    // again after the screen's rows were rebuilt.
    int ResetPanelDepth();

    // --- engine ---
    void onEnable() override;
    void onDisable() override;
    void onDestroy() override { m_whileOpen.reset(); }
    void update() override;

protected:
    // The owner for listeners that are only called while the screen is open. Add them in OnIn; they are removed when
    // the screen closes:
    //     quests.RefreshQuest.add(whileOpen(), [this] { Refresh(); });
    Tracked* whileOpen();

private:
    void close(bool isFirstOut);
    void startIntro();
    Routine playIntro(std::shared_ptr<AnimationClip> clip);
    Animation* animation() const;
    void readOriginalDepth();

    bool m_isIn = false;
    float m_openingTime = 0;
    bool m_isFirstOut = false;
    bool m_isOut = false;
    bool m_isCameraCheck = false;
    bool m_isIn3DCamera = false;
    bool m_isFocus = false;
    bool m_isHide = false;
    Vec3 m_lastHidePosition{0};
    std::vector<UIPanelChild> m_children;
    Ref<UIPanel> m_uiPanel;
    int m_originalDepth = 0;
    bool m_isOriginalDepthRead = false;
    RoutineSlot m_AnimaitonCouroutine;
    std::unique_ptr<Tracked> m_whileOpen;
};

// Sets the depth of every widget panel in the list to the base depth plus its own. An empty list is first filled with
// all widget panels below the object, including inactive ones.
void CalculationPanelDepth(int depth, SceneObject& below, std::vector<UIPanelChild>& list);

}  // namespace archery
