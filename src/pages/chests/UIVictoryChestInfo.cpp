/*
 * Keeps one chest slot in step with the ChestManager. RefreshVictoryChest is the centre: it stops
 * both routines, fetches the slot's chest and sets picture, texts and buttons by its type. Taps
 * only send requests or open popups, while the countdown and the growth each end in another
 * refresh. A chest still flying in is drawn as None although its real type stays Lock, and
 * OnCompleteEffectMove relies on that real type to start the growth.
 */
#include "pages/chests/UIVictoryChestInfo.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "player/chests/ChestManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIVictoryChestInfo);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeSetClickEvent;
using GameObjectUtility::SafeText;
using OpenType = CommonDefine::VictoryChestOpenType;

void UIVictoryChestInfo::awake() {
    // Reads m_ChestInfo at the time of the tap, because each refresh replaces it.
    const auto showChest = [this] {
        if (m_ChestInfo) PanelPopupChestInfo::OpenVictoryChestInfoPopup(m_ChestInfo);
    };
    SafeSetClickEvent(&object(), [this, showChest] {
        const OpenType type = openType();
        if (type == OpenType::None)
            Utility::SafeInvoke(OnToolTip, LocalizeUtility::Localize("Lobby_WinDuelsGetBag"));
        else if (type == OpenType::Unlock)
            ServerRequests::SendOpenVictoryChestReq(m_SlotIndex, false);
        else
            showChest();
    });
    SafeSetClickEvent(m_btnTapUnlock, [this] { ServerRequests::SendUnlockVictoryChestReq(m_SlotIndex); });
    SafeSetClickEvent(m_btnQueue, showChest);
    SafeSetClickEvent(m_btnQueued, showChest);
}

void UIVictoryChestInfo::onEnable() {
    if (openType() == OpenType::Unlocking) m_TimeUpdateCoroutine.play(this, countDown());
}

OpenType UIVictoryChestInfo::openType() const {
    // A missing record and a record without a chest both count as None. Any other type therefore
    // means that m_ChestInfo is set, which RefreshVictoryChest relies on.
    return m_ChestInfo && m_ChestInfo->IsChestInfo() ? m_ChestInfo->OpenType : OpenType::None;
}

void UIVictoryChestInfo::RefreshVictoryChest(uint8_t prevSlotEmpty) {
    m_TimeUpdateCoroutine.clear();
    m_DirectionCoroutine.clear();
    const ChestManager& chests = *ChestManager::Instance();
    m_ChestInfo = chests.GetSlotVictoryChestInfo(m_SlotIndex);
    const OpenType type = openType();
    // 0 stands for no slot, so it must not match a widget whose m_SlotIndex was left at its
    // default of 0.
    const bool isOnItsWay = type == OpenType::Lock && prevSlotEmpty != 0 && prevSlotEmpty == m_SlotIndex;
    const OpenType shown = isOnItsWay ? OpenType::None : type;

    // Goes by the real type, not the shown one: the picture of a chest on its way is already
    // requested but has scale 0, so that grow() only needs to enlarge it.
    SetChestIcon(type == OpenType::None ? std::string() : m_ChestInfo->ChestAssetID());
    SetScaleTexture(isOnItsWay ? 0.0f : 1.0f);
    LocalizeUtility::ObserveLocalizeEvent(this, "texts", [this, shown] { setTexts(shown); });
    if (type == OpenType::Unlocking) m_TimeUpdateCoroutine.play(this, countDown());

    const bool isUnlocking = chests.IsUnlockingChest();
    SafeSetActive(m_objNone, shown == OpenType::None);
    SafeSetActive(m_objLock, shown == OpenType::Lock || shown == OpenType::Queue);
    SafeSetActive(m_objUnlock, shown == OpenType::Unlocking);
    SafeSetActive(m_objOpen, shown == OpenType::Unlock);
    SafeSetActive(m_btnTapUnlock, shown == OpenType::Lock && !isUnlocking);
    // While another chest is unlocking, a locked one offers the queue instead of the unlock
    // button. If the queue cannot take it, neither button appears.
    SafeSetActive(m_btnQueue, shown == OpenType::Lock && isUnlocking && chests.ValidQueueVictoryChest());
    SafeSetActive(m_btnQueued, shown == OpenType::Queue);
}

void UIVictoryChestInfo::setTexts(OpenType shown) {
    const bool hasName = shown != OpenType::None && shown != OpenType::Unlocking;
    const CRefStage* stage =
        hasName ? DataManager::Instance().GetStageRef(m_ChestInfo->ChestInfo->UnlockStageID) : nullptr;
    SetChestName(stage ? LocalizeUtility::Localize(stage->StageName) : std::string());
    if (m_ChestInfo) SafeText(m_labelTime, UIUtility::GetTimeString(m_ChestInfo->OpenTotalSec()));
}

Routine UIVictoryChestInfo::countDown() {
    // Keeps the chest of this countdown alive and unchanged, even if m_ChestInfo comes to point to
    // another one.
    const auto chest = m_ChestInfo;
    for (bool isOver = false; !isOver;) {
        const TimeSpan remaining = UIUtility::TimeUntil(chest->UnlockTime);
        // Decided before the widgets are written, so the last pass still sets the cost to 0 and
        // then leaves the loop without the half-second wait.
        isOver = remaining <= TimeSpan{};
        SafeText(m_labelUnlockingTime, UIUtility::GetTimeString(remaining));
        if (m_OpenCost)
            m_OpenCost->SetCostButton(ECostType::Cash, isOver ? 0 : ChestManager::CalculateCash(chest.get()), nullptr);
        if (!isOver) co_await seconds(0.5f);
    }
    co_await nextFrame();
    // The chest becomes ready by the local countdown, with no answer from the server awaited.
    chest->OpenType = OpenType::Unlock;
    RefreshVictoryChest(0);
    ChestManager::Instance()->RefreshVictoryChest();  // another chest can start to unlock
}

void UIVictoryChestInfo::OnCompleteEffectMove() {
    if (openType() == OpenType::Lock)
        m_DirectionCoroutine.play(this, grow());
    else
        SetScaleTexture(1);
}

Routine UIVictoryChestInfo::grow() {
    Routine growth = UIUtility::EachFrame(m_TextureScaleTime, [this](float t) { SetScaleTexture(t); });
    co_await std::move(growth);
    // Sets the full size outright, so that the result does not depend on the last value of t.
    SetScaleTexture(1);
    co_await nextFrame();
    // With 0 the chest no longer counts as on its way, so the name and buttons of the Lock state
    // appear now.
    RefreshVictoryChest(0);
}

}  // namespace archery
