#include "app/ScriptWatch.h"

#include <fstream>

#include "app/GameApp.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIRoot.h"
#include "lobby/PanelMainLobby.h"
#include "net/game/CNetworkManager.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

std::string pathOf(const SceneObject& object) {
    return object.parent() ? pathOf(*object.parent()) + "/" + object.name : object.name;
}

bool Patience::isOver(bool condition, double seconds) {
    constexpr double Unwatched = 5;  // seconds; more time between two looks does not count, as the player rested
    const double now = world().clock().time, passed = std::min(now - std::exchange(m_lastLook, now), Unwatched);
    m_heldTime = condition ? m_heldTime + passed : 0;
    if (m_heldTime <= seconds) return false;
    m_heldTime = 0;
    return true;
}

ScriptWatch::ScriptWatch(GameApp& app, fs::path pictures, fs::path server)
    : m_app(app), m_pictures(std::move(pictures)), m_server(std::move(server)), m_ledger(m_server) {
    const auto note = [this](std::string text) {
        std::lock_guard guard(m_lock);
        m_errors.push_back(std::move(text));
    };
    m_formerListener = log::setListener([this, note](log::Level level, std::string_view text) {
        if (level == log::Level::Error && isConnectionStable()) note(std::string(text));
    });
    m_formerExceptions = log::setExceptionListener([this, note](std::string_view where, std::string_view what) {
        note(log::join(where, ": ", what));
        if (m_formerExceptions) m_formerExceptions(where, what);
    });
}

ScriptWatch::~ScriptWatch() {
    log::setListener(m_formerListener);
    log::setExceptionListener(m_formerExceptions);
}

// After a storm the game may still have to connect again.
bool ScriptWatch::isConnectionStable() const {
    const bool isConnected = CNetworkManager::Instance().NetClientState() == CNetClient::EState::Connected;
    return isConnected && !fs::exists(m_server / "storm");
}

std::string ScriptWatch::faultSummary() const {
    return m_faults == 0 ? "" : std::to_string(m_faults) + " faults, first: " + m_firstFault;
}

void ScriptWatch::reportFault(const std::string& fault) {
    const std::string name = "fault" + std::to_string(++m_faults) + ".png";
    if (m_faults == 1) m_firstFault = fault;
    log::warning("wander: ", fault, " (", name, ")");
    std::ofstream(m_pictures / "faults.txt", std::ios::app) << name << ": " << fault << '\n';
    writePng(m_pictures / name, m_app.picture());
}

// The checks of the drawing are rarer: they take most of the time, and faults there stay for a while.
void ScriptWatch::check() {
    ++m_looks;
    lookForErrors();
    lookForMemory();
    lookForStuckTutorial();
    lookForBlocker();
    compareWithServer();
    if (m_looks % 4 == 0) lookForEmptiness();
    if (m_looks % 16 == 0) lookForStaleDrawing();
}

void ScriptWatch::lookForErrors() {
    std::vector<std::string> errors;
    {
        std::lock_guard guard(m_lock);
        errors.swap(m_errors);
    }
    for (const std::string& error : errors)
        if (m_reported.insert(error).second) reportFault(error);
}

// Returns how much of the picture has its most frequent colour (roughly), and how much the window's background colour.
static std::pair<double, double> emptiness(const Image& picture, Vec3 background) {
    constexpr int Step = 4 * 7;
    const glm::ivec3 bare = glm::round(background * 255.0f);
    std::map<int, int> counts;
    int all = 0, most = 0, undrawn = 0;
    for (size_t i = 0; i + 3 < picture.pixels.size(); i += Step, ++all) {
        const glm::ivec3 colour(picture.pixels[i], picture.pixels[i + 1], picture.pixels[i + 2]);
        most = std::max(most, ++counts[(colour.r >> 4) << 8 | (colour.g >> 4) << 4 | colour.b >> 4]);
        undrawn += glm::all(glm::lessThanEqual(glm::abs(colour - bare), glm::ivec3(1)));
    }
    return {static_cast<double>(most) / std::max(all, 1), static_cast<double>(undrawn) / std::max(all, 1)};
}

void ScriptWatch::lookForEmptiness() {
    constexpr double Blank = 0.93, Bare = 0.05, Moment = 5;
    const auto [most, bare] = emptiness(m_app.picture(), m_app.background);
    if (m_emptiness.isOver(most > Blank || bare > Bare, Moment))
        reportFault(log::join("too little is drawn: ", most, " of the picture in one colour, ", bare, " not drawn"));
}

// Draws the interface with the cached glyphs and with new ones: both pictures must be equal. The very first picture is
// not used, as a text gets its exact glyphs only when its size no longer changes.
void ScriptWatch::lookForStaleDrawing() {
    constexpr size_t Visible = 200;  // pixels; rotated glyphs differ a little with their place in the atlas
    constexpr int Different = 64;
    if (!UIRoot::current()) return;
    m_app.picture(GameApp::Shown::Interface);
    const Image kept = m_app.picture(GameApp::Shown::Interface);
    GlyphAtlas::Instance().clear();
    const Image fresh = m_app.picture(GameApp::Shown::Interface);
    size_t others = 0;
    for (size_t i = 0; i < std::min(kept.pixels.size(), fresh.pixels.size()); i += 4)
        others +=
            std::abs(kept.pixels[i] - fresh.pixels[i]) + std::abs(kept.pixels[i + 1] - fresh.pixels[i + 1]) > Different;
    if (others < Visible) return;
    const std::string end = std::to_string(m_faults + 1) + ".png";
    writePng(m_pictures / ("kept" + end), kept);
    writePng(m_pictures / ("fresh" + end), fresh);
    reportFault(log::join(others, " pixels change when everything is redrawn"));
}

