/*
 * Keeps the stack of popups and the list of pages, and gives each new panel its depth, its parent
 * and the focus. Every opening ends in the longest PlayPopup, which enters the panel in a list
 * before showing it. A panel that closes reports back through SetUnVisiblePopup when it is
 * deactivated, and lateUpdate then hands the focus to the next popup or, if none is left, to the
 * latest active page. Notices are opened as popups too, while the input blocker is a separate
 * object with named timers that lower it again. Init has to run before the first panel opens, as
 * it finds the parent and creates the blocker.
 */
#include "ui/panels/UIPopupPanelManager.h"

#include <algorithm>

#include "core/AudioManager.h"
#include "core/MonoSingleton.h"
#include "core/TimeHelper.h"
#include "core/Utility.h"
#include "engine/audio/AudioOutput.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIButton.h"
#include "ui/controls/UIObjectToggle.h"
#include "ui/panels/InputHelper.h"
#include "ui/panels/LastTap.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/SystemNotices.h"
#include "ui/panels/UserTouchDefence.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIPopupPanelManager);

// The widget panels of a screen keep their own depths on top of its base. These have to stay below
// 1000, or they would mix with those of the next panel.
static constexpr int DepthPerPanel = 1000;
// The third panel in level Top (2) gets 3 * 1000 + 2 * 10000 = 23000. Ten panels fit in a level;
// an eleventh would share its base with the first panel of the next one.
static constexpr int DepthPerLevel = 10000;
// Level Quit (5) is the exception: its first popup gets 1000 + 5 * 10000 = 51000 and can be used
// while the blocker is up.
static constexpr int BlockerDepth = 50000;  // above every popup

UIPopupPanelManager* UIPopupPanelManager::Instance() {
    if (!s_instance) s_instance = world().findComponent<UIPopupPanelManager>();
    if (!s_instance) s_instance = EditmodeCreateGameObject<UIPopupPanelManager>("UIPopupPanelManager");
    return s_instance.get();
}

void UIPopupPanelManager::awake() {
    if (!s_instance) s_instance = this;
}

// A locked tab is silent, unless the same object also has a button.
static bool isHeard(const SceneObject& tapped) {
    const auto* tab = tapped.getComponent<UIObjectToggle>();
    return tapped.getComponent<UIButton>() || (tab && !tab->IsLock());
}

void UIPopupPanelManager::onEnable() {
    // A button that leaves the page ends all sounds, even its own if that is still being decoded.
    if (m_ButtonTapSound) AudioOutput::Instance().prepare(*m_ButtonTapSound);
    UIEvents::Instance().onTap.add(this, "sound", [this](const SceneObject* tapped) {
        if (tapped && isHeard(*tapped)) AudioManager::Instance()->PlayAudioClip(m_ButtonTapSound, AudioType::Effect);
    });
    UIEvents::Instance().isMeant = [](const SceneObject& touched, Vec2 pixel) {
        return LastTap::Instance().Note(touched, pixel);
    };
}

void UIPopupPanelManager::Init() {
    // The flag is set before any work is done, so a first call without a 2D camera is not made up
    // for later: there is then no blocker, and panels keep the parents they have.
    if (std::exchange(m_isAwake, true)) return;
    m_dicOpenPopupIndex.clear();
    m_dicOpenPanelIndex.clear();
    MakePopupParents();
}

void UIPopupPanelManager::MakePopupParents() {
    Camera* camera = PrefabManager::Instance()->UI2DCamera.get();
    m_Parent = camera ? &camera->object() : nullptr;
    if (!m_Parent) return;
    m_currentPopup = nullptr;

    SceneObject* blocker = Utility::InstantiatePanel("UI/UserTouchDefence", m_Parent.get(), Vec3(0));
    if (!blocker) return;
    blocker->setActive(true);
    m_UserTouchDefence = blocker->getComponent<UserTouchDefence>();
    // The blocker's object stays active all the time. Init is also what CloseTouchDefence uses to
    // lower it, so it starts out lowered.
    if (m_UserTouchDefence) m_UserTouchDefence->Init();
    if (UIPanel* panel = blocker->getComponent<UIPanel>()) panel->depth = BlockerDepth;
}

// --- opening ---

