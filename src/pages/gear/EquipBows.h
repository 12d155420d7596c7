#pragma once

#include "engine/ui/UIGrid.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UITexture.h"
#include "pages/bows/UIBowDetailInfo.h"
#include "pages/frame/SubPage.h"
#include "ui/controls/UIToolTipButton.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

// The equipment page's bows: those of one country, with what the chosen one can do and needs, and how well the
// player handles the bows of each country.
class EquipBows : public SubPage {
public:
    Ref<UILabel> m_labelRarity, m_labelName, m_labelDesc;  // of the bow or the character
    Ref<CustomUIWrapContent> m_wrapCountry, m_wrapBow;
    Ref<UITexture> m_texBowRender;
    Ref<UIGrid> m_gridBowKeys;
    Ref<SceneObject> m_btnUpgrade, m_objNoUpgrade;  // the mark tells that cards are missing
    Ref<UILabel> m_labelUpgradeExp;
    Ref<UIToolTipButton> m_NoUpgradeToolTip;
    Ref<SceneObject> m_btnEquip;
    Ref<UIBowDetailInfo> m_BowDetailInfo;
    Ref<UIPanel> panelBowMastery;
    Ref<UIScrollView> scrollBowMastery;
    Ref<CustomUIWrapContent> m_wrapBowMastery;
    FIELDS_DERIVED(EquipBows, SubPage, m_labelRarity, m_labelName, m_labelDesc, m_wrapCountry, m_wrapBow,
                   m_texBowRender, m_gridBowKeys, m_btnUpgrade, m_objNoUpgrade, m_labelUpgradeExp, m_NoUpgradeToolTip,
                   m_btnEquip, m_BowDetailInfo, panelBowMastery, scrollBowMastery, m_wrapBowMastery)

    void awake() override;

protected:
    void ActiveCountrySlot();
    void ActiveBowMasterySlot();
    void RefreshBowInfo();  // the chosen bow may have changed
    void ClearBows();

    int32_t m_SelectCountryID = 0, m_SelectBowID = 0;

private:
    void SelectCountrySlot(int32_t countryID);
    void ActiveBowSlot();
    void SelectBowSlot(int32_t bowID);
    void SetBowInfo();
    void OnClickUpgrade();

    int32_t m_UpgradeRequireAmount = 0;  // cards that are missing
};

}  // namespace archery
