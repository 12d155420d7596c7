/*
 * Fills the trophy page from the result of one round and reveals it part by part. SetUIData stores
 * the amounts and decides on the record marks, OnIn rewinds the animations and sets the first
 * step, and OnUpdate then moves on by at most one step per frame, waiting for an animation or for
 * the coin count where needed. A skip jumps to the end by showing the final values at once. The
 * data must be set before the page opens, because the steps read m_isNewRecord and m_Coin. OnOut
 * stops the counting sounds and gives the ground and the lobby state back.
 */
#include "ingame/result/PanelInGameResult.h"

#include <algorithm>

#include "backdrop/LobbyManager.h"
#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIEvents.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelInGameResult)
    .operation("PlayScoreLabelAnimation", &PanelInGameResult::PlayScoreLabelAnimation)
    .operation("OnPlaySoundNewRecord", &PanelInGameResult::OnPlaySoundNewRecord)
    .operation("OnPlaySoundNewAnimal", &PanelInGameResult::OnPlaySoundNewAnimal)
    .operation("HideToolTip", &PanelInGameResult::HideToolTip);

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeSetClickEvent;
using GameObjectUtility::SafeText;
using GameStateTypes = CommonDefine::GameStateTypes;
using UISoundType = CommonDefine::UISoundType;

namespace {

// A stage missing from the layout counts as finished, so the sequence moves on instead of waiting
// for it forever.
bool isPlaying(const Ref<Animation>& stage) {
    return stage && stage->isPlaying();
}

// The stage is activated first because it may still be hidden when the player skips. The -1 puts
// the animation at its end, as opposed to the 0 in resetStages.
void showFinished(const Ref<Animation>& stage) {
    SafeSetActive(stage, true);
    UIUtility::InitAnimation(stage, -1);
}

bool isShown(const Ref<SceneObject>& mark) {
    return mark && mark->activeSelf();
}

}  // namespace

void PanelInGameResult::awake() {
    SafeSetClickEvent(m_btnSkip, [this] { skip(); });
    SafeSetClickEvent(m_btnClaim, [this] { OnBackButton(); });
    SafeSetClickEvent(m_btnCoinInfo, [this] { showToolTip(); });
    // The first event of the score clip is taken as the moment the count starts, so the count gets
    // the rest of the clip: a clip of 3 s with its event at 1 s leaves 2 s. Without a clip or an
    // event the default stays.
    const AnimationClip* clip = m_Direction1 ? m_Direction1->clip.get() : nullptr;
    if (clip && !clip->events.empty()) m_ScoreAniEndTime = clip->length - clip->events.front().time;
}

// --- what is shown ---

static bool countsInDuel(int32_t animalID) {
    // Both selections are compared, and a missing lure matches nothing. If neither is there, no
    // animal counts.
    const auto isLure = [=](bool isSelect) {
        const auto* lure = RoundManager::Instance()->GetSelectAnimalLureInfo(isSelect);
        return lure && lure->AnimalLureID == animalID;
    };
    return isLure(true) || isLure(false);
}

void PanelInGameResult::SetUIData(const std::shared_ptr<CNotifyHuntingRoundEndInfo>& info) {
    // Cleared first because setRecordMarks runs only for a valid animal. Otherwise a record of the
    // previous round would bring up the third stage again.
    m_isNewRecord = m_isCoinDirectEnd = false;
    HideToolTip();
    // Runs even without a result, so that the page shows 0 coins and not the amount of the round
    // before.
    setCoins(info ? info->DailyFieldCoinRewardInfo.get() : nullptr);
    if (!info) return;
    SafeSetActive(m_objNotCounted,
                  RoundManager::Instance()->CurrStageGameMode() == EGameMode::Duel && !countsInDuel(info->AnimalID));
    if (info->AnimalID > 0) setRecordMarks(info->AnimalID, info->Score);
    if (m_AnimalInfo) m_AnimalInfo->SetResultInfo(info->SpawnID, info->Score);
    // The grid is arranged after setRecordMarks has shown or hidden the marks, as its layout
    // depends on which of them are visible.
    if (m_isNewRecord && m_NewGrid) m_NewGrid->Reposition();
}

void PanelInGameResult::setCoins(const CDailyFieldCoinRewardInfo* coins) {
    const int rewarded = coins ? coins->RewardedCnt : 0, most = coins ? coins->MaxRewardCnt : 0;
    m_Coin = coins ? coins->CoinAmount : 0;
    SafeText(m_labelCoinDetail, LocalizeUtility::LocalizeFormat("Result_CoinDetail", rewarded, most));
    if (m_sprGaugeCoin) m_sprGaugeCoin->fillAmount = UIUtility::ShareOf(rewarded, most);
    SafeText(m_labelCoin, "0");
    // Reward data with no coins in it means the daily limit. Without reward data the label stays
    // and shows a plain 0.
    const bool isLimit = coins && m_Coin <= 0;
    SafeSetActive(m_labelCoin, !isLimit);
    SafeSetActive(m_objCoinLimit, isLimit);
}

