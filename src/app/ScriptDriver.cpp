#include "app/ScriptDriver.h"

#include <charconv>
#include <cmath>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "app/GameApp.h"
#include "app/ScriptAim.h"
#include "app/ScriptHand.h"
#include "app/ScriptWander.h"
#include "data/tables/AnimalTables.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIEvents.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIRoot.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/duel/PanelInGamePvP.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/settings/AccountLinking.h"
#include "phases/PhaseManager.h"
#include "ui/panels/LastTap.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

namespace {

constexpr int ScriptFinger = 100;

struct ScriptError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

float number(const std::string& word) {
    float value = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc{} || end != word.data() + word.size()) throw ScriptError("\"" + word + "\" is not a number");
    return value;
}

const std::string& word(const std::vector<std::string>& words, size_t index) {
    if (index >= words.size()) throw ScriptError("something is missing at the end");
    return words[index];
}

// There may be no PhaseManager yet: scripts start before the game's scene is loaded.
CommonDefine::Phase currentPhase() {
    const PhaseManager* phases = world().findComponent<PhaseManager>();
    return phases ? phases->CurrentPhase() : CommonDefine::Phase::None;
}

UIPopupPanel* findPanel(const std::string& name) {
    UIPopupPanel* found = nullptr;
    for (const SceneObject* root : world().allRoots())
        for (UIPopupPanel* panel : root->getComponentsInChildren<UIPopupPanel>())
            if (panel->type() && panel->type()->name() == name) found = panel;
    return found;
}

// Finds an object by "PanelX/m_field/child" or "PanelX/child path".
SceneObject& findObject(const std::string& path) {
    const auto slash = path.find('/');
    UIPopupPanel* panel = findPanel(path.substr(0, slash));
    if (!panel) throw ScriptError("the panel is not open");
    if (slash == std::string::npos) return panel->object();
    std::string rest = path.substr(slash + 1);
    SceneObject* at = &panel->object();
    const auto next = rest.find('/');
    if (const ComponentField* field = panel->type()->field(rest.substr(0, next))) {
        at = field->object(*panel);
        rest = next == std::string::npos ? "" : rest.substr(next + 1);
    }
    at = at ? at->find(rest) : nullptr;
    if (!at) throw ScriptError("there is no such object");
    return *at;
}

const std::string& textOf(const std::string& path) {
    const UILabel* label = findObject(path).getComponent<UILabel>();
    if (!label) throw ScriptError("it is not a label");
    return label->text;
}

// Converts layout units from the top left corner to pixels from the bottom left corner.
Vec2 toPixels(Vec2 units) {
    const float scale = UIRoot::pixelsPerUnit();
    return {units.x * scale, UIRoot::screenSize().y - units.y * scale};
}

Vec2 pointOf(const std::vector<std::string>& words, size_t index) {
    return toPixels({number(word(words, index)), number(word(words, index + 1))});
}

Vec2 pixelOf(const SceneObject& object) {
    Vec3 center = object.position();
    if (const UIRect* rect = object.getComponent<UIRect>()) {
        const auto corners = rect->worldCorners();
        center = (corners[0] + corners[2]) * 0.5f;
    }
    return UIRoot::current()->screenPoint(center);
}

std::vector<std::string> wordsOf(const std::string& line) {
    std::istringstream parts(line);
    std::vector<std::string> words;
    for (std::string next; parts >> std::quoted(next) && next[0] != '#';) words.push_back(next);
    return words;
}

// Returns the pixel at which a finger can touch the object. If it cannot be touched, throws a ScriptError with the
// reason.
Vec2 touchPoint(const std::string& path) {
    const SceneObject& target = findObject(path);
    if (!target.activeInHierarchy()) throw ScriptError("it is not on the screen");
    const Vec2 pixel = pixelOf(target), screen = UIRoot::screenSize();
    if (pixel.x < 0 || pixel.y < 0 || pixel.x > screen.x || pixel.y > screen.y)
        throw ScriptError("it is outside the screen");
    const SceneObject* hit = UIEvents::objectAt(pixel);
    if (!hit || !(hit->isBelow(&target) || target.isBelow(hit)))
        throw ScriptError(hit ? "\"" + hit->name + "\" lies over it" : "it takes no touches");
    if (!LastTap::Instance().IsMeant(*hit, pixel)) throw ScriptError("it has only just appeared");
    return pixel;
}

