/*
 * Keeps the season's head and its scrollable list of tiers in step with the player's progress and
 * the clock. RefreshQuestPass stores the season's three flags in m_season and sets the widgets
 * from them; ShowSeasonTimes compares that snapshot with fresh flags and starts the refresh again
 * when they differ. The list fills its rows through the callback that awake installs, so awake has
 * to run before OnInQuestPass resets the list. Each move of the list's clip chooses the shortcut
 * button's tier anew.
 */
#include "pages/questbook/QuestSeasonPage.h"

#include "core/GameObjectUtility.h"
#include "data/views/DataManager.h"
#include "pages/questbook/PanelPopupBuyProPass.h"
#include "player/quests/QuestManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using namespace GameObjectUtility;

static QuestManager& quests() {
    return *QuestManager::Instance();
}

void QuestSeasonPage::awake() {
    SafeSetClickEvent(m_objBuyProPass, [] { PanelPopupBuyProPass::Show(); });
    SafeSetClickEvent(m_ShortCutInfo, [this] { MoveShotCut(m_ShortCutInfo->TierID()); });
    if (m_panelQuestPass) m_panelQuestPass->onClipMove.add(this, [this](UIPanel&) { SetShotCutTier(); });
    if (!m_wcQuestPass) return;
    m_wcQuestPass->onInitializeItem = [](SceneObject* go, int, int index) {
        auto* slot = go->getComponent<UIQuestPassSlot>();
        const CRefQuestPass* tier = DataManager::Instance().GetQuestPassRefIndex(index);
        if (slot && tier) slot->SetSlotData(*tier);
    };
}

// --- the season ---

QuestSeasonPage::Season QuestSeasonPage::season() {
    // The values follow the order of Season's members. All three are bools, so a swap would still
    // compile.
    return {quests().IsRunningQuestPass(), quests().IsDormancyQuestPassAndRewardAble(), quests().IsProPassSaleEnd()};
}

void QuestSeasonPage::RefreshQuestPass() {
    // The snapshot has to come first. RefreshQuestPassInfo ends in ShowSeasonTimes, which calls
    // this method again while the snapshot differs from the current flags, so an old one would
    // recurse.
    m_season = season();
    RefreshQuestPassInfo();
    const bool isOpen = m_season.isRunning || m_season.isRewardAble;
    SafeSetActive(m_objQuestPass, isOpen);
    SafeSetActive(m_objFinish, !isOpen);
    if (m_wcQuestPass) m_wcQuestPass->UpdateItemForRefresh();
    // The exchange stores the new ownership and returns the old one, and the right side of && then
    // reads the new one. The result is true only for a step from false to true.
    const bool isNew = !std::exchange(m_hasProPass, quests().IsHaveQuestProPass()) && m_hasProPass;
    if (isNew && IsIn()) startRoutine(PlayProPassOpenDirection());
}

void QuestSeasonPage::RefreshQuestPassInfo() {
    const auto picture = [](const Ref<UITexture>& widget, const std::string& name) {
        if (widget) widget->mainTexture = ResourceManager::GetQuestIcon(name);
    };
    const std::string artwork = QuestPass::QuestPassMainAssetID();
    picture(m_texQuestMain, artwork);
    picture(m_texQuestMainBack, artwork + "Back");
    SafeText(m_labelSeason, quests().QuestPassSeasonNumText());
    SafeText(m_labelSeasonName, QuestPass::QuestPassSeasonName());
    SafeSetActive(m_objEndTime, m_season.isRunning);
    SafeSetActive(m_objRewardExpireTime, m_season.isRewardAble);
    // Exactly one of the three pass widgets is active: owned, for sale, or no longer for sale.
    const bool hasPass = quests().IsHaveQuestProPass();
    SafeSetActive(m_objProPassActive, hasPass);
    SafeSetActive(m_objBuyProPass, !hasPass && !m_season.isSaleEnd);
    SafeSetActive(m_objProPassSaleEnd, !hasPass && m_season.isSaleEnd);
    showPoints();
    ShowSeasonTimes();
}