// A new record beats the best score shown in this field so far or, if none was shown, the best one before this field.
void PanelInGameResult::setRecordMarks(int32_t animalID, int32_t score) {
    auto& shown = RoundManager::Instance()->DicAnimalScoreInfos();
    const auto lure = AccountManager::Instance().GetAnimalLureEquipItem(animalID);
    // On the animal's first result in this field, the best score from before becomes the mark to
    // beat. Later rounds skip this and compare with what the page has shown since.
    if (lure && !shown.contains(animalID)) {
        shown[animalID] = lure->PrevBestScore;
        lure->RefreshBestScore();
    }
    const auto best = shown.find(animalID);
    const bool isKnown = best != shown.end();
    // With a best of 120, a score of 150 is a record and becomes the new mark. A following 140 is
    // none, and neither is a second 150, since an equal score does not beat the mark.
    const bool isRecord = !isKnown || best->second < score;
    // Must be worked out before the score is stored: `best` points into the same map, so the 0
    // that marks a new animal would already be overwritten.
    const bool isNewAnimal = !isKnown || (lure && best->second == 0);
    if (isRecord) shown[animalID] = score;
    SafeSetActive(m_objNewRecord, isRecord);
    SafeSetActive(m_objNewAnimal, isNewAnimal);
    m_isNewRecord = isRecord || isNewAnimal;
}

// --- opening and closing ---

void PanelInGameResult::OnIn(bool) {
    UIEvents::Instance().onTap.add(whileOpen(), [this](SceneObject*) { HideToolTip(); });
    resetStages();
    m_DirectionStep = ResultDirectionStep::ScoreInfo;
    // The ground stays until the page lies over it: without it the window is black for a moment.
    startRoutine(UntilOpen([this] { RoundManager::Instance()->SetVisbleRoundObject(IsInOrOutAnimationPlaying()); }));
    LobbyManager::Instance()->SetGameState(GameStateTypes::InGameResult, false);
    AudioManager::Instance()->PlaySound(UISoundType::ResultSignal, false);
}

// Also called when the time of a duel runs out while the page is open.
void PanelInGameResult::OnOut() {
    LobbyManager& lobby = *LobbyManager::Instance();
    lobby.ClearLobby();
    // Goes back only from the state that OnIn has set. If something else has changed it in the
    // meantime, that change is kept.
    if (lobby.GameState() == GameStateTypes::InGameResult) lobby.SetGameState(GameStateTypes::InGame, false);
    AnimalManager::Instance()->ClearInGame();
    PlayerManager::Instance()->ClearArrow();
    RoundManager::Instance()->SetVisbleRoundObject(true);
    // The page can close in the middle of a count, and then neither count reaches the end where it
    // stops its own sound.
    AudioManager::Instance()->StopPlaySound(UISoundType::ResultCountCoin);
    AudioManager::Instance()->StopPlaySound(UISoundType::ResultCountPoint);
}

void PanelInGameResult::OnBackButton() {
    // Relies on the order of the enum: the steps before ButtonInfo are still revealing parts, so
    // the first press only skips. From ButtonInfo on, a press leaves. The claim button takes the
    // same way.
    if (m_DirectionStep < ResultDirectionStep::ButtonInfo) return skip();
    if (RoundManager::Instance()->CurrStageGameMode() == EGameMode::Solo)
        return PhaseManager::Instance()->MovePhaseMain();
    OutNow();
}

// --- one part after the other ---

void PanelInGameResult::OnUpdate() {
    using enum ResultDirectionStep;
    switch (m_DirectionStep) {
        case ScoreInfo:
            SafeSetActive(m_Direction1, true);
            m_DirectionStep = ScoreInfoWaiting;
            break;
        case ScoreInfoWaiting:
            if (!isPlaying(m_Direction1)) m_DirectionStep = CoinInfo;
            break;
        case CoinInfo:
            // The score is set to its final value here, in case its count has not finished
            // together with the animation.
            if (m_AnimalInfo) m_AnimalInfo->EndPointDirect();
            UIUtility::InitAnimation(m_Direction1, -1);
            SafeSetActive(m_Direction2, true);
            m_DirectionStep = CoinInfo2;
            break;
        case CoinInfo2:
            if (isPlaying(m_Direction2)) break;
            m_DirectionStep = CoinInfoWaiting;
            playCoins();
            break;
        case CoinInfoWaiting:
            // The flag is set by endCoins, which countCoins calls when it is through.
            if (m_isCoinDirectEnd) m_DirectionStep = NewRecordInfo;
            break;
        case NewRecordInfo:
            m_DirectionStep = m_isNewRecord ? NewRecordInfoWaiting : ButtonInfo;
            if (!m_isNewRecord) break;
            UIUtility::InitAnimation(m_Direction2, -1);
            endCoins();
            // Fur and coins count in separate routines and only the coins are waited for, so the
            // fur is brought to its final value before the third stage covers the news.
            if (m_AnimalInfo) m_AnimalInfo->EndFurDirect();
            SafeSetActive(m_Direction3, true);
            break;
        case NewRecordInfoWaiting:
            if (!isPlaying(m_Direction3)) m_DirectionStep = ButtonInfo;
            break;
        case ButtonInfo:
            if (m_isNewRecord) UIUtility::InitAnimation(m_Direction3, -1);
            SafeSetActive(m_DirectionButton, true);
            SafeSetActive(m_btnSkip, false);
            // Skip is also the resting state after a normal run: OnUpdate does nothing more, and
            // the back button leaves the page.
            m_DirectionStep = Skip;
            break;
        case Skip:
        case None:
            break;
    }
}

