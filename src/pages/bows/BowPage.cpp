/*
 * Fills the parts that pages about a bow have in common; level, cards and stats are left to the
 * derived pages.
 */
#include "pages/bows/BowPage.h"

#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

void BowPage::ShowBow(const CRefBow& bow, int32_t rank) {
    // PanelPopupBowLevelUp compares the server's answers with this ID and sends it in its request.
    m_BowID = bow.BowID;
    m_icon.Show(m_texBowIcon, bow.IconID, ResourceManager::GetBowIcon);
    const auto rarity = static_cast<EBowRarity>(bow.Rarity);
    CommonDefine::SetBowRarity(m_labelRarity.get(), rarity, false);
    CommonDefine::SetRarityTexture(m_texRarity.get(), enumName(rarity));
    GameObjectUtility::SafeText(m_labelName, LocalizeUtility::Localize(bow.Name));
    GameObjectUtility::SafeText(m_labelRank, UIUtility::GetNumberChange(rank));
}

}  // namespace archery
