#pragma once

// From the play button to the solo hunt. The lobby stays visible until all is ready.

#include "ingame/field/PhaseHuntReady.h"

namespace archery {

class PhaseInGameReady : public PhaseHuntReady {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGameReady; }

protected:
    void OnEnter() override;
    bool accepts(const CReadyToStartFieldReq& field) const override;
    bool isServerAwaited() const override { return !hasField() || PhaseHuntReady::isServerAwaited(); }
    Routine begin(Field field) override;
};

}  // namespace archery