void UIPopupPanelManager::Play(UIPopupPanel* page, UIPopupLevel level) {
    Instance()->PlayPopup(page, {}, false, false, level);
}

void UIPopupPanelManager::Play(UIPopupPanel* page, SubPanels subPanels) {
    Instance()->PlayPopup(page, std::move(subPanels), false, false, UIPopupLevel::Bottom);
}

void UIPopupPanelManager::PlayPopup(UIPopupPanel* popup, bool isSound, UIPopupLevel level) {
    Instance()->PlayPopup(popup, {}, true, isSound, level);
}

void UIPopupPanelManager::PlayPopup(UIPopupPanel* panel, SubPanels subPanels, bool isPopup, bool isSound,
                                    UIPopupLevel level) {
    // Lets callers pass on a panel that could not be created without checking it themselves.
    if (!panel) return;
    if (isPopup && isSound) AudioManager::Instance()->PlayAudioClip(m_PopupOpenSound, AudioType::Effect);
    // Set before the panel is counted, because removePopup reads the level from the panel to lower
    // the right count.
    panel->PopupLevel = level;
    UIPopupPanelSet set{panel, {subPanels.begin(), subPanels.end()}, false, isPopup};
    if (isPopup)
        addPopup(set, level);
    else
        addPage(panel, level);

    // The lists are complete by now, as OnIn may open or close other panels. For the same reason
    // this works on the local set and not on the entry in the list.
    show(panel, set.isBack);
    // Sub panels get no depth and no list entry of their own. Those of a popup are closed with it
    // by ClosePopup, those of a page only by CloseAll, which finds them in m_listLevelPopups.
    for (const auto& subPanel : set.subPanels)
        if (subPanel) show(subPanel.get(), set.isBack);
}

void UIPopupPanelManager::addPopup(const UIPopupPanelSet& set, UIPopupLevel level) {
    UIPopupPanel* panel = set.mainPanel.get();
    // A popup that is opened again moves to its new place instead of being listed twice.
    std::erase_if(m_listPopup, [&](const auto& open) { return open.mainPanel == panel; });
    count(m_dicOpenPopupIndex, level, true);
    const auto pages = m_dicOpenPanelIndex.find(level);
    // Pages of the same level take up depths as well. With one page and one popup open in level
    // Top, the next popup gets index 2 + 1 = 3 and so 23000, above both.
    const int index = m_dicOpenPopupIndex[level] + (pages == m_dicOpenPanelIndex.end() ? 0 : pages->second);
    panel->SetPanelDepth(index * DepthPerPanel + static_cast<int>(level) * DepthPerLevel);

    // Highest first; of two with the same depth the newer one.
    m_listPopup.insert(m_listPopup.begin(), set);
    std::stable_sort(m_listPopup.begin(), m_listPopup.end(), [](const auto& a, const auto& b) {
        // Entries whose panel is gone go to the end, so that firstPopup finds a living one as long
        // as there is any.
        if (!a.mainPanel || !b.mainPanel) return static_cast<bool>(a.mainPanel);
        return a.mainPanel->CalculatePanelDepth() > b.mainPanel->CalculatePanelDepth();
    });

    // If the new popup opens below the current one, the current one keeps the focus.
    UIPopupPanel* top = firstPopup();
    const bool currentStays = m_currentPopup == top && top != panel;
    // Also reached when the current popup itself is opened again. If that hides it, the call to In
    // that follows brings it back to its place.
    if (m_currentPopup && !currentStays) m_currentPopup->LostFocus();
    m_currentPopup = top ? top : panel;
}

void UIPopupPanelManager::addPage(UIPopupPanel* page, UIPopupLevel level) {
    std::erase_if(m_listPanel, [&](const auto& known) { return known == page; });
    m_listPanel.push_back(page);
    // Pages of the lowest level keep the depth from their template and are not counted, so the
    // first popup there starts at 1000 however many of them are open.
    if (level == UIPopupLevel::Bottom) return;
    count(m_dicOpenPanelIndex, level, true);
    page->SetPanelDepth(m_dicOpenPanelIndex[level] * DepthPerPanel + static_cast<int>(level) * DepthPerLevel);
}

