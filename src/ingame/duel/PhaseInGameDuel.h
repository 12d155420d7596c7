#pragma once

// The phase of a duel: as many hunting rounds, one animal each, as the time allows. The server decides when a round
// begins, what it scores and when the duel is over. The result page waits until the player has closed all popups.

#include "ingame/field/PhaseHunt.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CNotifyHuntingRoundEndInfo;
}

class PhaseInGameDuel : public PhaseHunt {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGameDuel; }

    void OnNotifyFieldStartInfo();
    void OnFieldEndInfo();
    void OnRountStart();
    void OnRoundEnd(int64_t pid);

protected:
    void OnEnter() override;
    void OnLeave() override;
    PanelIngameAim* display() const override;
    void openDisplay() override;
    void prepareShot(bool isFirst) override;
    Routine endField() override;
    bool isReportAwaited() const override;

private:
    void listen(bool isListening);
    void SetTimeOut();
    Routine TimeUpdateCoroutine();
    Routine TimeAnimalStartExcapeCoroutine();
    static Routine bringAnimals();
    Routine RoundEndAnimalDieWaitingCoroutine(std::shared_ptr<CNotifyHuntingRoundEndInfo> result);

    bool m_isHunting = false;  // the player's round runs, or its end is awaited
    RoutineSlot m_TimeUpdateCoroutine;
    RoutineSlot m_TimeAnimalStartExcapeCoroutine;
    RoutineSlot m_RoundEndAnimalDieWaitingCoroutine;
};

}  // namespace archery
