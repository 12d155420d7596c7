#pragma once

#include "engine/ui/UIProgressBar.h"
#include "pages/frame/SubPage.h"
#include "pages/questbook/QuestPassSlots.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

// The quest popup's head, with the season and the way to its next tier, and the page of all tiers.
class QuestSeasonPage : public SubPage {
public:
    Ref<UITexture> m_texQuestMain, m_texQuestMainBack;
    Ref<UILabel> m_labelSeason, m_labelSeasonName;
    Ref<SceneObject> m_objEndTime;  // of the season
    Ref<UILabel> m_labelEndTime;
    Ref<SceneObject> m_objRewardExpireTime;  // after the season
    Ref<UILabel> m_labelRewardExpireTime;
    Ref<UIProgressBar> m_pbQuestPoint;
    Ref<UILabel> m_labelQuestPoint, m_labelQuestPointNextTier;
    Ref<Animation> m_aniProPassOpenDirection;  // the pass has just been bought
    Ref<SceneObject> m_objBuyProPass, m_objProPassActive, m_objProPassSaleEnd;
    Ref<SceneObject> m_objFinish;  // between two seasons
    Ref<UILabel> m_labelNextSeasonStartTime;
    Ref<SceneObject> m_objQuestPass;
    Ref<UIQuestPassShortCutInfo> m_ShortCutInfo;
    Ref<UIScrollView> m_scvQuestPass;
    Ref<UIPanel> m_panelQuestPass;
    Ref<CustomUIWrapContent> m_wcQuestPass;
    FIELDS_DERIVED(QuestSeasonPage, SubPage, m_texQuestMain, m_texQuestMainBack, m_labelSeason, m_labelSeasonName,
                   m_objEndTime, m_labelEndTime, m_objRewardExpireTime, m_labelRewardExpireTime, m_pbQuestPoint,
                   m_labelQuestPoint, m_labelQuestPointNextTier, m_aniProPassOpenDirection, m_objBuyProPass,
                   m_objProPassActive, m_objProPassSaleEnd, m_objFinish, m_labelNextSeasonStartTime, m_objQuestPass,
                   m_ShortCutInfo, m_scvQuestPass, m_panelQuestPass, m_wcQuestPass)

    void awake() override;

protected:
    void OnInQuestPass();  // its tab has been opened
    void RefreshQuestPass();
    void ShowSeasonTimes();  // and whatever has ended or begun meanwhile

private:
    // What the page looks like depends on these; time alone may change them.
    struct Season {
        bool isRunning = false, isRewardAble = false, isSaleEnd = false;
        bool operator==(const Season&) const = default;
    };
    static Season season();

    void RefreshQuestPassInfo();
    void showPoints();
    void SetShotCutTier();
    void MoveShotCut(uint8_t tierID);
    Routine PlayProPassOpenDirection();

    Season m_season;
    bool m_hasProPass = false;
};

}  // namespace archery
