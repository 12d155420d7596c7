#pragma once

// The phase that shows who has won a duel, and the rewards.

#include "phases/PhaseBase.h"

namespace archery {

class PhaseInGameDuelResult : public PhaseBase {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGameDuelResult; }

protected:
    void OnEnter() override;
    void OnLeave() override;
};

}  // namespace archery
