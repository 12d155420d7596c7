#pragma once

// The quest page. Its upper part shows the season and the progress towards the next tier. Below are two tabs with files
// of their own: SeasonTab for the season's pass, TodayTab for the day's quests and gifts.

#include "engine/ui/UITable.h"
#include "pages/frame/SubPage.h"
#include "pages/questbook/SeasonTab.h"
#include "pages/questbook/TodayTab.h"
#include "ui/controls/UIObjectToggle.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

class PanelPopupQuest : public SubPage {
public:
    NESTED_ENUM(PopupQuestStateType, int32_t, QuestPass = 0, Quest)

    Ref<UIObjectToggleController> m_ToggleController;
    // --- the season ---
    Ref<UITexture> m_texQuestMain, m_texQuestMainBack;
    Ref<UILabel> m_labelSeason, m_labelSeasonName;
    Ref<SceneObject> m_objEndTime;  // until the season ends
    Ref<UILabel> m_labelEndTime;
    Ref<SceneObject> m_objRewardExpireTime;  // after the season, while rewards can still be claimed
    Ref<UILabel> m_labelRewardExpireTime;
    Ref<UIProgressBar> m_pbQuestPoint;
    Ref<UILabel> m_labelQuestPoint, m_labelQuestPointNextTier;
    Ref<Animation> m_aniProPassOpenDirection;  // plays when the pass has just been bought
    Ref<SceneObject> m_objBuyProPass, m_objProPassActive, m_objProPassSaleEnd;
    // --- the season's tab ---
    Ref<SceneObject> m_objFinish;  // shown between two seasons
    Ref<UILabel> m_labelNextSeasonStartTime;
    Ref<SceneObject> m_objQuestPass;
    Ref<UIQuestPassShortCutInfo> m_ShortCutInfo;
    Ref<UIScrollView> m_scvQuestPass;
    Ref<UIPanel> m_panelQuestPass;
    Ref<CustomUIWrapContent> m_wcQuestPass;
    // --- the day's tab ---
    Ref<UILabel> m_labelDailyGiftRefreshTime;
    Ref<UIGrid> m_gridGift;
    std::vector<Ref<UIDailyGiftSlot>> m_listDailyGiftSlots;
    Ref<UIScrollView> m_scvQuest;
    Ref<UITable> m_tableQuest;
    Ref<UIQuestInfoSlot> m_baseQuest;
    Ref<UIQuestCompleteInfoSlot> m_baseQuestComplete;
    FIELDS_DERIVED(PanelPopupQuest, SubPage, m_ToggleController, m_texQuestMain, m_texQuestMainBack, m_labelSeason,
                   m_labelSeasonName, m_objEndTime, m_labelEndTime, m_objRewardExpireTime, m_labelRewardExpireTime,
                   m_pbQuestPoint, m_labelQuestPoint, m_labelQuestPointNextTier, m_aniProPassOpenDirection,
                   m_objBuyProPass, m_objProPassActive, m_objProPassSaleEnd, m_objFinish, m_labelNextSeasonStartTime,
                   m_objQuestPass, m_ShortCutInfo, m_scvQuestPass, m_panelQuestPass, m_wcQuestPass,
                   m_labelDailyGiftRefreshTime, m_gridGift, m_listDailyGiftSlots, m_scvQuest, m_tableQuest, m_baseQuest,
                   m_baseQuestComplete)

    static void PlayPopupQuest(bool isQuest);  // true: opens the day's tab, false: the season's

    PopupTopInfoState State() const override { return PopupTopInfoState::Quest; }
    void awake() override;
    void OnIn(bool isFirstCall) override;

    // Opens the offer of the pro pass above this page, if it is due.
    Routine OpenProPassPurchaseCoroutine();

private:
    // The state of the season, which decides what the page shows. It can change with time, without a server message.
    struct Season {
        bool isRunning = false, isRewardAble = false, isSaleEnd = false;
        bool operator==(const Season&) const = default;
    };
    static Season season();

    void OnToggle(PopupQuestStateType type);
    void Refresh();
    void RefreshQuestPass();
    void RefreshQuestPassInfo();
    void showPoints();
    Routine PlayProPassOpenDirection();
    void ShowTimes();
    void ShowSeasonTimes();  // updates the page if the season's state has changed
    Routine updateTimes();

    PopupQuestStateType m_QuestStateType = PopupQuestStateType::Quest;
    Season m_season;
    bool m_hasProPass = false;
    SeasonTab m_seasonTab{*this};
    TodayTab m_todayTab{*this};
};

}  // namespace archery