// The page may still hold the finished stages of an earlier round, so each one is rewound and
// hidden.
void PanelInGameResult::resetStages() {
    for (const auto& stage : {m_Direction1, m_Direction2, m_Direction3, m_DirectionButton}) {
        UIUtility::InitAnimation(stage, 0);
        SafeSetActive(stage, false);
    }
    SafeSetActive(m_btnSkip, true);
}

void PanelInGameResult::skip() {
    // Set first, so that OnUpdate starts no further part. The third stage appears only with a
    // record or a new animal, as in the normal run.
    m_DirectionStep = ResultDirectionStep::Skip;
    if (m_AnimalInfo) m_AnimalInfo->EndDirect();
    endCoins();
    SafeSetActive(m_btnSkip, false);
    showFinished(m_Direction1);
    showFinished(m_Direction2);
    if (m_isNewRecord) showFinished(m_Direction3);
    showFinished(m_DirectionButton);
}

void PanelInGameResult::PlayScoreLabelAnimation() {
    // The count ends a tenth of a second before the clip does, so the final number stands still
    // before the coins follow. The default of 2 s gives 1.9 s.
    if (m_AnimalInfo) m_AnimalInfo->PlayPointDirect(m_ScoreAniEndTime - 0.1f);
}
void PanelInGameResult::OnPlaySoundNewRecord() {
    // The sound depends on the mark being visible, because the event may come when only the other
    // mark is shown.
    if (isShown(m_objNewRecord)) AudioManager::Instance()->PlaySound(UISoundType::ResultGetBadge, false);
}
void PanelInGameResult::OnPlaySoundNewAnimal() {
    if (isShown(m_objNewAnimal)) AudioManager::Instance()->PlaySound(UISoundType::ResultGetBadge, false);
}

// --- coins ---

void PanelInGameResult::playCoins() {
    constexpr float Duration = 0.5f;
    m_isCoinDirectEnd = false;
    if (m_AnimalInfo) m_AnimalInfo->PlayFurDirect(Duration);
    m_coinCount.play(this, countCoins(Duration));
}

Routine PanelInGameResult::countCoins(float duration) {
    if (m_Coin > 0) AudioManager::Instance()->PlaySound(UISoundType::ResultCountCoin, true);
    // t runs from 0 to 1 over the duration: with 200 coins and 0.5 s, the label shows 50 after
    // 0.125 s. The loop ends without writing the full amount, which endCoins does. With 0 coins it
    // still takes its time, but without the sound.
    for (float t = 0; t < 1; t += TimeHelper::CheckDeltaTime() / duration) {
        SafeText(m_labelCoin, UIUtility::GetNumberChange(static_cast<int>(static_cast<float>(m_Coin) * t)));
        co_await nextFrame();
    }
    endCoins();
}

// Ends the count from wherever it stands, and calling it again changes nothing. It is also the
// last step of countCoins, so add nothing after that call: the routine's slot has been cleared by
// then.
void PanelInGameResult::endCoins() {
    m_coinCount.clear();
    m_isCoinDirectEnd = true;
    SafeText(m_labelCoin, UIUtility::GetNumberChange(m_Coin));
    AudioManager::Instance()->StopPlaySound(UISoundType::ResultCountCoin);
}

// --- when the next coins can be won ---

void PanelInGameResult::showToolTip() {
    SafeSetActive(m_objTooptipCoinInfo, true);
    // The countdown runs only while the tooltip is open. HideToolTip stops it.
    m_TimeUpdateCoroutine.play(
        this, UIUtility::CountDown(m_labelCoinResetTime, UIUtility::NextDailyReset(), "Result_CoinResetTime"));
}

void PanelInGameResult::HideToolTip() {
    SafeSetActive(m_objTooptipCoinInfo, false);
    m_TimeUpdateCoroutine.clear();
}

}  // namespace archery
