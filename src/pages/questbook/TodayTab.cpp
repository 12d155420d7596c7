/*
 * Shows the day's gifts and quests and sends the player's claims to the server. Refresh rebuilds
 * both lists from the data in QuestManager, while ShowTimes only renews the countdowns and what
 * depends on them. A claim does not alter its row; the row changes when a later Refresh brings new
 * data. Guide follows one of the same quest rows for the tutorial and ends once that row no longer
 * holds a completed quest.
 */
#include "pages/questbook/TodayTab.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/QuestTables.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/questbook/PanelPopupQuest.h"
#include "pages/questbook/PanelPopupQuestReroll.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "player/rewards/RewardManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIQuestInfoSlot);
REGISTER_COMPONENT(UIQuestCompleteInfoSlot);
REGISTER_COMPONENT(UIDailyGiftSlot);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

// --- the tab ---

void TodayTab::Awake() {
    // These two are the patterns that RefreshDailyQuest makes its rows from, so they must not
    // appear as rows themselves.
    SafeSetActive(page.m_baseQuest, false);
    SafeSetActive(page.m_baseQuestComplete, false);
}

// The player sees all progress here, so PanelPopupQuestNoti need not report it any more.
void TodayTab::Open() {
    QuestManager::Instance()->ClearProgressInfo();
    if (page.m_scvQuest) page.m_scvQuest->ResetPosition();
}

void TodayTab::Refresh() {
    RefreshDailyGift();
    RefreshDailyQuest();
}

void TodayTab::RefreshDailyGift() {
    const CNotifyDailyGiftInfos* day = QuestManager::Instance()->DailyGiftInfo();
    for (size_t i = 0; i < page.m_listDailyGiftSlots.size(); ++i) {
        // Slots without a gift are hidden: with 5 gifts and 7 slots the last two go. If the day's
        // data is absent, all of them do.
        const bool isShown = day && i < day->DailyGiftInfos.size();
        SafeSetActive(page.m_listDailyGiftSlots[i], isShown);
        if (isShown && page.m_listDailyGiftSlots[i])
            page.m_listDailyGiftSlots[i]->SetDailyGiftInfo(*day->DailyGiftInfos[i]);
    }
    // The grid is laid out after the loop, once it is settled which slots are active.
    if (page.m_gridGift) page.m_gridGift->Reposition();
}

// Quests with a reward to claim come first, those already claimed last.
void TodayTab::RefreshDailyQuest() {
    // The row's name carries its group plus the quest's slot: a completed quest in slot 2 gets
    // 10,002 and one in progress in slot 1 gets 15,001. The groups stay apart as long as slot
    // numbers are below 5,000.
    constexpr int CompleteQuestIndex = 10'000, QuestIndex = 15'000, RewardedQuestIndex = 20'000;
    // All rows are hidden first and then taken again one by one through Next, so those left over
    // from a longer list stay hidden.
    m_quests.HideAll();
    m_completeQuests.HideAll();
    const auto place = [](Component& row, int group, const CDailyQuestInfo& quest) {
        row.object().name = UIUtility::GetSortName(group + quest.Slot);
    };
    if (const CNotifyDailyQuestInfos* day = QuestManager::Instance()->DailyQuestInfo())
        for (const auto& quest : day->DailyQuestInfos) {
            // A quest without a state gets no row at all.
            if (quest->State == EDailyQuestState::None) continue;
            if (quest->State == EDailyQuestState::Rewarded) {
                auto* row = m_completeQuests.Next(page.m_baseQuestComplete, page.m_tableQuest);
                if (!row) continue;
                place(*row, RewardedQuestIndex, *quest);
                row->SetQuestInfo(*quest);
            } else if (auto* row = m_quests.Next(page.m_baseQuest, page.m_tableQuest)) {
                place(*row, quest->State == EDailyQuestState::Complete ? CompleteQuestIndex : QuestIndex, *quest);
                // This row receives the shared pointer because it needs the quest again when it is
                // pressed. A claimed row only reads the name, so a reference is enough there.
                row->SetQuestInfo(quest);
            }
        }
    if (page.m_tableQuest) page.m_tableQuest->Reposition();
    if (!page.m_scvQuest) return;
    // Guide turns scrolling off to hold its target in place, and this turns it on again.
    page.m_scvQuest->setIsScroll(true);
    // The old bounds belong to the previous layout. They are dropped after the table has been laid
    // out and before the view is pulled back inside them.
    page.m_scvQuest->InvalidateBounds();
    page.m_scvQuest->RestrictWithinBounds(true);
}

