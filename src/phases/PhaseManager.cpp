/*
 * Collects the scene's phase objects by id and moves the game from one to the next. A change runs
 * in a fixed order: things tied to the old phase go, it leaves and is switched off, sounds and
 * panels are closed if asked, and the new phase is switched on, gets its music and back panel, and
 * enters. The queries compare the current and the last phase, which are set between the two
 * halves, so the new phase already counts as current when it is switched on.
 */
#include "phases/PhaseManager.h"

#include "core/AudioManager.h"
#include "core/MonoSingleton.h"
#include "core/TimeHelper.h"
#include "engine/audio/AudioOutput.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Resources.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PhaseManager);

using Phase = CommonDefine::Phase;

PhaseManager* PhaseManager::Instance() {
    if (!s_instance) {
        PhaseManager* manager = world().findComponent<PhaseManager>();
        if (!manager) manager = EditmodeCreateGameObject<PhaseManager>("PhaseManager");
        s_instance = manager;
        // s_instance is set before this call, so that a phase which asks for Instance() in its
        // Init or Enter gets this manager and does not search again.
        manager->startGame();
    }
    return s_instance.get();
}

void PhaseManager::start() {
    startGame();
}

// The scene's phase objects are active at first. They are switched off here, when they are registered.
void PhaseManager::startGame() {
    // Both Instance() and start() come here. The flag is set before the work, so a nested call
    // returns at once too.
    if (std::exchange(m_isStart, true)) return;
    for (PhaseBase* phase : world().findComponents<PhaseBase>()) {
        if (m_dictPhase.emplace(phase->Id(), phase).second) phase->SetActive(false);
    }
    for (const auto& [id, phase] : m_dictPhase) {
        phase->Init();
        phase->SetActive(false);
    }
    ChangePhase(Phase::Initialize, true, true, true);
}

PhaseBase* PhaseManager::find(Phase phase) const {
    const auto found = m_dictPhase.find(phase);
    return found == m_dictPhase.end() ? nullptr : found->second.get();
}

PhaseManager::PhaseInfo PhaseManager::infoOf(Phase phase) const {
    for (const PhaseInfo& info : phaseInfo)
        if (info.phase == phase) return info;
    // A phase without an entry gets an empty one: its music ends and the back panel goes away.
    return {};
}

Tracked* PhaseManager::whileInPhase() {
    if (!m_whileInPhase) m_whileInPhase = std::make_unique<Tracked>();
    return m_whileInPhase.get();
}

void PhaseManager::ChangePhase(Phase phase, bool isSound, bool isEffectSoundStop, bool close_all_panels) {
    log::info("phase ", enumName(phase));
    TimeHelper::Reset();
    // What whileInPhase() owned is destroyed before Leave, so Leave must not rely on it.
    m_whileInPhase.reset();
    if (PhaseBase* current = find(m_currentPhase)) {
        current->Leave();
        current->SetActive(false);
    }
    if (isEffectSoundStop) AudioManager::Instance()->StopAudioClip(AudioType::Effect);
    if (close_all_panels) UIPopupPanelManager::Instance()->CloseForPhase();
    // Up to here the old phase counts as current, also in its Leave. After a change from
    // InGameReady to InGame, the last phase is InGameReady.
    m_lastPhase = std::exchange(m_currentPhase, phase);
    if (PhaseBase* next = find(phase)) {
        next->SetActive(true);
        const PhaseInfo info = infoOf(phase);
        changeMusic(info, isSound);
        changeBackPanel(info);
        next->Enter();
    }
    resources().releaseUnused();
}