void UIPopupPanelManager::show(UIPopupPanel* panel, bool isBack) {
    SetPopupPanelParent(panel);
    // Listed once even if opened often, so that CloseAll closes each panel a single time.
    if (std::find(m_listLevelPopups.begin(), m_listLevelPopups.end(), panel) == m_listLevelPopups.end())
        m_listLevelPopups.push_back(panel);
    if (isBack)
        panel->BackIn();
    else
        panel->In();
}

void UIPopupPanelManager::SetPopupPanelParent(UIPopupPanel* panel) {
    // IsIn3DCamera looks for a camera among the parents and remembers the result, so it has to be
    // asked before the panel is moved below the 2D camera.
    if (!panel->IsIn3DCamera() && m_Parent) panel->object().setParent(m_Parent.get(), false);
}

void UIPopupPanelManager::count(LevelCounts& counts, UIPopupLevel level, bool isAdd) {
    // A level that falls to zero is erased: 2 becomes 1 and stays, 1 becomes 0 and goes. An empty
    // map therefore means that nothing is counted, which lateUpdate relies on. Lowering a level
    // that is not in the map does nothing.
    if (isAdd)
        ++counts[level];
    else if (const auto found = counts.find(level); found != counts.end() && --found->second <= 0)
        counts.erase(found);
}

// --- closing ---

void UIPopupPanelManager::removePopup(Popups::iterator entry) {
    // Read first, since erasing makes the iterator invalid.
    const UIPopupLevel level = entry->mainPanel ? entry->mainPanel->PopupLevel : UIPopupLevel::Bottom;
    m_listPopup.erase(entry);
    count(m_dicOpenPopupIndex, level, false);
}

void UIPopupPanelManager::SetUnVisiblePopup(UIPopupPanel* panel) {
    const auto entry =
        std::find_if(m_listPopup.begin(), m_listPopup.end(), [&](const auto& set) { return set.mainPanel == panel; });
    // Pages and sub panels end here, and so do panels closed by ClosePopup or CloseAll, which have
    // emptied the list before. That is why those two call noteDark themselves. The current popup
    // is left as it is; focusNextPopup notices that it is inactive.
    if (entry == m_listPopup.end()) return;
    noteDark(*entry);
    removePopup(entry);
}

void UIPopupPanelManager::closeNow(const UIPopupPanelSet& set) {
    for (const auto& subPanel : set.subPanels)
        if (subPanel) subPanel->OutNow();
    if (set.mainPanel) set.mainPanel->OutNow();
}

// Closing a panel runs its hooks, which may open other panels, so the lists are emptied first.
void UIPopupPanelManager::ClosePopup(bool isAll) {
    Popups open;
    open.swap(m_listPopup);
    m_currentPopup = nullptr;
    m_dicOpenPopupIndex.clear();

    // From the lowest to the highest, as the popups that stay are put back at the front. If those
    // at 30000 and 10000 stay, the list becomes 10000, then 30000, 10000, and the last one to get
    // the focus is the topmost.
    for (size_t i = open.size(); i-- > 0;) {
        const UIPopupPanelSet& set = open[i];
        UIPopupPanel* panel = set.mainPanel.get();
        if (isAll || !panel || !panel->activeSelf() || !panel->HasToBeAnswered()) {
            noteDark(set);
            closeNow(set);
            continue;
        }
        // Only the main panel waits for the answer; its sub panels close in either case.
        for (const auto& subPanel : set.subPanels)
            if (subPanel) subPanel->OutNow();
        m_listPopup.insert(m_listPopup.begin(), set);
        count(m_dicOpenPopupIndex, panel->PopupLevel, true);
        m_currentPopup = panel;
        panel->Focus();
    }
}

void UIPopupPanelManager::CloseAll() {
    for (const auto& set : m_listPopup) noteDark(set);
    // Works on a copy with the member already emptied, so panels that a hook opens during the loop
    // are noted for the next call and not closed by this one.
    const auto everything = std::exchange(m_listLevelPopups, {});
    m_listPopup.clear();
    m_listPanel.clear();
    for (const auto& panel : everything)
        if (panel) panel->OutNow();
    m_currentPopup = nullptr;
    m_dicOpenPopupIndex.clear();
    m_dicOpenPanelIndex.clear();
}

