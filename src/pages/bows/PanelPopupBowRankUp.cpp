/*
 * Shows a bow's rank, what the next rank brings and the missions that lead to it, and starts the
 * payment for the rank-up. Refresh rebuilds the page from the account in two steps:
 * SetBowLevelInfo sets the rank, stats and price, then MakeSlot lists the missions and chooses the
 * button. Successful server answers for the bow on display lead back to Refresh.
 */
#include "pages/bows/PanelPopupBowRankUp.h"

#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/cards/UpgradeStep.h"
#include "player/account/AccountManager.h"
#include "player/account/Payment.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupBowRankUp);

using namespace GameObjectUtility;

void PanelPopupBowRankUp::PlayPopupBowRankUp(int32_t bowID) {
    auto* page = PrefabManager::panel<PanelPopupBowRankUp>();
    // Only the rank, stats and price are filled before opening; the mission slots come from
    // Refresh.
    if (page && page->SetBowLevelInfo(bowID)) page->Open();
}

void PanelPopupBowRankUp::awake() {
    // This is the template that MakeSlot passes on for its slots, so it must not appear in the
    // list itself.
    SafeSetActive(m_baseSlot, false);
}

void PanelPopupBowRankUp::OnIn(bool) {
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { Refresh(); });
    const auto showFirst = [this] {
        if (m_ScrollView) m_ScrollView->ResetPosition();
    };
    startRoutine(UntilOpen(showFirst));
    // Both server answers share this handler, which ignores errors and answers for other bows.
    const auto refresh = [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS && ack->BowID == m_BowID) Refresh();
    };
    // Captures by copy, because refresh and showFirst are locals of OnIn and the listener is
    // called after OnIn has returned. The list is rebuilt before it is scrolled.
    CNetworkManager::Instance().RankUpBowAckEvent.add(whileOpen(), [=](const auto& ack) {
        refresh(ack);
        if (ack->ErrorCode == EErrorCode::SUCCESS) showFirst();  // scrolls to the first new mission
    });
    // Completing a single mission redraws the list without resetting its scroll position, unlike a
    // rank-up.
    CNetworkManager::Instance().ImmediatelyCompleteBowRankUpMissionAckEvent.add(whileOpen(), refresh);
}

void PanelPopupBowRankUp::OnOut() {
    // An answer that arrives after closing no longer matches the bow.
    m_BowID = 0;
}

void PanelPopupBowRankUp::Refresh() {
    // MakeSlot reads m_BowID and m_isLastRank, so it runs only after they have been set
    // successfully.
    if (SetBowLevelInfo(m_BowID)) MakeSlot();
}

bool PanelPopupBowRankUp::SetBowLevelInfo(int32_t bowID) {
    const DataManager& data = DataManager::Instance();
    const auto own = AccountManager::Instance().GetBowEquipment(bowID);
    const CRefBow* bow = data.GetBowRef(bowID);
    // An unknown bow gives a default step, which the next test has to reject, since bow is
    // dereferenced after it.
    const BowStep step = bow ? StepOf(*bow) : BowStep{};
    if (!step.Current) return false;
    m_BowID = bowID;
    const int32_t rank = own ? own->Rank() : 0;
    // With a MaxRank of 5, rank 4 looks up rank 5 and rank 5 has no next one. A rank missing from
    // the tables is treated like the last rank.
    const CRefBowRankGroup* next = rank < bow->MaxRank ? data.GetBowRankGroupRef(bow->RankGroupID, rank + 1) : nullptr;
    SafeText(m_labelRank, LocalizeUtility::LocalizeFormat("Rank_Num", rank));
    SafeText(m_labelNextRank, LocalizeUtility::Localize(next ? "Gear_NextRank" : "Gear_MaxRank"));
    SafeSetActive(m_objMissionTitle, next != nullptr);
    // The same level is passed for both sides, so any difference shown comes from the rank alone.
    if (m_BowLevelInfo)
        m_BowLevelInfo->SetBowUpgradeInfo(*step.Current, step.Current, data.GetBowRankGroupRef(bow->RankGroupID, rank),
                                          next, bow->Zoom);
    const int32_t mastery = next ? next->BowMasteryExp : 0;
    SafeSetActive(m_objMastery, mastery > 0);
    SafeText(m_labelMasteryExp, "+" + UIUtility::GetNumberChange(mastery));
    m_isLastRank = !next;
    // At the last rank the button keeps its earlier price, but MakeSlot hides it.
    if (next && m_btnUpgrade)
        m_btnUpgrade->SetCostButton(static_cast<ECostType>(next->CostType), next->CostAmount,
                                    [this](ECostType type, int cost) { OnClickUpgradeButton(type, cost); });
    return true;
}

// Lists the missions. Once all are complete, the button for the next rank appears; at the last rank there is none.
void PanelPopupBowRankUp::MakeSlot() {
    // Slots from an earlier, longer list would otherwise stay visible.
    m_slots.HideAll();
    const auto own = AccountManager::Instance().GetBowEquipment(m_BowID);
    int count = 0, unfinished = 0;
    if (own && own->ListMission())
        for (const auto& mission : *own->ListMission()) {
            if (!mission) continue;
            ++count;
            // Only the state Progress holds back the rank-up; a mission in any other state counts
            // as done.
            unfinished += mission->State == EMissionState::Progress;
            if (auto* slot = m_slots.Next(m_baseSlot, m_Grid)) slot->SetData(m_BowID, *mission);
        }
    if (m_Grid) m_Grid->Reposition();
    // An empty list does not count as complete: three missions with none in progress allow the
    // rank-up, while three with one in progress, or no missions at all, do not.
    const bool canRankUp = count > 0 && unfinished == 0;
    SafeSetActive(m_btnUpgrade, !m_isLastRank && canRankUp);
    SafeSetActive(m_btnNotUpgrade, !m_isLastRank && !canRankUp);
}

// The request is handed over as a callback instead of being sent here, and it reads m_BowID only
// when it runs. The last argument supplies the way to close this page.
void PanelPopupBowRankUp::OnClickUpgradeButton(ECostType costType, int cost) {
    PayOrNotice(costType, cost, [this] { ServerRequests::SendRankUpBowReq(m_BowID); },
                {whileOpen(), [this] { OnBackButton(); }});
}

}  // namespace archery
