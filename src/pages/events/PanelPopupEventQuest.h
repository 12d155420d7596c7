/*
 * Declares the popup and its row. The popup holds the campaigns and hands one to each row by
 * index, together with a callback that reloads the whole list once that campaign's time is over.
 */
#pragma once

// The list of all running event campaigns.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "player/quests/EventQuests.h"
#include "ui/controls/AssetPicture.h"
#include "ui/lists/CustomUIWrapContent.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

// A running campaign in the list.
class UIObjectEventQuest : public MonoBehaviourObject {
public:
    Ref<UITexture> texIcon;
    Ref<UILabel> labelName, labelDesc, labelRank, labelRemainTime;
    Ref<SceneObject> objRootBadge;
    Ref<UILabel> labelBadge;
    FIELDS(UIObjectEventQuest, texIcon, labelName, labelDesc, labelRank, labelRemainTime, objRootBadge, labelBadge)

    void SetData(const std::shared_ptr<EventQuestData>& data, std::function<void()> onOver);

private:
    // Kept as a member, since SetData loads the banner through it for whichever campaign the row
    // shows.
    AssetPicture m_icon;
    RoutineSlot m_remainTime;
};

class PanelPopupEventQuest : public UIPopupPanel {
public:
    Ref<SceneObject> btnClose;
    Ref<CustomUIWrapContent> wrapContent;
    FIELDS_DERIVED(PanelPopupEventQuest, UIPopupPanel, btnClose, wrapContent)

    static void PlayPopupEventQuest();

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnFocus() override;
    void OnBackButton() override { Out(); }

private:
    void UpdateData();

    // Shares ownership of the campaigns; a row's index in the list is its index here.
    EventQuests::EventQuestList m_listQuestData;
};

}  // namespace archery
