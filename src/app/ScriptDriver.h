#pragma once

// Plays the game from a text, through real touches, and stops at the first line that fails:
//
//   wait 1.5                                   seconds
//   wait phase Main 30                         until then, at most so many seconds
//   wait panel PanelMainLobby 10               its end: wait gone PanelMainLobby 10
//   wait text PanelX/m_labelY "text" 10
//   wait button PanelX/m_btnY 10               until it can be touched
//   wait file again 10                         until another program has put it beside the pictures
//   wait quit 10                               the game ends by itself
//   tap PanelMainLobby/m_btnPlay               a field of the panel, or a path below it; waits a few
//                                              seconds until it stands still and can be touched
//   try tap PanelX/m_btnOk                     goes on without it when it does not come; so for any command
//   tap 320 500                                layout units from the top left corner
//   tap 320 120 until PanelX/m_btnOk           again and again, for a minute at most, until that can be touched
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
//   wait step None 10                          of the shot: None, Ready, Shot, ArrowFly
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
#include <optional>
#include <string>
#include <vector>

#include "app/ScriptAim.h"
#include "app/ScriptHand.h"
#include "app/ScriptWander.h"
#include "engine/base/Files.h"
#include "engine/base/Math.h"
#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class GameApp;

class ScriptDriver {
public:
    explicit ScriptDriver(std::string_view text, fs::path pictureFolder = ".");

    void step(GameApp& app);  // once a frame, before it
    void gameEnded();         // too early, unless the script waits for it
    bool isDone() const { return m_lines.empty() || !m_failure.empty(); }
    const std::string& failure() const { return m_failure; }  // "line 7: tap PanelX/m_btnY: it is not on the screen"

private:
    struct Line {
        int number;
        bool isOptional;
        std::vector<std::string> words;
    };
    enum class Progress { Done, Waiting };

    Progress execute(GameApp& app, const std::vector<std::string>& words);
    Progress wait(const std::vector<std::string>& words);
    void fail(const std::string& reason);
    Progress tap(GameApp& app, const std::vector<std::string>& words);
    Progress repeat(GameApp& app, const std::vector<std::string>& words);
    Progress press(GameApp& app, const std::vector<std::string>& words);
    Vec2 restingPoint(const std::string& path);
    Progress aim(GameApp& app, const std::vector<std::string>& words);
    Progress hunt(GameApp& app, const std::vector<std::string>& words);
    Progress stalk(GameApp& app, const std::vector<std::string>& words);
    bool tapToNextRound(GameApp& app);
    bool drawBow(GameApp& app);
    void holdBow(GameApp& app, bool isAimed);
    Progress endHunt(GameApp& app);
    Progress drag(GameApp& app, const std::vector<std::string>& words);
    Progress wander(GameApp& app, const std::vector<std::string>& words);
    void endWander();
    void expect(const std::vector<std::string>& words) const;
    double elapsed() const;

    std::deque<Line> m_lines;  // what is still to be done, and first what is being done
    std::string m_failure;
    fs::path m_pictureFolder;
    double m_lineStart = -1;  // real time at which the current line began
    int m_phase = 0;          // of a command that takes several frames
    Vec2 m_finger{0};
    double m_restingSince = -1;  // since when what a tap is meant for has stood still
    std::optional<ScriptAim> m_aim;
    std::optional<ScriptHand> m_hand;
    std::optional<ScriptWander> m_wander;
    double m_wanderEnd = 0;
    struct {
        int arrows = 0;
        std::string hurt;  // the animal
    } m_hunt;
    double m_pressed = 0;  // when, since the line began
};

}  // namespace archery
