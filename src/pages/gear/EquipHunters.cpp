/*
 * Lets the player go through the characters and the costumes of the chosen one, and equip or buy
 * them. Two selected IDs drive it: a click or an opening call changes an ID, then SetCharacterInfo
 * or SetCostumeInfo looks up the table row and the account's entry and rewrites the widgets from
 * both. The costume methods read m_SelectCharacterID, so a character has to be selected before the
 * costumes are opened. Equipping and buying only send requests; the buttons change when the info
 * methods run again.
 */
#include "pages/gear/EquipHunters.h"

#include "backdrop/CostumeManager.h"
#include "core/GameObjectUtility.h"
#include "data/views/DataManager.h"
#include "pages/gear/EquipSlots.h"
#include "player/account/AccountManager.h"
#include "player/account/Payment.h"
#include "player/server/ServerRequests.h"
#include "ui/lists/RowFiller.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using EquipTypes = CommonDefine::EquipTypes;

void EquipHunters::awake() {
    EquipBows::awake();
    // The list gets three answers from here: the table row for an index, whether that row is
    // selected, and what a click on it does. The handlers read the selected IDs when they run, so
    // a change of selection needs no new setup.
    FillRows<UISlotCharacterInfo, CRefCharacter>(
        m_wrapCharacter, [](int index) { return DataManager::Instance().GetCharacterIndex(index); },
        [this](const CRefCharacter& row) { return row.CharacterID == m_SelectCharacterID; },
        [this](const CRefCharacter& row) { SelectCharacterSlot(row.CharacterID); });
    SafeSetClickEvent(m_btnCharacterEquip, [this] { ServerRequests::SendAttachCharacterReq(m_SelectCharacterID); });
    SafeSetClickEvent(m_btnCharacterInfo, [this] {
        if (m_CharacterSkillInfo) m_CharacterSkillInfo->SetUIData();
        SafeSetActive(m_ToolTipCharacter, true);
    });
    SafeSetClickEvent(m_btnCostumeEquip, [this] { ServerRequests::SendAttachCostumerReq(m_SelectCostume); });
    SafeSetClickEvent(m_btnCostimeLeft, [this] { SetArrowButton(-1); });
    SafeSetClickEvent(m_btnCostumeRight, [this] { SetArrowButton(1); });
}

// One of three: in use, to be equipped, or to be bought.
template <class Item, class Row>
static void showOwned(const std::shared_ptr<Item>& own, const Row& row, const Ref<SceneObject>& equipped,
                      const Ref<SceneObject>& equip, const Ref<UIBuyButton>& buy,
                      const std::function<void()>& purchase) {
    // An entry whose IsCompletion is false counts as not owned, just like no entry at all, and
    // leads to the buy button. The test of own comes first so that a null entry is not read, here
    // and in the next two lines.
    const bool isOwned = own && own->IsCompletion();
    SafeSetActive(equipped, isOwned && own->IsAttach);
    SafeSetActive(equip, isOwned && !own->IsAttach);
    SafeSetActive(buy, !isOwned);
    // The button gets the terms of this row even while it is hidden, so it does not keep those of
    // an item shown earlier. The lambda holds its own copy of purchase, because the parameter is
    // gone by the time of a click.
    if (buy)
        buy->SetBuyButton(SaleTerms::Of(row), [=](ECostType type, int cost) { PayOrNotice(type, cost, purchase); });
}

// --- characters ---

void EquipHunters::ActiveCharacterSlot() {
    // Only 0 falls back to the equipped character. Any other selection is kept, so reopening
    // returns to the character last looked at until ClearHunters resets it.
    if (m_SelectCharacterID == 0) m_SelectCharacterID = AccountManager::Instance().GetEquippedCharacterID();
    const DataManager& data = DataManager::Instance();
    if (m_wrapCharacter)
        m_wrapCharacter->ResetContents(data.GetCharacterCount(), data.GetCharacterListIndex(m_SelectCharacterID),
                                       WrapContentMoveTypes::LeftorTop);
    SetCharacterInfo();
}

void EquipHunters::SelectCharacterSlot(int32_t characterID) {
    if (characterID == m_SelectCharacterID) return;
    m_SelectCharacterID = characterID;
    RefreshCharacterInfo();
}

void EquipHunters::RefreshCharacterInfo() {
    if (m_wrapCharacter) m_wrapCharacter->UpdateItemForRefresh();
    // The rows have to be redrawn as well as the details, since the old and the new row both
    // change their selection mark.
    SetCharacterInfo();
}

