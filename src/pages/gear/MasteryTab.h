#pragma once

// The gear page's second tab: the player's mastery of the bows of each country.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UITexture.h"
#include "pages/gear/GearTab.h"

namespace archery {

struct CRefCountry;

class MasteryTab : public GearTab {
public:
    using GearTab::GearTab;

    void Awake() override;
    void Open() override;
    void Refresh() override;
    void Close() override;
    void Forget() override;
};

// A row: one country, the mastery level of its bows, and the bonus that it gives.
class UISlotBowMastreryInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texCountry;
    Ref<UILabel> m_labelCountryBenefit, m_labelLevel, m_labelExp;
    Ref<UIProgressBar> m_pbLevel;
    FIELDS(UISlotBowMastreryInfo, m_texCountry, m_labelCountryBenefit, m_labelLevel, m_labelExp, m_pbLevel)

    void UpdateData(const CRefCountry& country);
};

}  // namespace archery
