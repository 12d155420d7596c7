/*
 * Offers the lures of a duel as cards and sends the chosen animal to the server. SetLureData turns
 * the animals into sorted lures, fills the cards and centres the visible ones; OnIn then starts
 * the clock. A tap and the end of the time both lead to OnSelectSlot, which stops the clock, marks
 * the card and reports the choice. If no card can be picked when the time is up, the player leaves
 * the match.
 */
#include "ingame/duel/PanelPopupInGamePvPLureSelect.h"

#include <algorithm>
#include <tuple>

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/round/RoundManager.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupInGamePvPLureSelect)
    .operation("OnAniEventMoveStart", &PanelPopupInGamePvPLureSelect::OnAniEventMoveStart);

using GameObjectUtility::SafeText;
using LocalizeUtility::Localize;
using UISoundType = CommonDefine::UISoundType;
using Lure = std::shared_ptr<AnimalLureEquipment>;

// --- the cards ---

static Lure lureOf(int32_t animalID, bool isOwned) {
    // If the account returns no lure although isOwned is set, the card is built from the animal's
    // table row, like that of a lure the player lacks.
    if (Lure owned = isOwned ? AccountManager::Instance().GetAnimalLureEquipItem(animalID) : nullptr) return owned;
    const CRefAnimal* row = DataManager::Instance().GetAnimalRef(animalID);
    auto lure = std::make_shared<AnimalLureEquipment>();
    if (row) lure->Init(*row);
    return lure;
}

// Sorts the player's own lures first, and the best of them to the front.
static bool isBefore(const Lure& a, const Lure& b) {
    // Compared from left to right, so a complete lure of level 2 comes before a complete one of
    // level 1 with a higher rarity. Incomplete lures count as level 0, which leaves their order to
    // rarity and then ItemID.
    const auto merit = [](const Lure& lure) {
        return std::tuple(lure->IsCompletion(), lure->IsCompletion() ? lure->Level() : 0, lure->Rarity(), lure->ItemID);
    };
    return merit(a) > merit(b);
}

void PanelPopupInGamePvPLureSelect::SetLureData(const OrderedMap<int32_t, bool>& dicLure) {
    std::vector<Lure> lures;
    for (const auto& [animalID, isOwned] : dicLure) lures.push_back(lureOf(animalID, isOwned));
    std::ranges::sort(lures, isBefore);
    // Pads with null so that each slot has an entry to read: 2 lures for 5 slots give 3 nulls,
    // whose cards are hidden. The list is not shortened, but lures beyond the last slot get no
    // card.
    lures.resize(std::max(lures.size(), m_listLureSlots.size()));
    for (size_t i = 0; i < m_listLureSlots.size(); ++i) {
        if (!m_listLureSlots[i]) continue;
        m_listLureSlots[i]->SetActive(lures[i] && lures[i]->RefData);
        m_listLureSlots[i]->SetAnimalInfo(lures[i], [this](int32_t id, bool isLock) { OnSelectSlot(id, isLock); });
    }
    centerCards();
}

void PanelPopupInGamePvPLureSelect::centerCards() {
    std::vector<float> places;
    for (const auto& card : m_listLureSlots)
        if (card && card->activeSelf()) places.push_back(card->object().localPosition().x);
    if (!m_objCards || places.empty()) return;
    // Moves the parent so that the middle of the visible cards lies at 0. With the outer cards at
    // -300 and 100 the parent goes to x = 100, which puts them at -200 and 200. This relies on the
    // slots being listed from left to right.
    m_objCards->setLocalPosition({-(places.front() + places.back()) / 2, m_objCards->localPosition().y, 0});
}

void PanelPopupInGamePvPLureSelect::OnAniEventMoveStart() {
    AudioManager::Instance()->PlaySound(UISoundType::DuelSelectAnimal, false);
}

// --- the choice ---

void PanelPopupInGamePvPLureSelect::OnIn(bool) {
    m_TimeUpdateCoroutine.play(this, countDown());
}

Routine PanelPopupInGamePvPLureSelect::countDown() {
    const int32_t milliseconds = DataManager::Instance().GetDuelConfig<int32_t>("DuelLureSelectTimeMS");
    // A missing or non-positive setting gives 30 seconds; 15000 gives 15.
    float left = milliseconds > 0 ? static_cast<float>(milliseconds) / 1000 : 30;
    const std::string format = Localize("TimeLeft_Num");
    for (; left >= 0; left -= TimeHelper::CheckDeltaTime()) {
        SafeText(m_labelTime, Utility::SafeStringFormatCulture(format, UIUtility::GetTimeString(left)));
        co_await nextFrame();
    }
    // The choice clears the slot of this very routine, so nothing should follow this call.
    pickFirst();
}

static void leaveMatch() {
    ServerRequests::SendNotifyLeaveFieldInfo(true);
    PhaseManager::Instance()->MovePhaseMain();
    UIPopupPanelManager& panels = *UIPopupPanelManager::Instance();
    panels.CloseTouchDefence();
    panels.SetNoticePopup(Localize("Duel_NoLure"), Localize("PopupCommon_Title"), NoticeType::None,
                          NoticeButtonType::Ok, {}, {}, Localize("Button_OK"), UIPopupLevel::Top);
}

void PanelPopupInGamePvPLureSelect::pickFirst() {
    // The cards are sorted with the best own lure in front, so the first unlocked one is also the
    // best.
    for (const auto& card : m_listLureSlots)
        if (card && !card->IsLock()) return OnSelectSlot(card->ItemID(), false);
    leaveMatch();
}

void PanelPopupInGamePvPLureSelect::OnSelectSlot(int32_t animalID, bool isLock) {
    if (isLock) return;
    // Without this the clock would run on and pickFirst could replace the player's choice.
    m_TimeUpdateCoroutine.clear();
    for (const auto& card : m_listLureSlots)
        if (card) card->SetSelect(card->ItemID() == animalID, false);
    AudioManager::Instance()->PlaySound(UISoundType::DuelSelectFinish, false);
    SafeText(m_labelTime, Localize("Common_Wating3"));
    // PhaseInGameDuel reads this choice when a round starts, to know which animal to spawn.
    RoundManager::Instance()->SelectAnimalLure(animalID);
    ServerRequests::SendReadyToStartFieldAck(animalID);
}

}  // namespace archery