std::optional<Vec2> touchPointIfAny(const std::string& path) {
    try {
        return touchPoint(path);
    } catch (const ScriptError&) {
        return {};
    }
}

void expect(const std::vector<std::string>& words) {
    const std::string& what = word(words, 1);
    const std::string& name = word(words, 2);
    if (what == "panel") {
        if (!findPanel(name)) throw ScriptError("it is not open");
    } else if (what == "phase") {
        const std::string phase = enumName(currentPhase());
        if (phase != name) throw ScriptError("the phase is " + phase);
    } else if (what == "step") {
        const PlayerManager* players = PlayerManager::Existing();
        const std::string step = enumName(players ? players->ShotStep() : CommonDefine::ShotSteps::None);
        if (step != name) throw ScriptError("the step is " + step);
    } else if (what == "button") {
        touchPoint(name);
    } else if (what == "text") {
        const std::string& text = textOf(name);
        if (text != word(words, 3)) throw ScriptError("it reads \"" + text + "\"");
    } else {
        throw ScriptError("expect can check a panel, a button, a phase, a step or a text");
    }
}

}  // namespace

ScriptDriver::ScriptDriver(GameApp& app, std::string_view text, fs::path pictureFolder)
    : m_app(app), m_pictureFolder(std::move(pictureFolder)) {
    add(text);
}

void ScriptDriver::add(std::string_view text) {
    std::istringstream in{std::string(text)};
    std::string line;
    for (int lineNumber = 1; std::getline(in, line); ++lineNumber) {
        Words words = wordsOf(line);
        const bool isOptional = words.size() > 1 && words[0] == "try";
        if (isOptional) words.erase(words.begin());
        if (!words.empty()) m_lines.push_back({lineNumber, isOptional, words});
    }
}

double ScriptDriver::elapsed() const {
    return world().clock().realTime - m_lineStart;
}

// In seconds. Even on a busy machine only a command that hangs takes 300. Optional commands are given up soon.
double ScriptDriver::patience() const {
    return m_lines.front().isOptional ? 5 : 300;
}

void ScriptDriver::step() {
    if (isDone()) return;
    if (!m_command) {
        m_lineStart = world().clock().realTime;
        m_command.emplace(nullptr, execute(m_lines.front().words));
    }
    try {
        m_command->step();
        if (m_command->isAlive()) return;
    } catch (const std::exception& error) {
        if (!m_lines.front().isOptional) m_failure = atLine(error.what());
    }
    m_command.reset();
    m_lines.pop_front();
}

void ScriptDriver::gameEnded() {
    if (isDone()) return;
    const Words& words = m_lines.front().words;  // a line "wait quit" may not have begun yet
    if (m_command || (words.size() > 1 && words[1] == "quit")) step();
    if (!isDone()) m_failure = atLine("the game has ended");
}

std::string ScriptDriver::atLine(const std::string& reason) const {
    const Line& line = m_lines.front();
    std::string text = "line " + std::to_string(line.number) + ":";
    for (const std::string& part : line.words) text += " " + part;
    return text + ": " + reason;
}

Routine ScriptDriver::execute(const Words& words) {
    const std::string& command = words[0];
    if (command == "wait") return wait(words);
    if (words.size() > 2 && words[words.size() - 2] == "until") return repeat(words);
    if (command == "tap") return tap(words);
    if (command == "press") return press(words);
    if (command == "drag") return drag(words);
    if (command == "aim") return aim(words);
    if (command == "hunt") return hunt(words);
    if (command == "stalk") return stalk(words);
    if (command == "wander") return wander(words);
    return executeAtOnce(words);
}