void ScriptWatch::lookForMemory() {
#ifndef __SANITIZE_ADDRESS__
    constexpr int Limit = 400;  // MB
    std::ifstream status("/proc/self/status");
    for (std::string word; !m_isMemoryTold && status >> word;) {
        if (word != "VmRSS:") continue;
        int64_t kilobytes = 0;
        status >> kilobytes;
        m_isMemoryTold = kilobytes > Limit * 1024;
        if (m_isMemoryTold) reportFault(log::join("the game uses ", kilobytes / 1024, " MB of memory"));
        break;
    }
#endif
}

static const PanelPopupTutorial* shownLesson() {
    const auto* lesson = world().findComponent<PanelPopupTutorial>();
    return lesson && lesson->object().activeInHierarchy() ? lesson : nullptr;
}

std::string ScriptWatch::coachMark() const {
    const PanelPopupTutorial* lesson = shownLesson();
    const auto step = lesson ? lesson->ShownStep() : CommonDefine::TutorialStep::None;
    return step == CommonDefine::TutorialStep::None ? "" : enumName(step);
}

// A coach mark allows only one touch, which the wanderer finds soon. So it is a fault if the same mark stays for long.
void ScriptWatch::lookForStuckTutorial() {
    constexpr double Reading = 60;
    const std::string mark = coachMark();
    const bool isSame = mark == std::exchange(m_lastMark, mark);
    if (!isSame && !mark.empty()) log::info("wander: led by ", mark);
    if (m_lesson.isOver(isSame && isConnectionStable() && shownLesson(), Reading))
        reportFault("the tutorial is stuck at " + (mark.empty() ? "a cover without a coach mark" : mark));
}

// If the server does not answer, the player is told so after a minute. So touches are never blocked for longer.
void ScriptWatch::lookForBlocker() {
    constexpr double LongestWait = 70;
    if (m_blocker.isOver(UIPopupPanelManager::IsActiveInputDefence(), LongestWait)) reportFault("touches are blocked");
}

// A difference is only a fault if it stays, as notices may be on their way.
void ScriptWatch::compareWithServer() {
    constexpr double Moment = 15;
    if (m_server.empty()) return;
    std::map<std::string, Patience> differing;
    if (isConnectionStable())
        for (const std::string& difference : m_ledger.differences()) {
            Patience& patience = differing[difference] = m_differences[difference];
            if (patience.isOver(true, Moment) && m_reported.insert(difference).second) reportFault(difference);
        }
    m_differences = std::move(differing);
}

// Returns the home page's texts by label; empty while something covers the page.
static std::map<std::string, std::string> textsOfHome() {
    std::map<std::string, std::string> texts;
    const auto* home = world().findComponent<PanelMainLobby>();
    if (!home || !home->IsMainActive()) return texts;
    for (const UILabel* label : home->object().getComponentsInChildren<UILabel>())
        if (label->isActiveAndEnabled() && !label->text.empty()) texts[pathOf(label->object())] = label->text;
    return texts;
}

void ScriptWatch::rememberHome() {
    m_home = isConnectionStable() ? textsOfHome() : std::map<std::string, std::string>();
    m_homeTime = CNetworkManager::Instance().ServerTime();
    log::info("wander: home shows ", m_home.size(), " texts");
}

// Compares the home page's texts with the saved ones. Numbers may have changed meanwhile, words must not.
void ScriptWatch::compareHome() {
    // Texts may change after a longer time, for instance by a new login, and at midnight.
    constexpr TimeSpan Moment = TimeSpan::seconds(30), Day = TimeSpan::seconds(86'400);
    const DateTime today = CNetworkManager::Instance().ServerTime();
    const bool isSoon = today - m_homeTime < Moment && today.ticks / Day.ticks == m_homeTime.ticks / Day.ticks;
    const auto now = isConnectionStable() ? textsOfHome() : std::map<std::string, std::string>();
    if (now.empty() || m_home.empty() || !isSoon) return;
    const auto wordsOf = [](const auto& texts, const std::string& label) {
        const auto found = texts.find(label);
        if (found == texts.end()) return std::string("nothing");
        return std::ranges::any_of(found->second, [](unsigned char c) { return std::isdigit(c); }) ? "a number"
                                                                                                   : found->second;
    };
    auto labels = m_home;
    labels.insert(now.begin(), now.end());
    std::string others;
    for (const auto& [label, text] : labels)
        if (const std::string before = wordsOf(m_home, label), after = wordsOf(now, label); before != after)
            others += "\n    " + label + ": " + before + ", now " + after;
    if (!others.empty()) reportFault("the home page has changed after reopening:" + others);
}

}  // namespace archery