void TodayTab::ShowTimes() {
    // Hidden slots have no gift for today, so they need no countdown.
    for (const auto& slot : page.m_listDailyGiftSlots)
        if (slot && slot->activeSelf()) slot->ShowTime();
    if (const CNotifyDailyQuestInfos* day = QuestManager::Instance()->DailyQuestInfo())
        SafeText(page.m_labelDailyGiftRefreshTime,
                 UIUtility::GetTimeString(UIUtility::TimeUntil(day->NextDailyRefreshTime)));
}

Routine TodayTab::Guide() {
    PanelPopupTutorial::PlayTutorial();
    while (page.IsInOrOutAnimationPlaying()) co_await nextFrame();
    co_await nextFrame();  // the list has settled
    const auto rows = m_quests.Shown();
    const auto complete = std::ranges::find_if(rows, [](const auto& row) { return row->IsComplete(); });
    // With nothing to claim the player can't carry out this step, so it is marked as done and the
    // tutorial closes.
    if (complete == rows.end()) {
        PanelPopupTutorial::HideTutorial();
        AccountManager::Instance().SetTutorialStep(ETutorialStep::Quest, true);
        co_return;
    }
    // The target must not scroll away while the tutorial points at it.
    if (page.m_scvQuest) page.m_scvQuest->setIsScroll(false);
    const Ref<UIQuestInfoSlot> row = *complete;
    PanelPopupTutorial::SetTutorialTarget(&row->object(), CommonDefine::TutorialStep::QuestDaily);
    while (row && row->IsComplete()) co_await nextFrame();
    PanelPopupTutorial::HideTutorial();  // a new day may have replaced the quest
}

// --- a quest ---

template <class Condition>
static QuestConditions conditionsOf(const Condition& record) {
    // Serves both kill and score records. The kill types start out empty and are copied only from
    // a record that has such a field, which is decided at compile time.
    QuestConditions conditions{record.GameMode, record.AnimalRarities, record.AnimalIDs, record.StageIDs, {}};
    if constexpr (requires { record.KillTypes; }) conditions.KillTypes = record.KillTypes;
    return conditions;
}

namespace {
struct Task {
    std::string description;
    QuestShortcut shortcut;
};
}  // namespace

// A quest needs both its type and the matching condition data. A kill quest without kill data
// drops through to the last test and gives an empty task, whose shortcut of type None keeps the
// move button hidden.
static Task taskOf(const CDailyQuestInfo& quest) {
    if (const auto& kill = quest.KillConditionInfo; kill && quest.QuestType == EDailyQuestType::Kill) {
        const QuestConditions conditions = conditionsOf(*kill);
        return {GetKillDescMake(conditions, quest.CompleteCnt, Localize("QuestDesc_KillOrder")),
                QuestShortcut::Of(conditions)};
    }
    if (const auto& score = quest.ScoreConditionInfo; score && quest.QuestType == EDailyQuestType::Score) {
        const QuestConditions conditions = conditionsOf(*score);
        return {GetScoreDescMake(conditions, score->ScoreGoal, score->StarRatingGoal, quest.CompleteCnt,
                                 Localize("BowRankUpMissionScoreTypeDesc_Sequence")),
                QuestShortcut::Of(conditions)};
    }
    const CRefGeneralQuest* row = CReferenceManager::Instance().FindRefGeneralQuest(quest.QuestID);
    if (!row || quest.QuestType != EDailyQuestType::General) return {};
    return {LocalizeFormat(row->QuestDesc, quest.CompleteCnt), QuestShortcut::Of(quest.GeneralConditionType)};
}

