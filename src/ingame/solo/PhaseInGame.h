#pragma once

// The phase of a solo hunt. It ends with the first kill, when all animals are gone, or when the time is up.

#include "ingame/field/PhaseHunt.h"
#include "net/game/FieldInfos.h"

namespace archery {

class PhaseInGame : public PhaseHunt {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGame; }

    void OnNotifyFieldStartInfo();
    void OnFieldEndInfo();

protected:
    void OnEnter() override;
    void OnLeave() override;
    PanelIngameAim* display() const override;
    void openDisplay() override;
    void prepareShot(bool isFirst) override;
    void onArcherReady(bool isFirst) override;
    Routine StartGameCoroutine() override;
    Routine endField() override;
    void MovePhaseMain() override;

private:
    void listen(bool isListening);
    Routine TimeUpdateCoroutine();

    bool m_isPlayFirstTurn = false;  // the archer has been ready once
    std::shared_ptr<CFieldResultInfo> m_myResultInfo;
    RoutineSlot m_TimeUpdateCoroutine;
};

}  // namespace archery