Routine ScriptDriver::executeAtOnce(const Words& words) {
    const std::string& command = words[0];
    if (command == "size") {
        Vec2 size;
        if (std::sscanf(word(words, 1).c_str(), "%fx%f", &size.x, &size.y) != 2)
            throw ScriptError("the size must be WIDTHxHEIGHT");
        m_app.resize(size);
    } else if (command == "move") {
        m_finger = pointOf(words, 1);
        touch(TouchPhase::Moved);
    } else if (command == "release") {
        touch(TouchPhase::Ended);
    } else if (command == "type") {
        m_app.input().injectText(word(words, 1));
    } else if (command == "back") {
        m_app.input().injectKey(Key::Escape);
    } else if (command == "tab") {
        const auto tab = enumFromName<CommonDefine::MainStateTypes>(word(words, 1));
        if (!tab) throw ScriptError("there is no such tab");
        PanelPopupMainTopInfo::MoveMainPanel(*tab);
    } else if (command == "link") {
        const auto service = enumFromName<EPlatformType>(word(words, 1));
        if (!service) throw ScriptError("there is no such service");
        AccountLinking::Start(*service);
    } else if (command == "shot") {
        // The picture is taken at the end of this frame, before the next command can change anything.
        if (!m_app.savePicture(m_pictureFolder / word(words, 1)))
            throw ScriptError("cannot take a picture without a display");
    } else if (command == "read") {
        writeFile(m_pictureFolder / word(words, 2), textOf(word(words, 1)) + "\n");
    } else if (command == "expect") {
        expect(words);
    } else if (command == "quit") {
        world().quit();
    } else {
        throw ScriptError("unknown command");
    }
    co_return;
}

Routine ScriptDriver::pause(double seconds) {
    for (const double end = elapsed() + seconds; elapsed() < end;) co_await nextFrame();
}

// Calls `attempt` every frame until it no longer throws a ScriptError, or until `patience` is over. After ten seconds
// the log already tells what the script is waiting for.
Routine ScriptDriver::retry(double patience, const std::function<void()>& attempt) {
    constexpr double Silence = 10;
    for (bool isTold = false;; co_await nextFrame()) {
        try {
            attempt();
            co_return;
        } catch (const ScriptError& obstacle) {
            if (elapsed() > patience) throw;
            if (elapsed() > Silence && !std::exchange(isTold, true))
                log::info("the script is waiting at ", atLine(obstacle.what()));
        }
    }
}

Routine ScriptDriver::wait(const Words& words) {
    const std::string& what = word(words, 1);
    if (words.size() == 2 && what != "quit") co_return co_await pause(number(what));
    const std::function<void()> look = [&] {
        if (what == "quit" && !world().isQuitting()) throw ScriptError("the game still runs");
        if (what == "gone" && findPanel(word(words, 2))) throw ScriptError("it is still open");
        if (what == "file" && !fs::exists(m_pictureFolder / word(words, 2))) throw ScriptError("no such file");
        if (what != "quit" && what != "gone" && what != "file") expect(words);
    };
    const size_t limit = what == "quit" ? 2 : what == "text" ? 4 : 3;
    co_await retry(words.size() > limit ? number(words[limit]) : patience(), look);
}

void ScriptDriver::touch(TouchPhase phase) {
    m_app.input().injectTouch(ScriptFinger, phase, m_finger);
}

// Like a person, it waits until a page that slides in has arrived. Otherwise the button would move away from under the
// finger.
Routine ScriptDriver::press(const Words& words) {
    constexpr double Rest = 0.1;
    double restingSince = -1;
    const std::function<void()> look = [&] {
        const Vec2 point = touchPoint(word(words, 1));
        if (restingSince < 0 || glm::distance(point, m_finger) > 1) {
            m_finger = point;
            restingSince = elapsed();
        }
        if (elapsed() < restingSince + Rest) throw ScriptError("it is still moving");
    };
    if (words.size() == 3)
        m_finger = pointOf(words, 1);
    else
        co_await retry(patience(), look);
    touch(TouchPhase::Began);
}

Routine ScriptDriver::tap(const Words& words) {
    co_await press(words);
    co_await lift();
}

// Lifts the finger a moment later, as the game must see the start and the end of a tap in different frames.
Routine ScriptDriver::lift() {
    co_await pause(0.05);
    touch(TouchPhase::Ended);
}

// Repeats a tap or the back key until an object can be touched.
Routine ScriptDriver::repeat(const Words& words) {
    const Words command(words.begin(), words.end() - 2);
    const double rest = command[0] == "back" ? 2 : 0;  // seconds until a closed page is gone
    for (double last = 0; !touchPointIfAny(words.back()); co_await nextFrame()) {
        if (elapsed() > patience()) touchPoint(words.back());  // throws the reason
        if (elapsed() < last + rest) continue;
        co_await execute(command);
        last = elapsed();
    }
}

