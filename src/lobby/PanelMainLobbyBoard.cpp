/*
 * Fills the quest, event and ranking buttons of the home page and opens their pages. Each refresh
 * method reads the current state from the managers, so it can be called again whenever something
 * changes; the derived page does so from its event handlers. RefreshQuest() also stores in
 * m_isQuestPass which page the quest button opens, and the tap handler uses it later. Taps that
 * open a page call hideCoachMark() first, which the derived page overrides.
 */
#include "lobby/PanelMainLobbyBoard.h"

#include "assets/ResourceManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/QuestTables.h"
#include "data/views/DataManager.h"
#include "net/game/QuestInfos.h"
#include "pages/events/PanelPopupEventQuest.h"
#include "pages/events/PanelPopupEventQuestDetailInfo.h"
#include "pages/leaderboards/seasons/PanelPopupRankingChampionShip.h"
#include "pages/leaderboards/seasons/PanelPopupRankingWinpoint.h"
#include "pages/questbook/PanelPopupQuest.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"

namespace archery {

using namespace GameObjectUtility;

void PanelMainLobbyBoard::awake() {
    // The parts are given by position, in the same order for both rankings: root, off button,
    // count, rank label.
    m_championship.SetParts({m_objChampionship, m_btnChampionshipOff, m_objChampionshipCount, m_labelChampionshipRank});
    m_winpoint.SetParts({m_objWinpoint, m_btnWinpointOff, m_objWinpointCount, m_labelWinpointRank});
    const auto openChampionship = [this] {
        hideCoachMark();
        m_championship.SetSeen();
        PanelPopupRankingChampionShip::PlayPopupRankingChampionship();
    };
    const auto openWinpoint = [this] {
        hideCoachMark();
        m_winpoint.SetSeen();
        PanelPopupRankingWinpoint::PlayPopupRankingWinpoint();
    };
    // The normal and the off button share one handler, so the page opens in either state.
    SafeSetClickEvent(m_btnChampionship, openChampionship);
    SafeSetClickEvent(m_btnChampionshipOff, openChampionship);
    SafeSetClickEvent(m_btnWinpoint, openWinpoint);
    SafeSetClickEvent(m_btnWinpointOff, openWinpoint);
    SafeSetClickEvent(m_btnQuest, [this] {
        // True opens the quests, false the quest pass. A completed tutorial quest wins over a
        // claimable pass reward, so the player lands where that quest is.
        const bool isTutorial = QuestManager::Instance()->IsTutorialQuestComplete();
        hideCoachMark();
        PanelPopupQuest::PlayPopupQuest(isTutorial || !m_isQuestPass);
    });
    SafeSetClickEvent(btnEventQuest, [this] {
        hideCoachMark();
        PanelPopupEventQuest::PlayPopupEventQuest();
    });
    for (UIObjectSimpleEventQuestInfo* tile : {scriptEventQuestSlot1.get(), scriptEventQuestSlot2.get()}) {
        if (!tile) continue;
        tile->SetCallback([this](const EventQuestData& quest) {
            hideCoachMark();
            PanelPopupEventQuestDetailInfo::PlayPopupEventQuest(quest.CampaignID);
        });
        // Reads the whole list again, so that a later quest can move up into the tile and the
        // badge is recounted.
        tile->OnOver = [this] { RefreshEventQuest(); };
    }
}

// --- quests ---

void PanelMainLobbyBoard::showQuestLook(const Ref<SceneObject>& look) {
    // Goes through all three looks, so showing one also hides the other two.
    for (const auto& one : {m_objNormalQuest, m_objClaimQuest, m_objQuestInfo}) SafeSetActive(one, one == look);
}

// Claimable rewards come first, then the progress towards the next reward.
void PanelMainLobbyBoard::RefreshQuest() {
    const QuestManager& quests = *QuestManager::Instance();
    // Stops a countdown left from an earlier refresh; only the break between seasons starts it
    // again below.
    m_QuestPassNextStartTimeCoroutine.clear();
    const bool hasDaily = quests.GetDailyGiftRewardAbleCount() + quests.GetDailyQuestRewrdAbleCount() > 0;
    // With 1 daily and 2 pass rewards, the button opens the quests; with 0 and 2, it opens the
    // pass. Without any reward this is false, so a tap opens the quests even while the button
    // shows the progress of the pass.
    m_isQuestPass = !hasDaily && quests.GetQuestPassRewardAbleCount() > 0;
    if (hasDaily || m_isQuestPass) return showQuestLook(m_objClaimQuest);

    // At most one of the three states holds: a pass with tiers left comes before a daily quest,
    // and that before the break between seasons. If none holds, the normal look is shown.
    const bool isPassOpen = quests.IsRunningQuestPass() && !quests.IsLastTierUnlock();
    const CDailyQuestInfo* daily = isPassOpen ? nullptr : quests.GetDailyQuestProgressInfo();
    const bool isBreak = !isPassOpen && !daily && quests.IsDormancyQuestPassAndNextStartTime();
    SafeSetActive(m_objQuestInfoOn, !isBreak);
    SafeSetActive(m_objQuestPassEnd, isBreak);
    showQuestLook(isPassOpen || daily || isBreak ? m_objQuestInfo : m_objNormalQuest);
    if (isPassOpen) SetQuestPassInfo();
    if (daily) SetQuestInfo(*daily);
    if (!isBreak) return;
    SetQuestButtonTexture(quests.QuestPassMainAssetIDButton());
    // The start time is dereferenced without a check, so this may run only when isBreak has
    // established that there is a next season.
    m_QuestPassNextStartTimeCoroutine.play(
        this, UIUtility::CountDown(m_labelQuestPassNextTime, *quests.NextSeasonStartTime()));
}

void PanelMainLobbyBoard::SetQuestPassInfo() {
    const QuestManager& quests = *QuestManager::Instance();
    SetQuestButtonTexture(quests.QuestPassMainAssetIDButton());
    SafeSetActive(m_objQuestPassInfo, true);
    // The tier being worked towards is the one after the last unlocked: with 4 unlocked, tier 5 is
    // looked up. If the table lacks it, the computed number itself is shown.
    const auto next = static_cast<uint8_t>(quests.QuestPassUnlockTierID() + 1);
    const CRefQuestPass* tier = DataManager::Instance().GetQuestPassRef(next);
    SafeText(m_labelQuestPassNextTier, std::to_string(tier ? tier->TierNo : next));
    SetQuestButtonCommon(quests.QuestPassPoint(), quests.QuestTargetPoint(), quests.QuestPassSeasonName());
}

void PanelMainLobbyBoard::SetQuestInfo(const CDailyQuestInfo& quest) {
    const QuestManager& quests = *QuestManager::Instance();
    SetQuestButtonTexture(QuestManager::DefaultQuestMainButton);
    // The tier display belongs to the pass and would otherwise remain from an earlier refresh.
    SafeSetActive(m_objQuestPassInfo, false);
    SetQuestButtonCommon(quest.ProgressCnt, quest.CompleteCnt,
                         quests.GetDailyQuestName(quest.QuestID, quest.QuestType));
}

// Shared by pass and daily quest: 3 points of 10 give the text "3 / 10", and the bar is set from
// the same two numbers.
void PanelMainLobbyBoard::SetQuestButtonCommon(int32_t point, int32_t targetPoint, const std::string& name) {
    SafeText(m_lableQuestTitle, name);
    SafeTextFormat(m_labelQuestPassCount, "{0} / {1}", point, targetPoint);
    if (m_pbQuestPass) m_pbQuestPass->setValue(UIUtility::ShareOf(point, targetPoint));
}

void PanelMainLobbyBoard::SetQuestButtonTexture(const std::string& icon) {
    // Compares with the previous icon while storing the new one, so an unchanged icon is not
    // fetched again. The texture is checked first, so no icon is remembered that was never shown.
    if (!m_texQuestPassBack || icon == std::exchange(m_QuestPassAssetID, icon)) return;
    m_texQuestPassBack->mainTexture = ResourceManager::GetQuestIcon(icon);
}

// --- event quests ---

void PanelMainLobbyBoard::RefreshEventQuest() {
    // The tiles show the first two quests, but the badge counts all of them. With three quests,
    // one of which has points, both tiles are filled and the badge says 2. A tile without a quest
    // is cleared.
    const auto quests = QuestManager::Instance()->GetEventQuests(true);
    const auto show = [&](const Ref<UIObjectSimpleEventQuestInfo>& tile, size_t index) {
        if (!tile) return;
        if (index < quests.size())
            tile->SetData(quests[index]);
        else
            tile->Clear();
    };
    show(scriptEventQuestSlot1, 0);
    show(scriptEventQuestSlot2, 1);
    const auto untouched = std::ranges::count_if(quests, [](const auto& quest) { return !quest->HasPoints(); });
    SafeSetActive(btnEventQuest, !quests.empty());
    SafeSetActive(objRootEventQuestBadge, untouched > 0);
    SafeText(labelEventQuestBadge, std::to_string(untouched));
    QuestManager::Instance()->CheckNeedResetWeeklyEventQuest();
}

// --- rankings ---

void PanelMainLobbyBoard::RefreshRankSeasonInfo(bool isOnIn) {
    m_championship.SetVisible(true);
    m_championship.RefreshSeason();
    // The win point ranking belongs to duels, so its button stays hidden and is not refreshed
    // until the player may duel.
    const bool isDuelOpen = AccountManager::Instance().IsUnlockDuel();
    m_winpoint.SetVisible(isDuelOpen);
    if (isDuelOpen) m_winpoint.RefreshSeason();
    if (!isOnIn) return;
    RefreshRankInfo(ERankingType::Championship);
    RefreshRankInfo(ERankingType::WinPoint);
}

void PanelMainLobbyBoard::RefreshRankInfo(ERankingType type) {
    // Checks the unlocking again because this is also called directly by the ranking event,
    // without RefreshRankSeasonInfo().
    if (type == ERankingType::WinPoint && AccountManager::Instance().IsUnlockDuel()) m_winpoint.RefreshRank();
    if (type == ERankingType::Championship) m_championship.RefreshRank();
}

}  // namespace archery
