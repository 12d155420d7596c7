#include "app/ScriptDriver.h"

#include <charconv>
#include <cmath>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "app/GameApp.h"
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
    if (error != std::errc{} || end != word.data() + word.size()) throw ScriptError("\"" + word + "\" is no number");
    return value;
}

const std::string& word(const std::vector<std::string>& words, size_t index) {
    if (index >= words.size()) throw ScriptError("something is missing at the end");
    return words[index];
}

// Scripts start before the game's scene is there.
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

// "PanelX/m_field/child" or "PanelX/child path".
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
    if (!label) throw ScriptError("it is no text");
    return label->text;
}

// Layout units from the top left corner to pixels from the bottom left one.
Vec2 toPixels(Vec2 units) {
    const float scale = UIRoot::pixelsPerUnit();
    return {units.x * scale, UIRoot::screenSize().y - units.y * scale};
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

}  // namespace

ScriptDriver::ScriptDriver(std::string_view text, fs::path pictureFolder) : m_pictureFolder(std::move(pictureFolder)) {
    std::istringstream in{std::string(text)};
    std::string line;
    for (int lineNumber = 1; std::getline(in, line); ++lineNumber) {
        std::vector<std::string> words = wordsOf(line);
        const bool isOptional = words.size() > 1 && words[0] == "try";
        if (isOptional) words.erase(words.begin());
        if (!words.empty() && words[0][0] != '#') m_lines.push_back({lineNumber, isOptional, words});
    }
}

double ScriptDriver::elapsed() const {
    return world().clock().realTime - m_lineStart;
}

void ScriptDriver::step(GameApp& app) {
    if (isDone()) return;
    if (m_lineStart < 0) m_lineStart = world().clock().realTime;
    try {
        if (execute(app, m_lines.front().words) == Progress::Waiting) return;
    } catch (const std::exception& error) {
        if (!m_lines.front().isOptional) return fail(error.what());
    }
    m_lines.pop_front();
    m_lineStart = m_restingSince = -1;
    m_phase = 0;
    m_pressed = 0;
    m_hunt = {};
}

void ScriptDriver::gameEnded() {
    if (isDone()) return;
    const auto& words = m_lines.front().words;
    const bool isAwaited = m_lines.size() == 1 && words.size() > 1 && words[1] == "quit";
    if (m_wander)  // who may leave
        endWander();
    else if (!isAwaited)
        fail("the game has ended");
}

void ScriptDriver::fail(const std::string& reason) {
    const Line& line = m_lines.front();
    m_failure = "line " + std::to_string(line.number) + ":";
    for (const std::string& part : line.words) m_failure += " " + part;
    m_failure += ": " + reason;
}

ScriptDriver::Progress ScriptDriver::execute(GameApp& app, const std::vector<std::string>& words) {
    const std::string& command = words[0];
    const auto point = [&](size_t index) {
        return toPixels({number(word(words, index)), number(word(words, index + 1))});
    };
    const auto touch = [&](TouchPhase phase) { app.input().injectTouch(ScriptFinger, phase, m_finger); };

    if (command == "wait") return wait(words);
    if (words.size() > 2 && words[words.size() - 2] == "until") return repeat(app, words);
    if (command == "tap") return tap(app, words);
    if (command == "drag") return drag(app, words);
    if (command == "press") return press(app, words);
    if (command == "aim") return aim(app, words);
    if (command == "hunt") return hunt(app, words);
    if (command == "stalk") return stalk(app, words);
    if (command == "wander") return wander(app, words);
    if (command == "size") {
        float width = 0, height = 0;
        if (std::sscanf(word(words, 1).c_str(), "%fx%f", &width, &height) != 2) throw ScriptError("it is no size");
        app.resize({width, height});
    } else if (command == "move") {
        m_finger = point(1);
        touch(TouchPhase::Moved);
    } else if (command == "release") {
        touch(TouchPhase::Ended);
    } else if (command == "type") {
        app.input().injectText(word(words, 1));
    } else if (command == "back") {
        app.input().injectKey(Key::Escape);
    } else if (command == "tab") {
        const auto tab = enumFromName<CommonDefine::MainStateTypes>(word(words, 1));
        if (!tab) throw ScriptError("there is no such tab");
        PanelPopupMainTopInfo::MoveMainPanel(*tab);
    } else if (command == "link") {
        const auto service = enumFromName<EPlatformType>(word(words, 1));
        if (!service) throw ScriptError("there is no such service");
        AccountLinking::Start(*service);
    } else if (command == "shot") {
        // Drawn at the end of this frame, so that the next command cannot change it.
        if (!app.savePicture(m_pictureFolder / word(words, 1)))
            throw ScriptError("there is no picture without a display");
    } else if (command == "read") {
        writeFile(m_pictureFolder / word(words, 2), textOf(word(words, 1)) + "\n");
    } else if (command == "expect") {
        expect(words);
    } else if (command == "quit") {
        world().quit();
    } else {
        throw ScriptError("unknown command");
    }
    return Progress::Done;
}

