#pragma once

// A bow's stats, and the button to its next rank once its level is high enough.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "net/game/ItemInfos.h"

namespace archery {

struct CRefBow;

class UIBowDetailInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelName, m_labelRarity, m_labelLevel, m_labelRank, m_labelDamage, m_labelRange, m_labelHeartShot,
        m_labelLungShot, m_labelHeadShot, m_labelDrawTime, m_labelReloadTime, m_labelAccuracy, m_labelZoomIn,
        m_labelRankUpCondition;
    Ref<SceneObject> m_btnRankUpgrade;
    FIELDS(UIBowDetailInfo, m_labelName, m_labelRarity, m_labelLevel, m_labelRank, m_labelDamage, m_labelRange,
           m_labelHeartShot, m_labelLungShot, m_labelHeadShot, m_labelDrawTime, m_labelReloadTime, m_labelAccuracy,
           m_labelZoomIn, m_labelRankUpCondition, m_btnRankUpgrade)

    void SetDetailBowInfo(const CRefBow& bow);                               // the player's own, else as at level 1
    void SetDetailBowInfo(const CRefBow& bow, int32_t level, int32_t rank);  // of any player

    void awake() override;

private:
    void SetBowDetailInfo(const CRefBow& bow, const CBowInfo::CStatInfo& stats, int32_t level, int32_t rank);
    void showNextRank(const CRefBow& bow, int32_t level, int32_t rank);

    int32_t m_BowID = 0;
};

}  // namespace archery
