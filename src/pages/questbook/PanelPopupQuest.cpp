/*
 * Runs the quest page: the season's header, the two tabs and the times that count down on both.
 * PlayPopupQuest picks the tab and opens the page, then OnIn subscribes to quest, level and
 * language changes, which all lead to Refresh. Between those events, updateTimes renews the times
 * twice a second and rebuilds the season's part when its state has changed. m_season holds the
 * state last shown, and m_hasProPass whether the pass was owned then.
 */
#include "pages/questbook/PanelPopupQuest.h"

#include "core/GameObjectUtility.h"
#include "data/tables/QuestTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/questbook/PanelPopupBuyProPass.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/LastTap.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupQuest);

using namespace GameObjectUtility;

static QuestManager& quests() {
    return *QuestManager::Instance();
}

void PanelPopupQuest::PlayPopupQuest(bool isQuest) {
    auto* page = PrefabManager::panel<PanelPopupQuest>();
    if (!page) return;
    // Must be set before Open, since OnIn resets the toggles to this tab.
    page->m_QuestStateType = isQuest ? PopupQuestStateType::Quest : PopupQuestStateType::QuestPass;
    page->Open();
}

void PanelPopupQuest::awake() {
    SafeSetClickEvent(m_objBuyProPass, [] { PanelPopupBuyProPass::Show(); });
    m_seasonTab.Awake();
    m_todayTab.Awake();
    if (m_ToggleController)
        m_ToggleController->SetCallback([this](const UIObjectToggle* toggle) {
            OnToggle(static_cast<PopupQuestStateType>(toggle->ToggleIndex()));
        });
}

void PanelPopupQuest::OnIn(bool) {
    // Hides the celebration in case the page was closed while it was still playing.
    SafeSetActive(m_aniProPassOpenDirection, false);
    m_hasProPass = quests().IsHaveQuestProPass();  // only a newly bought pass is celebrated
    quests().RefreshQuest.add(whileOpen(), [this] { Refresh(); });
    // Ignores accidental extra taps after a reward is claimed: the next quest has moved up under the finger, and its
    // "Go" button would leave the page.
    CNetworkManager::Instance().RewardDailyQuestAckEvent.add(whileOpen(),
                                                             [](const auto&) { LastTap::Instance().Outdate(); });
    AccountManager::Instance().RefreshLevelInfo.add(whileOpen(), [this](bool) { Refresh(); });  // may unlock duels
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { Refresh(); });
    if (m_ToggleController) m_ToggleController->ResetToggle(static_cast<int>(m_QuestStateType), true);
    startRoutine(updateTimes());
    if (quests().IsTutorialQuestComplete()) startRoutine(m_todayTab.Guide());
}

// The toggles themselves show and hide the objects of the two tabs.
void PanelPopupQuest::OnToggle(PopupQuestStateType type) {
    // Kept so that OnIn returns to the tab last used, unless PlayPopupQuest has chosen another one
    // in between.
    m_QuestStateType = type;
    if (type == PopupQuestStateType::QuestPass)
        m_seasonTab.Open();
    else
        m_todayTab.Open();
}

void PanelPopupQuest::Refresh() {
    // The depth returned here is handed to CalculationPanelDepth only after both tabs are
    // refreshed, so that call works on their new content. Keep the refreshes between the two
    // calls.
    const int depth = ResetPanelDepth();
    RefreshQuestPass();
    m_todayTab.Refresh();
    CalculationPanelDepth(depth);
    const auto count = [this](PopupQuestStateType tab, int rewards) {
        if (m_ToggleController) m_ToggleController->SetDataIndex(static_cast<int>(tab), {rewards});
    };
    count(PopupQuestStateType::QuestPass, quests().GetQuestPassRewardAbleCount());
    // The number on the day's tab covers quests and gifts together: two claimable quests and one
    // gift give 3.
    count(PopupQuestStateType::Quest, quests().GetDailyQuestRewrdAbleCount() + quests().GetDailyGiftRewardAbleCount());
}

// --- the season ---

PanelPopupQuest::Season PanelPopupQuest::season() {
    // The values are assigned by position, so their order must match the fields of Season.
    return {quests().IsRunningQuestPass(), quests().IsDormancyQuestPassAndRewardAble(), quests().IsProPassSaleEnd()};
}

void PanelPopupQuest::RefreshQuestPass() {
    // Must come first. RefreshQuestPassInfo ends in ShowSeasonTimes, which calls this method again
    // while m_season differs from the current state, so an old value here would make the two call
    // each other without end.
    m_season = season();
    RefreshQuestPassInfo();
    m_seasonTab.Refresh(m_season.isRunning || m_season.isRewardAble);
    // The exchange returns the old value and stores the new one, and the right side of && then
    // reads the stored one. Only a step from false to true counts as new. The value is stored even
    // if the page is not in, so such a purchase is not celebrated later.
    const bool isNew = !std::exchange(m_hasProPass, quests().IsHaveQuestProPass()) && m_hasProPass;
    if (isNew && IsIn()) startRoutine(PlayProPassOpenDirection());
}