ScriptDriver::Progress ScriptDriver::wait(const std::vector<std::string>& words) {
    const std::string& what = word(words, 1);
    if (words.size() == 2 && what != "quit") return elapsed() >= number(what) ? Progress::Done : Progress::Waiting;
    const size_t limit = what == "quit" ? 2 : what == "text" ? 4 : 3;
    try {
        if (what == "quit") throw ScriptError("the game goes on");
        if (what == "gone" && findPanel(word(words, 2))) throw ScriptError("it is still open");
        if (what == "file" && !fs::exists(m_pictureFolder / word(words, 2))) throw ScriptError("it has not come");
        if (what != "gone" && what != "file") expect(words);
        return Progress::Done;
    } catch (const ScriptError& reason) {
        if (elapsed() > (words.size() > limit ? number(words[limit]) : 10)) throw;
        return Progress::Waiting;
    }
}

// Where a finger has to touch that object; raises a ScriptError while it cannot.
static Vec2 touchPoint(const std::string& path) {
    const SceneObject& target = findObject(path);
    if (!target.activeInHierarchy()) throw ScriptError("it is not on the screen");
    const Vec2 pixel = pixelOf(target), screen = UIRoot::screenSize();
    if (pixel.x < 0 || pixel.y < 0 || pixel.x > screen.x || pixel.y > screen.y)
        throw ScriptError("it lies beyond the screen");
    const SceneObject* hit = UIEvents::objectAt(pixel);
    if (!hit || !(hit->isBelow(&target) || target.isBelow(hit)))
        throw ScriptError(hit ? "\"" + hit->name + "\" lies over it" : "it takes no touches");
    return pixel;
}

// As a person does, it waits until a page that slides in has arrived: under the finger its buttons would move away.
Vec2 ScriptDriver::restingPoint(const std::string& path) {
    constexpr double Rest = 0.1;
    const Vec2 point = touchPoint(path);
    if (m_restingSince < 0 || glm::distance(point, m_finger) > 1) {
        m_finger = point;
        m_restingSince = elapsed();
    }
    if (elapsed() < m_restingSince + Rest) throw ScriptError("it does not stand still");
    return point;
}

ScriptDriver::Progress ScriptDriver::press(GameApp& app, const std::vector<std::string>& words) {
    // A slow machine may still be opening or closing something; what may be missing is not awaited as long.
    const double patience = m_lines.front().isOptional ? 5 : 60;
    try {
        m_finger = words.size() == 3 ? toPixels({number(words[1]), number(words[2])}) : restingPoint(word(words, 1));
    } catch (const ScriptError&) {
        if (elapsed() > patience) throw;
        return Progress::Waiting;
    }
    app.input().injectTouch(ScriptFinger, TouchPhase::Began, m_finger);
    return Progress::Done;
}

// A tap or the back key, until something can be touched.
ScriptDriver::Progress ScriptDriver::repeat(GameApp& app, const std::vector<std::string>& words) {
    constexpr double Patience = 60, BackPause = 2;  // what closes has gone by then
    if (m_phase == 0) {
        try {
            touchPoint(words.back());
            return Progress::Done;
        } catch (const ScriptError&) {
            if (elapsed() > Patience) throw;
        }
    }
    if (words[0] == "tap") {
        if (tap(app, {words[0], words[1], words[2]}) == Progress::Done) m_phase = 0;
    } else if (elapsed() > m_pressed + BackPause) {
        app.input().injectKey(Key::Escape);
        m_pressed = elapsed();
    }
    return Progress::Waiting;
}

