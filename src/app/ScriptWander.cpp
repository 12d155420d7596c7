#include "app/ScriptWander.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <sstream>

#include "app/GameApp.h"
#include "engine/object/World.h"
#include "engine/ui/UIButton.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIEvents.h"
#include "engine/ui/UIRoot.h"
#include "phases/PhaseManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

// When one of these lines is due, the watch remembers or compares the home page. The script itself only waits.
static constexpr const char *Remember = "wait 0.1", *Compare = "wait 0.2";
static constexpr std::string_view HuntButton = "PanelMainLobby/Root/Bottom/Play";

ScriptWander::ScriptWander(GameApp& app, unsigned seed, float seconds, Folders folders)
    : m_random(seed),
      m_longestRest(seconds / 4),
      m_folders(std::move(folders)),
      m_watch(app, m_folders.pictures, m_folders.server) {
    app.background = {1, 0, 1};  // a colour that the game never uses, to see where nothing is drawn
    app.unseenFrames = 600;      // the watch draws its own pictures
}

// Also true for an object with something inviting on it, such as a badge.
static bool isInviting(SceneObject& object) {
    static const std::set<std::string_view> Names = {"All",    "Badge",   "Claim",    "Collect", "Duel",
                                                     "Effect", "Glow",    "New",      "OpenNow", "Open",
                                                     "Play",   "Upgrade", "UpgradeOn"};
    bool isFound = false;
    object.eachInTree(
        [&](const SceneObject& each) { isFound |= each.activeInHierarchy() && Names.contains(each.name); });
    return isFound;
}

// Returns what a finger can touch now, without disabled buttons.
std::vector<ScriptWander::Target> ScriptWander::touchable() {
    std::vector<Target> found;
    const UIRoot* root = UIRoot::current();
    if (!root) return found;
    for (const UICollider* collider : world().findComponents<UICollider>()) {
        SceneObject& object = collider->object();
        const auto* button = object.getComponent<UIButton>();
        if (!collider->isActiveAndEnabled() || (button && !button->isUsable)) continue;
        if (object.name == "Yes" && chance(0.95)) continue;  // such a button may end the game
        const Rect area = collider->area();
        const Vec2 place(area.x + area.width * randomBetween(0.2f, 0.8f),
                         area.y + area.height * randomBetween(0.2f, 0.8f));
        const Vec2 pixel = root->screenPoint(object.transformPoint(Vec3(place, 0)));
        const Vec2 size = UIRoot::screenSize();
        if (pixel.x < 0 || pixel.y < 0 || pixel.x >= size.x || pixel.y >= size.y) continue;
        if (UIEvents::objectAt(pixel) != &object) continue;
        found.push_back(
            {pathOf(object), Vec2(pixel.x, size.y - pixel.y) / UIRoot::pixelsPerUnit(), isInviting(object)});
    }
    return found;
}

const ScriptWander::Target& ScriptWander::choose(const std::vector<Target>& targets) {
    std::vector<double> weights;
    for (const Target& target : targets)
        weights.push_back(target.isInviting ? 3.0 : 1.0 / (1 + m_touched[target.name]));
    const Target& chosen = targets[std::discrete_distribution<size_t>(weights.begin(), weights.end())(m_random)];
    ++m_touched[chosen.name];
    return chosen;
}

static bool isOnPanel(const ScriptWander::Target& target, std::string_view panel) {
    return target.name.find(panel) != std::string::npos;
}

std::string ScriptWander::randomStep(const std::vector<Target>& targets) {
    static constexpr const char* Sizes[] = {"360x720", "360x640", "480x640", "320x800", "270x630"};
    const double offers = static_cast<double>(targets.size());
    if (chance(0.01) &&
        std::ranges::any_of(targets, [](const Target& target) { return isOnPanel(target, "InGamePvP"); }))
        return "quit";  // so that the opponent plays on alone
    if (chance(0.01)) return std::string("size ") + Sizes[m_random() % std::size(Sizes)];
    // The fewer objects can be touched, the more likely it waits for something to happen by itself.
    if (targets.empty() || chance(0.02 + (m_isHomeward ? 0.2 : 0.8) / (offers * offers)))
        return log::join("wait ", randomBetween(0.1f, m_isHomeward ? 1 : 5));
    if (chance(m_isHomeward ? 0.5 : 0.08)) return "back";
    return touch(choose(targets));
}

