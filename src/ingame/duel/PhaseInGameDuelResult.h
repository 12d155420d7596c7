#pragma once

// Who has won the duel, and what it brings.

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
