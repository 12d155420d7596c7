#pragma once

// The phases between the start of the game and the lobby, except the title (PhaseTitle.h).

#include "phases/PhaseBase.h"

namespace archery {

// Called once the terms are accepted: starts a new player's first hunt, takes everyone else to the lobby.
Routine EnterGame();

// True once the login's answer and all server messages that the lobby needs have arrived.
bool HasPlayerArrived();

// The splash scene's component: loads the scene "Main" one frame later. Loading the scene "splash" again, from
// anywhere, restarts the game at the title with nobody logged in.
class SplashPanel : public Component {
public:
    void start() override;
};

// Sets up the device, sounds and options; lasts one frame.
class PhaseInitialize : public PhaseBase {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::Initialize; }
    static void SetQuality(int systemMemory);  // in MB

protected:
    void OnInit() override;
    void OnEnter() override;
};

// The player is at the lobby's home.
class PhaseMain : public PhaseBase {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::Main; }
    static void Prepare();  // creates the home page and loads its music in advance

protected:
    void OnEnter() override;
    void OnLeave() override;
};

// A new player reads the terms before the first hunt.
class PhaseTutorialTerms : public PhaseBase {
public:
    CommonDefine::Phase Id() const override { return CommonDefine::Phase::TutorialTerms; }

protected:
    void OnEnter() override;
};

}  // namespace archery
