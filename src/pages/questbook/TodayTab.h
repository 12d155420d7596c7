#pragma once

// The quest page's tab with the gifts and quests of the day.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "net/game/QuestInfos.h"
#include "pages/questbook/QuestShortcut.h"
#include "ui/controls/AssetPicture.h"
#include "ui/lists/SlotPool.h"

namespace archery {

class PanelPopupQuest;

// A daily quest that is in progress, or whose reward can be claimed.
class UIQuestInfoSlot : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelQuestName, m_labelQuestInfo, m_labelQuestCount;
    Ref<UIProgressBar> m_pbQuest;
    Ref<UIGrid> m_gridReward;
    Ref<UITexture> m_texRewardItem;
    Ref<UILabel> m_labelRewardItem;
    Ref<SceneObject> m_objQuestPoint;
    Ref<UILabel> m_labelQeudstPoint;
    Ref<SceneObject> m_objLockProPass, m_btnCollect, m_btnChangeQuest, m_btnMoveUI;
    FIELDS(UIQuestInfoSlot, m_labelQuestName, m_labelQuestInfo, m_labelQuestCount, m_pbQuest, m_gridReward,
           m_texRewardItem, m_labelRewardItem, m_objQuestPoint, m_labelQeudstPoint, m_objLockProPass, m_btnCollect,
           m_btnChangeQuest, m_btnMoveUI)

    void SetQuestInfo(const std::shared_ptr<CDailyQuestInfo>& info);
    bool IsComplete() const { return m_DailyQuestInfo && m_DailyQuestInfo->State == EDailyQuestState::Complete; }

    void awake() override;

private:
    void showReward();
    void claim();

    std::shared_ptr<CDailyQuestInfo> m_DailyQuestInfo;
    QuestShortcut m_shortcut;
    AssetPicture m_icon;
};

// A daily quest whose reward has been claimed.
class UIQuestCompleteInfoSlot : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelQuestName;
    FIELDS(UIQuestCompleteInfoSlot, m_labelQuestName)

    void SetQuestInfo(const CDailyQuestInfo& info);
};

// A gift of the day. The gifts have to be claimed in order, each some time after the previous one.
class UIDailyGiftSlot : public MonoBehaviourObject {
public:
    Ref<SceneObject> m_objQuestPoint;
    Ref<UILabel> m_labelQuestPoint;
    Ref<UITexture> m_texRewadItem;
    Ref<UILabel> m_labelAmount, m_labelAcquireTime;
    Ref<SceneObject> m_objCollectAble, m_objCollected, m_objLock, m_objLockProPass, m_objLockExpired;
    FIELDS(UIDailyGiftSlot, m_objQuestPoint, m_labelQuestPoint, m_texRewadItem, m_labelAmount, m_labelAcquireTime,
           m_objCollectAble, m_objCollected, m_objLock, m_objLockProPass, m_objLockExpired)

    void SetDailyGiftInfo(const CDailyGiftInfo& info);
    void ShowTime();  // the time until the gift can be claimed

    void awake() override;

private:
    void press();

    CDailyGiftInfo m_info;
    bool m_isNext = false, m_isLock = false;
    AssetPicture m_icon;
};

// --- the tab ---

// It works on the page's widgets.
class TodayTab {
public:
    explicit TodayTab(PanelPopupQuest& page) : page(page) {}

    void Awake();
    void Open();
    void Refresh();
    void ShowTimes();
    Routine Guide();  // the tutorial's step on this page

private:
    void RefreshDailyGift();
    void RefreshDailyQuest();

    PanelPopupQuest& page;
    SlotPool<UIQuestInfoSlot> m_quests;
    SlotPool<UIQuestCompleteInfoSlot> m_completeQuests;
};

}  // namespace archery
