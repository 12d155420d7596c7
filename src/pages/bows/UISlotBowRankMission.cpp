/*
 * Fills the slot of one rank-up mission and offers to complete it at once for a price. SetData
 * looks up the mission's row in the score or the kill table, depending on its type, and passes it
 * to one shared lambda for name, price and button. A tap leads through PayOrNotice, which receives
 * the server request as its callback.
 */
#include "pages/bows/UISlotBowRankMission.h"

#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/Prices.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/cards/UpgradeStep.h"
#include "player/account/Payment.h"
#include "player/quests/QuestDescription.h"
#include "player/server/ServerRequests.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotBowRankMission);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

// The condition has to match the mission's type: a kill condition on a score mission is ignored.
// If no text results, the closing words are left out too, so the label stays empty.
static std::string description(const CBowRankUpMissionInfo& mission) {
    std::string text;
    if (const auto& kill = mission.KillConditionInfo; kill && mission.MissionType != EBowRankUpMissionType::Score)
        text = GetKillDescMake({.AnimalRarities = kill->AnimalRarities,
                                .AnimalIDs = kill->AnimalIDs,
                                .StageIDs = kill->StageIDs,
                                .KillTypes = kill->KillTypes},
                               mission.CompleteCnt, Localize("BowRankUpMissionKillTypeDesc_Sequence"));
    if (const auto& score = mission.ScoreConditionInfo; score && mission.MissionType == EBowRankUpMissionType::Score)
        text = GetScoreDescMake(
            {.AnimalRarities = score->AnimalRarities, .AnimalIDs = score->AnimalIDs, .StageIDs = score->StageIDs},
            score->ScoreGoal, score->StarRatingGoal, mission.CompleteCnt, Localize("QuestDesc_ScoreOrder"));
    return text.empty() ? text : text + " " + Localize("Bow_With");
}

void UISlotBowRankMission::SetData(int32_t bowID, const CBowRankUpMissionInfo& mission) {
    ShowCards(m_labelMissionCount, m_pbMission, mission.ProgressCnt, mission.CompleteCnt);
    SafeText(m_labelMission, description(mission));
    // Each state other than Progress is shown as complete.
    const bool isInProgress = mission.State == EMissionState::Progress;
    SafeSetActive(m_objMissionComplete, !isInProgress);

    // Generic, because score and kill rows are different types that share the fields used here.
    const auto offer = [&](const auto* row) {
        const std::string name = row ? Localize(row->RankUpMissionName) : std::string();
        SafeText(m_labelMissionName, name);
        // Without a row or a name for it, the mission cannot be bought, even while it is in
        // progress.
        SafeSetActive(m_btnMissionClear, !name.empty() && isInProgress);
        if (!row || !m_btnMissionClear) return;
        // The tap comes after SetData has returned, so the handler copies the bow's ID and the
        // slot instead of keeping the reference to the mission.
        m_btnMissionClear->SetCostButton(
            static_cast<ECostType>(row->CostType), MissionPrice(mission, row->CostAmount),
            [bowID, slot = mission.Slot](ECostType type, int cost) {
                // A mission without a currency or with a price of 0 sends no request.
                if (type == ECostType::None || cost <= 0) return;
                PayOrNotice(type, cost,
                            [=] { ServerRequests::SendImmediatelyCompleteBowRankUpMissionReq(bowID, slot); });
            });
    };
    const CReferenceManager& tables = CReferenceManager::Instance();
    if (mission.MissionType == EBowRankUpMissionType::Score)
        offer(tables.FindRefBowRankUpScoreMission(mission.MissionID));
    else
        offer(tables.FindRefBowRankUpKillMission(mission.MissionID));
}

}  // namespace archery
