/*
 * Declares the row component for a quest: SetData takes the quest's information, and the widgets
 * that can show it are public references.
 */
#pragma once

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UISprite.h"
#include "net/game/QuestInfos.h"
#include "pages/questbook/QuestShortcut.h"

namespace archery {

// A quest of an event campaign. Most can be done several times, each for points.
class UIObjectQuestItem : public MonoBehaviourObject {
public:
    Ref<SceneObject> btnLink, objComplete;
    Ref<UILabel> labelTotalPoints;
    Ref<UISprite> sprPointBG;
    Ref<UILabel> labelDesc, labelQuestPoint;
    Ref<UIProgressBar> scriptGauge;
    Ref<UILabel> labelGauge;
    Ref<SceneObject> objInfinity;
    // Repeats the public widget references above in their order of declaration; the private
    // m_shortcut is not among them.
    FIELDS(UIObjectQuestItem, btnLink, objComplete, labelTotalPoints, sprPointBG, labelDesc, labelQuestPoint,
           scriptGauge, labelGauge, objInfinity)

    void SetData(const CEventQuestInfo& quest);

    void awake() override;

private:
    void SetClearCount(int32_t max_count, int32_t clear_count);

    QuestShortcut m_shortcut;
};

}  // namespace archery
