#pragma once

// A bow's stats, and what the next level or rank adds to them. Each stat has a number, a bar, and behind that a longer
// bar for the value after the upgrade.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "pages/bows/BowValues.h"

namespace archery {

struct CRefBowLevelGroup;
struct CRefBowRankGroup;

class UIBowUpgradeInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelDamage, m_labelAddDamage;
    Ref<UIProgressBar> m_pbDamage, m_pbAddDamage;
    Ref<UILabel> m_labelRange, m_labelAddRange;
    Ref<UIProgressBar> m_pbRange, m_pbAddRange;
    Ref<UILabel> m_labelHeartShot, m_labelAddHeartShot;
    Ref<UIProgressBar> m_pbHeartShot, m_pbAddHeartShot;
    Ref<UILabel> m_labelLungShot, m_labelAddLungShot;
    Ref<UIProgressBar> m_pbLungShot, m_pbAddLungShot;
    Ref<UILabel> m_labelHeadShot, m_labelAddHeadShot;
    Ref<UIProgressBar> m_pbHeadShot, m_pbAddHeadShot;
    Ref<UILabel> m_labelDrawTime, m_labelAddDrawTime;
    Ref<UIProgressBar> m_pbDrawTime, m_pbAddDrawTime;
    Ref<UILabel> m_labelReloadTime, m_labelAddReloadTime;
    Ref<UIProgressBar> m_pbReloadTime, m_pbAddReloadTime;
    Ref<UILabel> m_labelAccuracy, m_labelAddAccuracy;
    Ref<UIProgressBar> m_pbAccuracy, m_pbAddAccuracy;
    Ref<UILabel> m_labelZoomIn;
    Ref<UIProgressBar> m_pbZoom;
    FIELDS(UIBowUpgradeInfo, m_labelDamage, m_labelAddDamage, m_pbDamage, m_pbAddDamage, m_labelRange, m_labelAddRange,
           m_pbRange, m_pbAddRange, m_labelHeartShot, m_labelAddHeartShot, m_pbHeartShot, m_pbAddHeartShot,
           m_labelLungShot, m_labelAddLungShot, m_pbLungShot, m_pbAddLungShot, m_labelHeadShot, m_labelAddHeadShot,
           m_pbHeadShot, m_pbAddHeadShot, m_labelDrawTime, m_labelAddDrawTime, m_pbDrawTime, m_pbAddDrawTime,
           m_labelReloadTime, m_labelAddReloadTime, m_pbReloadTime, m_pbAddReloadTime, m_labelAccuracy,
           m_labelAddAccuracy, m_pbAccuracy, m_pbAddAccuracy, m_labelZoomIn, m_pbZoom)

    // If `next` is null, nothing is added; if `nextRank` is null, the rank stays the same.
    void SetBowUpgradeInfo(const CRefBowLevelGroup& curr, const CRefBowLevelGroup* next, const CRefBowRankGroup* rank,
                           const CRefBowRankGroup* nextRank, int32_t zoomIn);
    void StartUpgrade(float time);  // counts up to the values after the upgrade

private:
    struct Line;
    std::vector<Line> lines() const;
    void showDamage();

    BowValues m_now, m_next;
};

}  // namespace archery