Routine ScriptDriver::drag(const Words& words) {
    const Vec2 from = pointOf(words, 1), to = pointOf(words, 3);
    const float time = words.size() > 5 ? number(words[5]) : 0.3f;
    m_finger = from;
    touch(TouchPhase::Began);
    for (float way = 0; way < 1;) {
        co_await nextFrame();
        way = std::min(1.0f, static_cast<float>(elapsed()) / std::max(time, 0.01f));
        m_finger = glm::mix(from, to, way);
        touch(way < 1 ? TouchPhase::Moved : TouchPhase::Ended);
    }
}

// These two functions read the words after a command, such as "Deer Heart 15": which animal, which part of it, and how
// many seconds to try. Part and seconds can be left out, or all three.
static ScriptAim aimOf(const std::vector<std::string>& words, Vec2 finger) {
    const bool hasPart = words.size() > 2 && !std::isdigit(static_cast<unsigned char>(words[2][0]));
    return {words.size() > 1 ? words[1] : "any", hasPart ? words[2] : "Heart", finger};
}
static double limitOf(const std::vector<std::string>& words, double otherwise) {
    return words.size() > 2 && std::isdigit(static_cast<unsigned char>(words.back()[0])) ? number(words.back())
                                                                                         : otherwise;
}

Routine ScriptDriver::aim(const Words& words) {
    const double limit = limitOf(words, patience());
    ScriptAim aim = aimOf(words, m_finger);
    while (!aim.step(m_finger)) {
        touch(TouchPhase::Moved);
        if (elapsed() > limit) throw ScriptError(aim.obstacle());
        co_await nextFrame();
    }
    touch(TouchPhase::Moved);
}

static PanelIngameHunt* huntDisplay() {
    UIPopupPanel* duel = findPanel("PanelInGamePvP");
    return dynamic_cast<PanelIngameHunt*>(duel ? duel : findPanel("PanelInGame"));
}

// Returns where a finger can draw the bow, or nullopt while something covers the landscape or the last shot is not
// over. While its arrow flies, the next one can already be drawn.
static std::optional<Vec2> bowTouchPoint() {
    using enum CommonDefine::ShotSteps;
    const PanelIngameHunt* display = huntDisplay();
    const auto step = PlayerManager::Instance()->ShotStep();
    if (!display || (step != None && step != ArrowFly)) return {};
    return touchPointIfAny(display->type()->name() + "/m_objTopViewClickArea");
}

// Draws the bow by touching `point`, aims and releases it. Also lifts the finger if the hunt is over, as later taps
// would not count while a finger is down.
Routine ScriptDriver::shoot(Vec2 point, const std::function<bool()>& isAimed, const std::function<bool()>& isOver) {
    constexpr double LongestDraw = 2;  // seconds; if it takes longer, something has cancelled it
    const double start = elapsed();
    const auto isLost = [&] { return !PlayerManager::Instance()->IsShotReady() && elapsed() > start + LongestDraw; };
    m_finger = point;
    touch(TouchPhase::Began);
    co_await nextFrame();
    for (; !isOver() && !isAimed() && !isLost(); co_await nextFrame()) touch(TouchPhase::Moved);
    touch(TouchPhase::Ended);
}

Routine ScriptDriver::hunt(const Words& words) {
    const double limit = limitOf(words, patience());
    std::optional<ScriptAim> aim;
    const auto isKilled = [] { return AnimalManager::Instance()->CheckAnimalDie(); };
    const std::function<bool()> isAimed = [&] { return aim->step(m_finger); };
    const std::function<bool()> isOver = [&] { return isKilled() || elapsed() > limit; };
    for (; !isOver(); co_await nextFrame()) {
        const auto point = bowTouchPoint();
        if (!point) continue;
        aim.emplace(aimOf(words, *point));
        co_await shoot(*point, isAimed, isOver);
    }
    if (!isKilled()) throw ScriptError(aim ? aim->obstacle() : "the bow cannot be drawn");
}

// Returns the animal with the lowest share of its health, or null if none is hurt.
static const Animal* hurtAnimal() {
    const Animal* found = nullptr;
    for (const Ref<Animal>& animal : AnimalManager::Instance()->ListAnimals())
        if (animal && animal->RateHP() < 1 && (!found || animal->RateHP() < found->RateHP())) found = animal.get();
    return found;
}

