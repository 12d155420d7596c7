/*
 * Opens an SDL window with an OpenGL ES 3.0 context, on the desktop or off-screen, and translates
 * SDL events into calls on Input. The constructor sets SDL's hints, starts its video, then creates
 * the window and the context, in that order. pump() drains the events through handle(), and
 * pointer positions end in toScreen(), which turns them into pixels from the corner of screen().
 * Sizes come from frameSize(), which off-screen returns a stored size and otherwise asks SDL.
 */
#include "engine/app/Window.h"

#include <SDL2/SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <stdexcept>
#include <string_view>

#include "engine/app/ScreenShape.h"
#include "engine/render/Graphics.h"

namespace engine {

namespace {

// SDL_GetError() gives SDL's latest error, so call this directly after the SDL call that failed.
[[noreturn]] void fail(const std::string& what) {
    throw std::runtime_error(what + ": " + SDL_GetError());
}

// False if there is no display: SDL then draws off-screen.
bool hasDisplay() {
    // The driver's name is null before video is started, and a string_view must not be made from
    // null: call startVideo() first.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

// With only DISPLAY=:0 set, the result is "DISPLAY=:0 does not answer or refuses this user". A
// variable that is set but empty is listed, too.
std::string noDisplayReason() {
    std::string names;
    for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY"})
        if (const char* value = std::getenv(name)) names += std::string(names.empty() ? "" : ", ") + name + "=" + value;
    return names.empty() ? "neither DISPLAY nor WAYLAND_DISPLAY is set"
                         : names + " does not answer or refuses this user";
}

// Once for the whole process: graphics drivers leak when they are unloaded and loaded again.
void startVideo() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) return;
#ifdef __SANITIZE_ADDRESS__
    // The last 0 keeps a value that the user has already set.
    setenv("LP_NUM_THREADS", "0", 0);  // the leak check stumbles over the software renderer's threads
#endif
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Ctrl+C ends the program without asking the player
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("no display");
    // These attributes need video to be started and must be set before SDL_CreateWindow(), which
    // chooses the pixel format by them.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    // SDL counts the loads of the library. This one is not paired with an unload here, so the
    // driver stays loaded when a window is destroyed.
    if (SDL_GL_LoadLibrary(nullptr) != 0) fail("no graphics driver");
}

// Centres the window in the area that the desktop's own bars leave free, on the display where new windows open.
SDL_Rect placeOnDesktop(glm::ivec2 wanted) {
    constexpr int TitleBar = 40;  // added above the window; some desktops also move the window down by it
    SDL_Rect room;
    // Without known bounds, the window keeps its wanted size and SDL centres it.
    if (SDL_GetDisplayUsableBounds(0, &room) != 0)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, wanted.x, wanted.y};
    // The bar's height is taken off twice, so that a centred window still has it free above. In a
    // room of 1920 by 1040 at 0, 0, a window of 540 by 960 fits exactly and is placed at 690, 40.
    // With a height of 800, 720 remain and it shrinks to 405 by 720.
    const glm::ivec2 size = fitSize(wanted, {room.w, room.h - 2 * TitleBar});
    return {room.x + (room.w - size.x) / 2, room.y + (room.h - size.y) / 2, size.x, size.y};
}

// Keys without a match are dropped by handle(). Typed characters do not come this way but as
// SDL_TEXTINPUT.
std::optional<Key> keyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Escape;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_SPACE:
            return Key::Space;
        case SDLK_KP_PLUS:
            return Key::KeypadPlus;
        case SDLK_KP_MINUS:
            return Key::KeypadMinus;
        case SDLK_KP_0:
            return Key::Keypad0;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        default:
            return std::nullopt;
    }
}

}  // namespace