void QuestSeasonPage::showPoints() {
    const int unlocked = quests().QuestPassUnlockTierID();
    const bool isLast = unlocked >= DataManager::Instance().GetQuestPassLastTierID();
    // Shows the tier being worked towards: with tier 4 unlocked of 30 that is tier 5. At the last
    // tier it stays on that tier, hides the points and fills the bar.
    const int tierID = isLast ? unlocked : unlocked + 1;
    const CRefQuestPass* tier = DataManager::Instance().GetQuestPassRef(static_cast<uint8_t>(tierID));
    SafeText(m_labelQuestPointNextTier, UIUtility::GetNumberChange(tier ? int{tier->TierNo} : tierID));
    const int points = quests().QuestPassPoint(), target = quests().QuestTargetPoint();
    SafeSetActive(m_labelQuestPoint, !isLast);
    SafeTextFormat(m_labelQuestPoint, "{0} / {1}", points, target);
    if (m_pbQuestPoint) m_pbQuestPoint->setValue(isLast ? 1 : UIUtility::ShareOf(points, target));
}

void QuestSeasonPage::ShowSeasonTimes() {
    const CNotifyQuestPassSeasonInfo* info = quests().QuestPassSeasonInfo();
    if (!info) return;
    // The refresh comes back here with a matching snapshot and writes the times then, so this call
    // can end.
    if (season() != m_season) return RefreshQuestPass();
    const auto show = [](const Ref<UILabel>& label, DateTime end) {
        SafeText(label, UIUtility::GetTimeString(UIUtility::TimeUntil(end)));
    };
    show(m_labelEndTime, info->EndTime);
    show(m_labelRewardExpireTime, info->RewardEndTime);
    SafeSetActive(m_labelNextSeasonStartTime, quests().IsDormancyQuestPassAndNextStartTime());
    if (info->NextSeasonStartTime) show(m_labelNextSeasonStartTime, *info->NextSeasonStartTime);
}

Routine QuestSeasonPage::PlayProPassOpenDirection() {
    if (!m_aniProPassOpenDirection || !m_aniProPassOpenDirection->clip) co_return;
    SafeSetActive(m_aniProPassOpenDirection, true);
    m_aniProPassOpenDirection->play(m_aniProPassOpenDirection->clip->clipName());
    while (m_aniProPassOpenDirection && m_aniProPassOpenDirection->isPlaying()) co_await nextFrame();
    SafeSetActive(m_aniProPassOpenDirection, false);
}

// --- the tiers ---

void QuestSeasonPage::OnInQuestPass() {
    if (m_wcQuestPass)
        m_wcQuestPass->ResetContents(DataManager::Instance().GetQuestPassCount(), quests().GetQuestPassTierPos() - 1);
    SetShotCutTier();
}

// The next outstanding tier below those in sight.
void QuestSeasonPage::SetShotCutTier() {
    // Runs on each clip move. Rows that are inactive or whose position lies outside the panel
    // don't count, and the highest tier ID among the others is where the search starts.
    if (!m_ShortCutInfo || !m_wcQuestPass || !m_panelQuestPass) return;
    uint8_t lastViewID = 0;
    for (int i = 0; i < m_wcQuestPass->object().childCount(); ++i) {
        const SceneObject& row = *m_wcQuestPass->object().child(i);
        const auto* slot = row.getComponent<UIQuestPassSlot>();
        if (slot && row.activeSelf() && m_panelQuestPass->shows(row.position()))
            lastViewID = std::max(lastViewID, slot->TierID());
    }
    const uint8_t next = lastViewID > 0 ? DataManager::Instance().GetQuestPassShortcut(lastViewID) : 0;
    // An unchanged tier is not filled again while scrolling. Zero is passed on regardless: the
    // button's ID starts at 0, so a comparison alone would not hide it the first time.
    if (next == 0 || next != m_ShortCutInfo->TierID()) m_ShortCutInfo->SetSlotData(next);
}

void QuestSeasonPage::MoveShotCut(uint8_t tierID) {
    // List indices start at 0 and tier IDs at 1, so tier 7 scrolls to index 6. Zero means that
    // there is no target.
    if (m_wcQuestPass && tierID > 0) m_wcQuestPass->StartScrollMoveSpring(tierID - 1, WrapContentMoveTypes::LeftorTop);
}

}  // namespace archery
