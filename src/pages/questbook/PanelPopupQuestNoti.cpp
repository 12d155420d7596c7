/*
 * Shows progress on daily quests in a strip, one quest at a time. OnIn starts a loop that takes
 * quests from QuestManager's queue while no popup is open. For each one it places the strip, fills
 * it, plays the intro, waits, plays the outro and resets the strip. The count runs in a routine of
 * its own beside these steps and marks the quest complete if it reaches the target.
 */
#include "pages/questbook/PanelPopupQuestNoti.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/QuestInfos.h"
#include "player/quests/QuestManager.h"
#include "ui/controls/Motion.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupQuestNoti);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

void PanelPopupQuestNoti::OnIn(bool) {
    InitStep();
    // The loop starts only with the animation and both clips present, because play uses them
    // without a check of its own.
    if (m_Animation && m_AniIntroClip && m_AniOuttroClip) m_queueCoroutine.play(this, showQueuedQuests());
}

UIPopupPanel* PanelPopupQuestNoti::At(const Ref<UIWidget>& place) {
    auto* panel = PrefabManager::panel<PanelPopupQuestNoti>();
    // Replaces the place of the page that asked before. An empty reference sends the strip back to
    // its default edges.
    if (panel) panel->m_place = place;
    return panel;
}

void PanelPopupQuestNoti::placeStrip() {
    auto* strip = m_objNoti ? m_objNoti->getComponent<UIRect>() : nullptr;
    if (!strip) return;
    // Saved once, before the first move. On later calls the strip may already have the anchors of
    // a place, and saving those would lose the original ones.
    if (!m_defaultEdges) m_defaultEdges = {strip->bottomAnchor, strip->topAnchor};
    const bool isSeen = m_place && m_place->isActiveAndEnabled();
    // Falls back to the default edges when the place is gone or hidden, so the strip never follows
    // a widget that is not seen.
    const Edges edges = isSeen ? Edges{m_place->bottomAnchor, m_place->topAnchor} : *m_defaultEdges;
    strip->bottomAnchor = edges.bottom;
    strip->topAnchor = edges.top;
}

void PanelPopupQuestNoti::InitStep() {
    SafeSetActive(m_objCompleteEffect, false);
    if (m_AniIntroClip) UIUtility::InitAnimation(m_Animation.get(), m_AniIntroClip->clipName(), 0);
    SafeSetActive(m_objNoti, false);
}

Routine PanelPopupQuestNoti::showQueuedQuests() {
    while (true) {
        const bool isCovered = UIPopupPanelManager::Instance()->IsOpenPanelPopup();
        // While a popup is open nothing is taken from the queue, so the quests stay there and are
        // shown later.
        const auto quest = isCovered ? std::nullopt : QuestManager::Instance()->DeQueueProgressQuest();
        // A quest that is already rewarded has left the queue by now and is dropped without being
        // shown.
        if (quest && quest->QuestState != EDailyQuestState::Rewarded) {
            // Done anew for each quest, since the page's own place may have appeared or gone since
            // the last one.
            placeStrip();
            SafeSetActive(m_objNoti, true);
            SetQuestData(*quest);
            co_await play(m_AniIntroClip);
            co_await seconds(m_WaitingTime);
            co_await play(m_AniOuttroClip);
            InitStep();
        }
        // Also reached when there was nothing to show. Without this pause, the loop would spin
        // without ever giving control back.
        co_await seconds(0.1f);
    }
}

Routine PanelPopupQuestNoti::play(std::shared_ptr<AnimationClip> clip) {
    m_Animation->play(clip->clipName());
    while (m_Animation && m_Animation->isPlaying()) co_await nextFrame();
}

// A quest that was complete before is shown as complete. Otherwise, the new progress counts up, and at the end the
// quest may become complete.
void PanelPopupQuestNoti::SetQuestData(const DailyQuestNotiData& info) {
    // Going from 3 to 5 shows "+2". With no gain the label is hidden.
    const int gain = info.CurrCount - info.PrevCount;
    SafeText(m_labelName, QuestManager::GetDailyQuestName(info.QuestID, info.QuestType));
    SafeSetActive(m_labelQuestCount, gain != 0);
    GameObjectUtility::SafeTextFormat(m_labelQuestCount, "+{0}", gain);
    // Stops the count of the previous quest, whose final callback could otherwise mark this quest
    // as complete.
    m_ProgressCoroutine.clear();
    showComplete(info.PrevCount >= info.TargetCount);
    // Judged by the count before the gain: with a target of 5, a quest that was at 5 gets a full
    // bar at once and no count, sound or effect.
    if (info.PrevCount >= info.TargetCount) {
        if (m_Progressbar) m_Progressbar->setValue(1);
        return;
    }
    // The callback captures info by value because it runs later and must not depend on the
    // caller's quest still being there.
    m_ProgressCoroutine.play(this, UIUtility::AmountAcquireDirectCoroutine(
                                       m_Progressbar, m_labelProgressValue, info.PrevCount, info.CurrCount,
                                       info.TargetCount, gain != 0 ? 1.0f : 0.0f, 0, [this, info] {
                                           // With a target of 5, a count from 3 to 4 stops here,
                                           // while one from 3 to 5 goes on to the sound and the
                                           // effect.
                                           if (info.CurrCount < info.TargetCount) return;
                                           AudioManager::Instance()->PlaySound(
                                               CommonDefine::UISoundType::TopNotification, false);
                                           showComplete(true);
                                           SafeSetActive(m_objCompleteEffect, true);
                                       }));
}

void PanelPopupQuestNoti::showComplete(bool isComplete) {
    SafeSetActive(m_objComplete, isComplete);
    SafeSetActive(m_labelProgressValue, !isComplete);
}

}  // namespace archery
