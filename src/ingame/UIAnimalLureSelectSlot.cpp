/*
 * Fills the card of a lure and reports taps on it. Both public SetAnimalInfo overloads reset the
 * card first, then either stop there or store the callback and hand a table row, level and amount
 * to the private overload, which draws everything. An m_ItemID of 0 marks the empty card and
 * switches off taps and challenge marks. The icon arrives later through a callback and is accepted
 * only if the card still wants it.
 */
#include "ingame/UIAnimalLureSelectSlot.h"

#include "core/GameObjectUtility.h"
#include "data/account/AccountManager.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UICollider.h"
#include "ranking/RankingManager.h"
#include "ui/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalLureSelectSlot);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

void UIAnimalLureSelectSlot::awake() {
    // The handler reads the members at the time of the tap, so registering it once serves whatever
    // animal is set later. After a reset the ID of 0 stops it, even if an older callback is still
    // stored.
    GameObjectUtility::SafeSetClickEvent(&object(), [this] {
        if (m_ItemID > 0 && m_Callback) m_Callback(m_ItemID, m_isLock);
    });
    m_Panel = object().getComponent<UIPanel>();
    if (m_Panel) m_oriPanelDepth = m_panelDepth = m_Panel->depth;
}

// --- what it shows ---

void UIAnimalLureSelectSlot::SetAnimalInfo(const SelectAnimalLureInfo* info, TapCallback callback) {
    reset();
    const CRefAnimal* row = info ? DataManager::Instance().GetAnimalRef(info->AnimalLureID) : nullptr;
    if (!row) return;
    // A player without this lure gets level 0 and amount 0: the card shows the animal as locked,
    // but a tap is still reported, with isLock true.
    const auto lure = AccountManager::Instance().GetAnimalLureEquipItem(info->AnimalLureID);
    m_Callback = std::move(callback);
    SetAnimalInfo(*row, lure ? lure->Level() : 0, lure ? lure->Amount : 0);
    // Has to come last, because the private overload clears the selection.
    SetSelect(info->IsSelect, true);
}

void UIAnimalLureSelectSlot::SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure, TapCallback callback) {
    reset();
    if (!lure || !lure->RefData) return;
    m_Callback = std::move(callback);
    SetAnimalInfo(*lure->RefData, lure->Level(), lure->Amount);
}

void UIAnimalLureSelectSlot::reset() {
    m_ItemID = 0;
    m_isLock = true;
    m_isUpgradeAble = false;
    SafeSetActive(m_objLock, true);
}

void UIAnimalLureSelectSlot::SetAnimalInfo(const CRefAnimal& row, int32_t level, int32_t amount) {
    m_ItemID = row.AnimalID;
    SafeText(m_labelName, LocalizeUtility::Localize(row.Name));
    // Stored before the request, since OnCompleteIcon compares the delivered name with it.
    m_AssetID = row.IconID;
    if (m_texAnimal) ResourceManager::GetAnimalIcon(m_AssetID, {this, &UIAnimalLureSelectSlot::OnCompleteIcon});
    const auto rarity = static_cast<EAnimalRarity>(row.Rarity);
    CommonDefine::SetAnimalRarity(m_labelClass.get(), rarity, false);
    CommonDefine::SetRarityTexture(m_texBackRarity.get(), enumName(rarity));

    setLevel(row, level, amount);
    m_isLock = level <= 0;
    SafeSetActive(m_objLock, m_isLock);
    SetSelect(false, true);
    SetVisibleWinning(false);
    RefreshChallangeInfo(true, true);
}

// For example, 12 cards where the next level needs 20 give "12 / 20", a gauge of 0.6 and no
// upgrade; with 20 cards the upgrade mark appears. At the highest level there is no next row, so
// label and gauge are hidden.
void UIAnimalLureSelectSlot::setLevel(const CRefAnimal& row, int32_t level, int32_t amount) {
    const DataManager& data = DataManager::Instance();
    const bool isMax = level >= data.GetAnimalLureMaxLevel(row.LureLevelGroupID);
    const auto* next = isMax ? nullptr : data.GetAnimalLureLevelRef(row.LureLevelGroupID, level + 1);
    const int32_t needed = next ? next->CardAmount : 0;
    // Without a next level needed is 0, which an amount of 0 would already satisfy, so the row
    // itself must be tested too.
    m_isUpgradeAble = next && amount >= needed;
    SafeText(m_labelLevel, std::to_string(level));
    SafeSetActive(m_labelLevelCount, !isMax);
    SafeSetActive(m_GaugeLevel, !isMax);
    SafeSetActive(m_objLevelUp, m_isUpgradeAble);
    GameObjectUtility::SafeTextFormat(m_labelLevelCount, "{0} / {1}", amount, needed);
    if (m_GaugeLevel) m_GaugeLevel->setValue(needed > 0 ? static_cast<float>(amount) / static_cast<float>(needed) : 0);
}

void UIAnimalLureSelectSlot::OnCompleteIcon(bool, const std::string& name, AssetEnum, const AssetObject& icon) {
    // The card may have been given another animal while the picture was loading; a late picture of
    // the former one is dropped here.
    if (icon && m_texAnimal && name == m_AssetID) m_texAnimal->mainTexture = icon.as<Texture>();
}

// --- marks ---

// No animal is the target of an event quest yet.
void UIAnimalLureSelectSlot::RefreshChallangeInfo(bool isChampionship, bool /*isEventQuest*/) {
    if (m_ItemID <= 0) return;
    const bool isTarget = isChampionship && RankingManager::Instance()->IsChampionshipAnimal(m_ItemID);
    SafeSetActive(m_objChampionshipIcon, isTarget);
    SafeSetActive(m_objEventQuestIcon, false);
    SafeSetActive(m_gridChallangeInfo, isTarget);
    if (isTarget && m_gridChallangeInfo) m_gridChallangeInfo->Reposition();
}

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

// The page may have moved all its panels since then.
void UIAnimalLureSelectSlot::SetPanelDepth(int depth) {
    if (!m_Panel) return;
    // Moves by the difference and so keeps any shift made from outside. If a panel laid out at 5
    // was moved to 105, SetPanelDepth(8) gives 108, and ResetPanelDepth then returns it to 105.
    m_Panel->depth += depth - m_panelDepth;
    m_panelDepth = depth;
}

}  // namespace archery