std::string ScriptWander::touch(const Target& target) {
    const Vec2 from = target.point, to = from + Vec2(randomBetween(-300, 300), randomBetween(-500, 500));
    if (isOnPanel(target, "/PanelInGame") && chance(0.5))
        return log::join("hunt any ", chance(0.5) ? "Heart " : "Lung ", randomBetween(2, 60));
    if (UIEvents::Instance().isTyping() && chance(0.5)) return log::join("type Wanderer", m_stepCount);
    if (chance(0.12))
        return log::join("drag ", from.x, ' ', from.y, ' ', to.x, ' ', to.y, ' ', randomBetween(0.1f, 1), "  # ",
                         target.name);
    return log::join("tap ", from.x, ' ', from.y, "  # ", target.name);
}

void ScriptWander::lookForHome(const std::vector<Target>& targets) {
    constexpr int Stroll = 40;          // steps between two visits to the home page
    constexpr double LongestWay = 600;  // seconds; a beginner's duel may wait long for the player
    m_hasArrived = m_isHomeward &&
                   std::ranges::any_of(targets, [](const Target& target) { return target.name.ends_with(HuntButton); });
    if (m_hasArrived) m_isHomeward = false;
    if (++m_stepCount % Stroll == 0) m_isHomeward = true;
    if (!m_wayHome.isOver(m_isHomeward && m_watch.isConnectionStable(), LongestWay)) return;
    std::string all;
    for (const Target& target : targets) all += "\n    " + target.name;
    m_watch.reportFault("the home page was not reached in time; what can be touched:" + all);
}

void ScriptWander::saveStep(const std::string& line) const {
    std::ofstream(m_folders.pictures / "steps.txt", std::ios::app) << line << '\n';
}

// Sometimes plans something other than the next touch: to stay away, to rest or to hesitate.
void ScriptWander::makePlans(const std::vector<Target>& targets) {
    if (planAbsence()) return;
    if (m_hasArrived && chance(0.1)) return planRest();
    const auto* phases = world().findComponent<PhaseManager>();
    const bool isHunting = phases && phases->IsInGamePhase(true, false, false);
    const bool isLed = !m_watch.coachMark().empty();
    const bool isAsked = isHunting && !isLed && UIPopupPanelManager::Instance()->IsOpenPanelPopup();
    if (!targets.empty() && chance(isAsked ? 0.5 : isHunting ? 0.05 : 0.01)) planDelay(choose(targets));
}

// Returns a random wait of at most `seconds`, mostly a short one.
std::string ScriptWander::waitUpTo(float seconds) {
    return log::join("wait ", std::pow(seconds, randomBetween(0.2f, 1)));
}

// Rests on the home page, and then checks that the page shows the same texts when it is opened again.
void ScriptWander::planRest() {
    const std::string gear = "tap PanelMainBottomMenu/Foot/Bar/Tabs/Item", home = "back until PanelMainLobby/m_btnPlay";
    const std::string rest = waitUpTo(m_longestRest);
    m_plan = {gear, "wait 3", home, rest, Remember, gear, "wait 3", home, "wait 5", Compare};
}

// Waits before the next touch, maybe with the finger already down, while the game goes on.
void ScriptWander::planDelay(const Target& target) {
    constexpr float Longest = 300;
    const std::string late = waitUpTo(std::min(m_longestRest, Longest));
    if (isOnPanel(target, "/PanelInGame") && chance(0.7))
        m_plan = {"back", late};  // the game asks whether to give up, and has to wait
    else if (chance(0.7))
        m_plan = {late, touch(target)};
    else
        m_plan = {log::join("press ", target.point.x, ' ', target.point.y, "  # ", target.name), late, "release"};
}

// Once at every coach mark the player stays away for days, with the game closed or left open.
bool ScriptWander::planAbsence() {
    const std::string mark = m_watch.coachMark();
    const fs::path away = m_folders.absences / ("away-" + mark + ".png");
    const fs::path back = m_folders.absences / ("back-" + mark + ".png");
    if (m_folders.absences.empty() || mark.empty() || fs::exists(m_folders.pictures / back)) return false;
    m_plan = {log::join("shot ", away), chance(0.5) ? "quit" : log::join("wait file ", back, " 3600")};
    return true;
}

std::string ScriptWander::nextPlanned() {
    std::string line = std::move(m_plan.front());
    m_plan.pop_front();
    if (line == Remember) m_watch.rememberHome();
    if (line == Compare) m_watch.compareHome();
    return line;
}

std::string ScriptWander::next() {
    m_watch.check();
    const std::vector<Target> targets = touchable();
    lookForHome(targets);
    if (m_plan.empty()) makePlans(targets);
    const std::string line = !m_plan.empty() ? nextPlanned() : m_hasArrived ? "wait 7" : randomStep(targets);
    log::info("wander: ", line);
    saveStep("try " + line);
    return line;
}

std::string ScriptWander::pause() {
    const std::string seconds = chance(0.3) ? "0.05" : "0.5";
    saveStep("wait " + seconds);
    return seconds;
}

}  // namespace archery
