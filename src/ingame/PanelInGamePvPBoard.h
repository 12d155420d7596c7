#pragma once

// What the display of a duel tells of both players: the scoreboard with the clock, and a box that reports each of
// the opponent's rounds. On each of the two animals only a player's best round counts.

#include <array>

#include "ingame/PanelIngameHunt.h"
#include "net/game/GS2CProtocolData.h"

namespace archery {

class PanelInGamePvPBoard : public PanelIngameHunt {
public:
    // --- set in the template ---
    Ref<UILabel> m_labelDuelTime;
    Ref<SceneObject> m_btnGiveUp;
    Ref<UILabel> m_labelMyName, m_labelPointMy, m_labelOpponentName, m_labelPointOpponent;
    Ref<UITexture> m_texMyCountry, m_texOpponentCountry;
    Ref<UITexture> m_texAnimal1, m_texAnimal2;
    Ref<UILabel> m_labelAnimal1, m_labelScoreMy1, m_labelScoreOpponent1;
    Ref<UILabel> m_labelAnimal2, m_labelScoreMy2, m_labelScoreOpponent2;
    Ref<Animation> m_aniOppoentHunt;
    std::shared_ptr<AnimationClip> m_clipOpponentHuntIntro, m_clipOpponentHuntOutro;
    Ref<SceneObject> m_objOpHunting, m_objOpHuntingFail, m_objOpHuntingSuccess;  // how the round stands
    Ref<SceneObject> m_objHunted;                                                // what it has brought
    Ref<UITexture> m_texOpHuntingAnimal;
    Ref<UILabel> labelOpHuntingAnimalName, m_labelOpScore;
    Ref<UIGrid> m_gridOpConsumItem;
    std::vector<Ref<UIConsumItemInfo>> m_listOpHuntingCounsumItems;  // one for each effect
    FIELDS_DERIVED(PanelInGamePvPBoard, PanelIngameHunt, m_labelDuelTime, m_btnGiveUp, m_labelMyName, m_labelPointMy,
                   m_labelOpponentName, m_labelPointOpponent, m_texMyCountry, m_texOpponentCountry, m_texAnimal1,
                   m_texAnimal2, m_labelAnimal1, m_labelScoreMy1, m_labelScoreOpponent1, m_labelAnimal2,
                   m_labelScoreMy2, m_labelScoreOpponent2, m_aniOppoentHunt, m_clipOpponentHuntIntro,
                   m_clipOpponentHuntOutro, m_objOpHunting, m_objOpHuntingFail, m_objOpHuntingSuccess, m_objHunted,
                   m_texOpHuntingAnimal, labelOpHuntingAnimalName, m_labelOpScore, m_gridOpConsumItem,
                   m_listOpHuntingCounsumItems)

    // --- for the phase ---
    void UpdateTimerDuel(double sec);  // also offers to give up: late, and to whoever is far behind

    void OnAwake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

protected:
    using RoundEndInfo = CNotifyHuntingRoundEndInfo;

    void SetInGameMode();  // a new duel: its animals and players, and no scores yet
    void addScore(const RoundEndInfo& round);
    bool isAhead(int32_t animalID) const;  // only a higher score is
    void SetOpponetHutingResult(const RoundEndInfo& round);

    // On the animal of the player's own lure, and on that of the opponent's.
    struct AnimalScore {
        int32_t animalID = 0, my = 0, opponent = 0;
    };
    std::array<AnimalScore, 2> m_scores;

private:
    void InitOpponetHuntingInfo();
    void StartOpponetHuting();
    void showOpponentRound(bool isOn);
    Routine playOpponentRound();

    void showPlayers();
    void showAnimals();
    void showScores();
    int32_t total(int32_t AnimalScore::*side) const;

    RoutineSlot m_OpponentResultCoroutine;
};

// Plays a clip from its start, also when it plays already.
void PlayAnimaition(const Ref<Animation>& animation, const std::shared_ptr<AnimationClip>& clip);

}  // namespace archery
