#pragma once

// Plays on at random, for scripts: it knows what a finger can touch, likes what invites it, and else what it has
// touched least. What it does are lines of a script, kept in steps.txt so that they can be played again. Now and then
// it wants to be home, or is called away and answers late. A beginner may stay away for days, once at every coach mark.
// A ScriptWatch looks on.

#include <deque>
#include <random>

#include "app/ScriptWatch.h"

namespace archery {

class ScriptWander {
public:
    struct Aim {
        std::string name;  // of the touched object and all above it
        Vec2 point;        // in layout units from the top left corner
        bool isInviting;   // it gives something, or a mark on it says that there is something new
    };

    struct Folders {
        fs::path pictures;
        fs::path server;  // of the local one that the game plays on
        // As seen from the pictures: whoever stays away leaves one here, "away-QuestDaily.png", and is back when the
        // world has let days pass and calls it "back-QuestDaily.png". Empty: nobody stays away.
        fs::path absences;
    };
    ScriptWander(GameApp& app, unsigned seed, float seconds, Folders folders);  // how long it will play

    std::string next();                                    // the next line of the script
    std::string pause();                                   // seconds after it
    bool hasArrived() const { return m_hasArrived; }       // at home, where it wanted to be
    std::string found() const { return m_watch.found(); }  // the faults; empty: none

private:
    std::vector<Aim> touchable();
    const Aim& choose(const std::vector<Aim>& aims);
    std::string move(const std::vector<Aim>& aims);
    std::string touch(const Aim& aim);
    void makePlans(const std::vector<Aim>& aims);
    std::string waitUpTo(float seconds);
    void rest();
    void hesitate(const Aim& aim);
    bool leaveLesson();
    std::string nextPlanned();
    void lookForHome(const std::vector<Aim>& aims);
    void note(const std::string& line) const;
    bool chance(double share) { return std::bernoulli_distribution(share)(m_random); }
    float between(float least, float most) { return std::uniform_real_distribution<float>(least, most)(m_random); }

    std::mt19937 m_random;
    float m_longestRest;  // in seconds
    Folders m_folders;
    ScriptWatch m_watch;
    std::map<std::string, int> m_touched;  // how often
    std::deque<std::string> m_plan;        // lines that come next, whatever can be touched
    int m_stepCount = 0;
    bool m_isHomeward = true, m_hasArrived = false;
    Patience m_wayHome;
};

}  // namespace archery
