/*
 * Runs the tab on which a hunter is chosen, looked at, equipped or bought. Awake connects the list
 * and buttons once; Open fills the list, and from then on each change of selection or of the
 * account goes through Refresh, which redraws the rows and the details. The selection outlives
 * Close and is reset only by Forget, and the outfits read it through Chosen. The widgets belong to
 * the page, so SetCharacterInfo writes all the shared labels anew.
 */
#include "pages/gear/HuntersTab.h"

#include "assets/ResourceManager.h"
#include "backdrop/CostumeManager.h"
#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/gear/PanelEquip.h"
#include "pages/gear/WearButtons.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/lists/RowFiller.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotCharacterInfo);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using EquipTypes = CommonDefine::EquipTypes;

void HuntersTab::Awake() {
    // The list calls these for each row: the first finds the hunter for an index, the second marks
    // the selected one, the third handles a click. They read m_SelectCharacterID at that moment,
    // so they are set only once.
    FillRows<UISlotCharacterInfo, CRefCharacter>(
        page.m_wrapCharacter, [](int index) { return DataManager::Instance().GetCharacterIndex(index); },
        [this](const CRefCharacter& row) { return row.CharacterID == m_SelectCharacterID; },
        [this](const CRefCharacter& row) { SelectCharacterSlot(row.CharacterID); });
    // Only sends the request. The equip and equipped buttons are switched by the next
    // SetCharacterInfo, from what the account then holds.
    SafeSetClickEvent(page.m_btnCharacterEquip,
                      [this] { ServerRequests::SendAttachCharacterReq(m_SelectCharacterID); });
    SafeSetClickEvent(page.m_btnCharacterInfo, [this] {
        // The tooltip's contents are set before it is shown, so it does not appear with old ones.
        if (page.m_CharacterSkillInfo) page.m_CharacterSkillInfo->SetUIData();
        SafeSetActive(page.m_ToolTipCharacter, true);
    });
}

// --- the tab ---

void HuntersTab::Open() {
    LobbyManager::Instance()->SetVisibleBow(false);
    // A selection of 0, as at the start or after Forget, becomes the equipped hunter. Otherwise
    // the tab reopens on the hunter that was chosen last.
    if (m_SelectCharacterID == 0) m_SelectCharacterID = AccountManager::Instance().GetEquippedCharacterID();
    const DataManager& data = DataManager::Instance();
    // Starts the list at the position of the chosen hunter. Refresh uses UpdateItemForRefresh
    // instead, which redraws the rows without being given a position.
    if (page.m_wrapCharacter)
        page.m_wrapCharacter->ResetContents(data.GetCharacterCount(), data.GetCharacterListIndex(m_SelectCharacterID),
                                            WrapContentMoveTypes::LeftorTop);
    SetCharacterInfo();
}

void HuntersTab::Refresh() {
    if (page.m_wrapCharacter) page.m_wrapCharacter->UpdateItemForRefresh();
    SetCharacterInfo();
}

void HuntersTab::Turn(float degrees) {
    LobbyManager::Instance()->RotationCharacter(degrees);
}

void HuntersTab::Close() {
    // The tooltip is opened by its own button and would otherwise stay up when another tab takes
    // over.
    SafeSetActive(page.m_ToolTipCharacter, false);
    AccountManager::Instance().UpdateNewItem(EquipTypes::Character);
}

// --- the chosen hunter ---

void HuntersTab::SelectCharacterSlot(int32_t characterID) {
    // Clicking the selected row again changes nothing, so the redraw and the call to the dressing
    // room are spared.
    if (characterID == m_SelectCharacterID) return;
    m_SelectCharacterID = characterID;
    Refresh();
}

void HuntersTab::SetCharacterInfo() {
    const CRefCharacter* row = DataManager::Instance().GetCharacterRef(m_SelectCharacterID);
    // Without a table row nothing below runs: the widgets keep their contents and nothing is
    // marked as seen.
    if (!row) return;
    // A hunter counts as seen once its details are shown, which includes the one selected by Open
    // without a click.
    AccountManager::Instance().markSeen(EquipTypes::Character, m_SelectCharacterID);
    const auto own = AccountManager::Instance().GetCharacterEquipItem(m_SelectCharacterID);
    CommonDefine::SetCharacterRarity(page.m_labelRarity.get(), static_cast<ECharacterRarity>(row->Rarity), true);
    SafeText(page.m_labelName, Localize(row->Name));
    SafeText(page.m_labelDesc, Localize(row->Desc));
    const auto effect = static_cast<ECharacterEffectType>(row->EffectType);
    // The text decides which of two widgets is active below: the effect's description, or the mark
    // that there is no skill.
    const std::string skill =
        effect == ECharacterEffectType::None ? "" : CommonDefine::GetCharacterEffect(effect, row->EffectValue);
    SafeSetActive(page.m_objCharacterNoSkill, skill.empty());
    SafeSetActive(page.m_labelCharacterDesc, !skill.empty());
    SafeText(page.m_labelCharacterDesc, skill);
    SafeSetActive(page.m_objNoHaveCharacter, !own || !own->IsCompletion());
    // The purchase holds a copy of the ID and not this tab, so it stays with the hunter on offer
    // even if another one is selected before it runs.
    WearButtons{page.m_btnCharacterEquipped, page.m_btnCharacterEquip, page.m_btnCharacterBuy}.Show(
        own, *row, [id = m_SelectCharacterID] { ServerRequests::SendPurchaseCharacterReq(id); });
    // Follows the switching of the buttons, so that the grid is laid out for those now active.
    if (page.m_gridCharacterKeys) page.m_gridCharacterKeys->Reposition();
    CostumeManager::Instance()->RefreshItem(EquipTypes::Character, m_SelectCharacterID, true);
}

// --- rows ---

void UISlotCharacterInfo::UpdateData(const CRefCharacter& character, bool isSelect) {
    // May be null for a hunter that the player has no entry for; each use below tests it first.
    // Such a hunter is locked, not equipped and not new.
    const auto own = AccountManager::Instance().GetCharacterEquipItem(character.CharacterID);
    const auto rarity = static_cast<ECharacterRarity>(character.Rarity);
    if (m_texCharacter) m_texCharacter->mainTexture = ResourceManager::GetCharacterIcon(character.IconID);
    SafeText(m_labelName, Localize(character.Name));
    CommonDefine::SetCharacterRarity(m_labelRarity.get(), rarity, false);
    CommonDefine::SetRarityIcon(m_sprRarity.get(), enumName(rarity));
    CommonDefine::SetRarityTexture(m_texBackRarity.get(), enumName(rarity));
    SafeSetActive(m_objSelect, isSelect);
    SafeSetActive(m_objEquipped, own && own->IsAttach);
    SafeSetActive(m_objLock, !own || !own->IsCompletion());
    // The selected row drops its new mark straight away, without waiting for the account's state
    // to change.
    SafeSetActive(m_objNew, own && own->IsNew && !isSelect);
}

}  // namespace archery