void PhaseManager::changeMusic(const PhaseInfo& info, bool isSound) {
    AudioManager* audio = AudioManager::Instance();
    // The new phase is already current here. A hunt phase without a clip fades the old music out,
    // other phases stop it; isSound makes no difference to this.
    if (!info.bgmAudioClip) {
        if (IsInGamePhase(false, false, false))
            audio->StopFadeBGM();
        else
            audio->StopBGM();
        return;
    }
    const bool isSame = info.bgmAudioClip == m_lastBGMClip;
    m_lastBGMClip = info.bgmAudioClip;
    if (!isSound) return;
    // The remembered clip need not be playing, since a change with isSound false just notes it. So
    // the same clip goes on with the new volume if it is heard, and is started otherwise.
    if (isSame && audio->IsPlaying(info.bgmAudioClip, AudioType::None)) {
        audio->SetVolume(AudioType::BGM, info.bgmAudioClip, info.bgmVol);
    } else {
        audio->StopBGM();
        audio->PlayBGMClip(info.bgmAudioClip, true, info.bgmVol);
    }
}

void PhaseManager::PrepareMusic(Phase phase) {
    if (const auto clip = infoOf(phase).bgmAudioClip) AudioOutput::Instance().prepare(*clip);
}

void PhaseManager::changeBackPanel(const PhaseInfo& info) {
    if (info.backPanel == m_lastPanelBackPanel) return;
    if (m_lastPanelBackPanel) m_lastPanelBackPanel->OutNow();
    m_lastPanelBackPanel = info.backPanel;
    if (m_lastPanelBackPanel) m_lastPanelBackPanel->In();
}

// --- moves ---

void PhaseManager::MovePhaseMain() {
    ChangePhase(Phase::Main, true, true, true);
}

void PhaseManager::MovePhaseInGameReady(EGameMode mode) {
    const bool isSolo = mode == EGameMode::Solo;
    ChangePhase(isSolo ? Phase::InGameReady : Phase::InGameDuelReady, true, true, !isSolo);
}

void PhaseManager::MovePhaseInGame(EGameMode mode) {
    // With isSound false, the music that is playing goes on if the new phase has a clip of its
    // own.
    ChangePhase(mode == EGameMode::Solo ? Phase::InGame : Phase::InGameDuel, false, true, true);
}

void PhaseManager::MovePhaseInGameResult(EGameMode mode) {
    ChangePhase(mode == EGameMode::Solo ? Phase::InGameResult : Phase::InGameDuelResult, true, false, true);
}

// --- queries ---

static bool isSoloHunt(Phase phase, bool excludeResult, bool excludeReady) {
    return phase == Phase::InGame || (phase == Phase::InGameReady && !excludeReady) ||
           (phase == Phase::InGameResult && !excludeResult);
}

static bool isDuel(Phase phase, bool excludeResult, bool excludeReady) {
    return phase == Phase::InGameDuel || (phase == Phase::InGameDuelReady && !excludeReady) ||
           (phase == Phase::InGameDuelResult && !excludeResult);
}

bool PhaseManager::IsInGamePhase(bool excludeResult, bool excludeReady, bool) const {
    return isSoloHunt(m_currentPhase, excludeResult, excludeReady) ||
           isDuel(m_currentPhase, excludeResult, excludeReady);
}

bool PhaseManager::IsInGamePhasePvP(bool excludeResult, bool excludeReady, bool) const {
    return isDuel(m_currentPhase, excludeResult, excludeReady);
}

bool PhaseManager::IsLastPhaseInGame(bool excludeResult, bool excludeReady) const {
    return isSoloHunt(m_lastPhase, excludeResult, excludeReady) || isDuel(m_lastPhase, excludeResult, excludeReady);
}

bool PhaseManager::IsLastPhaseInGameDuel(bool excludeResult, bool excludeReady) const {
    return isDuel(m_lastPhase, excludeResult, excludeReady);
}

void PhaseManager::onApplicationPause(bool isPaused) {
    // On return to the game, a hunt or its ready phase gets the pause popup; a result does not.
    if (!isPaused && IsInGamePhase(true, false, false)) UIPopupPanelManager::Instance()->OnIngamePausePopup();
}

}  // namespace archery