void UIQuestInfoSlot::awake() {
    // The whole row and its button both claim. A tap on an unfinished quest's row has no effect,
    // because claim tests for completion.
    for (const auto& target : {Target(&object()), Target(m_btnCollect)}) SafeSetClickEvent(target, [this] { claim(); });
    // The shortcut is read at the press, so the handler set here also fits the quests that the row
    // is given later.
    SafeSetClickEvent(m_btnMoveUI, [this] { m_shortcut.Execute(); });
    SafeSetClickEvent(m_btnChangeQuest, [this] {
        if (m_DailyQuestInfo) PanelPopupQuestReroll::SetQuestReroll(*m_DailyQuestInfo);
    });
}

void UIQuestInfoSlot::SetQuestInfo(const std::shared_ptr<CDailyQuestInfo>& info) {
    m_DailyQuestInfo = info;
    const QuestManager& quests = *QuestManager::Instance();
    const Task task = taskOf(*info);
    // Whether the pro pass counts is taken from the day's quest data, not from the player's
    // current ownership. No data counts as no pass.
    const bool isPro = quests.DailyQuestInfo() && quests.DailyQuestInfo()->IsProPassApplied;
    // Has to be stored before the move button is set below, which asks this shortcut whether it is
    // open.
    m_shortcut = task.shortcut;
    SafeText(m_labelQuestName, QuestManager::GetDailyQuestName(info->QuestID, info->QuestType));
    SafeText(m_labelQuestInfo, task.description);
    SafeTextFormat(m_labelQuestCount, "{0} / {1}", info->ProgressCnt, info->CompleteCnt);
    // A completed quest fills the bar whatever its counts say.
    if (m_pbQuest) m_pbQuest->setValue(IsComplete() ? 1 : UIUtility::ShareOf(info->ProgressCnt, info->CompleteCnt));
    SafeSetActive(m_labelQuestInfo, !IsComplete());
    SafeSetActive(m_labelQuestCount, !IsComplete());
    SafeSetActive(m_btnCollect, IsComplete());
    SafeSetActive(m_btnMoveUI, !IsComplete() && m_shortcut.IsOpen());
    // isPro is true only if the day's data exists, so the pointer may be followed after that test.
    SafeSetActive(m_btnChangeQuest, !IsComplete() && isPro && quests.DailyQuestInfo()->DailyQuestChangeableCnt > 0);
    SafeSetActive(m_objLockProPass, info->IsProPassQuest && !isPro);
    showReward();
}

void UIQuestInfoSlot::showReward() {
    SafeText(m_labelQeudstPoint, UIUtility::GetNumberChange(int{m_DailyQuestInfo->QuestPoint}));
    SafeSetActive(m_objQuestPoint, m_DailyQuestInfo->QuestPoint > 0);
    const auto& reward = m_DailyQuestInfo->RewardInfo;
    SafeSetActive(m_texRewardItem, reward != nullptr);
    if (reward) {
        SafeText(m_labelRewardItem, UIUtility::GetNumberChange(reward->ItemAmount));
        RewardManager::ShowIcon(m_icon, m_texRewardItem, reward->ItemType, reward->ItemID);
        PanelPopupChestInfo::OpenOnTap(m_texRewardItem, reward->ItemType, reward->ItemID);
    }
    // Points and item can each be hidden, so the grid is laid out again to close the gap.
    if (m_gridReward) m_gridReward->Reposition();
}

// Claiming a reward completes the tutorial's quest step.
void UIQuestInfoSlot::claim() {
    if (!IsComplete()) return;
    AccountManager& account = AccountManager::Instance();
    // The tutorial step is finished before the request goes out and doesn't wait for the server's
    // answer.
    if (account.ValidCheckTutorial(ETutorialStep::Quest, false)) {
        PanelPopupTutorial::HideTutorial();
        account.SetTutorialStep(ETutorialStep::Quest, true);
    }
    // The quest's slot in the day's list tells the server which reward is meant.
    ServerRequests::SendRewardDailyQuestReq(m_DailyQuestInfo->Slot);
}

