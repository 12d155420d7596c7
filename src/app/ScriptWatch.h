#pragma once

// Checks the game while a script wanders through it, for what must be true on every page and at any time:
//
//   something is drawn, and it looks the same when its cached glyphs are created anew
//   nothing throws, and the game does not take too much memory
//   the player's data, and the numbers shown, are those that the server has
//   touches work, there is a way to the home page, and tutorials can be continued
//
// Faults are listed in faults.txt, each with a picture of the screen.
//
// While a file "storm" lies in the server's folder, a test disturbs the server. Then errors in the log are no faults of
// the game, only exceptions are.

#include <map>
#include <mutex>
#include <set>

#include "app/ScriptLedger.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Image.h"

namespace archery {

class GameApp;

std::string pathOf(const SceneObject& object);  // the names of all its parents, then its own

// For conditions that may hold for a moment, but not for long.
class Patience {
public:
    bool isOver(bool condition, double seconds);  // true if `condition` has held for longer; then starts again

private:
    double m_lastLook = 0, m_heldTime = 0;
};

class ScriptWatch {
public:
    ScriptWatch(GameApp& app, fs::path pictures, fs::path server);
    ~ScriptWatch();
    ScriptWatch(const ScriptWatch&) = delete;

    void check();
    void rememberHome();  // saves the texts of the home page
    void compareHome();   // a fault if they have changed after the page was opened again
    void reportFault(const std::string& fault);
    bool isConnectionStable() const;   // connected, and no test disturbs the server
    std::string coachMark() const;     // the tutorial step that points at something now; empty: none
    std::string faultSummary() const;  // a summary of the faults; empty: none

private:
    void lookForErrors();
    void lookForEmptiness();
    void lookForStaleDrawing();
    void lookForMemory();
    void lookForStuckTutorial();
    void lookForBlocker();
    void compareWithServer();

    GameApp& m_app;
    fs::path m_pictures, m_server;
    ScriptLedger m_ledger;
    int m_looks = 0, m_faults = 0;
    std::string m_firstFault;
    Patience m_emptiness, m_lesson, m_blocker;
    std::string m_lastMark;
    std::map<std::string, Patience> m_differences;
    std::map<std::string, std::string> m_home;  // texts by label
    DateTime m_homeTime;
    bool m_isMemoryTold = false;

    std::mutex m_lock;
    std::vector<std::string> m_errors;  // logged since the last check(), by any thread
    std::set<std::string> m_reported;   // faults already reported
    log::Listener m_formerListener;
    log::ExceptionListener m_formerExceptions;
};

}  // namespace archery