static std::string endOfHunt(const std::string& hurt) {
    const auto end = RoundManager::Instance()->PacketGameEnd();
    if (AnimalManager::Instance()->CheckAnimalDie()) return "killed " + hurt;
    if (end && end->IsTimeOut) return "timeout " + hurt;
    return hurt.empty() ? "fled" : "wounded " + hurt;
}

// Returns the result, the player's score and the opponent's.
static std::string endOfDuel() {
    const auto end = RoundManager::Instance()->PacketGameEnd();
    const auto own = RoundManager::Instance()->OwnFieldResult();
    if (!end || !own) return "lost 0 0";
    const std::string how = own->fieldResultType == EFieldResultType::Win    ? "won "
                            : own->fieldResultType == EFieldResultType::Draw ? "drawn "
                                                                             : "lost ";
    int32_t other = 0;
    for (const auto& result : end->FieldResultInfos)
        if (result && result->PID != own->PID) other = result->Score;
    return how + std::to_string(own->Score) + " " + std::to_string(other);
}

// Returns the next button to tap between the rounds of a duel, from the trophy's page to the cards of the animals.
// There the game may recommend the other card.
static std::optional<Vec2> buttonToNextRound() {
    const auto* duel = dynamic_cast<const PanelInGamePvP*>(huntDisplay());
    if (!duel) return {};
    const bool isOtherBetter = duel->m_objChangeLureCard && duel->m_objChangeLureCard->activeSelf();
    for (const char* path : {"PanelInGameResult/m_btnClaim", "PanelInGameResult/m_btnSkip",
                             isOtherBetter ? "PanelInGamePvP/m_AnimalLureInfo1" : "PanelInGamePvP/m_btnStartHunt"})
        if (const auto point = touchPointIfAny(path)) return point;
    return {};
}

Routine ScriptDriver::stalk(const Words& words) {
    constexpr double Look = 1;  // seconds before it taps a button
    m_app.unseenFrames = 600;   // it reads the display without drawing it
    int arrows = 0;
    std::string hurt;
    std::optional<ScriptHand> hand;
    const std::function<bool()> isAimed = [&] { return hand->step(m_finger) && ++arrows > 0; };
    const std::function<bool()> isOver = [&] {
        if (PlayerManager::Instance()->m_isServerGameEnd || !huntDisplay()) return true;
        if (const Animal* animal = hurtAnimal(); animal && animal->RefAnimal()) hurt = animal->RefAnimal()->ArtAssetID;
        return false;
    };
    for (; !isOver(); co_await nextFrame()) {
        if (buttonToNextRound()) {
            co_await pause(Look);
            const auto button = buttonToNextRound();
            if (!button || isOver()) continue;
            m_finger = *button;
            touch(TouchPhase::Began);
            co_await lift();
        } else if (const auto point = bowTouchPoint()) {
            hand.emplace(*huntDisplay(), *point);
            co_await shoot(*point, isAimed, isOver);
        }
    }
    const bool isDuel = RoundManager::Instance()->GetSelectAnimalLureID() != 0;
    std::ofstream(m_pictureFolder / word(words, 1), std::ios::app)
        << arrows << ' ' << std::lround(elapsed()) << ' ' << (isDuel ? endOfDuel() : endOfHunt(hurt)) << '\n';
}

// Each step is a script line and a pause. The game may end with any of them.
Routine ScriptDriver::wander(const Words& words) {
    const float seconds = number(word(words, 2));
    ScriptWander wanderer(m_app, static_cast<unsigned>(number(word(words, 1))), seconds,
                          {.pictures = m_pictureFolder,
                           .server = words.size() > 3 ? m_pictureFolder / words[3] : fs::path(),
                           .absences = words.size() > 4 ? words[4] : ""});
    ScriptDriver steps(m_app, "", m_pictureFolder);
    while (!world().isQuitting() && !(elapsed() > seconds && wanderer.hasArrived())) {
        steps.add("try " + wanderer.next());
        steps.add("wait " + wanderer.pause());
        for (; !steps.isDone() && !world().isQuitting(); co_await nextFrame()) steps.step();
    }
    // Game time, because unlike real time it stops while the machine sleeps.
    log::info("wander: played ", std::lround(world().clock().time), " s");
    if (const std::string faults = wanderer.faultSummary(); !faults.empty()) throw ScriptError(faults);
}

}  // namespace archery
