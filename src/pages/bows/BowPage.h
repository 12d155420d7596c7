#pragma once

// Base class of the pages about a bow's next level: the bow's picture, level, number of cards, and stats.

#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "pages/bows/UIBowUpgradeInfo.h"
#include "pages/cards/UpgradeStep.h"
#include "pages/frame/SubPage.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class BowPage : public SubPage {
public:
    Ref<UITexture> m_texBowIcon, m_texRarity;
    Ref<UIBowUpgradeInfo> m_BowLevelInfo;
    Ref<UILabel> m_labelName, m_labelRarity, m_labelRank, m_labelLevel, m_labelLevelCount;
    Ref<UIProgressBar> m_pbLevel;
    FIELDS_DERIVED(BowPage, SubPage, m_texBowIcon, m_texRarity, m_BowLevelInfo, m_labelName, m_labelRarity, m_labelRank,
                   m_labelLevel, m_labelLevelCount, m_pbLevel)

protected:
    void ShowBow(const CRefBow& bow, int32_t rank);

    int32_t m_BowID = 0;  // 0: none

private:
    AssetPicture m_icon;
};

}  // namespace archery
