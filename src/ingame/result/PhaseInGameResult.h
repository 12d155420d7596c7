#pragma once

// What the player has hunted; behind it the archer is back at the start, as in the lobby.

#include "phases/PhaseBase.h"

namespace archery {

class PhaseInGameResult : public PhaseBase {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGameResult; }

protected:
    void OnEnter() override;

private:
    Routine SoloResultCoroutine();
};

}  // namespace archery