// Down in one frame, up in a later one.
ScriptDriver::Progress ScriptDriver::tap(GameApp& app, const std::vector<std::string>& words) {
    if (m_phase == 0) {
        if (press(app, words) == Progress::Done) {
            m_phase = 1;
            m_pressed = elapsed();
        }
        return Progress::Waiting;
    }
    if (elapsed() < m_pressed + 0.05) return Progress::Waiting;
    app.input().injectTouch(ScriptFinger, TouchPhase::Ended, m_finger);
    return Progress::Done;
}

// "Deer Heart 15": which animal, where to hit it, and how long to try; each can be left out.
static ScriptAim aimOf(const std::vector<std::string>& words, Vec2 finger) {
    const bool hasPart = words.size() > 2 && !std::isdigit(static_cast<unsigned char>(words[2][0]));
    return {words.size() > 1 ? words[1] : "any", hasPart ? words[2] : "Heart", finger};
}
static double patienceOf(const std::vector<std::string>& words, double otherwise) {
    return words.size() > 2 && std::isdigit(static_cast<unsigned char>(words.back()[0])) ? number(words.back())
                                                                                         : otherwise;
}

ScriptDriver::Progress ScriptDriver::aim(GameApp& app, const std::vector<std::string>& words) {
    if (m_phase++ == 0) m_aim.emplace(aimOf(words, m_finger));
    const bool isAimed = m_aim->step(m_finger);
    app.input().injectTouch(ScriptFinger, TouchPhase::Moved, m_finger);
    if (!isAimed && elapsed() > patienceOf(words, 15)) throw ScriptError(m_aim->obstacle());
    return isAimed ? Progress::Done : Progress::Waiting;
}

static PanelIngameHunt* huntDisplay() {
    UIPopupPanel* duel = findPanel("PanelInGamePvP");
    return dynamic_cast<PanelIngameHunt*>(duel ? duel : findPanel("PanelInGame"));
}

// False while something lies over the land. An arrow that still flies lets the archer draw the next one at once.
bool ScriptDriver::drawBow(GameApp& app) {
    using enum CommonDefine::ShotSteps;
    const PanelIngameHunt* display = huntDisplay();
    const auto step = PlayerManager::Instance()->ShotStep();
    if (!display || (step != None && step != ArrowFly)) return false;
    try {
        m_finger = touchPoint(display->type()->name() + "/m_objTopViewClickArea");
    } catch (const ScriptError&) {
        return false;
    }
    app.input().injectTouch(ScriptFinger, TouchPhase::Began, m_finger);
    m_phase = 1;
    m_pressed = elapsed();
    return true;
}

// What ends a draw, as a cancelled one, only begins the next.
void ScriptDriver::holdBow(GameApp& app, bool isAimed) {
    const bool isReady = PlayerManager::Instance()->IsShotReady(), isLost = !isReady && elapsed() > m_pressed + 2;
    app.input().injectTouch(ScriptFinger, isAimed || isLost ? TouchPhase::Ended : TouchPhase::Moved, m_finger);
    if (isAimed || isLost) m_phase = 0;
    if (isAimed && isReady) ++m_hunt.arrows;
}

// A finger that still held the land would keep later taps from counting.
ScriptDriver::Progress ScriptDriver::endHunt(GameApp& app) {
    if (m_phase != 0) app.input().injectTouch(ScriptFinger, TouchPhase::Ended, m_finger);
    return Progress::Done;
}

// One shot after the other.
ScriptDriver::Progress ScriptDriver::hunt(GameApp& app, const std::vector<std::string>& words) {
    if (AnimalManager::Instance()->CheckAnimalDie()) return endHunt(app);
    if (elapsed() > patienceOf(words, 60)) throw ScriptError(m_aim ? m_aim->obstacle() : "the bow cannot be drawn");
    if (m_phase == 1)
        holdBow(app, m_aim->step(m_finger));
    else if (drawBow(app))
        m_aim.emplace(aimOf(words, m_finger));
    return Progress::Waiting;
}

// The one hurt worst.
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

// With the player's score and the opponent's.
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

// Between the rounds of a duel: from the trophy to the cards, where the display may recommend the other one.
static std::optional<Vec2> buttonToNextRound() {
    const auto* duel = dynamic_cast<const PanelInGamePvP*>(huntDisplay());
    if (!duel) return {};
    const bool isOtherBetter = duel->m_objChangeLureCard && duel->m_objChangeLureCard->activeSelf();
    for (const char* path : {"PanelInGameResult/m_btnClaim", "PanelInGameResult/m_btnSkip",
                             isOtherBetter ? "PanelInGamePvP/m_AnimalLureInfo1" : "PanelInGamePvP/m_btnStartHunt"})
        try {
            return touchPoint(path);
        } catch (const ScriptError&) {
        }
    return {};
}

