/*
 * Fills the result page from the packet that ended the duel. SetPlayers splits the packet into the
 * player's own result and the opponent's, gives each to its profile, and passes the own one on to
 * SetOutcome and SetRewardInfo, which switch the labels, effects and rewards on or off. The daily
 * coin counts are kept in fields because their hint is opened later, by a tap. The ground of the
 * round is hidden while the page covers it and must be shown again in OnOut.
 */
#include "ingame/duel/PanelInGameResultPvP.h"

#include "backdrop/LobbyManager.h"
#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/RewardTables.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIEvents.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelInGameResultPvP);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeSetClickEvent;
using GameObjectUtility::SafeText;
using LocalizeUtility::Localize;

void PanelInGameResultPvP::awake() {
    SafeSetClickEvent(m_btnExit, [this] { OnBackButton(); });
    SafeSetClickEvent(m_btnDuelPointInfo, [this] { SafeSetActive(m_ToolTipPointInfo, true); });
    SafeSetClickEvent(m_btnDuelTrophyInfo, [this] { SafeSetActive(m_ToolTipTrophyInfo, true); });
    SafeSetClickEvent(m_btnDailyCoinInfo, [this] { SetDailyCoinTooltip(); });
}

void PanelInGameResultPvP::OnIn(bool) {
    // A tap closes the open hint first and then lets the tapped button act, so a tap on another
    // info button swaps one hint for the other.
    UIEvents::Instance().onTap.add(whileOpen(), [this](SceneObject*) { HideToolTip(); });
    AudioManager::Instance()->PlaySound(CommonDefine::UISoundType::DuelResult, false);
    SetStageInfo();
    SetPlayers();
    HideToolTip();
    // The ground stays until the page lies over it: without it the window is black for a moment.
    startRoutine(UntilOpen([this] { RoundManager::Instance()->SetVisbleRoundObject(IsInOrOutAnimationPlaying()); }));
}

void PanelInGameResultPvP::OnOut() {
    // Undoes the hiding begun in OnIn; otherwise the ground would still be invisible after the
    // page has closed.
    RoundManager::Instance()->SetVisbleRoundObject(true);
    m_stageIcon.Forget();
}

void PanelInGameResultPvP::OnBackButton() {
    LobbyManager::Instance()->LoadingStageWaitDuelResult();
}

// --- stage and players ---

void PanelInGameResultPvP::SetStageInfo() {
    const CRefStage* stage = RoundManager::Instance()->CurrStageRef();
    if (!stage) return;
    m_stageIcon.Show(m_texStage, stage->StageIconID, ResourceManager::GetStageIcon);
    SafeText(m_labelStage, Localize(std::string(stage->StageName)));
}

void PanelInGameResultPvP::SetPlayers() {
    // The two pointers below point into this packet, so they must not be kept beyond this method.
    // Without a packet, or without a matching entry, they stay null.
    const auto end = RoundManager::Instance()->PacketGameEnd();
    const CFieldResultInfo *own = nullptr, *opponent = nullptr;
    if (end)
        for (const auto& result : end->FieldResultInfos)
            if (result) (AccountManager::Instance().IsMyPidCheck(result->PID) ? own : opponent) = result.get();

    const PlayerManager& players = *PlayerManager::Instance();
    if (m_UIProfileMy) m_UIProfileMy->SetPlayerInfo(own, players.m_MyCharacter.get());
    if (m_UIProfileOpponet) m_UIProfileOpponet->SetPlayerInfo(opponent, players.OpponetInfo());
    // Without an own result a default one is used, so that the methods below need no null check.
    const CFieldResultInfo shown = own ? *own : CFieldResultInfo{};
    SetOutcome(shown, opponent && (opponent->IsLeft || opponent->IsGiveUp));
    SetRewardInfo(shown);
}

// --- who has won ---

// Also sets the label's term, because a label that is switched on later shows the text of its term.
static void setTerm(const Ref<UILabel>& label, const char* term) {
    if (label) label->term = term;
    SafeText(label, Localize(term));
}