Window::Window(const Options& options) : Window() {
    m_isOffscreen = options.isOffscreen;
    // SDL reads this hint when video starts, so it must be set before startVideo().
    if (m_isOffscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // By default SDL also reports touches as mouse events. One finger would then be injected
    // twice, as a finger and as the mouse. The next hint does the same for the opposite direction.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a click that brings the window to the front counts, too
    startVideo();
    // Starting video can also succeed with a driver that shows nothing, so the driver is checked
    // as well.
    if (!m_isOffscreen && !hasDisplay())
        throw std::runtime_error("no display: " + noDisplayReason() + "; --offscreen draws without one");
    // With high DPI allowed, the frame can have more pixels than the window has units. Mouse
    // positions are in window units, hence the division in fromMouse().
    const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const SDL_Rect place =
        m_isOffscreen ? SDL_Rect{0, 0, options.size.x, options.size.y} : placeOnDesktop(options.size);
    m_window = SDL_CreateWindow(options.title.c_str(), place.x, place.y, place.w, place.h, flags);
    if (!m_window) fail("no window");
    // Both handles go straight into members, so that the destructor frees them if a later step
    // throws.
    m_context = SDL_GL_CreateContext(m_window);
    if (!m_context) fail("no OpenGL ES 3.0");
    if (!options.isOffscreen) SDL_SetWindowMinimumSize(m_window, 180, 240);
    // With vsync, present() waits for the display. The result is not checked: if the driver
    // refuses, the game runs without it.
    if (!options.isOffscreen) SDL_GL_SetSwapInterval(1);
    m_offscreenSize = options.size;
    // SDL can start with text input switched on; it stays off until startTextInput(true).
    SDL_StopTextInput();
    graphics::contextCreated();
}

// Also runs when the public constructor throws, so contextLost() can be called without
// contextCreated() before it, and either handle can be null. It is called while the context still
// exists.
Window::~Window() {
    graphics::contextLost();
    if (m_context) SDL_GL_DeleteContext(m_context);
    if (m_window) SDL_DestroyWindow(m_window);
}

bool Window::pump(Input& input) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) handle(event, input);
    // If the mouse button is released over another window, SDL counts it as held and does not report its next press.
    if ((SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) &&
        !(SDL_GetWindowFlags(m_window) & SDL_WINDOW_INPUT_FOCUS) &&
        !(SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK))
        m_isPressMissing = true;
    // Reading the flag also clears it, so a request to close is reported by one call only.
    return !std::exchange(m_isCloseAsked, false);
}

void Window::handle(const SDL_Event& event, Input& input) {
    switch (event.type) {
        case SDL_QUIT:
            m_isCloseAsked = true;
            break;
        case SDL_WINDOWEVENT:
            // Releases that happen while another window has the focus may not be reported here,
            // and keys or touches would stay held.
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) input.releaseAll();
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            handleButton(event.button, input);
            break;
        case SDL_MOUSEMOTION: {
            const Vec2 position = fromMouse(event.motion.x, event.motion.y);
            if (event.motion.state & SDL_BUTTON_LMASK)
                input.injectTouch(Input::MouseTouch, TouchPhase::Moved, position);
            else
                input.injectHover(position);
            break;
        }
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            // The wheel acts at the mouse's current position. The precise amount keeps the
            // fractions that touchpads and fine wheels send.
            input.injectWheel(event.wheel.preciseY, fromMouse(x, y));
            break;
        }
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION: {
            const TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                                     : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                                  : TouchPhase::Moved;
            // Finger ids have 64 bits. The mask keeps the lowest 31, so the int is never negative:
            // 0x100000005 becomes 5. SDL gives finger positions as shares from 0 to 1, which
            // toScreen() takes directly.
            input.injectTouch(static_cast<int>(event.tfinger.fingerId & 0x7fffffff), phase,
                              toScreen(event.tfinger.x, event.tfinger.y));
            break;
        }
        case SDL_KEYDOWN:
            if (const auto key = keyOf(event.key.keysym.sym)) {
                // Held keys repeat for editing text, but Escape (back) and Space act only once.
                const bool isForText = *key != Key::Escape && *key != Key::Space;
                if (isForText || event.key.repeat == 0) input.injectKey(*key);
            }
            break;
        case SDL_KEYUP:
            if (const auto key = keyOf(event.key.keysym.sym)) input.injectKeyUp(*key);
            break;
        case SDL_TEXTINPUT:
            // The finished text replaces the composition, which must be gone before the text is
            // inserted.
            input.injectComposition({});
            input.injectText(event.text.text);
            break;
        case SDL_TEXTEDITING:
            input.injectComposition(event.edit.text);
            break;
        default:
            break;
    }
}

