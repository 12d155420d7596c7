#pragma once

#include "phases/PhaseBase.h"

namespace archery {

// What the player has hunted; behind it the archer is back at the start, as in the lobby.
class PhaseInGameResult : public PhaseBase {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::InGameResult; }

protected:
    void OnEnter() override;

private:
    Routine SoloResultCoroutine();
};

}  // namespace archery
