#pragma once

// The phases of the road from the start to the lobby; the title sequence has a file of its own.

#include "phases/PhaseBase.h"

namespace archery {

// Where everybody goes who has accepted the terms: a new player into the first hunt, all others to the lobby.
Routine EnterGame();

// The login's answer and every notice that the lobby needs have come.
bool HasPlayerArrived();

// On the splash scene: one frame later the game's own scene is loaded. Loading "splash" again, from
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
    static void Prepare();  // makes the home page and its music ahead of its first showing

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
