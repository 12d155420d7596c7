#pragma once

#include "phases/PhaseBase.h"

namespace archery {

// Who has won the duel, and what it brings.
class PhaseInGameDuelResult : public PhaseBase {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGameDuelResult; }

protected:
    void OnEnter() override;
};

}  // namespace archery
