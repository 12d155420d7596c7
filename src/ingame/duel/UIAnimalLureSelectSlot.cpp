/*
 * Fills a lure's card from one of two sources and reports taps on it. Both public SetAnimalInfo
 * overloads first reset the card, so an early return leaves it locked and without an animal.
 * Otherwise they store the callback and share the private overload, which derives the lock and the
 * upgrade mark.
 */
#include "ingame/duel/UIAnimalLureSelectSlot.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UICollider.h"
#include "player/account/AccountManager.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalLureSelectSlot);

using GameObjectUtility::SafeSetActive;

void UIAnimalLureSelectSlot::awake() {
    // Set only once, because the handler reads the members at the time of the tap. Locked cards
    // report too, with m_isLock as the second argument.
    GameObjectUtility::SafeSetClickEvent(&object(), [this] {
        if (m_AnimalID > 0 && m_Callback) m_Callback(m_AnimalID, m_isLock);
    });
    m_Panel = object().getComponent<UIPanel>();
    if (m_Panel) m_oriPanelDepth = m_panelDepth = m_Panel->depth;
}

// --- what it shows ---

void UIAnimalLureSelectSlot::SetAnimalInfo(const SelectAnimalLureInfo* info, TapCallback callback) {
    reset();
    const CRefAnimal* row = info ? DataManager::Instance().GetAnimalRef(info->AnimalLureID) : nullptr;
    if (!row) return;
    const auto lure = AccountManager::Instance().GetAnimalLureEquipItem(info->AnimalLureID);
    m_Callback = std::move(callback);
    SetAnimalInfo(*row, lure ? lure->Level() : 0, lure ? lure->Amount : 0);
    // Undoes the lock that the shared overload sets for a lure that is not owned, whose level is
    // passed as 0.
    m_isLock = false;
    SafeSetActive(m_objLock, false);
    SetSelect(info->IsSelect, true);
}

void UIAnimalLureSelectSlot::SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure, TapCallback callback) {
    reset();
    if (!lure || !lure->RefData) return;
    m_Callback = std::move(callback);
    SetAnimalInfo(*lure->RefData, lure->Level(), lure->Amount);
}

void UIAnimalLureSelectSlot::reset() {
    // The old callback remains, but an ID of 0 keeps a tap from reaching it.
    m_AnimalID = 0;
    m_isLock = true;
    m_isUpgradeAble = false;
    SafeSetActive(m_objLock, true);
}

void UIAnimalLureSelectSlot::SetAnimalInfo(const CRefAnimal& row, int32_t level, int32_t amount) {
    m_isUpgradeAble = ShowAnimal(row, level, amount).IsReady();
    SafeSetActive(m_objLevelUp, m_isUpgradeAble);
    m_isLock = level <= 0;
    SafeSetActive(m_objLock, m_isLock);
    SetSelect(false, true);
    SetVisibleWinning(false);
}

// --- marks ---

void UIAnimalLureSelectSlot::SetSelect(bool isSelect, bool isCollider) {
    SafeSetActive(m_objSelect, isSelect);
    SetCollider(isCollider);
}

void UIAnimalLureSelectSlot::SetCollider(bool enable) {
    if (auto* collider = object().getComponent<UICollider>()) collider->setEnabled(enable);
}

void UIAnimalLureSelectSlot::SetVisibleWinning(bool isVisible) {
    SafeSetActive(m_objWinning, isVisible);
}

// Changes the depth only by the difference, because the page may have shifted all its panels meanwhile.
void UIAnimalLureSelectSlot::SetPanelDepth(int depth) {
    if (!m_Panel) return;
    // For example, a card laid out at depth 10 that its page has shifted to 15 gets 15 + (30 - 10)
    // = 35 from SetPanelDepth(30), and ResetPanelDepth brings it back to 15.
    m_Panel->depth += depth - m_panelDepth;
    m_panelDepth = depth;
}

}  // namespace archery
