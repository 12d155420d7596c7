/*
 * Builds the client and drives it frame by frame. The constructor opens local data, loads fonts
 * and texts, makes a window with its renderers if a display is wanted, and loads the first scene.
 * After that run() calls frame(), which advances the world; the world reaches readInput() and
 * draw() through the two hooks set in the constructor. A picture asked for with savePicture()
 * waits in m_wantedPicture until a frame is drawn, while picture() draws one at once. Without a
 * window, draw() just refreshes the interface.
 */
#include "app/GameApp.h"

#include <thread>

#include "app/ScriptDriver.h"
#include "assets/ClientVersion.h"
#include "assets/ResourceManager.h"
#include "data/views/DataManager.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/http/HttpService.h"
#include "engine/localization/Localization.h"
#include "engine/object/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/Font.h"
#include "engine/ui/UIEvents.h"
#include "engine/ui/UIRoot.h"
#include "platform/CrossPromotionUtility.h"
#include "platform/Device.h"
#include "platform/GoogleAnalytics.h"
#include "platform/LocalData.h"
#include "platform/SimulatedSignIn.h"
#include "title/QORNetworkManager.h"

namespace archery {

static constexpr TimeSpan FrameTime{TimeSpan::TicksPerSecond / 60};

static void setScreen(Vec2 size) {
    UIRoot::setScreenSize(size);
    // A minimised window can have no height; the old aspect is then kept instead of dividing by
    // zero.
    if (size.y > 0) Camera::s_screenAspect = size.x / size.y;
}

GameApp::GameApp(const Options& options) {
    openLocalData(options.settings.data_dir, options.settings.resource_url);
    resources().setFolder(options.content / "resources");
    loadContent(options.content);

    if (!options.settings.ca_file.empty()) HttpService::Instance().setAuthorityFile(options.settings.ca_file);
    CNetworkManager::Settings = options.settings;
    CrossPromotionUtility::ScramblerKey = options.settings.scrambler_key;
    PlatformServices::setCurrent(simulatedSignIn(options.settings.simulated_accounts));
    DataManager::Instance().SetArchive(&ResourceManager::GetCacheData, options.settings.table_password);

    setScreen(options.size);
    m_isOffscreen = options.display == Display::Offscreen;
    if (options.display != Display::None) {
        m_window = std::make_unique<Window>(Window::Options{"Archery Hunt", options.size, m_isOffscreen});
        m_sceneRenderer = std::make_unique<SceneRenderer>();
        m_renderer = std::make_unique<QuadRenderer>();
        if (options.display == Display::Window) AudioOutput::Instance().open();
        // The window's real size in pixels can differ from the one asked for, so the screen is set
        // again.
        setScreen(m_window->screen().size());
        constexpr float PhoneDpi = 400;
        UIRoot::setScreenDpi(m_isOffscreen ? PhoneDpi : m_window->dpi());
    }
    m_world.onInput = [this] { readInput(); };
    m_world.onDraw = [this] { draw(); };
    if (options.firstScene != "splash") DataManager::Instance().Load();  // no server will name other tables
    m_world.loadScene(options.firstScene);
    if (GoogleAnalytics::Open(options.settings))
        mainThread::post([] {  // later, as the event names the scene, which the first frame loads
            GoogleAnalytics::SendEvent("Launch", enumName(ClientVersion::CurrServer),
                                       ClientVersion::BuildVersionDetailString());
        });
}

// Objects go first, while the window, renderers and singletons that their destructors may use
// still exist. The members are destroyed after this body, the renderers before the window, since
// they are declared after it.
GameApp::~GameApp() {
    for (SceneObject* root : m_world.allRoots()) root->destroyNow();
    Font::setFallbacks({});
    resources().clear();
    destroySingletons();
}

void GameApp::loadContent(const fs::path& content) {
    // The fallback fonts have Hangul, which the theme's own fonts lack.
    Font::setFallbacks({resources().load<Font>("Font/Text"), resources().load<Font>("Font/Korean")});

    // Imports the shipped term sheets in the order of their names. A downloaded sheet is added to them later.
    std::vector<fs::path> sheets;
    std::error_code ignored;
    // With the error code, a missing folder gives an empty loop instead of an exception. The
    // system lists files in no fixed order, hence the sort.
    for (const auto& entry : fs::directory_iterator(content / "terms", ignored)) sheets.push_back(entry.path());
    std::sort(sheets.begin(), sheets.end());
    for (const fs::path& sheet : sheets)
        if (const auto text = readFile(sheet)) Localization::Instance().import(sheet.filename(), *text);
    // Uses the language that the player has chosen, otherwise the system's. If only the server's sheet has this
    // language, it is used as soon as that sheet has arrived.
    std::string language = settings().getText("language");
    if (language.empty()) language = Culture::ofCode(Device::LanguageCode()).language;
    Localization::Instance().setLanguage(language);
}

void GameApp::readInput() {
    if (m_window) {
        // pump() turns false when the window is to close; the game then quits only if
        // OnWantsToQuit() agrees.
        if (!m_window->pump(m_input) && QORNetworkManager::Instance()->OnWantsToQuit()) m_world.quit();
        setScreen(m_window->screen().size());
        // True just when the two disagree: paused though visible, or running though hidden. So
        // pausing and muting happen once per change and not in each frame.
        if (m_isPaused == m_window->isVisible()) {
            m_world.pause(m_isPaused = !m_isPaused);
            AudioOutput::Instance().setMuted(m_isPaused);  // a minimised game may run for hours
        }
    }
    m_input.beginFrame();
    UIEvents::Instance().process(m_input);
    if (m_window) m_window->startTextInput(UIEvents::Instance().isTyping());
}

// Off-screen, only the requested pictures are needed. A few more frames are drawn so that errors in drawing show up.
bool GameApp::isFrameSeen() {
    if (!m_window || !m_window->isVisible()) return false;
    // The counter rises only in frames without a wanted picture. With unseenFrames at 12, eleven
    // frames are skipped and the twelfth is drawn.
    if (m_isOffscreen && !m_wantedPicture && ++m_framesSinceDrawn < unseenFrames) return false;
    m_framesSinceDrawn = 0;
    return true;
}

void GameApp::drawOnWindow(Shown shown) {
    const bool isAll = shown == Shown::Everything;
    const Vec3 behind = isAll ? background : Vec3(0);
    m_window->clear(behind.r, behind.g, behind.b);
    if (isAll) m_sceneRenderer->draw(m_window->screen());
    m_renderer->begin(m_window->screen());
    if (UIRoot* root = UIRoot::current()) root->draw(*m_renderer);
    m_renderer->end();
}

void GameApp::draw() {
    if (m_window) Texture::releaseUnseen();
    if (!isFrameSeen()) {
        if (UIRoot* root = UIRoot::current()) root->refresh();
        return;
    }
    drawOnWindow(Shown::Everything);
    // exchange() empties the wish, so one request gives one file. capture() comes after drawing
    // and before present(), as a buffer's content is not certain once it has been shown.
    if (m_wantedPicture) writePng(*std::exchange(m_wantedPicture, std::nullopt), m_window->capture());
    m_window->present();
}

Image GameApp::picture(Shown shown) {
    if (!m_window) return {};
    drawOnWindow(shown);
    return m_window->capture();
}

bool GameApp::savePicture(const fs::path& file) {
    if (!m_window) return false;
    m_wantedPicture = file;
    return true;
}

void GameApp::resize(Vec2 pixels) {
    if (m_window) m_window->resize(pixels);
}

void GameApp::frame(double seconds) {
    m_world.frame(seconds);
    AudioOutput::Instance().update(seconds);
}

int GameApp::run(ScriptDriver* script) {
    TimeSpan last = uptime() - FrameTime;  // gives the first frame the usual length
    while (!m_world.isQuitting()) {
        if (script) script->step();
        const TimeSpan now = uptime();
        frame((now - std::exchange(last, now)).totalSeconds());
        // Asked after the frame, so that the script's last input still takes effect.
        if (script && script->isDone()) m_world.quit();
        // Sleeps for what is left of the sixtieth: after 5 ms of work about 11.7 ms. A late frame
        // gives a negative time, which returns at once, and the next frame is longer by the delay.
        std::this_thread::sleep_for(std::chrono::duration<double>((now + FrameTime - uptime()).totalSeconds()));
    }
    if (script) script->gameEnded();
    if (!script || script->failure().empty()) return 0;
    log::error("the script failed in ", script->failure());
    return 1;
}

}  // namespace archery
