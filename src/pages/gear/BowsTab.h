/*
 * Declares the tab and the rows of its two lists. The tab holds little more than the selection;
 * its widgets belong to the page, and each row receives its data through UpdateData().
 */
#pragma once

// The gear page's first tab: the bows of one country, with the stats of the selected bow and its upgrade.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "pages/gear/GearTab.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

struct CRefBow;
struct CRefCountry;

class BowsTab : public GearTab {
public:
    using GearTab::GearTab;

    // Merely stores the IDs; Open() replaces a zero country and ActiveBowSlot() a bow that does
    // not fit the country.
    void Choose(int32_t countryID, int32_t bowID);  // before the page opens; 0: what the player uses

    void Awake() override;
    void Open() override;
    void Refresh() override;
    void Turn(float degrees) override;
    void Close() override;
    // Close() leaves the selection alone, so without this call the next Open() returns to the same
    // country and bow.
    void Forget() override { Choose(0, 0); }

private:
    void SelectCountrySlot(int32_t countryID);
    void ActiveBowSlot();
    void SelectBowSlot(int32_t bowID);
    void RefreshBowInfo();
    void SetBowInfo();
    void OnClickUpgrade();

    int32_t m_SelectCountryID = 0, m_SelectBowID = 0;
    // Written by SetBowInfo() and read by OnClickUpgrade(), so it is valid for the bow whose
    // details were filled last.
    int32_t m_UpgradeRequireAmount = 0;  // cards that are missing
};

// --- rows ---

class UISlotCountryInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texCountry;
    Ref<UILabel> m_labelCountry;
    Ref<SceneObject> m_objSelect, m_objLock;
    FIELDS(UISlotCountryInfo, m_texCountry, m_labelCountry, m_objSelect, m_objLock)

    void UpdateData(const CRefCountry& country, bool isSelect);
};

// UpdateData() may run again on the same row for another bow, so it has to set each mark both
// ways, on and off.
class UISlotBowInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelName, m_labelRarity, m_labelRank, m_labelLevel, m_labelCardAmount;
    Ref<UITexture> m_texItem, m_texBackRarity;
    Ref<UIProgressBar> m_pbLevel;
    Ref<SceneObject> m_objUpgrade, m_objEquipped, m_objSelect, m_objLock, m_objNew;
    FIELDS(UISlotBowInfo, m_labelName, m_labelRarity, m_labelRank, m_labelLevel, m_labelCardAmount, m_texItem,
           m_texBackRarity, m_pbLevel, m_objUpgrade, m_objEquipped, m_objSelect, m_objLock, m_objNew)

    void UpdateData(const CRefBow& bow, bool isSelect);

private:
    AssetPicture m_icon;
};

}  // namespace archery
