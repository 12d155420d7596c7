/*
 * Fills the career statistics of the profile page from three sources in AccountManager: the kill
 * counts, the duel record and the ranking record. SetUIData() only reads them and writes every
 * label anew, so it can be called again whenever the page opens.
 */
#include "pages/profile/UIProfileCareer.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/AccountManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIProfileCareer);

using GameObjectUtility::SafeText;
using UIUtility::GetNumberChange;

// Draws count as played: 3 wins, 1 draw and 4 defeats give 3 / 8 * 100 = 37.5. Without any duel
// the result is 0, which avoids dividing zero by zero.
static std::string winRate(const CNotifyDuelMatchRecordInfo& duels) {
    const auto wins = static_cast<float>(duels.TotalWinCnt);
    const float played = wins + static_cast<float>(duels.TotalDrawCnt) + static_cast<float>(duels.TotalLoseCnt);
    return UIUtility::GetPercent(played > 0 ? wins / played * 100 : 0, "0.#");
}

// Before the player's first duel or ranking there is no record: zeros are shown.
void UIProfileCareer::SetUIData() {
    const AccountManager& account = AccountManager::Instance();
    int species = 0;
    int64_t hunted = 0;
    // Fills both variables by reference: the number of different species and the total number of
    // animals.
    account.GetAnimalKillCount(species, hunted);
    SafeText(m_labelAnimalHunted, GetNumberChange(hunted));
    SafeText(m_labelAnimalSpeciedCollected, GetNumberChange(species));

    // Falls back to an empty record, so the lines below need no null checks. The ranking record
    // further down works the same way.
    const auto duels = account.DuelMatchInfo() ? *account.DuelMatchInfo() : CNotifyDuelMatchRecordInfo();
    SafeText(m_labelTrophies, GetNumberChange(duels.BestTrophy));
    SafeText(m_labelDuelWin, GetNumberChange(duels.TotalWinCnt));
    SafeText(m_labelDuelWinRate, winRate(duels));
    SafeText(m_labelDuelWinStreak, GetNumberChange(duels.BestWinningStreakCnt));

    const auto careers =
        account.RankingCareersInfo() ? *account.RankingCareersInfo() : CNotifyProfileRankingCareersInfo();
    SafeText(m_labelChampionshipWin, GetNumberChange(careers.ChampionshipRankingTop1Cnt));
    SafeText(m_labelAnimalRankTop100, GetNumberChange(careers.AnimalRankingTop100Cnt));
    SafeText(m_labelAnimalRankWin, GetNumberChange(careers.AnimalRankingTop1Cnt));
}

}  // namespace archery