void UIPopupPanelManager::CloseForPhase() {
    Popups kept = m_listPopup;
    std::erase_if(kept, [](const auto& set) { return !set.mainPanel || !set.mainPanel->HasToBeAnswered(); });
    // CloseAll closes whatever is in m_listLevelPopups, so the panels to be kept are taken out
    // before and put back afterwards. Their sub panels stay in and are closed.
    for (const auto& set : kept) std::erase(m_listLevelPopups, set.mainPanel);
    CloseAll();
    // CloseAll has cleared the current popup, so the next lateUpdate gives the focus to the first
    // entry of this list.
    m_listPopup.insert(m_listPopup.begin(), kept.begin(), kept.end());
    for (const auto& set : kept) {
        m_listLevelPopups.push_back(set.mainPanel);
        count(m_dicOpenPopupIndex, set.mainPanel->PopupLevel, true);
    }
}

void UIPopupPanelManager::StayDark() {
    m_darkTime = TimeHelper::realtimeSinceStartup();
}

// A popup that has already faded out leaves the page below in sight.
void UIPopupPanelManager::noteDark(const UIPopupPanelSet& set) {
    const UIPanel* panel = set.mainPanel ? set.mainPanel->MainPanel() : nullptr;
    if (panel && panel->alpha > 0.5f) StayDark();
}

// Shows screens at once that have opened while something dark disappeared. Their animations would fade them in.
void UIPopupPanelManager::keepDark() {
    constexpr float Moment = 0.1f, LongestFade = 0.25f;
    // If something dark went at 10.0, screens opened between 9.9 and 10.1 are held at full alpha
    // until 10.35: the latest of them may still be fading 0.25 s after it opened. This repeats in
    // each lateUpdate, because an intro can go on changing the alpha. The start value of -1 gives
    // -0.65, which is over from the beginning.
    if (TimeHelper::realtimeSinceStartup() > m_darkTime + Moment + LongestFade) return;
    const auto showAtOnce = [this](UIPopupPanel* screen) {
        if (!screen || !screen->IsIn() || std::abs(screen->OpeningTime() - m_darkTime) > Moment) return;
        if (UIPanel* panel = screen->MainPanel()) panel->alpha = 1;
    };
    for (const auto& set : m_listPopup) showAtOnce(set.mainPanel.get());
    for (const auto& page : m_listPanel) showAtOnce(page.get());
}

// --- focus ---

UIPopupPanel* UIPopupPanelManager::firstPopup() const {
    return m_listPopup.empty() ? nullptr : m_listPopup.front().mainPanel.get();
}

// Routes the back key before the routines run, so that a page that follows a closed one appears in the same frame.
void UIPopupPanelManager::update() {
    if (InputHelper::IsPressedBackButton()) BackButton();
}

void UIPopupPanelManager::lateUpdate() {
    focusNextPopup();
    // True only once after the last popup has gone, so the page below gets a single OnFocus and
    // not one per frame.
    if (m_listPopup.empty() && (m_currentPopup || !m_dicOpenPopupIndex.empty())) {
        m_currentPopup = nullptr;
        m_dicOpenPopupIndex.clear();
        focusLastPage();
    }
    // Page counts are not lowered one by one; they are cleared when no page is left. At most one
    // closed page is dropped per frame, and only from the end, so closed pages may remain further
    // down. focusLastPage skips those.
    if (m_listPanel.empty())
        m_dicOpenPanelIndex.clear();
    else if (!m_listPanel.back() || !m_listPanel.back()->activeSelf())
        m_listPanel.pop_back();
    keepDark();
}

void UIPopupPanelManager::focusNextPopup() {
    // The current popup keeps the focus until it is inactive or was closed with isFirstOut.
    if (m_currentPopup && !m_currentPopup->IsFirstOut() && m_currentPopup->activeSelf()) return;
    // After Out(true) the popup is still active and playing its outro, but leaves the list
    // already. When it is deactivated later, SetUnVisiblePopup finds no entry and does not count
    // it twice.
    if (m_currentPopup && m_currentPopup == firstPopup()) removePopup(m_listPopup.begin());
    if (UIPopupPanel* next = firstPopup()) {
        m_currentPopup = next;
        next->Focus();
    }
}

void UIPopupPanelManager::focusLastPage() {
    for (size_t i = m_listPanel.size(); i-- > 0;) {
        if (m_listPanel[i] && m_listPanel[i]->activeSelf()) return m_listPanel[i]->Focus();
    }
}