void PanelPopupQuest::RefreshQuestPassInfo() {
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
    const bool hasPass = quests().IsHaveQuestProPass();
    SafeSetActive(m_objProPassActive, hasPass);
    // Together with the lines around it, this shows exactly one of three objects: the active pass
    // for owners, and for others the offer or the note that the sale has ended.
    SafeSetActive(m_objBuyProPass, !hasPass && !m_season.isSaleEnd);
    SafeSetActive(m_objProPassSaleEnd, !hasPass && m_season.isSaleEnd);
    showPoints();
    ShowSeasonTimes();
}

void PanelPopupQuest::showPoints() {
    const int unlocked = quests().QuestPassUnlockTierID();
    const bool isLast = unlocked >= DataManager::Instance().GetQuestPassLastTierID();
    // The page shows the tier being worked towards. With 4 unlocked out of 10 that is tier 5. With
    // all 10 unlocked it stays at 10, the points are hidden and the bar is full.
    const int tierID = isLast ? unlocked : unlocked + 1;
    const CRefQuestPass* tier = DataManager::Instance().GetQuestPassRef(static_cast<uint8_t>(tierID));
    // Shows the tier's number from the table, which need not equal its ID. The ID stands in only
    // if the tier has no row.
    SafeText(m_labelQuestPointNextTier, UIUtility::GetNumberChange(tier ? int{tier->TierNo} : tierID));
    const int points = quests().QuestPassPoint(), target = quests().QuestTargetPoint();
    SafeSetActive(m_labelQuestPoint, !isLast);
    SafeTextFormat(m_labelQuestPoint, "{0} / {1}", points, target);
    if (m_pbQuestPoint) m_pbQuestPoint->setValue(isLast ? 1 : UIUtility::ShareOf(points, target));
}

void PanelPopupQuest::ShowSeasonTimes() {
    const CNotifyQuestPassSeasonInfo* info = quests().QuestPassSeasonInfo();
    if (!info) return;
    // Time alone can end the season or the sale, so the state is computed anew and compared with
    // the one shown. After a change, RefreshQuestPass stores the new state and comes back here
    // through RefreshQuestPassInfo, and that inner call writes the times.
    if (season() != m_season) return RefreshQuestPass();
    const auto show = [](const Ref<UILabel>& label, DateTime end) {
        SafeText(label, UIUtility::GetTimeString(UIUtility::TimeUntil(end)));
    };
    show(m_labelEndTime, info->EndTime);
    show(m_labelRewardExpireTime, info->RewardEndTime);
    SafeSetActive(m_labelNextSeasonStartTime, quests().IsDormancyQuestPassAndNextStartTime());
    // The label is written only if a next start is known; otherwise it keeps its old text.
    if (info->NextSeasonStartTime) show(m_labelNextSeasonStartTime, *info->NextSeasonStartTime);
}

Routine PanelPopupQuest::PlayProPassOpenDirection() {
    // Without a clip there is nothing to wait for, so the object stays hidden.
    if (!m_aniProPassOpenDirection || !m_aniProPassOpenDirection->clip) co_return;
    SafeSetActive(m_aniProPassOpenDirection, true);
    // The wait below tests the reference again in each frame, because the animation may be gone
    // before it has finished.
    m_aniProPassOpenDirection->play(m_aniProPassOpenDirection->clip->clipName());
    while (m_aniProPassOpenDirection && m_aniProPassOpenDirection->isPlaying()) co_await nextFrame();
    SafeSetActive(m_aniProPassOpenDirection, false);
}

// --- time ---

void PanelPopupQuest::ShowTimes() {
    ShowSeasonTimes();
    m_todayTab.ShowTimes();
}

Routine PanelPopupQuest::updateTimes() {
    Routine opening = UntilOpen([this] {
        if (m_scvQuest) m_scvQuest->ResetPosition();
        ShowTimes();
    });
    co_await std::move(opening);
    // Updates first and waits afterwards, so the times are right as soon as the opening routine is
    // done and then every half second. Changes of the season's state are noticed at the same pace.
    for (;; co_await realSeconds(0.5f)) ShowTimes();
}

Routine PanelPopupQuest::OpenProPassPurchaseCoroutine() {
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    // Lets one more frame pass after the page's animation. The condition is asked only then, so it
    // reflects the moment at which the offer would appear.
    co_await nextFrame();
    if (quests().IsProPassPurchasePopupShow()) PanelPopupBuyProPass::Show();
}

}  // namespace archery