// False when there is none.
bool ScriptDriver::tapToNextRound(GameApp& app) {
    constexpr double Look = 1, Tap = 0.05;  // seconds
    if (m_phase == 2) {
        if (elapsed() < m_pressed + Tap) return true;
        app.input().injectTouch(ScriptFinger, TouchPhase::Ended, m_finger);
        m_phase = 0;
        m_restingSince = -1;
    }
    const auto button = buttonToNextRound();
    if (!button || m_restingSince < 0) m_restingSince = button ? elapsed() : -1;
    if (!button || elapsed() < m_restingSince + Look) return button.has_value();
    m_finger = *button;
    app.input().injectTouch(ScriptFinger, TouchPhase::Began, m_finger);
    m_phase = 2;
    m_pressed = elapsed();
    return true;
}

ScriptDriver::Progress ScriptDriver::stalk(GameApp& app, const std::vector<std::string>& words) {
    app.unseenFrames = 600;  // what the display says is known without a picture
    if (PlayerManager::Instance()->m_isServerGameEnd || !huntDisplay()) {
        const bool isDuel = RoundManager::Instance()->GetSelectAnimalLureID() != 0;
        std::ofstream(m_pictureFolder / word(words, 1), std::ios::app)
            << m_hunt.arrows << ' ' << std::lround(elapsed()) << ' ' << (isDuel ? endOfDuel() : endOfHunt(m_hunt.hurt))
            << '\n';
        return endHunt(app);
    }
    if (const Animal* hurt = hurtAnimal(); hurt && hurt->RefAnimal()) m_hunt.hurt = hurt->RefAnimal()->ArtAssetID;
    if (m_phase == 1)
        holdBow(app, m_hand->step(m_finger));
    else if (!tapToNextRound(app) && drawBow(app))
        m_hand.emplace(*huntDisplay(), m_finger);
    return Progress::Waiting;
}

// Each of its steps becomes a line before its own.
ScriptDriver::Progress ScriptDriver::wander(GameApp& app, const std::vector<std::string>& words) {
    const double now = world().clock().realTime;
    if (!m_wander) {
        m_wander.emplace(app, static_cast<unsigned>(number(word(words, 1))), number(word(words, 2)),
                         ScriptWander::Folders{.pictures = m_pictureFolder,
                                               .server = words.size() > 3 ? m_pictureFolder / words[3] : fs::path(),
                                               .absences = words.size() > 4 ? words[4] : ""});
        m_wanderEnd = now + number(word(words, 2));
    }
    if (now > m_wanderEnd && m_wander->hasArrived()) {
        endWander();
        return Progress::Done;
    }
    const int number = m_lines.front().number;
    const std::string step = m_wander->next();
    m_lines.push_front({number, true, {"wait", m_wander->pause()}});
    m_lines.push_front({number, true, wordsOf(step)});
    m_lineStart = -1;
    return Progress::Waiting;
}

void ScriptDriver::endWander() {
    // Unlike the real time it does not count while the machine sleeps.
    log::info("wander: played ", std::lround(world().clock().time), " s");
    const std::string found = m_wander->found();
    m_wander.reset();
    if (!found.empty()) fail(found);
}

ScriptDriver::Progress ScriptDriver::drag(GameApp& app, const std::vector<std::string>& words) {
    const Vec2 from = toPixels({number(word(words, 1)), number(word(words, 2))});
    const Vec2 to = toPixels({number(word(words, 3)), number(word(words, 4))});
    const float time = words.size() > 5 ? number(words[5]) : 0.3f;
    if (m_phase++ == 0) {
        app.input().injectTouch(ScriptFinger, TouchPhase::Began, from);
        return Progress::Waiting;
    }
    const float t = std::min(1.0f, static_cast<float>(elapsed()) / std::max(time, 0.01f));
    app.input().injectTouch(ScriptFinger, t < 1 ? TouchPhase::Moved : TouchPhase::Ended, glm::mix(from, to, t));
    return t < 1 ? Progress::Waiting : Progress::Done;
}

void ScriptDriver::expect(const std::vector<std::string>& words) const {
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
        throw ScriptError("one can expect a panel, a button, a phase, a step or a text");
    }
}

}  // namespace archery
