#pragma once

// The result page of a duel: both players with their scores, who has won, the trophies gained or lost, and the winner's
// rewards. It reads the result from the RoundManager. The back button leads to the lobby.

#include "engine/ui/UIGrid.h"
#include "ingame/duel/UIProfileResultInfo.h"
#include "ui/controls/AssetPicture.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelInGameResultPvP : public UIPopupPanel {
public:
    Ref<UITexture> m_texStage;
    Ref<UILabel> m_labelStage;
    Ref<UIProfileResultInfo> m_UIProfileMy, m_UIProfileOpponet;
    Ref<SceneObject> m_btnDuelPointInfo, m_btnDuelTrophyInfo, m_btnDailyCoinInfo, m_btnExit;
    Ref<SceneObject> m_ToolTipPointInfo, m_ToolTipTrophyInfo, m_TooltipDailyCoinInfo;
    Ref<UILabel> m_labelDailyCoin, m_labelDailyCoinTime;
    Ref<UILabel> m_labelWin, m_labelDraw, m_labelLose;
    Ref<SceneObject> m_EffectWin, m_EffectDraw, m_EffetLose;
    Ref<SceneObject> m_objReward;
    Ref<UIGrid> m_Grid;
    Ref<UILabel> m_labelRewardTrophy;
    Ref<SceneObject> m_objRewardDailyCoin;
    Ref<UILabel> m_labelRewardDailyCoin;
    Ref<SceneObject> m_objRewardDailyCoinNot;  // shown instead when the daily limit is reached
    Ref<SceneObject> m_objRewardDuelPoint;
    Ref<UILabel> m_labeRewardDuelPoint;
    Ref<SceneObject> m_objRewardChest;
    Ref<UITexture> m_texRewardChest;
    Ref<SceneObject> m_objRewardChestNot;  // shown instead when all chest slots are full
    Ref<UIWidget> m_NewsPlace;             // where quest news appears: above the players' heads
    FIELDS_DERIVED(PanelInGameResultPvP, UIPopupPanel, m_texStage, m_labelStage, m_UIProfileMy, m_UIProfileOpponet,
                   m_btnDuelPointInfo, m_btnDuelTrophyInfo, m_btnDailyCoinInfo, m_btnExit, m_ToolTipPointInfo,
                   m_ToolTipTrophyInfo, m_TooltipDailyCoinInfo, m_labelDailyCoin, m_labelDailyCoinTime, m_labelWin,
                   m_labelDraw, m_labelLose, m_EffectWin, m_EffectDraw, m_EffetLose, m_objReward, m_Grid,
                   m_labelRewardTrophy, m_objRewardDailyCoin, m_labelRewardDailyCoin, m_objRewardDailyCoinNot,
                   m_objRewardDuelPoint, m_labeRewardDuelPoint, m_objRewardChest, m_texRewardChest, m_objRewardChestNot,
                   m_NewsPlace)

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override;

private:
    void SetStageInfo();
    void SetPlayers();
    void SetOutcome(const CFieldResultInfo& own, bool isOpponentLeft);
    void SetRewardInfo(const CFieldResultInfo& own);
    void SetDailyCoin(const CDailyFieldCoinRewardInfo* coins);
    void SetChest(int32_t chestID);

    void HideToolTip();
    void SetDailyCoinTooltip();

    int32_t m_RewardDailyCoinCount = 0, m_RewardDailyCoinMax = 0;  // wins rewarded today
    RoutineSlot m_DailyCoinTimeCoroutine;
    AssetPicture m_stageIcon, m_chestIcon;
};

}  // namespace archery