void EquipHunters::SetCharacterInfo() {
    const CRefCharacter* row = DataManager::Instance().GetCharacterRef(m_SelectCharacterID);
    if (!row) return;
    const auto own = AccountManager::Instance().GetCharacterEquipItem(m_SelectCharacterID);
    CommonDefine::SetCharacterRarity(m_labelRarity.get(), static_cast<ECharacterRarity>(row->Rarity), true);
    SafeText(m_labelName, Localize(row->Name));
    SafeText(m_labelDesc, Localize(row->Desc));
    const auto effect = static_cast<ECharacterEffectType>(row->EffectType);
    const std::string skill =
        effect == ECharacterEffectType::None ? "" : CommonDefine::GetCharacterEffect(effect, row->EffectValue);
    // The mark and the text exclude each other: which one is active depends on whether an effect
    // text was made.
    SafeSetActive(m_objCharacterNoSkill, skill.empty());
    SafeSetActive(m_labelCharacterDesc, !skill.empty());
    SafeText(m_labelCharacterDesc, skill);
    SafeSetActive(m_objNoHaveCharacter, !own || !own->IsCompletion());
    showOwned(own, *row, m_btnCharacterEquipped, m_btnCharacterEquip, m_btnCharacterBuy,
              [id = m_SelectCharacterID] { ServerRequests::SendPurchaseCharacterReq(id); });
    // Comes after showOwned has switched the buttons, so that the layout works with their new
    // states.
    if (m_gridCharacterKeys) m_gridCharacterKeys->Reposition();
    CostumeManager::Instance()->RefreshItem(EquipTypes::Character, m_SelectCharacterID, true);
}

// --- costumes of the chosen character ---

void EquipHunters::ActiveCostumeSlot() {
    // Unlike the character, the costume is picked anew on each call: the one that this character
    // wears or, if that is 0, the first of the character's list.
    m_SelectCostume = CostumeManager::Instance()->GetEquippedItem(EquipTypes::Costume, m_SelectCharacterID);
    if (m_SelectCostume == 0) m_SelectCostume = DataManager::Instance().GetCostumeIndexToID(m_SelectCharacterID, 0);
    SetCostumeInfo();
}

void EquipHunters::SetArrowButton(int dir) {
    const DataManager& data = DataManager::Instance();
    const int count = data.GetCostumeCount(m_SelectCharacterID);
    // Without costumes there is nothing to step to, and the remainder below would divide by zero.
    if (count == 0) return;
    const int next = data.GetCostumeIndex(m_SelectCharacterID, m_SelectCostume) + dir;
    // Goes round at both ends. With 3 costumes, left from index 0 gives next = -1 and (-1 + 3) % 3
    // = 2; right from index 2 gives next = 3 and 6 % 3 = 0. Adding count keeps the left operand
    // from being -1, whose remainder would be negative.
    m_SelectCostume = data.GetCostumeIndexToID(m_SelectCharacterID, (next + count) % count);
    SetCostumeInfo();
}

// This character has none, and another's must not be for sale here.
void EquipHunters::hideCostume() {
    SafeText(m_labelCostumeRarity, "");
    SafeText(m_labelCostumeName, "");
    SafeSetActive(m_btnCostumeBuy, false);
    SafeSetActive(m_btnCostumeEquip, false);
    SafeSetActive(m_btnCostumeEquipped, false);
}

void EquipHunters::SetCostumeInfo() {
    const CRefCostume* row = DataManager::Instance().GetCostumeRef(m_SelectCostume);
    if (!row) return hideCostume();
    CommonDefine::SetCostumeRarity(m_labelCostumeRarity.get(), static_cast<ECostumeRarity>(row->Rarity), true);
    SafeText(m_labelCostumeName, Localize(row->Name));
    // The purchase copies the ID, so it stays tied to the costume that the button was set up for,
    // even if m_SelectCostume has moved on.
    showOwned(AccountManager::Instance().GetCostumeEquipItem(m_SelectCostume), *row, m_btnCostumeEquipped,
              m_btnCostumeEquip, m_btnCostumeBuy,
              [id = m_SelectCostume] { ServerRequests::SendPurchaseCostumeReq(id); });
    CostumeManager::Instance()->RefreshItem(EquipTypes::Costume, m_SelectCostume, true);
}

}  // namespace archery
