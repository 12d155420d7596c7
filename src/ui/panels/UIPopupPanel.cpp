/*
 * Opens, closes, hides and stacks a panel. Two flags carry its state: m_isIn says that it counts
 * as open, m_isOut that update deactivates it as soon as no animation plays. In sets the first,
 * Out and BackOut turn both round, and StopPanel ends by deactivating the object, which also takes
 * it out of the manager's popup list. The depth methods shift all widget panels of the screen by
 * one base and rely on the original depths being read before the first shift.
 */
#include "ui/panels/UIPopupPanel.h"

#include <algorithm>

#include "core/TimeHelper.h"
#include "engine/render/Camera.h"
#include "ui/panels/LastTap.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

// --- showing and closing ---

void UIPopupPanel::SetActive(bool state) {
    MonoBehaviourObject::SetActive(state);
    if (state) return;
    if (auto* manager = UIPopupPanelManager::Existing()) manager->SetUnVisiblePopup(this);
}

void UIPopupPanel::StartPanel() {
    SetActive(true);
    if (m_isHide) RestoreHide();
}

void UIPopupPanel::In() {
    // Has to be read before the flags below change. Activating an object that is still active
    // brings no onEnable, so the intro needs its own start here.
    const bool wasLeaving = activeSelf() && m_isOut && !m_isIn;
    StartPanel();
    if (wasLeaving) startIntro();  // or the outro would run on and leave it out of sight
    m_isFirstOut = false;
    // Together with m_isIn this means: close once the intro has ended. IsClosing stays false
    // meanwhile, so Out still works.
    m_isOut = isAutomaticallyOut;
    const bool isFirstCall = !m_isIn;
    if (isFirstCall) m_openingTime = TimeHelper::realtimeSinceStartup();
    m_isIn = true;
    m_isFocus = true;
    OnIn(isFirstCall);
}

void UIPopupPanel::BackIn() {
    StartPanel();
    m_isFirstOut = false;
    const bool isFirstCall = !m_isIn;
    m_isIn = true;
    OnIn(isFirstCall);
}

void UIPopupPanel::Out(bool isFirstOut) {
    if (!activeSelf() || IsClosing()) return;
    PlayAnimation(OutroAnimation);
    close(isFirstOut);
    OnOut();
}

// Also ends an outro that is still running, which Out leaves alone. OnOut runs while the object is
// still active.
void UIPopupPanel::OutNow() {
    if (!activeSelf()) return;
    close(false);
    OnOut();
    StopPanel();
}

void UIPopupPanel::BackOut(bool isFirstOut) {
    if (activeSelf()) close(isFirstOut);
}

Tracked* UIPopupPanel::whileOpen() {
    if (!m_whileOpen) m_whileOpen = std::make_unique<Tracked>();
    return m_whileOpen.get();
}

void UIPopupPanel::close(bool isFirstOut) {
    m_whileOpen.reset();
    m_isIn = false;
    m_isOut = true;
    m_isFirstOut = isFirstOut;
    LastTap::Instance().Outdate(*this);
}

void UIPopupPanel::StopPanel() {
    // Panels that close by themselves come here from update without close() or OnOut, so their
    // listeners are dropped here too.
    m_whileOpen.reset();
    m_isFirstOut = false;
    m_isOut = false;
    SetActive(false);
}

void UIPopupPanel::update() {
    if (m_isOut && !IsInOrOutAnimationPlaying()) StopPanel();
    OnUpdate();
}

// --- focus ---

void UIPopupPanel::Hide() {
    // Moves the object away instead of deactivating it, which would drop it from the popup list. A
    // second call must not pass, or hidePosition would be saved as the place to return to.
    if (m_isHide || !isLostFocusHide) return;
    m_lastHidePosition = object().localPosition();
    object().setLocalPosition(hidePosition);
    m_isHide = true;
}

void UIPopupPanel::RestoreHide() {
    if (!m_isHide || !isLostFocusHide) return;
    object().setLocalPosition(m_lastHidePosition);
    m_isHide = false;
}

void UIPopupPanel::Focus() {
    RestoreHide();
    OnFocus();
    m_isFocus = true;
}

void UIPopupPanel::LostFocus() {
    Hide();
    OnLostFocus();
    m_isFocus = false;
}

bool UIPopupPanel::IsIn3DCamera() {
    if (!m_isCameraCheck) {
        m_isCameraCheck = true;
        const Camera* camera = object().getComponentInParent<Camera>();
        // Without a camera above it the panel counts as 3D, and the manager then leaves it under
        // its parent. The answer is kept even if the parent changes later.
        m_isIn3DCamera = !camera || !camera->orthographic;
    }
    return m_isIn3DCamera;
}

