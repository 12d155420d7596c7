#pragma once

#include "pages/gear/EquipBows.h"
#include "pages/gear/UICharacterSkillInfo.h"
#include "ui/controls/UIBuyButton.h"
#include "ui/controls/UIToolTipAnimation.h"

namespace archery {

// The equipment page's characters, and the costumes of one of them. Whatever is looked at is tried on in the
// dressing room; only what is equipped or bought goes to the server.
class EquipHunters : public EquipBows {
public:
    Ref<UITexture> m_texCharacterRender;
    Ref<UILabel> m_labelCharacterDesc;  // its effect, or the mark that there is none
    Ref<SceneObject> m_objCharacterNoSkill;
    Ref<CustomUIWrapContent> m_wrapCharacter;
    Ref<UIGrid> m_gridCharacterKeys;
    Ref<SceneObject> m_btnChangeCoustum, m_objNoHaveCharacter;
    Ref<UIBuyButton> m_btnCharacterBuy;
    Ref<SceneObject> m_btnCharacterEquip, m_btnCharacterEquipped, m_btnCharacterInfo;
    Ref<UIToolTipAnimation> m_ToolTipCharacter;
    Ref<UICharacterSkillInfo> m_CharacterSkillInfo;
    Ref<UILabel> m_labelCostumeRarity, m_labelCostumeName;
    Ref<UIBuyButton> m_btnCostumeBuy;
    Ref<SceneObject> m_btnCostumeEquip, m_btnCostumeEquipped, m_btnCostumeRight, m_btnCostimeLeft;
    FIELDS_DERIVED(EquipHunters, EquipBows, m_texCharacterRender, m_labelCharacterDesc, m_objCharacterNoSkill,
                   m_wrapCharacter, m_gridCharacterKeys, m_btnChangeCoustum, m_objNoHaveCharacter, m_btnCharacterBuy,
                   m_btnCharacterEquip, m_btnCharacterEquipped, m_btnCharacterInfo, m_ToolTipCharacter,
                   m_CharacterSkillInfo, m_labelCostumeRarity, m_labelCostumeName, m_btnCostumeBuy, m_btnCostumeEquip,
                   m_btnCostumeEquipped, m_btnCostumeRight, m_btnCostimeLeft)

    void awake() override;

protected:
    void ActiveCharacterSlot();
    void RefreshCharacterInfo();
    void ActiveCostumeSlot();
    void SetCostumeInfo();
    void ClearHunters() { m_SelectCharacterID = m_SelectCostume = 0; }

private:
    void SelectCharacterSlot(int32_t characterID);
    void SetCharacterInfo();
    void SetArrowButton(int dir);
    void hideCostume();

    int32_t m_SelectCharacterID = 0, m_SelectCostume = 0;  // 0: none
};

}  // namespace archery
