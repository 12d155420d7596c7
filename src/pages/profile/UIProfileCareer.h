/*
 * Groups the labels for a player's hunting, duel and championship figures in one component, with
 * SetUIData as the single call for their data.
 */
#pragma once

// What the player has achieved in hunts, duels and rankings.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"

namespace archery {

class UIProfileCareer : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelAnimalHunted, m_labelAnimalSpeciedCollected;
    Ref<UILabel> m_labelTrophies, m_labelDuelWin, m_labelDuelWinRate, m_labelDuelWinStreak;
    Ref<UILabel> m_labelChampionshipWin, m_labelAnimalRankTop100, m_labelAnimalRankWin;
    // Repeats the labels declared above, in the same order, so a label added there belongs here
    // too.
    FIELDS(UIProfileCareer, m_labelAnimalHunted, m_labelAnimalSpeciedCollected, m_labelTrophies, m_labelDuelWin,
           m_labelDuelWinRate, m_labelDuelWinStreak, m_labelChampionshipWin, m_labelAnimalRankTop100,
           m_labelAnimalRankWin)

    void SetUIData();
};

}  // namespace archery
