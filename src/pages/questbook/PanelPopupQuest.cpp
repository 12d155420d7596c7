#include "pages/questbook/PanelPopupQuest.h"

#include "engine/object/ComponentRegistry.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/questbook/PanelPopupBuyProPass.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupQuest);

using namespace GameObjectUtility;

void PanelPopupQuest::PlayPopupQuest(bool isQuest) {
    auto* page = PrefabManager::panel<PanelPopupQuest>();
    if (!page) return;
    page->m_QuestStateType = isQuest ? PopupQuestStateType::Quest : PopupQuestStateType::QuestPass;
    page->Open();
}

void PanelPopupQuest::awake() {
    QuestSeasonPage::awake();
    SafeSetActive(m_baseQuest, false);
    SafeSetActive(m_baseQuestComplete, false);
    if (m_ToggleController)
        m_ToggleController->SetCallback([this](const UIObjectToggle* toggle) {
            OnToggle(static_cast<PopupQuestStateType>(toggle->ToggleIndex()));
        });
}

void PanelPopupQuest::OnIn(bool) {
    SafeSetActive(m_aniProPassOpenDirection, false);
    QuestManager::Instance()->RefreshQuest.add(this, [this] { Refresh(); });
    AccountManager::Instance().RefreshLevelInfo.add(this, [this](bool) { Refresh(); });  // duels may have opened
    LocalizeUtility::ObserveLocalizeEvent(this, "texts", [this] { Refresh(); });
    if (m_ToggleController) m_ToggleController->ResetToggle(static_cast<int>(m_QuestStateType), true);
    startRoutine(followTime());
    if (QuestManager::Instance()->IsTutorialQuestComplete()) startRoutine(TutorialCoroutine());
}

void PanelPopupQuest::OnOut() {
    QuestManager::Instance()->RefreshQuest.removeAll(this);
    AccountManager::Instance().RefreshLevelInfo.removeAll(this);
    LocalizeUtility::DropLocalizeEvents(this);
}

// The tabs switch the pages themselves. What came on has been seen on the page of the day.
void PanelPopupQuest::OnToggle(PopupQuestStateType type) {
    m_QuestStateType = type;
    if (type == PopupQuestStateType::QuestPass) return OnInQuestPass();
    QuestManager::Instance()->ClearProgressInfo();
    if (m_scvQuest) m_scvQuest->ResetPosition();
}

void PanelPopupQuest::Refresh() {
    const int depth = ResetPanelDepth();
    RefreshQuestPass();
    RefreshDailyGift();
    RefreshDailyQuest();
    CalculationPanelDepth(depth);
    const QuestManager& quests = *QuestManager::Instance();
    const auto count = [this](PopupQuestStateType tab, int rewards) {
        if (m_ToggleController) m_ToggleController->SetDataIndex(static_cast<int>(tab), {rewards});
    };
    count(PopupQuestStateType::QuestPass, quests.GetQuestPassRewardAbleCount());
    count(PopupQuestStateType::Quest, quests.GetDailyQuestRewrdAbleCount() + quests.GetDailyGiftRewardAbleCount());
}

// --- the day ---

void PanelPopupQuest::RefreshDailyGift() {
    const CNotifyDailyGiftInfos* day = QuestManager::Instance()->DailyGiftInfo();
    for (size_t i = 0; i < m_listDailyGiftSlots.size(); ++i) {
        const bool isShown = day && i < day->DailyGiftInfos.size();
        SafeSetActive(m_listDailyGiftSlots[i], isShown);
        if (isShown && m_listDailyGiftSlots[i]) m_listDailyGiftSlots[i]->SetDailyGiftInfo(*day->DailyGiftInfos[i]);
    }
    if (m_gridGift) m_gridGift->Reposition();
}

// What can be taken comes first, what has been taken last.
void PanelPopupQuest::RefreshDailyQuest() {
    constexpr int CompleteQuestIndex = 10'000, QuestIndex = 15'000, RewardedQuestIndex = 20'000;
    m_quests.HideAll();
    m_completeQuests.HideAll();
    const auto place = [](Component& row, int group, const CDailyQuestInfo& quest) {
        row.object().name = UIUtility::GetSortName(group + quest.Slot);
    };
    if (const CNotifyDailyQuestInfos* day = QuestManager::Instance()->DailyQuestInfo())
        for (const auto& quest : day->DailyQuestInfos) {
            if (quest->State == EDailyQuestState::None) continue;
            if (quest->State == EDailyQuestState::Rewarded) {
                auto* row = m_completeQuests.Next(m_baseQuestComplete, m_tableQuest);
                if (!row) continue;
                place(*row, RewardedQuestIndex, *quest);
                row->SetQuestInfo(*quest);
            } else if (auto* row = m_quests.Next(m_baseQuest, m_tableQuest)) {
                place(*row, quest->State == EDailyQuestState::Complete ? CompleteQuestIndex : QuestIndex, *quest);
                row->SetQuestInfo(quest);
            }
        }
    if (m_tableQuest) m_tableQuest->Reposition();
    if (!m_scvQuest) return;
    m_scvQuest->setIsScroll(true);
    m_scvQuest->InvalidateBounds();
    m_scvQuest->RestrictWithinBounds(true);
}

// --- time ---

void PanelPopupQuest::ShowTimes() {
    ShowSeasonTimes();
    for (const auto& slot : m_listDailyGiftSlots)
        if (slot && slot->activeSelf()) slot->ShowTime();
    if (const CNotifyDailyQuestInfos* day = QuestManager::Instance()->DailyQuestInfo())
        SafeText(m_labelDailyGiftRefreshTime,
                 UIUtility::GetTimeString(UIUtility::TimeUntil(day->NextDailyRefreshTime)));
}

Routine PanelPopupQuest::followTime() {
    Routine opening = UntilOpen([this] {
        if (m_scvQuest) m_scvQuest->ResetPosition();
        ShowTimes();
    });
    co_await std::move(opening);
    for (;; co_await realSeconds(0.5f)) ShowTimes();
}

Routine PanelPopupQuest::OpenProPassPurchaseCoroutine() {
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    co_await nextFrame();
    if (QuestManager::Instance()->IsProPassPurchasePopupShow()) PanelPopupBuyProPass::Show();
}

// --- what beginners are shown here ---

Routine PanelPopupQuest::TutorialCoroutine() {
    PanelPopupTutorial::PlayTutorial();
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    co_await nextFrame();  // the list has settled
    const auto rows = m_quests.Shown();
    const auto complete = std::ranges::find_if(rows, [](const auto& row) { return row->IsComplete(); });
    if (complete == rows.end()) {
        PanelPopupTutorial::HideTutorial();
        AccountManager::Instance().SetTutorialStep(ETutorialStep::Quest, true);
        co_return;
    }
    if (m_scvQuest) m_scvQuest->setIsScroll(false);
    PanelPopupTutorial::SetTutorialTarget(&(*complete)->object(), CommonDefine::TutorialStep::QuestDaily);
}

}  // namespace archery
