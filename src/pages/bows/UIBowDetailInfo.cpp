/*
 * Fills the panel with one bow's stats and chooses between the button to the rank-up page and the
 * level condition for it. Both SetDetailBowInfo overloads work out stats, level and rank, then
 * hand them to SetBowDetailInfo, which writes the labels. That method also stores the bow's ID.
 * The click handler from awake() reads the ID at the time of the tap, so it follows whichever bow
 * was set last.
 */
#include "pages/bows/UIBowDetailInfo.h"

#include "core/CommonDefine.h"
#include "core/GameObjectUtility.h"
#include "data/tables/BowStats.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/bows/BowValues.h"
#include "pages/bows/PanelPopupBowRankUp.h"
#include "player/account/AccountManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIBowDetailInfo);

using namespace GameObjectUtility;

void UIBowDetailInfo::awake() {
    SafeSetClickEvent(m_btnRankUpgrade, [this] { PanelPopupBowRankUp::PlayPopupBowRankUp(m_BowID); });
}

// A bow that the player does not own is shown with the stats of level 1, without the bonus of a rank.
void UIBowDetailInfo::SetDetailBowInfo(const CRefBow& bow) {
    // An owned bow without computed stats is treated like one that is not owned.
    const auto own = AccountManager::Instance().GetBowEquipment(bow.BowID);
    if (own && own->BowStat()) return SetBowDetailInfo(bow, *own->BowStat(), own->Level(), own->Rank());
    const CRefBowLevelGroup* first = DataManager::Instance().GetBowLevelGroupRef(bow.LevelGroupID, 1);
    // The labels show level 0 and rank 0 here, although the stats come from the row of level 1.
    // Without that row, default stats are shown.
    SetBowDetailInfo(bow, first ? BowStats(*first, nullptr) : CBowInfo::CStatInfo{}, 0, 0);
}

void UIBowDetailInfo::SetDetailBowInfo(const CRefBow& bow, int32_t level, int32_t rank) {
    const DataManager& data = DataManager::Instance();
    // Stands in when the level has no row, because BowStats takes the level row by reference. The
    // rank row is passed as a pointer and may be null.
    static const CRefBowLevelGroup unknown;
    const CRefBowLevelGroup* row = data.GetBowLevelGroupRef(bow.LevelGroupID, level);
    SetBowDetailInfo(bow, BowStats(row ? *row : unknown, data.GetBowRankGroupRef(bow.RankGroupID, rank)), level, rank);
}

void UIBowDetailInfo::SetBowDetailInfo(const CRefBow& bow, const CBowInfo::CStatInfo& stats, int32_t level,
                                       int32_t rank) {
    m_BowID = bow.BowID;
    showNextRank(bow, level, rank);
    CommonDefine::SetBowRarity(m_labelRarity.get(), static_cast<EBowRarity>(bow.Rarity), false);
    SafeText(m_labelName, LocalizeUtility::Localize(bow.Name));
    SafeText(m_labelLevel, UIUtility::GetNumberChange(level));
    SafeText(m_labelRank, UIUtility::GetNumberChange(rank));

    const BowValues values(stats);
    // The sign goes in front of the number, so the shot multipliers read like "x1.5".
    const auto show = [](const Ref<UILabel>& label, float value, const char* sign = "") {
        SafeText(label, sign + UIUtility::GetNumberChange(value, "0.##"));
    };
    SafeText(m_labelDamage, UIUtility::RangeText(values.MinDamage, values.MaxDamage, "~"));
    show(m_labelRange, values.Range);
    show(m_labelHeartShot, values.HeartShot, "x");
    show(m_labelLungShot, values.LungShot, "x");
    show(m_labelHeadShot, values.HeadShot, "x");
    show(m_labelDrawTime, values.DrawSpeed);
    show(m_labelReloadTime, values.ReloadSpeed);
    show(m_labelAccuracy, values.Accuracy);
    show(m_labelZoomIn, BowValues::Zoom(bow.Zoom));
}

// Shows the button, the condition, or neither. If rank 3 requires level 10, a bow of rank 2 shows
// the condition at level 9 and the button at level 10. At MaxRank, or without a row for the next
// rank, both are hidden.
void UIBowDetailInfo::showNextRank(const CRefBow& bow, int32_t level, int32_t rank) {
    const CRefBowRankGroup* next =
        rank < bow.MaxRank ? DataManager::Instance().GetBowRankGroupRef(bow.RankGroupID, rank + 1) : nullptr;
    const bool isWaiting = next && level < next->BowLevelRequired;
    SafeSetActive(m_btnRankUpgrade, next && !isWaiting);
    SafeSetActive(m_labelRankUpCondition, isWaiting);
    if (isWaiting)
        SafeText(m_labelRankUpCondition,
                 LocalizeUtility::LocalizeFormat("Bow_RankUpCondition", next->BowLevelRequired));
}

}  // namespace archery
