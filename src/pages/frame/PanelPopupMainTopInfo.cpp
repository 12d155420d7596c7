/*
 * Keeps the stack of sub-pages and the bar that lies above them. OpenPage closes the bar, plays
 * the page, records it in m_listStates and opens the bar again through SetTopInfoState;
 * OnBackButton removes the current page and opens the bar for the entry beneath. Apart from that,
 * StartExpEffect lets gained experience fly to the progress bar and then counts up from the values
 * that RefreshLevel stored.
 */
#include "pages/frame/PanelPopupMainTopInfo.h"

#include <cmath>

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/frame/PanelEffectDirection.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/Motion.h"
#include "ui/panels/LastTap.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupMainTopInfo);

using namespace GameObjectUtility;

void PanelPopupMainTopInfo::awake() {
    TopInfoPanel::awake();
    SafeSetClickEvent(m_btnBack, [this] {
        OnBackButton();
        if (!m_listStates.empty()) LastTap::Instance().Restore();  // several quick taps lead several pages back
    });
}

void PanelPopupMainTopInfo::OnIn(bool) {
    RefreshPlayerInfo();
    SafeSetActive(m_objTutorialBackButton, false);
}

void PanelPopupMainTopInfo::OnOut() {
    m_listStates.clear();
    m_CurrData = {};
}

bool PanelPopupMainTopInfo::IsTopButtonClickAble() const {
    return m_CurrData.bar.IsTopButtonClickAble && !PhaseManager::Instance()->IsInGamePhase(false, false, false);
}

void PanelPopupMainTopInfo::RefreshRewardCount() {
    TopInfoPanel::RefreshRewardCount();
    SafeSetActive(m_objRewardBoxTap, !RewardManager::Instance().ListGiftBoxInfo().empty() && IsTopButtonClickAble());
}

// --- pages ---

void PanelPopupMainTopInfo::OpenPage(SubPage& page, const SubPage::Bar& bar) {
    closeButKeepPages();
    UIPopupPanelManager::PlayPopup(&page, false, bar.level);

    // A page is recognized by its State, so opening it again replaces its entry in place. After
    // opening A, B and A, the stack is still A, B while A is current, and going back from A leads
    // to B.
    const auto known = find(page.State());
    const PanelPopupTopData entry{&page, bar};
    if (known == m_listStates.end())
        m_listStates.push_back(entry);
    else
        *known = entry;
    SetTopInfoState(entry);
}

void PanelPopupMainTopInfo::closeButKeepPages() {
    // Closing the bar runs OnOut, which clears the stack, so the pages are set aside meanwhile.
    // m_CurrData is not kept: a caller that wants the bar back has to go through SetTopInfoState.
    auto pages = std::exchange(m_listStates, {});
    OutNow();
    m_listStates = std::move(pages);
}

// Opened after its page, the bar lies above it and gets the back key.
void PanelPopupMainTopInfo::SetTopInfoState(const PanelPopupTopData& entry) {
    m_CurrData = entry;
    SafeSetActive(m_objLockTopButton, !entry.bar.IsTopButtonClickAble);
    SafeSetActive(m_btnBack, entry.bar.IsVisibleBack);
    UIPopupPanelManager::PlayPopup(this, false, entry.bar.level);
}

void PanelPopupMainTopInfo::OnBackButton() {
    if (m_objTutorialBackButton && m_objTutorialBackButton->activeSelf()) PanelPopupTutorial::HideTutorial();
    // Copied, because OnBack or closing something can change m_CurrData while the page is still
    // needed here.
    const Ref<SubPage> page = m_CurrData.page;
    if (!page) return;
    // A page that has already closed is not asked; its entry is just removed.
    if (page->activeSelf()) {
        // The argument is true if no other page lies beneath this one on the stack.
        switch (page->OnBack(m_listStates.size() < 2)) {
            case SubPage::Back::Stay:
                return;
            case SubPage::Back::Home:
                return MoveMainPanel(CommonDefine::MainStateTypes::Main);
            case SubPage::Back::Close:
                page->OutNow();
        }
    }
    // Searched only now, since an iterator taken before OnBack or OutNow would be invalid if they
    // changed the stack.
    if (const auto left = find(page->State()); left != m_listStates.end()) m_listStates.erase(left);
    closeButKeepPages();
    // Passes a copy, so the entry stays valid even if opening the bar changes the stack.
    if (!m_listStates.empty()) SetTopInfoState(PanelPopupTopData(m_listStates.back()));
}

std::vector<PanelPopupMainTopInfo::PanelPopupTopData>::iterator PanelPopupMainTopInfo::find(
    CommonDefine::PopupTopInfoState state) {
    return std::ranges::find_if(m_listStates,
                                [&](const auto& entry) { return entry.page && entry.page->State() == state; });
}

void PanelPopupMainTopInfo::SetTutorialBackButton() {
    SafeSetActive(m_objTutorialBackButton, true);
    // The overlay's back key clicks this button at that step, and OnBackButton then hides the
    // tutorial because the object above is active.
    PanelPopupTutorial::PlayTutorialTarget(m_btnBack.get(), CommonDefine::TutorialStep::ChampionshipBack);
}

// --- experience ---

void PanelPopupMainTopInfo::RefreshLevel(bool isSeen) {
    const AccountManager& account = AccountManager::Instance();
    // Before the gain has been seen, the previous values are shown; they are also where the
    // count-up starts.
    m_CurrLevel = isSeen ? account.Level() : account.PrevLevel();
    m_CurrExp = isSeen ? account.Exp() : account.PrevExp();
    SetLevel(m_CurrLevel);
    SetExp(m_CurrExp, ExpSpan(m_CurrLevel));
}

void PanelPopupMainTopInfo::StartExpEffect(const Vec3& from) {
    if (!activeSelf()) return;
    const Vec3 to = m_pbLevelExp ? m_pbLevelExp->object().position() : Vec3(0);
    ShowExpEffectDirection(
        &object(), {{CommonDefine::EffectDirectionType::Exp, from, to}},
        [this] { m_expCountUp.play(this, StartExpEffectCoroutine()); }, m_ExpEffectTime);
}

// The animation passes at most one level-up. After a gain of several levels, it still ends at the correct values.
Routine PanelPopupMainTopInfo::StartExpEffectCoroutine() {
    const AccountManager& account = AccountManager::Instance();
    const int32_t level = account.Level(), max = ExpSpan(m_CurrLevel), nextMax = ExpSpan(level);
    const bool isLevelUp = level != m_CurrLevel;
    // Both levels are laid on one scale: from 80 of 100 to 30 in the next level counts from 80 to
    // 130, and from 100 on the new level is shown with 100 subtracted.
    const double from = m_CurrExp, exp = account.Exp(), to = isLevelUp ? exp + max : exp;
    const auto show = [=, this](double shown) {
        // Rounding makes 99.6 of 100 count as full, so the level changes there.
        if (!isLevelUp || std::round(shown) < max) return SetExp(shown, max);
        SetLevel(level);
        SetExp(shown - max, nextMax);
    };
    Routine countUp = UIUtility::EachFrame(m_ExpLabelTime, [&](float t) { show(std::lerp(from, to, double{t})); });
    co_await std::move(countUp);
    // Sets the exact final values, whatever the last frame of the count-up has shown.
    show(to);
}

}  // namespace archery
