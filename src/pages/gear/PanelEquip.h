/*
 * Declares a page that owns its four tab objects and holds the scene references of all its states.
 * The tabs receive the page when they are constructed, so they can reach its public fields, while
 * the page reaches them through m_tabs and the current state. The numbers of one enum tie together
 * the toggle buttons, the visible objects and the tab array.
 */
#pragma once

// The gear page. Each tab has a file of its own: BowsTab, MasteryTab, HuntersTab, and Outfits, which HuntersTab leads
// to. The 3D models that the page shows stand in the lobby's showcase.

#include "engine/ui/UIGrid.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UITexture.h"
#include "pages/bows/UIBowDetailInfo.h"
#include "pages/frame/SubPage.h"
#include "pages/gear/BowsTab.h"
#include "pages/gear/HuntersTab.h"
#include "pages/gear/MasteryTab.h"
#include "pages/gear/Outfits.h"
#include "pages/gear/UICharacterSkillInfo.h"
#include "ui/controls/UIBuyButton.h"
#include "ui/controls/UIObjectToggle.h"
#include "ui/controls/UIToolTipAnimation.h"
#include "ui/controls/UIToolTipButton.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

class PanelEquip : public SubPage {
public:
    // The values serve as indices: 0 to 2 are also the indices of the toggle's buttons, and 0 to 3
    // are positions in m_tabs. Costume, 3, has no button, so it comes after those that have one.
    NESTED_ENUM(EquipStateType, int32_t, Bow = 0, BowMastery, Character, Costume)

    // The objects that are visible in one state. An object may belong to several states.
    struct PanelEquipInfo {
        EquipStateType EquipState = EquipStateType::Bow;
        std::vector<Ref<SceneObject>> ListObjects;
        FIELDS(PanelEquipInfo, EquipState, ListObjects)

        void SetVisible(bool isVisible) const;
    };
    Ref<UIObjectToggleController> m_ToggleController;
    // May hold several entries for one state: ShowObjects goes through the whole list and does not
    // stop at the first match.
    std::vector<PanelEquipInfo> m_listEquipStateInfos;
    Ref<UILabel> m_labelRarity, m_labelName, m_labelDesc;  // of the bow or the hunter
    // --- bows ---
    Ref<CustomUIWrapContent> m_wrapCountry, m_wrapBow;
    Ref<UITexture> m_texBowRender;
    Ref<UIGrid> m_gridBowKeys;
    Ref<SceneObject> m_btnUpgrade, m_objNoUpgrade;  // the button, and its mark for missing cards
    Ref<UILabel> m_labelUpgradeExp;
    Ref<UIToolTipButton> m_NoUpgradeToolTip;
    Ref<SceneObject> m_btnEquip;
    Ref<UIBowDetailInfo> m_BowDetailInfo;
    // --- mastery ---
    Ref<UIPanel> panelBowMastery;
    Ref<UIScrollView> scrollBowMastery;
    Ref<CustomUIWrapContent> m_wrapBowMastery;
    // --- hunters ---
    Ref<UITexture> m_texCharacterRender;
    Ref<UILabel> m_labelCharacterDesc;  // the hunter's bonus; without one, m_objCharacterNoSkill
    Ref<SceneObject> m_objCharacterNoSkill;
    Ref<CustomUIWrapContent> m_wrapCharacter;
    Ref<UIGrid> m_gridCharacterKeys;
    // A click on m_btnChangeCoustum enters the Costume state; OnBack leads from there to
    // Character.
    Ref<SceneObject> m_btnChangeCoustum, m_objNoHaveCharacter;
    Ref<UIBuyButton> m_btnCharacterBuy;
    Ref<SceneObject> m_btnCharacterEquip, m_btnCharacterEquipped, m_btnCharacterInfo;
    Ref<UIToolTipAnimation> m_ToolTipCharacter;
    Ref<UICharacterSkillInfo> m_CharacterSkillInfo;
    // --- outfits ---
    Ref<UILabel> m_labelCostumeRarity, m_labelCostumeName;
    Ref<UIBuyButton> m_btnCostumeBuy;
    Ref<SceneObject> m_btnCostumeEquip, m_btnCostumeEquipped, m_btnCostumeRight, m_btnCostimeLeft;
    FIELDS_DERIVED(PanelEquip, SubPage, m_ToggleController, m_listEquipStateInfos, m_labelRarity, m_labelName,
                   m_labelDesc, m_wrapCountry, m_wrapBow, m_texBowRender, m_gridBowKeys, m_btnUpgrade, m_objNoUpgrade,
                   m_labelUpgradeExp, m_NoUpgradeToolTip, m_btnEquip, m_BowDetailInfo, panelBowMastery,
                   scrollBowMastery, m_wrapBowMastery, m_texCharacterRender, m_labelCharacterDesc,
                   m_objCharacterNoSkill, m_wrapCharacter, m_gridCharacterKeys, m_btnChangeCoustum,
                   m_objNoHaveCharacter, m_btnCharacterBuy, m_btnCharacterEquip, m_btnCharacterEquipped,
                   m_btnCharacterInfo, m_ToolTipCharacter, m_CharacterSkillInfo, m_labelCostumeRarity,
                   m_labelCostumeName, m_btnCostumeBuy, m_btnCostumeEquip, m_btnCostumeEquipped, m_btnCostumeRight,
                   m_btnCostimeLeft)

    static void PlayPopupEquipItem();
    static void PlayPopupEquipItemMoveUIBow(int32_t countryID, int32_t bowID);

    PopupTopInfoState State() const override { return PopupTopInfoState::EquipItem; }
    // Returns Stay only from Costume, which goes back one step to Character; the other states
    // return Home.
    Back OnBack(bool isOnlyPage) override;
    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    void subscribe();
    // The index is not checked, so m_CurrStateType has to be one of the four enum values. The
    // result changes with the state, so handlers call this anew and do not keep the reference.
    GearTab& tab() { return *m_tabs[static_cast<size_t>(m_CurrStateType)]; }
    // Moves the toggle as well, unlike OnToggleClick, which changes just the state, the objects
    // and the tab.
    void SetEquipState(EquipStateType type);
    void OnToggleClick(EquipStateType type);
    void ShowObjects(EquipStateType type);

    EquipStateType m_CurrStateType = EquipStateType::Bow;
    // The tabs are tied to this page, and m_tabs holds their addresses, so a copied page would
    // still point into the old one.
    BowsTab m_bows{*this};
    MasteryTab m_mastery{*this};
    HuntersTab m_hunters{*this};
    // Receives m_hunters, so it stays declared below it: members are constructed in the order of
    // declaration.
    Outfits m_outfits{*this, m_hunters};
    // m_hunters stands at 2 because Character is 2; a different order here or in the enum would
    // send Open and Close to the wrong tab.
    const std::array<GearTab*, 4> m_tabs{&m_bows, &m_mastery, &m_hunters, &m_outfits};  // by EquipStateType
};

}  // namespace archery
