/*
 * Declares the tab and its row. The tab's Show gives a quest to each row, whose SetData derives
 * the texts, the gauge and the link from it.
 */
#pragma once

// The tab with an event's quests. Most quests can be completed several times and give points each time.

#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UISprite.h"
#include "net/game/QuestInfos.h"
#include "pages/events/UIEventTab.h"
#include "pages/questbook/QuestShortcut.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

class UIObjectQuestItem : public MonoBehaviourObject {
public:
    Ref<SceneObject> btnLink, objComplete;
    Ref<UILabel> labelTotalPoints;
    Ref<UISprite> sprPointBG;
    Ref<UILabel> labelDesc, labelQuestPoint;
    Ref<UIProgressBar> scriptGauge;
    Ref<UILabel> labelGauge;
    Ref<SceneObject> objInfinity;
    FIELDS(UIObjectQuestItem, btnLink, objComplete, labelTotalPoints, sprPointBG, labelDesc, labelQuestPoint,
           scriptGauge, labelGauge, objInfinity)

    void SetData(const CEventQuestInfo& quest);

    void awake() override;

private:
    // A max_count of 0 means that there is no goal and hides the gauge. The share in begun is
    // added to clear_count for the gauge only.
    void SetClearCount(int32_t max_count, int32_t clear_count, bool isEndless, float begun);

    // Set by SetData and read by the click handler from awake.
    QuestShortcut m_shortcut;
};

class UIEventQuestTab : public UIEventTab {
public:
    Ref<CustomUIWrapContent> wrapContent;
    FIELDS(UIEventQuestTab, wrapContent)

    void Show(const std::shared_ptr<EventQuestData>& data) override;
};

}  // namespace archery
