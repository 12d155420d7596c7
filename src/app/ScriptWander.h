#pragma once

// Plays the game at random, for scripts. It touches what a finger can touch: preferably what looks inviting, otherwise
// what it has touched least. Its steps are lines of a script, saved in steps.txt so that they can be played again. Now
// and then it goes to the home page, or stops for a while as if called away. A beginner may stay away for days, once at
// every coach mark. Meanwhile a ScriptWatch looks for faults.

#include <deque>
#include <random>

#include "app/ScriptWatch.h"

namespace archery {

class ScriptWander {
public:
    struct Target {
        std::string name;  // path of the object to touch
        Vec2 point;        // in layout units from the top left corner
        bool isInviting;   // it offers something, or a mark on it announces something new
    };

    struct Folders {
        fs::path pictures;
        fs::path server;  // folder of the local server that the game plays on
        // Relative to `pictures`. Before the player stays away for days, a picture is saved here, such as
        // "away-QuestDaily.png". Another program lets days pass and then renames the picture to "back-QuestDaily.png".
        // Empty: the player never stays away.
        fs::path absences;
    };
    ScriptWander(GameApp& app, unsigned seed, float seconds, Folders folders);  // seconds: how long it will play

    std::string next();                                                  // the next line of the script
    std::string pause();                                                 // seconds to wait after that line
    bool hasArrived() const { return m_hasArrived; }                     // at the home page, where it wanted to go
    std::string faultSummary() const { return m_watch.faultSummary(); }  // the faults; empty: none

private:
    std::vector<Target> touchable();
    const Target& choose(const std::vector<Target>& targets);
    std::string randomStep(const std::vector<Target>& targets);
    std::string touch(const Target& target);
    void makePlans(const std::vector<Target>& targets);
    std::string waitUpTo(float seconds);
    void planRest();
    void planDelay(const Target& target);
    bool planAbsence();
    std::string nextPlanned();
    void lookForHome(const std::vector<Target>& targets);
    void saveStep(const std::string& line) const;
    bool chance(double share) { return std::bernoulli_distribution(share)(m_random); }
    float randomBetween(float least, float most) {
        return std::uniform_real_distribution<float>(least, most)(m_random);
    }

    std::mt19937 m_random;
    float m_longestRest;  // in seconds
    Folders m_folders;
    ScriptWatch m_watch;
    std::map<std::string, int> m_touched;  // how often, by path
    std::deque<std::string> m_plan;        // the next lines, before anything random
    int m_stepCount = 0;
    bool m_isHomeward = true, m_hasArrived = false;
    Patience m_wayHome;
};

}  // namespace archery
