/*
 * Moves a chest between three states, which RefreshDuelChest derives anew from the ChestManager's
 * data. The state decides which group of widgets is visible and what a tap does. Two routines
 * carry the cycle on: the count-up of points ends in another refresh, and the countdown ends in a
 * request to the server. A refresh stops both before it reads the data, so that neither goes on
 * writing values of an older state.
 */
#include "pages/chests/UIDuelChestInfo.h"

#include <algorithm>
#include <cmath>

#include "core/GameObjectUtility.h"
#include "data/tables/RewardTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/Motion.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIDuelChestInfo);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

void UIDuelChestInfo::awake() {
    GameObjectUtility::SafeSetClickEvent(&object(), [this] {
        switch (m_ChestOpenType) {
            case DuerChestOpenType::Lock:
                return PanelPopupChestInfo::OpenDuelChestInfoPopup();
            case DuerChestOpenType::Claim:
                return ServerRequests::SendOpenDuelChestReq();
            case DuerChestOpenType::Refill:
                return Utility::SafeInvoke(OnToolTip, LocalizeUtility::Localize("Lobby_DuelBoxRefill"));
        }
    });
}

void UIDuelChestInfo::onEnable() {
    // The time is set only while a countdown is unfinished. Starting again from the stored end
    // time keeps the time left correct, however long the object was disabled.
    if (m_NextRefillTime) m_RefillTimeUpdateCoroutine.play(this, awaitRefill());
}

void UIDuelChestInfo::RefreshDuelChest(uint8_t prevValue) {
    m_RefillTimeUpdateCoroutine.clear();
    m_DirectionCoroutine.clear();
    m_ChestOpenType = DuerChestOpenType::Refill;
    m_NextRefillTime.reset();
    SafeSetActive(m_labelRefillTime, false);

    if (const CDuelChestInfo* chest = ChestManager::Instance()->DuelChestInfo()) {
        const CRefChest* row = DataManager::Instance().GetChestRef(chest->ChestID);
        if (row && !row->IconID.empty()) SetChestIcon(row->IconID);
        if (chest->DailyRemainOpenCnt > 0) {
            m_DestPoint = chest->Point;
            m_TargetPoint = chest->TargetPoint;
            // With 3 points before the duel, 5 now and a target of 5, this shows 3 / 5 and keeps
            // the state at Lock although the chest is full. Only the refresh after the count-up
            // turns it into Claim.
            m_CurrPoint = prevValue == ChestManager::NoDuelPoint ? chest->Point : prevValue;
            m_ChestOpenType = m_CurrPoint < m_TargetPoint ? DuerChestOpenType::Lock : DuerChestOpenType::Claim;
            showPoints(m_CurrPoint);
        } else {
            m_NextRefillTime = chest->NextRefillTime;
            m_RefillTimeUpdateCoroutine.play(this, awaitRefill());
        }
    }
    SafeSetActive(m_objChestInfo, m_ChestOpenType == DuerChestOpenType::Lock);
    SafeSetActive(m_objClaimReward, m_ChestOpenType == DuerChestOpenType::Claim);
    SafeSetActive(m_objRefill, m_ChestOpenType == DuerChestOpenType::Refill);
}

void UIDuelChestInfo::showPoints(float points) {
    GameObjectUtility::SafeTextFormat(m_labelPoint, "{0} / {1}", static_cast<int>(points), int{m_TargetPoint});
    // The label may exceed the target, but the bar may not: 6 of 5 points give 1.2, cut to 1. A
    // target of 0 leaves the bar alone, as there is nothing to divide by.
    if (m_pbPoint && m_TargetPoint > 0) m_pbPoint->setValue(std::min(points / m_TargetPoint, 1.0f));
}

void UIDuelChestInfo::OnCompleteEffectMove() {
    if (m_ChestOpenType == DuerChestOpenType::Lock) m_DirectionCoroutine.play(this, countPoints());
}

Routine UIDuelChestInfo::countPoints() {
    Routine countUp = UIUtility::EachFrame(m_DuelPointLabelTime, [this](float t) {
        showPoints(std::lerp(static_cast<float>(m_CurrPoint), static_cast<float>(m_DestPoint), t));
    });
    co_await std::move(countUp);
    showPoints(m_DestPoint);
    co_await nextFrame();
    // Without a previous value the refresh compares the current points with the target, so a full
    // chest becomes claimable here.
    RefreshDuelChest(ChestManager::NoDuelPoint);
}

// Counts down to the refill and requests it: the server answers with a new chest.
Routine UIDuelChestInfo::awaitRefill() {
    SafeSetActive(m_labelRefillTime, true);
    Routine countDown = UIUtility::CountDown(m_labelRefillTime, *m_NextRefillTime);
    co_await std::move(countDown);
    // Reset before the request, so that a later onEnable does not restart a finished countdown and
    // ask for the refill again.
    m_NextRefillTime.reset();
    ServerRequests::SendRefillDuelChestReq();
}

}  // namespace archery
