#pragma once

// Plays the game from a text, through real touches, and stops at the first line that fails:
//
//   wait 1.5                                   seconds
//   wait phase Main                            until then; wait phase Main 30 gives up after so many seconds
//   wait panel PanelMainLobby                  its end: wait gone PanelMainLobby
//   wait text PanelX/m_labelY "text"
//   wait button PanelX/m_btnY                  until it can be touched
//   wait file again                            until another program has put it beside the pictures
//   wait quit                                  the game ends by itself
//   tap PanelMainLobby/m_btnPlay               a field of the panel, or a path below it; waits until it
//                                              stands still and can be touched
//   try tap PanelX/m_btnOk                     goes on without it when it does not come within a few
//                                              seconds; so for any command
//   tap 320 500                                layout units from the top left corner
//   tap 320 120 until PanelX/m_btnOk           again and again, until that can be touched
//   drag 320 500 320 700 0.4                   press X Y / move X Y / release do the same in steps
//   press PanelInGame/m_objTopViewClickArea    as tap, but the finger stays down
//   aim Deer Heart 15                          with the finger that has drawn the bow: moves it until the nearest
//                                              living Deer, or any, has its heart in the reticle; release shoots.
//                                              In a duel "lured" is the chosen animal, which counts.
//                                              Parts are Heart, Lung, Head, ...; both ends can be left out
//   hunt Deer Heart 60                         draws, aims and shoots until one lies dead
//   stalk hunts.txt                            hunts as a person would, by what the screen shows, until the hunt is
//                                              over; adds its arrows, seconds and end to that file: "3 41 killed Deer".
//                                              Other ends are wounded, fled (all unhurt) and timeout. In a duel it
//                                              hunts round after round: "9 120 won 402 310"
//   wander 7 600 home/server days              plays on at random from that seed for so many seconds, and then until
//                                              it is home; fails when it has found a fault. See ScriptWander.h, also
//                                              for both folders, which can be left out
//   wait step None                             of the shot: None, Ready, Shot, ArrowFly
//   type Robin                                 into the text field that is selected
//   size 480x640                               of the window
//   back                                       the device's back key
//   back until PanelMainLobby/m_btnPlay        likewise
//   tab Shop                                   a tab of the lobby, even one that is locked
//   link Facebook                              begins to link the player with the account there; no button does
//   shot title.png                             a picture of the screen
//   read PanelX/m_labelY score.txt             writes that text beside the pictures
//   expect panel NAME / expect text PanelX/m_labelY "text" / expect button PanelX/m_btnY /
//   expect phase NAME / expect step NAME
//   quit
//
// Empty lines and lines that begin with # are skipped. Of children with the same name a command can name
// the third: "PanelX/m_Grid/Slot[2]".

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

    void add(std::string_view text);  // more lines at the end
    void step();                      // once a frame, before it
    void gameEnded();                 // too early, unless the script waits for it
    bool isDone() const { return m_lines.empty() || !m_failure.empty(); }
    const std::string& failure() const { return m_failure; }  // "line 7: tap PanelX/m_btnY: it is not on the screen"

private:
    using Words = std::vector<std::string>;
    struct Line {
        int number;
        bool isOptional;
        Words words;
    };

    // The commands. They wait by nextFrame() only, as they are stepped by hand.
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

    // What they have in common.
    Routine pause(double seconds);
    Routine retry(double patience, const std::function<void()>& attempt);
    Routine lift();
    Routine shoot(Vec2 land, const std::function<bool()>& isAimed, const std::function<bool()>& isOver);
    void touch(TouchPhase phase);
    double elapsed() const;   // since the line began
    double patience() const;  // unless the line names its own
    std::string atLine(const std::string& reason) const;

    GameApp& m_app;
    fs::path m_pictureFolder;
    std::deque<Line> m_lines;             // what is still to be done, and first what is being done
    std::optional<RoutineRun> m_command;  // of the first line, once it has begun
    double m_lineStart = 0;               // in real time
    Vec2 m_finger{0};
    std::string m_failure;
};

}  // namespace archery