void UIQuestCompleteInfoSlot::SetQuestInfo(const CDailyQuestInfo& info) {
    SafeText(m_labelQuestName, QuestManager::GetDailyQuestName(info.QuestID, info.QuestType));
}

// --- a gift ---

void UIDailyGiftSlot::awake() {
    SafeSetClickEvent(&object(), [this] { press(); });
}

// The day's gift data must exist, as it is followed without a test; RefreshDailyGift calls this
// only when it does. The gift is copied into m_info for later presses.
void UIDailyGiftSlot::SetDailyGiftInfo(const CDailyGiftInfo& info) {
    m_info = info;
    const QuestManager& quests = *QuestManager::Instance();
    const CNotifyDailyGiftInfos& day = *quests.DailyGiftInfo();
    // Gifts are collected in the order of their slots. With RewardedSlot 2, slots 1 and 2 are
    // collected, slot 3 is next and slot 4 onwards is locked.
    const bool isCollected = info.Slot <= day.RewardedSlot;
    const bool isForPro = info.Slot == QuestManager::DailyGiftMaxCount && QuestManager::IsLastGiftForPro();
    m_isNext = info.Slot == day.RewardedSlot + 1;
    const bool isExpired = m_isNext && day.RewardTime > day.NextDailyRefreshTime;  // the day will end first
    // The next gift is not locked merely because its time hasn't come. That wait is left to
    // ShowTime and press, since it ends without new data.
    m_isLock = !isCollected && (!m_isNext || isExpired || (isForPro && !day.IsProPassApplied));

    RewardManager::ShowIcon(m_icon, m_texRewadItem, info.ItemType, info.ItemID);
    SafeTextFormat(m_labelAmount, "x{0}", UIUtility::GetNumberChange(info.ItemAmount));
    SafeTextFormat(m_labelQuestPoint, "+{0}", UIUtility::GetNumberChange(int{info.QuestPoint}));
    // Characters and costumes show no amount.
    const bool isUnique = info.ItemType == EItemType::Character || info.ItemType == EItemType::Costume;
    SafeSetActive(m_labelAmount, !isCollected && !isUnique);
    SafeSetActive(m_objQuestPoint, !isCollected && info.QuestPoint > 0);
    SafeSetActive(m_objCollected, isCollected);
    SafeSetActive(m_objLock, m_isLock);
    SafeSetActive(m_objLockProPass, !isCollected && !isExpired && isForPro);
    SafeSetActive(m_objLockExpired, isExpired);
    ShowTime();
}

// Without data the wait is zero, which the callers take as no wait.
static TimeSpan untilNextGift() {
    const CNotifyDailyGiftInfos* day = QuestManager::Instance()->DailyGiftInfo();
    return day ? UIUtility::TimeUntil(day->RewardTime) : TimeSpan{};
}

// Called when the slot is filled and again by ShowTimes, so the countdown gives way to the collect
// sign as soon as the time is up, with no refresh needed.
void UIDailyGiftSlot::ShowTime() {
    const TimeSpan left = untilNextGift();
    const bool isWaiting = m_isNext && left > TimeSpan{};
    SafeText(m_labelAcquireTime, UIUtility::GetTimeString(left));
    SafeSetActive(m_labelAcquireTime, isWaiting);
    SafeSetActive(m_objCollectAble, m_isNext && !isWaiting);
}

void UIDailyGiftSlot::press() {
    // An uncollected gift that isn't next is locked, so one that is neither next nor locked must
    // have been collected.
    const bool isCollected = !m_isNext && !m_isLock;
    if (isCollected) return;
    // A gift that can't be had yet at most shows what its chest holds. The wait is worked out
    // afresh at the press and doesn't depend on the last countdown shown.
    if (m_isLock || untilNextGift() > TimeSpan{})
        return PanelPopupChestInfo::OpenIfChest(m_info.ItemType, m_info.ItemID);
    ServerRequests::SendRewardDailyGiftReq(m_info.Slot);
}

}  // namespace archery
