/*
 * Shows a bow's stats before and after an upgrade, and animates the change. SetBowUpgradeInfo has
 * to run first: it stores both sets of values in m_now and m_next, which showDamage() and
 * StartUpgrade() read. Stats with a single value go through the table from lines(), so that
 * display and animation use the same widgets and formats. Damage is handled apart, and zoom has no
 * value after the upgrade.
 */
#include "pages/bows/UIBowUpgradeInfo.h"

#include "core/CommonDefine.h"
#include "core/GameObjectUtility.h"
#include "data/tables/BowStats.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIBowUpgradeInfo);

using namespace GameObjectUtility;

// The widgets of one stat. Damage is not among these stats, since it is a range of two numbers.
struct UIBowUpgradeInfo::Line {
    // A pointer to a member, so that one loop can read the same stat from both m_now and m_next.
    float BowValues::*value;
    float longest;  // the value that fills the bar
    std::string format, digits;
    Ref<UILabel> now, added;
    Ref<UIProgressBar> bar, nextBar;
};

// Each row lists its entries in the order of Line's fields, with the label and bar of the current
// value before those of the upgrade. Two widgets of the same type that trade places would still
// compile.
std::vector<UIBowUpgradeInfo::Line> UIBowUpgradeInfo::lines() const {
    using V = BowValues;
    using C = CommonDefine;
    return {{&V::Range, C::StatMaxRange, "{0}", "0", m_labelRange, m_labelAddRange, m_pbRange, m_pbAddRange},
            {&V::HeartShot, C::StatMaxHeartShot, "x{0}", "0.##", m_labelHeartShot, m_labelAddHeartShot, m_pbHeartShot,
             m_pbAddHeartShot},
            {&V::LungShot, C::StatMaxLungShot, "x{0}", "0.##", m_labelLungShot, m_labelAddLungShot, m_pbLungShot,
             m_pbAddLungShot},
            {&V::HeadShot, C::StatMaxHeadShot, "x{0}", "0.##", m_labelHeadShot, m_labelAddHeadShot, m_pbHeadShot,
             m_pbAddHeadShot},
            {&V::DrawSpeed, C::StatMaxDrawSpeed, "{0}", "0.##", m_labelDrawTime, m_labelAddDrawTime, m_pbDrawTime,
             m_pbAddDrawTime},
            {&V::ReloadSpeed, C::StatMaxReloadSpeed, "{0}", "0.##", m_labelReloadTime, m_labelAddReloadTime,
             m_pbReloadTime, m_pbAddReloadTime},
            {&V::Accuracy, C::StatMaxAccuracy, "{0}", "0.##", m_labelAccuracy, m_labelAddAccuracy, m_pbAccuracy,
             m_pbAddAccuracy}};
}

// A value beyond the longest one just fills the bar: 120 of 100 gives 1.2, which is clamped to 1.
// The longest value must be above 0.
static void showBar(const Ref<UIProgressBar>& bar, float value, float longest) {
    if (bar) bar->setValue(std::clamp(value / longest, 0.0f, 1.0f));
}

void UIBowUpgradeInfo::SetBowUpgradeInfo(const CRefBowLevelGroup& curr, const CRefBowLevelGroup* next,
                                         const CRefBowRankGroup* rank, const CRefBowRankGroup* nextRank,
                                         int32_t zoomIn) {
    m_now = BowValues(BowStats(curr, rank));
    // Without a next level row, the values stay equal even if nextRank is given. To show a rank-up
    // alone, the caller therefore has to pass a level row as next too.
    m_next = next ? BowValues(BowStats(*next, nextRank ? nextRank : rank)) : m_now;
    showDamage();
    for (const Line& line : lines()) {
        const float now = m_now.*line.value, next = m_next.*line.value;
        SafeTextFormat(line.now, line.format, UIUtility::GetNumberChange(now, line.digits));
        const std::string added = UIUtility::GetNumberChange(next - now, line.digits);
        // The formatted text is compared as well, so that a gain too small for the stat's digits
        // does not appear as "+0". A range that grows by 0.3 is such a case, since its format has
        // no decimals. A stat that falls gets no label either.
        SafeSetActive(line.added, next > now && added != "0");
        SafeText(line.added, "+" + added);
        showBar(line.bar, now, line.longest);
        showBar(line.nextBar, next, line.longest);
    }
    const float zoom = BowValues::Zoom(zoomIn);
    SafeText(m_labelZoomIn, UIUtility::GetNumberChange(zoom, "0.##"));
    showBar(m_pbZoom, zoom, CommonDefine::StatMaxZoom);
}

// The gain is the difference of each end: from 10-20 to 12-25 it is 2 and 5. One rising end is
// enough to show it. The bars follow the maximum damage.
void UIBowUpgradeInfo::showDamage() {
    const int32_t min = m_next.MinDamage - m_now.MinDamage, max = m_next.MaxDamage - m_now.MaxDamage;
    SafeText(m_labelDamage, UIUtility::RangeText(m_now.MinDamage, m_now.MaxDamage, " ~ "));
    SafeSetActive(m_labelAddDamage, min > 0 || max > 0);
    SafeText(m_labelAddDamage, "+" + UIUtility::RangeText(min, max, "~"));
    showBar(m_pbDamage, static_cast<float>(m_now.MaxDamage), CommonDefine::StatMaxDamage);
    showBar(m_pbAddDamage, static_cast<float>(m_next.MaxDamage), CommonDefine::StatMaxDamage);
}

void UIBowUpgradeInfo::StartUpgrade(float time) {
    // The target is read from the longer bar, which SetBowUpgradeInfo has already set and clamped.
    // Without that bar, the stat's own bar stays where it is.
    const auto end = [](const Ref<UIProgressBar>& next, const Ref<UIProgressBar>& own) {
        return next ? next->value() : own ? own->value() : 0;
    };
    if (m_next.MaxDamage > m_now.MaxDamage || m_next.MinDamage > m_now.MinDamage) {
        // The values after the upgrade decide the format. If both ends are then equal, one number
        // is counted up and the lower end is passed as 0.
        const bool isRange = m_next.MinDamage != m_next.MaxDamage;
        startRoutine(UIUtility::UpgradeDirectCoroutine(
            isRange ? "{0} ~ {1}" : "{0}", m_labelDamage, m_now.MaxDamage, m_next.MaxDamage, m_pbDamage,
            end(m_pbAddDamage, m_pbDamage), time, isRange ? m_now.MinDamage : 0, isRange ? m_next.MinDamage : 0));
    }
    // Stats that do not rise keep their number and bar.
    for (const Line& line : lines())
        if (m_next.*line.value > m_now.*line.value)
            startRoutine(UIUtility::UpgradeDirectCoroutine(line.format, line.now, m_now.*line.value, m_next.*line.value,
                                                           line.bar, end(line.nextBar, line.bar), time, line.digits));
}

}  // namespace archery