void UIPopupPanelManager::BackButton() {
    if (IsActiveInputDefence()) return;
    // A popup keeps the key to itself: even if its hook does nothing, the page below does not hear
    // of it.
    if (m_currentPopup)
        m_currentPopup->OnBackButton();
    else if (!m_listPanel.empty() && m_listPanel.back())
        m_listPanel.back()->OnBackButton();
}

// --- input blocker ---

bool UIPopupPanelManager::IsActiveInputDefence() {
    // Uses s_instance directly, so that merely asking does not create a manager.
    return s_instance && s_instance->m_UserTouchDefence && s_instance->m_UserTouchDefence->IsUp();
}

// Whether a notice waits for the player's answer. Then the input blocker must not come up, as the server that the game
// waits for may be lost.
bool UIPopupPanelManager::isAnswerAwaited() const {
    return std::ranges::any_of(m_listPopup, [](const auto& set) {
        const UIPopupPanel* panel = set.mainPanel.get();
        // The question whether to quit does not count, as it lies above the blocker and can be
        // answered while that is up.
        return panel && panel->PopupLevel != UIPopupLevel::Quit && panel->activeSelf() && panel->HasToBeAnswered();
    });
}

// Code that raises the input blocker also lowers it, after a minute at the latest, and tells the player. This limit is
// for code that forgets to.
static constexpr float LongestDefence = 75;

void UIPopupPanelManager::OpenTouchDefence(float fAutoDelayTime) {
    if (isAnswerAwaited()) return;
    if (m_UserTouchDefence) m_UserTouchDefence->SetCollider(true);
    // Every call starts the limit anew, so it runs from the last time the blocker was raised.
    cancelInvoke("EndTouchDefence");
    invokeLater("EndTouchDefence", LongestDefence, [this] {
        log::warning("the input blocker was not closed in time");
        CloseTouchDefence();
    });
    // Without a delay nothing is to be called on an automatic close, so a callback set earlier is
    // dropped. With a delay of 5 the callback runs after 5 s and the blocker goes down; with 90
    // the limit of 75 comes first and closes it without the callback.
    if (fAutoDelayTime <= 0) {
        m_pInvokeCloseTouchDefenceDelegate = nullptr;
        return;
    }
    cancelInvoke("InvokeCloseTouchDefence");
    invokeLater("InvokeCloseTouchDefence", fAutoDelayTime, [this] {
        // Moved out before the call, since the callback may itself lower the blocker, and clearing
        // the member would then destroy the function while it runs.
        if (const auto call = std::exchange(m_pInvokeCloseTouchDefenceDelegate, nullptr)) call();
        CloseTouchDefence();
    });
}

void UIPopupPanelManager::SetInputDefenceLoadingIcon(float AutoVisibleIcon, float fAutoDelayTime) {
    OpenTouchDefence(fAutoDelayTime);
    // The blocker stays down while a notice waits for an answer, and then no icon may be scheduled
    // either.
    if (!IsActiveInputDefence()) return;
    cancelInvoke("InvokSetLoadingIcon");
    // Touches are blocked at once, the icon follows after AutoVisibleIcon seconds. With 1 s and an
    // answer after 0.4 s, CloseTouchDefence cancels the timer and no icon appears.
    invokeLater("InvokSetLoadingIcon", AutoVisibleIcon, [this] {
        if (!m_UserTouchDefence) return;
        m_UserTouchDefence->SetLoadingIcon(true);
        m_UserTouchDefence->SetBlackBack(false);
    });
}

void UIPopupPanelManager::SetInputDefenceBlackBack(float fAutoDelayTime) {
    OpenTouchDefence(fAutoDelayTime);
    if (!IsActiveInputDefence()) return;
    // An icon that is still scheduled would switch the black background off again.
    cancelInvoke("InvokSetLoadingIcon");
    m_UserTouchDefence->SetLoadingIcon(false);
    m_UserTouchDefence->SetBlackBack(true);
}

void UIPopupPanelManager::CloseTouchDefence() {
    m_pInvokeCloseTouchDefenceDelegate = nullptr;
    // All three have to go, or a timer from this wait would lower a blocker that is raised for the
    // next one.
    for (const char* call : {"InvokeCloseTouchDefence", "InvokSetLoadingIcon", "EndTouchDefence"}) cancelInvoke(call);
    if (m_UserTouchDefence) m_UserTouchDefence->Init();
}

