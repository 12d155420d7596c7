/*
 * Keeps the scoreboard of a duel and the box that reports the opponent's rounds. OnIn resets both;
 * addScore then raises the best scores in m_scores, from which the rows, the totals and the
 * condition for giving up are computed. The opponent's rounds run apart from that: a start event
 * shows the hunting box, and SetOpponetHutingResult turns it into success or failure and lets it
 * leave after a while. Animal icons are loaded with a callback, which compares each arrival with
 * what is shown by then.
 */
#include "ingame/duel/PanelInGamePvPBoard.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "hunt/EventManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

namespace {

const CRefAnimal* animalRow(int32_t id) {
    return DataManager::Instance().GetAnimalRef(id);
}

// Each label is coloured from its own side: 120 against 90 gives the win and the lose colour, a
// tie the draw colour on both.
void showScorePair(const Ref<UILabel>& my, int32_t myScore, const Ref<UILabel>& opponent, int32_t opponentScore) {
    const auto show = [](const Ref<UILabel>& label, int32_t own, int32_t other) {
        if (!label) return;
        label->text = UIUtility::GetNumberChange(own);
        label->color = own > other   ? CommonDefine::ColorWin
                       : own < other ? CommonDefine::ColorLose
                                     : CommonDefine::ColorDraw;
    };
    show(my, myScore, opponentScore);
    show(opponent, opponentScore, myScore);
}

void showPlayer(const Ref<UILabel>& label, const std::string& name, const Ref<UITexture>& flag,
                const std::string& country) {
    SafeText(label, name);
    if (flag) flag->mainTexture = ResourceManager::GetFlag(country);
}

}  // namespace

void PlayAnimaition(const Ref<Animation>& animation, const std::shared_ptr<AnimationClip>& clip) {
    if (!animation || !clip) return;
    // Stopped first, so that a clip that is still running starts again from the beginning.
    animation->stop();
    animation->play(clip->clipName());
}

void PanelInGamePvPBoard::OnAwake() {
    PanelIngameHunt::OnAwake();
    GameObjectUtility::SafeSetClickEvent(m_btnGiveUp, [this] {
        AskToGiveUp("Duel_GiveUpQuestion", [] { ServerRequests::SendNotifyLeaveFieldInfo(true); });
    });
}

void PanelInGamePvPBoard::OnIn(bool isFirstCall) {
    PanelIngameHunt::OnIn(isFirstCall);
    // Has to come before SetInGameMode, whose UpdateTimerDuel does not touch the give-up button
    // once the duel is finished.
    m_isFinished = false;
    SetInGameMode();
    InitOpponetHuntingInfo();
    // The handler is removed before it is added, so that opening the panel again does not register
    // it twice.
    EventManager::SetEvent_OpponentRounStart({this, &PanelInGamePvPBoard::StartOpponetHuting}, false);
    EventManager::SetEvent_OpponentRounStart({this, &PanelInGamePvPBoard::StartOpponetHuting}, true);
}

void PanelInGamePvPBoard::OnOut() {
    PanelIngameHunt::OnOut();
    EventManager::SetEvent_OpponentRounStart({this, &PanelInGamePvPBoard::StartOpponetHuting}, false);
}

// --- scoreboard ---

void PanelInGamePvPBoard::SetInGameMode() {
    for (const bool isMy : {true, false}) {
        const SelectAnimalLureInfo* lure = RoundManager::Instance()->GetSelectAnimalLureInfo(isMy);
        // The lure selected at this moment takes the first row, the other one the second, and a
        // missing one gets ID 0. A whole new entry is assigned, which also resets the scores.
        // Later changes of the lure do not swap the rows, as scores are looked up by animal ID.
        m_scores[isMy ? 0 : 1] = {.animalID = lure ? lure->AnimalLureID : 0};
    }
    showPlayers();
    showAnimals();
    showScores();
    UpdateTimerDuel(PlayerManager::Instance()->PlayerRemainTime());
}

void PanelInGamePvPBoard::showPlayers() {
    const AccountManager& account = AccountManager::Instance();
    showPlayer(m_labelMyName, account.NickName(), m_texMyCountry, account.CountryCode());
    m_myPicture.ShowMine(m_texMy);
    const ArcherPlayer* opponent = PlayerManager::Instance()->OpponetInfo();
    if (!opponent) return;
    showPlayer(m_labelOpponentName, opponent->Who().PlayerName, m_texOpponentCountry, opponent->Who().CountryCode);
    m_opponentPicture.Show(m_texOpponent, opponent->Who().FacebookID);
}

void PanelInGamePvPBoard::showAnimals() {
    const Ref<UILabel> names[] = {m_labelAnimal1, m_labelAnimal2};
    for (size_t i = 0; i < m_scores.size(); ++i) {
        const CRefAnimal* row = animalRow(m_scores[i].animalID);
        if (!row) continue;
        SafeText(names[i], LocalizeUtility::Localize(row->Name));
        ResourceManager::GetAnimalIcon(row->IconID, {this, &PanelInGamePvPBoard::OnCompleteIcon});
    }
}

