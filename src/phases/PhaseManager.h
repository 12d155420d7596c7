#pragma once

// Switches between the game's phases, always with ChangePhase. After this call, the caller must not use anything that
// belongs to the previous phase.

#include <map>
#include <memory>
#include <vector>

#include "core/CommonDefine.h"
#include "engine/audio/AudioClip.h"
#include "net/game/ProtocolEnums.h"
#include "phases/PhaseBase.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PhaseManager : public Component {
public:
    using Phase = CommonDefine::Phase;

    // The music of a phase, and the panel behind all others.
    struct PhaseInfo {
        Phase phase = Phase::None;
        std::shared_ptr<AudioClip> bgmAudioClip;
        float bgmVol = 1;
        Ref<UIPopupPanel> backPanel;
        FIELDS(PhaseInfo, phase, bgmAudioClip, bgmVol, backPanel)
    };
    std::vector<PhaseInfo> phaseInfo;  // at most one entry per phase
    FIELDS(PhaseManager, phaseInfo)

    static PhaseManager* Instance();

    void ChangePhase(Phase phase, bool isSound, bool isEffectSoundStop, bool close_all_panels);

    void PrepareMusic(Phase phase);  // loads it, so that it can start at once

    // --- the usual moves between the lobby and a hunt ---
    void MovePhaseMain();
    void MovePhaseInGameReady(EGameMode mode);
    void MovePhaseInGame(EGameMode mode);
    void MovePhaseInGameResult(EGameMode mode);

    Tracked* whileInPhase();  // owner of things that belong to the current phase: destroyed when the phase ends

    Phase CurrentPhase() const { return m_currentPhase; }
    bool IsMainMenu() const { return m_currentPhase == Phase::Main; }
    bool IsLastPhaseMain() const { return m_lastPhase == Phase::Main; }
    bool IsInGamePhase(bool excludeResult, bool excludeReady, bool excludeReplay) const;
    bool IsInGamePhasePvP(bool excludeResult, bool excludeReady, bool excludeReplay) const;
    bool IsLastPhaseInGame(bool excludeResult, bool excludeReady) const;
    bool IsLastPhaseInGameDuel(bool excludeResult, bool excludeReady) const;

    // --- engine ---
    void awake() override { s_instance = this; }
    void start() override;
    void onApplicationPause(bool isPaused) override;

private:
    void startGame();
    PhaseBase* find(Phase phase) const;
    PhaseInfo infoOf(Phase phase) const;
    void changeMusic(const PhaseInfo& info, bool isSound);
    void changeBackPanel(const PhaseInfo& info);

    inline static Ref<PhaseManager> s_instance;
    std::map<Phase, Ref<PhaseBase>> m_dictPhase;
    Phase m_lastPhase = Phase::None;
    Phase m_currentPhase = Phase::None;
    Ref<UIPopupPanel> m_lastPanelBackPanel;
    std::shared_ptr<AudioClip> m_lastBGMClip;  // also set if the clip was not played
    bool m_isStart = false;
    std::unique_ptr<Tracked> m_whileInPhase;
};

}  // namespace archery