// Turns the left button into one touch and the right button into a second one, so that two-finger
// gestures can be made with a mouse.
void Window::handleButton(const SDL_MouseButtonEvent& event, Input& input) {
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    const bool isSecond = event.button == SDL_BUTTON_RIGHT;
    if (event.button != SDL_BUTTON_LEFT && !isSecond) return;
    // The second touch can only begin while the left button is held. Its end is passed on
    // regardless, so that it also ends if the left button was let go first.
    if (isSecond && isDown && !(SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK)) return;
    // If only the release arrives, the missing press is injected before it at the same place,
    // which makes a complete click. If a press arrives after all, the flag is just cleared. The
    // right button is tested first, so that it does not use up the flag.
    if (!isSecond && std::exchange(m_isPressMissing, false) && !isDown)
        input.injectTouch(Input::MouseTouch, TouchPhase::Began, fromMouse(event.x, event.y));
    input.injectTouch(isSecond ? Input::SecondMouseTouch : Input::MouseTouch,
                      isDown ? TouchPhase::Began : TouchPhase::Ended, fromMouse(event.x, event.y));
}

glm::ivec2 Window::frameSize() const {
    if (m_isOffscreen) return m_offscreenSize;
    glm::ivec2 size{0};
    SDL_GL_GetDrawableSize(m_window, &size.x, &size.y);
    // SDL may report 0 for a window without an area; callers then still get a frame of one pixel.
    return glm::max(size, glm::ivec2(1));
}

void Window::resize(glm::ivec2 size) {
    // The desktop may grant another size, so frameSize() asks SDL again instead of storing this
    // one.
    if (!m_isOffscreen) return SDL_SetWindowSize(m_window, size.x, size.y);
    glm::ivec2 largest{0};
    SDL_GL_GetDrawableSize(m_window, &largest.x, &largest.y);
    // The hidden window keeps its first size and only the part in use changes. In one of 540 by
    // 960, resize({800, 600}) gives 540 by 600.
    m_offscreenSize = glm::clamp(size, glm::ivec2(1), largest);
}

Rect Window::screen() const {
    return fitScreen(frameSize());
}

// Flips y, because the frame counts from the bottom. In a frame of 1000 by 960, the screen is 720
// wide and starts at x = 140, so (0.5, 0.25) becomes (360, 720). Positions on the bars lie outside
// the screen's size or are negative.
Vec2 Window::toScreen(float x, float y) const {
    const Vec2 frame = frameSize();
    const Rect area = screen();
    return {x * frame.x - area.x, (1 - y) * frame.y - area.y};
}

// In a window of 540 by 960 units with a frame of 1080 by 1920 pixels, the mouse at (270, 240) is
// at the shares (0.5, 0.25) and so at pixel (540, 1440).
Vec2 Window::fromMouse(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(m_window, &width, &height);
    return toScreen(x / static_cast<float>(width), y / static_cast<float>(height));
}

float Window::dpi() const {
    float dpi = 0;
    const int display = SDL_GetWindowDisplayIndex(m_window);
    // SDL's first value is the density along the display's diagonal.
    return display >= 0 && SDL_GetDisplayDPI(display, &dpi, nullptr, nullptr) == 0 ? dpi : 0;
}

bool Window::isVisible() const {
    return !(SDL_GetWindowFlags(m_window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void Window::startTextInput(bool isOn) {
    if (isOn == (SDL_IsTextInputActive() == SDL_TRUE)) return;  // called every frame
    isOn ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Window::clear(float r, float g, float b) {
    glClearColor(r, g, b, 1);
    // glClear ignores the viewport but obeys the scissor and the write masks. With these open, the
    // bars beside the screen are cleared, too.
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

// The area must lie within the frame, since OpenGL leaves pixels outside it undefined. Fractions
// of its size and position are cut off.
Image Window::capture(const Rect& area) const {
    const glm::ivec2 size(area.width, area.height);
    Image upsideDown(size.x, size.y);
    // Rows must follow each other without padding, as rowBytes assumes. The setting stays in force
    // afterwards.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(static_cast<int>(area.x), static_cast<int>(area.y), size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE,
                 upsideDown.pixels.data());
    Image picture(size.x, size.y);
    const size_t rowBytes = size_t(size.x) * 4;
    // OpenGL delivers the bottom row first, while the picture begins with the top one: of 960
    // rows, row 0 is copied from row 959.
    for (int row = 0; row < size.y; ++row) {
        const uint8_t* from = upsideDown.at(0, size.y - 1 - row);
        std::copy(from, from + rowBytes, picture.at(0, row));
    }
    // Blending leaves arbitrary alpha in the frame, which would make the picture see-through.
    for (size_t i = 3; i < picture.pixels.size(); i += 4) picture.pixels[i] = 255;
    return picture;
}

void Window::present() {
    SDL_GL_SwapWindow(m_window);
    if (m_isOffscreen) glFinish();  // without vsync, unfinished frames would pile up
}

}  // namespace engine