// --- animation ---

Animation* UIPopupPanel::animation() const {
    return object().getComponent<Animation>();
}

bool UIPopupPanel::IsInOrOutAnimationPlaying() const {
    const Animation* player = animation();
    return player && player->isPlaying();
}

void UIPopupPanel::PlayAnimation(const std::shared_ptr<AnimationClip>& clip) {
    Animation* player = animation();
    if (!player || !clip || !player->hasClip(clip->clipName())) return;
    player->stop();
    player->play(clip->clipName());
}

void UIPopupPanel::InitAnimation() {
    if (const Animation* player = animation()) InitAnimation(player->clip, 0);
}

void UIPopupPanel::InitAnimation(const std::shared_ptr<AnimationClip>& clip, float time) {
    if (clip) Animation::sample(object(), *clip, time < 0 ? clip->length : time);
}

void UIPopupPanel::onEnable() {
    startIntro();
}

void UIPopupPanel::startIntro() {
    const Animation* player = animation();
    std::shared_ptr<AnimationClip> clip = IntroAnimation;
    if (player && !clip && player->playsAutomatically) clip = player->clip;
    if (player && clip)
        m_AnimaitonCouroutine.play(this, playIntro(clip));
    else
        m_AnimaitonCouroutine.clear();
}

void UIPopupPanel::onDisable() {
    m_AnimaitonCouroutine.clear();
}

Routine UIPopupPanel::playIntro(std::shared_ptr<AnimationClip> clip) {
    PlayAnimation(clip);
    // Building a page may take long, and the next frame's time step includes that. So the intro starts a frame later,
    // or its beginning would be skipped.
    if (Animation* player = animation()) player->sample();
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    if (const Animation* player = animation()) InitAnimation(player->clip, -1);
}

Routine UIPopupPanel::UntilOpen(std::function<void()> arrange) {
    for (bool isOpening = true; isOpening;) {
        // Checked before the wait, so there is one more call after the animation has ended. With
        // no animation, arrange runs exactly once, a frame later.
        isOpening = IsInOrOutAnimationPlaying();
        co_await nextFrame();
        arrange();
    }
}

// --- depth ---

UIPanel* UIPopupPanel::MainPanel() {
    if (!m_uiPanel) m_uiPanel = object().getComponent<UIPanel>();
    return m_uiPanel.get();
}

int UIPopupPanel::CalculatePanelDepth() {
    return MainPanel() ? MainPanel()->depth : PanelDepth();
}

void UIPopupPanel::readOriginalDepth() {
    if (m_isOriginalDepthRead) return;
    m_isOriginalDepthRead = true;
    m_originalDepth = MainPanel() ? MainPanel()->depth : 0;
}

int UIPopupPanel::PanelDepth() {
    readOriginalDepth();
    return m_originalDepth;
}

void UIPopupPanel::SetPanelDepth(int depth) {
    readOriginalDepth();
    CalculationPanelDepth(depth);
}

void UIPopupPanel::CalculationPanelDepth(int base) {
    // With own depths 3 and 5, base 2000 gives 2003 and 2005. A base equal to the screen's own
    // depth stands for a screen that was not stacked.
    if (base != m_originalDepth) archery::CalculationPanelDepth(base, object(), m_children);
}

int UIPopupPanel::ResetPanelDepth() {
    // Undoes the shift: 2003 - 3 = 2000. An unstacked screen gives 3 - 3 = 0 and returns its own
    // 3, which CalculationPanelDepth then ignores.
    const int base = CalculatePanelDepth() - m_originalDepth;
    for (const UIPanelChild& child : m_children)
        if (child.panel) child.panel->depth = child.oridepth;
    m_children.clear();
    return base > 0 ? base : m_originalDepth;
}

void CalculationPanelDepth(int depth, SceneObject& below, std::vector<UIPanelChild>& list) {
    // The own depths are noted once, so a second call replaces the base instead of adding to it.
    // Widget panels created afterwards are missed until the list is cleared.
    if (list.empty()) {
        for (UIPanel* panel : below.getComponentsInChildren<UIPanel>(true)) list.push_back({panel, panel->depth});
        std::stable_sort(list.begin(), list.end(),
                         [](const auto& a, const auto& b) { return a.oridepth < b.oridepth; });
    }
    for (const UIPanelChild& child : list)
        if (child.panel) child.panel->depth = depth + child.oridepth;
}

}  // namespace archery
