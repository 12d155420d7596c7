#pragma once

// The upper half of the home page: buttons that show the state of quests, events and rankings, and open their pages.
// Base class of PanelMainLobby.

#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UITexture.h"
#include "lobby/LobbyRankButton.h"
#include "pages/events/UIObjectSimpleEventQuestInfo.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

struct CDailyQuestInfo;

class PanelMainLobbyBoard : public UIPopupPanel {
public:
    // --- quests: one button with three looks ---
    Ref<SceneObject> m_btnQuest;
    Ref<SceneObject> m_objNormalQuest, m_objClaimQuest, m_objQuestInfo;
    Ref<UITexture> m_texQuestPassBack;
    Ref<SceneObject> m_objQuestInfoOn, m_objQuestPassInfo;
    Ref<UILabel> m_lableQuestTitle, m_labelQuestPassCount, m_labelQuestPassNextTier;
    Ref<UIProgressBar> m_pbQuestPass;
    Ref<SceneObject> m_objQuestPassEnd;  // shown until the next season starts
    Ref<UILabel> m_labelQuestPassNextTime;
    // --- event quests ---
    Ref<SceneObject> btnEventQuest, objRootEventQuestBadge;
    Ref<UILabel> labelEventQuestBadge;
    Ref<UIObjectSimpleEventQuestInfo> scriptEventQuestSlot1, scriptEventQuestSlot2;
    // --- rankings ---
    Ref<SceneObject> m_objChampionship, m_btnChampionship, m_btnChampionshipOff, m_objChampionshipCount;
    Ref<UILabel> m_labelChampionshipRank;
    Ref<SceneObject> m_objWinpoint, m_btnWinpoint, m_btnWinpointOff, m_objWinpointCount;
    Ref<UILabel> m_labelWinpointRank;
    FIELDS_DERIVED(PanelMainLobbyBoard, UIPopupPanel, m_btnQuest, m_objNormalQuest, m_objClaimQuest, m_objQuestInfo,
                   m_texQuestPassBack, m_objQuestInfoOn, m_objQuestPassInfo, m_lableQuestTitle, m_labelQuestPassCount,
                   m_labelQuestPassNextTier, m_pbQuestPass, m_objQuestPassEnd, m_labelQuestPassNextTime, btnEventQuest,
                   objRootEventQuestBadge, labelEventQuestBadge, scriptEventQuestSlot1, scriptEventQuestSlot2,
                   m_objChampionship, m_btnChampionship, m_btnChampionshipOff, m_objChampionshipCount,
                   m_labelChampionshipRank, m_objWinpoint, m_btnWinpoint, m_btnWinpointOff, m_objWinpointCount,
                   m_labelWinpointRank)

    void RefreshQuest();
    void RefreshEventQuest();
    void RefreshRankSeasonInfo(bool isOnIn);  // isOnIn: refreshes the ranks, too
    void RefreshRankInfo(ERankingType type);

    void awake() override;

protected:
    virtual void hideCoachMark() {}  // called before a button opens a page

private:
    void showQuestLook(const Ref<SceneObject>& look);
    void SetQuestPassInfo();
    void SetQuestInfo(const CDailyQuestInfo& quest);
    void SetQuestButtonCommon(int32_t point, int32_t targetPoint, const std::string& name);
    void SetQuestButtonTexture(const std::string& icon);

    bool m_isQuestPass = false;  // the quest button opens the quest pass
    std::string m_QuestPassAssetID;
    RoutineSlot m_QuestPassNextStartTimeCoroutine;
    LobbyRankButton m_championship{ERankingType::Championship, "Championship"};
    LobbyRankButton m_winpoint{ERankingType::WinPoint, "Winpoint"};
};

}  // namespace archery
