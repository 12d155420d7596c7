#pragma once

// Plays the game by a script, with real touches, and stops at the first line that fails. The commands:
//
//   wait 1.5                                   seconds
//   wait phase Main                            until the game is in this phase; "wait phase Main 30" fails after
//                                              30 seconds
//   wait panel PanelMainLobby                  until it is open; "wait gone PanelMainLobby": until it is closed
//   wait text PanelX/m_labelY "text"
//   wait button PanelX/m_btnY                  until it can be touched
//   wait file again                            until another program has put this file into the picture folder
//   wait quit                                  until the game ends by itself
//   tap PanelMainLobby/m_btnPlay               a field of the panel, or the path of an object below it; first waits
//                                              until it stands still and can be touched
//   try tap PanelX/m_btnOk                     "try" before any command: if it cannot be done within a few
//                                              seconds, the script goes on without it
//   tap 320 500                                layout units from the top left corner
//   tap 320 120 until PanelX/m_btnOk           repeats the tap until the button can be touched
//   drag 320 500 320 700 0.4                   from, to, seconds; press X Y / move X Y / release do the same in steps
//   press PanelInGame/m_objTopViewClickArea    like tap, but the finger stays down
//   aim Deer Heart 15                          moves the finger that has drawn the bow, until the heart of the nearest
//                                              living Deer is in the reticle, for at most 15 seconds; then "release"
//                                              shoots. Instead of Deer: "any" or, in a duel, "lured" for the chosen
//                                              animal, which counts. Parts are Heart, Lung, Head, ... Part and seconds
//                                              can be left out
//   hunt Deer Heart 60                         draws, aims and shoots until an animal is dead
//   stalk hunts.txt                            hunts as a person would, only by what the screen shows, until the hunt
//                                              is over. Then adds arrows, seconds and result to this file:
//                                              "3 41 killed Deer". Other results are wounded, fled (all unhurt) and
//                                              timeout. In a duel it hunts round after round, and adds both scores:
//                                              "9 120 won 402 310"
//   wander 7 600 home/server days              plays at random (with seed 7) for 600 seconds, and then until it is on
//                                              the home page; fails if it has found faults. The two folders can be left
//                                              out, see ScriptWander.h
//   wait step None                             until the shot is at this step: None, Ready, Shot, ArrowFly
//   type Robin                                 into the selected text field
//   size 480x640                               resizes the window
//   back                                       the device's back key
//   back until PanelMainLobby/m_btnPlay        repeats the back key until the button can be touched
//   tab Shop                                   opens a tab of the lobby, even a locked one
//   link Facebook                              starts to link the player with a Facebook account; no button does this
//   shot title.png                             saves a picture of the screen
//   read PanelX/m_labelY score.txt             writes the label's text to this file in the picture folder
//   expect panel NAME / expect text PanelX/m_labelY "text" / expect button PanelX/m_btnY /
//   expect phase NAME / expect step NAME
//   quit
//
// Empty lines and lines that begin with # are skipped. If children have the same name, a number selects one:
// "PanelX/m_Grid/Slot[2]" is the third.

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/app/Input.h"
#include "engine/base/Files.h"
#include "engine/object/Routine.h"

namespace archery {

using namespace engine;

class GameApp;

class ScriptDriver {
public:
    ScriptDriver(GameApp& app, std::string_view text, fs::path pictureFolder);

    void add(std::string_view text);  // appends more lines
    void step();                      // call it once per frame, before the frame
    void gameEnded();                 // a failure, unless the script waits for it
    bool isDone() const { return m_lines.empty() || !m_failure.empty(); }
    const std::string& failure() const { return m_failure; }  // "line 7: tap PanelX/m_btnY: it is not on the screen"

private:
    using Words = std::vector<std::string>;
    struct Line {
        int number;
        bool isOptional;
        Words words;
    };

    // The commands. They may only wait with nextFrame(), as step() resumes them once per frame.
    Routine execute(const Words& words);
    Routine executeAtOnce(const Words& words);
    Routine wait(const Words& words);
    Routine press(const Words& words);
    Routine tap(const Words& words);
    Routine repeat(const Words& words);
    Routine drag(const Words& words);
    Routine aim(const Words& words);
    Routine hunt(const Words& words);
    Routine stalk(const Words& words);
    Routine wander(const Words& words);

    // Used by several commands.
    Routine pause(double seconds);
    Routine retry(double patience, const std::function<void()>& attempt);
    Routine lift();
    Routine shoot(Vec2 point, const std::function<bool()>& isAimed, const std::function<bool()>& isOver);
    void touch(TouchPhase phase);
    double elapsed() const;   // seconds since the current line began
    double patience() const;  // the current line's time limit, unless it names one
    std::string atLine(const std::string& reason) const;

    GameApp& m_app;
    fs::path m_pictureFolder;
    std::deque<Line> m_lines;             // lines still to be executed, the current one first
    std::optional<RoutineRun> m_command;  // of the current line, once it has begun
    double m_lineStart = 0;               // in real time
    Vec2 m_finger{0};
    std::string m_failure;
};

}  // namespace archery