void UIPopupPanelManager::SetInvokeTouchDefenceDelegate(Callback beforeAutomaticClose) {
    m_pInvokeCloseTouchDefenceDelegate = std::move(beforeAutomaticClose);
}

// --- notices ---

PanelPopupCommon* UIPopupPanelManager::openNotice(UIPopupLevel level) {
    PanelPopupCommon* box = PrefabManager::panel<PanelPopupCommon>();
    // All notices share one box. If it is active already, it keeps its level and its place in the
    // stack, and the caller only hands it the new content. Without a box the notice is dropped and
    // neither callback is called.
    if (box && !box->activeSelf()) PlayPopup(box, true, level);
    return box;
}

void UIPopupPanelManager::SetNoticePopup(NoticeType type, NoticeButtonType btnType, NoticeAnswer okCallback,
                                         NoticeAnswer cancelCallback, UIPopupLevel level) {
    SetNoticePopup({}, type, btnType, std::move(okCallback), std::move(cancelCallback), level);
}

void UIPopupPanelManager::SetNoticePopup(const std::string& msg, NoticeType type, NoticeButtonType btnType,
                                         NoticeAnswer okCallback, NoticeAnswer cancelCallback, UIPopupLevel level) {
    if (PanelPopupCommon* box = openNotice(level))
        box->SetNoticePopup(type, btnType, std::move(okCallback), std::move(cancelCallback), msg);
}

void UIPopupPanelManager::SetNoticePopup(const std::string& msg, const std::string& title, NoticeType type,
                                         NoticeButtonType btnType, NoticeAnswer okCallback, NoticeAnswer cancelCallback,
                                         const std::string& button, UIPopupLevel level) {
    if (PanelPopupCommon* box = openNotice(level))
        box->SetNoticePopup(type, btnType, std::move(okCallback), std::move(cancelCallback), msg, title, button);
}

void UIPopupPanelManager::showErrorCode(int errorcode, NoticeType type, NoticeButtonType btnType,
                                        NoticeAnswer okCallback, NoticeAnswer cancelCallback, UIPopupLevel level) {
    const std::string term = "Error_" + std::to_string(errorcode);
    const std::string text = LocalizeUtility::Localize(term);
    // If there is no text for code 42, the player sees "Error_42" instead of an empty box.
    SetNoticePopup(text.empty() ? term : text, type, btnType, std::move(okCallback), std::move(cancelCallback), level);
}

void UIPopupPanelManager::SetNoticeError(int errorcode, NoticeButtonType btnType, NoticeAnswer okCallback,
                                         NoticeAnswer cancelCallback, UIPopupLevel level) {
    showErrorCode(errorcode, NoticeType::ErrorCode, btnType, std::move(okCallback), std::move(cancelCallback), level);
}

void UIPopupPanelManager::SetNoticeResourceError(int errorcode, NoticeButtonType btnType, NoticeAnswer okCallback,
                                                 NoticeAnswer cancelCallback, UIPopupLevel level) {
    showErrorCode(errorcode, NoticeType::ResourceErrorCode, btnType, std::move(okCallback), std::move(cancelCallback),
                  level);
}

void UIPopupPanelManager::SetAlarm(const std::string& msg, bool is_reset) {
    if (PanelPopupAlarm* toast = PrefabManager::panel<PanelPopupAlarm>()) toast->Show(msg, is_reset);
}

void UIPopupPanelManager::PlayPopupExit() {
    PlayPopup(PrefabManager::panel<PanelPopupExit>(), false, UIPopupLevel::Sky);
}

bool UIPopupPanelManager::AskToQuit() {
    UIPopupPanel* question = PrefabManager::panel<PanelPopupQuit>();
    const UIPopupPanel* fromBackKey = PrefabManager::panel<PanelPopupExit>();
    // Only one of the two dialogs may be open at a time. One that is just playing its outro no
    // longer counts as open, so the question can be asked again at once.
    if (!question || question->IsIn() || (fromBackKey && fromBackKey->IsIn())) return false;
    PlayPopup(question, true, UIPopupLevel::Quit);
    return true;
}

}  // namespace archery
