#pragma once

// The trophy page after a hunting round: the animal on its stand, its score, the coins, and new records. The parts
// appear one after the other; a tap shows them all at once. The back button leads to the lobby, or back into a duel.
//
//     panel->SetUIData(round.GetRoundEndPacket(pid));
//     UIPopupPanelManager::Play(panel);

#include "engine/animation/Animation.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UISprite.h"
#include "engine/ui/UITexture.h"
#include "ingame/result/UIAnimalResultInfo.h"
#include "net/game/RewardInfos.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CNotifyHuntingRoundEndInfo;
}

class PanelInGameResult : public UIPopupPanel {
public:
    NESTED_ENUM(ResultDirectionStep, int32_t, None = 0, ScoreInfo, ScoreInfoWaiting, CoinInfo, CoinInfo2,
                CoinInfoWaiting, NewRecordInfo, NewRecordInfoWaiting, ButtonInfo, Skip)

    Ref<UIGrid> m_NewGrid;
    Ref<SceneObject> m_objNewRecord, m_objNewAnimal;
    Ref<UIAnimalResultInfo> m_AnimalInfo;
    Ref<SceneObject> m_objNotCounted;  // beside the score, if the animal does not count in this duel
    Ref<UILabel> m_labelCoin;
    Ref<SceneObject> m_objCoinLimit;  // shown instead of the coins at the daily limit
    Ref<UISprite> m_sprGaugeCoin;
    Ref<SceneObject> m_objTooptipCoinInfo;
    Ref<UILabel> m_labelCoinDetail, m_labelCoinResetTime;
    Ref<SceneObject> m_btnCoinInfo, m_btnSkip, m_btnClaim;
    Ref<UIWidget> m_NewsPlace;  // where quest news appears without covering the animal's head
    Ref<Animation> m_Direction1, m_Direction2, m_Direction3, m_DirectionButton;  // score, coins, news, buttons
    FIELDS_DERIVED(PanelInGameResult, UIPopupPanel, m_NewGrid, m_objNewRecord, m_objNewAnimal, m_AnimalInfo,
                   m_objNotCounted, m_labelCoin, m_objCoinLimit, m_sprGaugeCoin, m_objTooptipCoinInfo,
                   m_labelCoinDetail, m_labelCoinResetTime, m_btnCoinInfo, m_btnSkip, m_btnClaim, m_Direction1,
                   m_Direction2, m_Direction3, m_DirectionButton, m_NewsPlace)

    // Call it before the page opens, and only once per round: it also remembers the score as shown.
    void SetUIData(const std::shared_ptr<CNotifyHuntingRoundEndInfo>& info);
    ResultDirectionStep DirectionStep() const { return m_DirectionStep; }

    // --- events of the layout ---
    void PlayScoreLabelAnimation();
    void OnPlaySoundNewRecord();
    void OnPlaySoundNewAnimal();
    void HideToolTip();

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnUpdate() override;
    void OnOut() override;
    void OnBackButton() override;

private:
    void setCoins(const CDailyFieldCoinRewardInfo* coins);
    void setRecordMarks(int32_t animalID, int32_t score);

    void resetStages();
    void skip();
    void playCoins();
    void endCoins();
    Routine countCoins(float duration);

    void showToolTip();

    ResultDirectionStep m_DirectionStep = ResultDirectionStep::None;
    int32_t m_Coin = 0;
    float m_ScoreAniEndTime = 2;  // seconds in which the score counts up
    bool m_isNewRecord = false;   // or a new animal
    bool m_isCoinDirectEnd = false;
    RoutineSlot m_coinCount, m_TimeUpdateCoroutine;
};

}  // namespace archery
