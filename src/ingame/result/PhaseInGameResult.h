#pragma once

// The phase that shows what the player has hunted. Behind the page the archer returns to the start, as in the lobby.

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
