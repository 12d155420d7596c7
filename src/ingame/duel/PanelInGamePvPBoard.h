#pragma once

// The part of the duel display that is about both players: the scoreboard with the clock, and a box that reports each
// of the opponent's rounds. For each of the two animals only a player's best round counts.

#include <array>

#include "ingame/display/PanelIngameHunt.h"
#include "pages/profile/PhotoManager.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CNotifyHuntingRoundEndInfo;
}

class PanelInGamePvPBoard : public PanelIngameHunt {
public:
    // --- set in the template ---
    Ref<UILabel> m_labelDuelTime;
    Ref<SceneObject> m_btnGiveUp;
    Ref<UILabel> m_labelMyName, m_labelPointMy, m_labelOpponentName, m_labelPointOpponent;
    Ref<UITexture> m_texMy, m_texMyCountry, m_texOpponent, m_texOpponentCountry;
    Ref<UITexture> m_texAnimal1, m_texAnimal2;
    Ref<UILabel> m_labelAnimal1, m_labelScoreMy1, m_labelScoreOpponent1;
    Ref<UILabel> m_labelAnimal2, m_labelScoreMy2, m_labelScoreOpponent2;
    Ref<Animation> m_aniOppoentHunt;
    std::shared_ptr<AnimationClip> m_clipOpponentHuntIntro, m_clipOpponentHuntOutro;
    Ref<SceneObject> m_objOpHunting, m_objOpHuntingFail, m_objOpHuntingSuccess;  // state of the opponent's round
    Ref<SceneObject> m_objHunted;                                                // animal and score of that round
    Ref<UITexture> m_texOpHuntingAnimal;
    Ref<UILabel> labelOpHuntingAnimalName, m_labelOpScore;
    Ref<UIGrid> m_gridOpConsumItem;
    std::vector<Ref<UIConsumItemInfo>> m_listOpHuntingCounsumItems;  // one for each effect
    FIELDS_DERIVED(PanelInGamePvPBoard, PanelIngameHunt, m_labelDuelTime, m_btnGiveUp, m_labelMyName, m_labelPointMy,
                   m_labelOpponentName, m_labelPointOpponent, m_texMy, m_texMyCountry, m_texOpponent,
                   m_texOpponentCountry, m_texAnimal1, m_texAnimal2, m_labelAnimal1, m_labelScoreMy1,
                   m_labelScoreOpponent1, m_labelAnimal2, m_labelScoreMy2, m_labelScoreOpponent2, m_aniOppoentHunt,
                   m_clipOpponentHuntIntro, m_clipOpponentHuntOutro, m_objOpHunting, m_objOpHuntingFail,
                   m_objOpHuntingSuccess, m_objHunted, m_texOpHuntingAnimal, labelOpHuntingAnimalName, m_labelOpScore,
                   m_gridOpConsumItem, m_listOpHuntingCounsumItems)

    // --- for the phase ---
    void UpdateTimerDuel(double sec);  // also shows the give-up button late in the duel to a player who is far behind

    void OnAwake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

protected:
    // Both players' best scores on one of the two animals.
    struct AnimalScore {
        int32_t animalID = 0, my = 0, opponent = 0;
    };

    void addScore(const CNotifyHuntingRoundEndInfo& round);
    void InitOpponetHuntingInfo();
    void SetOpponetHutingResult(const CNotifyHuntingRoundEndInfo& round);
    const AnimalScore* score(int32_t animalID) const;  // null for other animals

    bool m_isFinished = false;  // the duel is over; late messages do not change that

private:
    void SetInGameMode();  // a new duel: its animals and players, and no scores yet
    void showPlayers();
    void showAnimals();
    void showScores();
    int32_t total(int32_t AnimalScore::*side) const;

    void StartOpponetHuting();
    void showOpponentStep(const Ref<SceneObject>& step);
    Routine playOpponentResult();
    void OnCompleteIcon(bool isDefault, const std::string& name, AssetEnum type, const AssetObject& icon);

    std::array<AnimalScore, 2> m_scores;  // first the animal of the player's own lure, then the opponent's
    int32_t m_OpponentAnimalID = 0;       // hunted last by the opponent
    RoutineSlot m_OpponentResultCoroutine;
    ProfilePicture m_myPicture, m_opponentPicture;
};

// Plays a clip from its start, also when it plays already.
void PlayAnimaition(const Ref<Animation>& animation, const std::shared_ptr<AnimationClip>& clip);

}  // namespace archery