void PanelInGameResultPvP::SetOutcome(const CFieldResultInfo& own, bool isOpponentLeft) {
    using enum EFieldResultType;
    // Both texts are set whatever the outcome, and showFor then decides which label is seen. If
    // the opponent gave up and the player won, the label with DuelResult_WinGiveUp appears; the
    // text for a loss is set as well but stays hidden.
    setTerm(m_labelWin, isOpponentLeft ? "DuelResult_WinGiveUp" : "DuelResult_Win");
    setTerm(m_labelLose, own.IsLeft || own.IsGiveUp ? "DuelResult_LoseGiveUp" : "DuelResult_Lose");
    const auto showFor = [&](EFieldResultType type, const Ref<UILabel>& label, const Ref<SceneObject>& effect) {
        SafeSetActive(label, own.fieldResultType == type);
        SafeSetActive(effect, own.fieldResultType == type);
    };
    showFor(Win, m_labelWin, m_EffectWin);
    showFor(Draw, m_labelDraw, m_EffectDraw);
    showFor(Lose, m_labelLose, m_EffetLose);

    // The colour follows the sign of the trophies and not the outcome: 12 gives ColorWin, -8 gives
    // ColorLose and 0 gives ColorDraw, even if the duel was won.
    SafeText(m_labelRewardTrophy, UIUtility::GetNumberChange(own.RewardTrophy));
    if (m_labelRewardTrophy)
        m_labelRewardTrophy->color = own.RewardTrophy > 0   ? CommonDefine::ColorWin
                                     : own.RewardTrophy < 0 ? CommonDefine::ColorLose
                                                            : CommonDefine::ColorDraw;
}

// --- what the winner gets ---

static bool hasFreeSlot() {
    // With 3 entries in the first list and 4 in the second there is a free slot; with 4 and 4
    // there is none.
    const ChestManager& chests = *ChestManager::Instance();
    return chests.GetVictoryChestSlot().size() < chests.ListVictoryChest().size();
}

// For a draw or a loss the parts are given null or 0, which makes each of them hide itself.
void PanelInGameResultPvP::SetRewardInfo(const CFieldResultInfo& own) {
    const bool isWin = own.fieldResultType == EFieldResultType::Win;
    SafeSetActive(m_objReward, isWin);
    SetDailyCoin(isWin ? own.DailyDuelWinCoinRewardInfo.get() : nullptr);
    SafeSetActive(m_objRewardDuelPoint, isWin && own.RewardDuelPoint != 0);
    SafeText(m_labeRewardDuelPoint, std::to_string(own.RewardDuelPoint));
    SetChest(isWin ? own.VictoryChestID : 0);
    // Needs a win without a chest while no slot is free. If a slot is free and the win still
    // brought no chest, neither the chest nor this notice is shown.
    SafeSetActive(m_objRewardChestNot, isWin && own.VictoryChestID <= 0 && !hasFreeSlot());
    // Comes last, when it is settled which rewards are visible.
    if (m_Grid) m_Grid->Reposition();
}

void PanelInGameResultPvP::SetDailyCoin(const CDailyFieldCoinRewardInfo* coins) {
    SafeSetActive(m_objRewardDailyCoin, coins != nullptr);
    if (!coins) return;
    // Kept for SetDailyCoinTooltip, which runs when the player taps the info button.
    m_RewardDailyCoinCount = coins->RewardedCnt;
    m_RewardDailyCoinMax = coins->MaxRewardCnt;
    // The win that reaches the day's limit still pays.
    const bool isRewarded = coins->CoinAmount > 0 || coins->RewardedCnt < coins->MaxRewardCnt;
    SafeText(m_labelRewardDailyCoin, UIUtility::GetNumberChange(coins->CoinAmount));
    // With a limit of 5, the fifth win has RewardedCnt 5 but a CoinAmount above 0, so the amount
    // is shown. A sixth win with 5 of 5 and no coins shows the notice instead.
    SafeSetActive(m_labelRewardDailyCoin, isRewarded);
    SafeSetActive(m_objRewardDailyCoinNot, !isRewarded);
}

void PanelInGameResultPvP::SetChest(int32_t chestID) {
    SafeSetActive(m_objRewardChest, chestID > 0);
    const CRefChest* chest = chestID > 0 ? DataManager::Instance().GetChestRef(chestID) : nullptr;
    // If the table has no row for the chest, its entry is still shown but the icon is not set
    // here.
    if (chest) m_chestIcon.Show(m_texRewardChest, chest->IconID, ResourceManager::GetChestIcon);
}

// --- hints ---

// Called on every tap, before the tapped button acts.
void PanelInGameResultPvP::HideToolTip() {
    SafeSetActive(m_ToolTipPointInfo, false);
    SafeSetActive(m_ToolTipTrophyInfo, false);
    SafeSetActive(m_TooltipDailyCoinInfo, false);
    // The countdown writes to a label of the hint, so it ends together with it.
    m_DailyCoinTimeCoroutine.clear();
}

void PanelInGameResultPvP::SetDailyCoinTooltip() {
    SafeSetActive(m_TooltipDailyCoinInfo, true);
    SafeText(m_labelDailyCoin, LocalizeUtility::LocalizeFormat("IngameResult_DailyCoinTooltip", m_RewardDailyCoinCount,
                                                               m_RewardDailyCoinMax));
    // Starts afresh each time the hint is opened and runs until HideToolTip clears it.
    m_DailyCoinTimeCoroutine.play(this, UIUtility::CountDown(m_labelDailyCoinTime, UIUtility::NextDailyReset()));
}

}  // namespace archery