// The icon may arrive late, when another animal is already shown.
void PanelInGamePvPBoard::OnCompleteIcon(bool, const std::string& name, AssetEnum, const AssetObject& icon) {
    // The name of the icon is compared with each of the three animals shown now, so one arrival
    // can fill several pictures and an outdated one fills none.
    const std::pair<Ref<UITexture>, int32_t> pictures[] = {{m_texAnimal1, m_scores[0].animalID},
                                                           {m_texAnimal2, m_scores[1].animalID},
                                                           {m_texOpHuntingAnimal, m_OpponentAnimalID}};
    for (const auto& [picture, animalID] : pictures)
        if (const CRefAnimal* row = animalRow(animalID); icon && picture && row && std::string(row->IconID) == name)
            picture->mainTexture = icon.as<Texture>();
}

void PanelInGamePvPBoard::addScore(const CNotifyHuntingRoundEndInfo& round) {
    const auto entry = std::ranges::find(m_scores, round.AnimalID, &AnimalScore::animalID);
    if (entry == m_scores.end()) return;
    int32_t& best = AccountManager::Instance().IsMyPidCheck(round.PID) ? entry->my : entry->opponent;
    // Only the best round per animal counts: after 80, a round of 60 changes nothing and one of 95
    // replaces it.
    best = std::max(best, round.Score);
    showScores();
}

const PanelInGamePvPBoard::AnimalScore* PanelInGamePvPBoard::score(int32_t animalID) const {
    const auto entry = std::ranges::find(m_scores, animalID, &AnimalScore::animalID);
    return entry == m_scores.end() ? nullptr : &*entry;
}

int32_t PanelInGamePvPBoard::total(int32_t AnimalScore::*side) const {
    return m_scores[0].*side + m_scores[1].*side;
}

void PanelInGamePvPBoard::showScores() {
    showScorePair(m_labelScoreMy1, m_scores[0].my, m_labelScoreOpponent1, m_scores[0].opponent);
    showScorePair(m_labelScoreMy2, m_scores[1].my, m_labelScoreOpponent2, m_scores[1].opponent);
    showScorePair(m_labelPointMy, total(&AnimalScore::my), m_labelPointOpponent, total(&AnimalScore::opponent));
}

void PanelInGamePvPBoard::UpdateTimerDuel(double sec) {
    SafeText(m_labelDuelTime, UIUtility::GetTimeString(sec));
    const PlayerManager& players = *PlayerManager::Instance();
    // The button can appear only late in the duel. A finished duel returns here, too, or the
    // button that HideReady has hidden would come back.
    if (m_isFinished || sec > players.GiveUpActiveTime()) return;
    // With a ratio of 0.5 and 200 points for the opponent, the button shows while the player has
    // at most 100. At 0 to 0 it shows as well.
    const float needed = players.GiveUpActiveScoreRatio() * static_cast<float>(total(&AnimalScore::opponent));
    SafeSetActive(m_btnGiveUp, needed >= static_cast<float>(total(&AnimalScore::my)));
}

// --- the opponent's rounds ---

void PanelInGamePvPBoard::InitOpponetHuntingInfo() {
    m_OpponentResultCoroutine.clear();
    SafeSetActive(m_aniOppoentHunt, false);
}

void PanelInGamePvPBoard::showOpponentStep(const Ref<SceneObject>& step) {
    for (const auto& other : {m_objOpHunting, m_objOpHuntingFail, m_objOpHuntingSuccess})
        SafeSetActive(other, other == step);
    SafeSetActive(m_objHunted, step == m_objOpHuntingSuccess);
    SafeSetActive(m_aniOppoentHunt, true);
    PlayAnimaition(m_aniOppoentHunt, m_clipOpponentHuntIntro);
}

void PanelInGamePvPBoard::StartOpponetHuting() {
    // The outro of the previous result may still be pending and would otherwise play over the new
    // box.
    m_OpponentResultCoroutine.clear();
    showOpponentStep(m_objOpHunting);
}

void PanelInGamePvPBoard::SetOpponetHutingResult(const CNotifyHuntingRoundEndInfo& round) {
    if (round.Score > 0) {
        // Set before the icon is requested, because OnCompleteIcon looks for the animal by this
        // ID.
        m_OpponentAnimalID = round.AnimalID;
        const CRefAnimal* row = animalRow(round.AnimalID);
        SafeText(labelOpHuntingAnimalName, row ? LocalizeUtility::Localize(row->Name) : "");
        if (row) ResourceManager::GetAnimalIcon(row->IconID, {this, &PanelInGamePvPBoard::OnCompleteIcon});
        SafeText(m_labelOpScore, UIUtility::GetNumberChange(round.Score));
        for (const auto& widget : m_listOpHuntingCounsumItems)
            if (widget) widget->SetVisibleOn(std::ranges::count(round.UsedConsumableItemIDs, widget->ConsumItemID()));
    }
    showOpponentStep(round.Score > 0 ? m_objOpHuntingSuccess : m_objOpHuntingFail);
    m_OpponentResultCoroutine.play(this, playOpponentResult());
}

// Waits for the intro, leaves two seconds to read, then plays the outro. The outro does not
// deactivate the box; InitOpponetHuntingInfo does.
Routine PanelInGamePvPBoard::playOpponentResult() {
    while (m_aniOppoentHunt && m_aniOppoentHunt->isPlaying()) co_await nextFrame();
    co_await seconds(2);
    PlayAnimaition(m_aniOppoentHunt, m_clipOpponentHuntOutro);
}

}  // namespace archery
