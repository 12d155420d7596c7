#pragma once

// Looks on while a script wanders, and holds the game to what is true on every page, whatever has happened: something
// is drawn, and what is kept for drawing looks the same when it is made anew; nothing throws; memory is level;
// everything shown is as the server has it; touches count, there is a way home, and lessons lead on. What is wrong
// stands in faults.txt beside a picture of it.
//
// Errors in the log may be the world's: while a file "storm" lies in the server's folder only exceptions are the
// game's.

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

std::string pathOf(const SceneObject& object);  // its name behind those of all above it

// For what may be so for a moment, but not for long.
class Patience {
public:
    bool isOver(bool isSo, double seconds);  // then it begins anew

private:
    double m_lastLook = 0, m_suffered = 0;
};

class ScriptWatch {
public:
    ScriptWatch(GameApp& app, fs::path pictures, fs::path server);
    ~ScriptWatch();
    ScriptWatch(const ScriptWatch&) = delete;

    void look();
    void rememberHome();  // what its texts say now
    void compareHome();   // after it has opened anew
    void blame(const std::string& fault);
    bool isCalm() const;            // the server is there and answers
    std::string coachMark() const;  // which one points at something now; empty: none
    std::string found() const;      // empty: no fault

private:
    void lookForErrors();
    void lookForEmptiness();
    void lookForStaleDrawing();
    void lookForMemory();
    void lookForLesson();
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
    std::vector<std::string> m_errors;  // of the log, from any thread, since the last look
    std::set<std::string> m_known;      // those told already
    log::Listener m_formerListener;
    log::ExceptionListener m_formerExceptions;
};

}  // namespace archery
