#pragma once

// The game's window with its OpenGL ES 3.0 context; at most one at a time. Off-screen it has a
// fixed size and nobody sees it, but it draws the same.

#include <string>

#include "engine/app/Input.h"
#include "engine/render/Image.h"

struct SDL_Window;
union SDL_Event;
struct SDL_MouseButtonEvent;

namespace engine {

class Window {
public:
    struct Options {
        std::string title;
        glm::ivec2 size{540, 960};  // smaller in the same shape where the desktop has no room for it
        bool isOffscreen = false;
    };

    // Raises std::runtime_error with the reason when there is no display or no usable graphics.
    explicit Window(const Options& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Hands everything that happened since the last call to the input. False each time
    // that the player asks to close the window.
    bool pump(Input& input);

    // The part of the frame that the game is drawn to, in pixels from the bottom left corner: all of it, or
    // the middle of a window whose shape no page is made for. Touches count from its corner.
    Rect screen() const;
    void resize(glm::ivec2 size);  // off-screen it only ever becomes smaller than it was made
    float dpi() const;             // pixels to the inch; 0 when nobody knows
    bool isVisible() const;        // false while minimised: nothing needs to be drawn
    void startTextInput(bool isOn);

    void clear(float r, float g, float b);
    Image capture() const { return capture(screen()); }  // the screen as drawn so far, before present()
    Image capture(const Rect& area) const;               // any part of the frame
    void present();

private:
    Window() = default;  // completed by the public one, so that a failure there still cleans up
    void handle(const SDL_Event& event, Input& input);
    void handleButton(const SDL_MouseButtonEvent& event, Input& input);
    glm::ivec2 frameSize() const;
    Vec2 toScreen(float x, float y) const;  // from shares of the window, from its top left corner
    Vec2 fromMouse(float x, float y) const;

    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    bool m_isCloseAsked = false;
    bool m_isPressMissing = false;  // the next one; only its end is reported
    glm::ivec2 m_offscreenSize{0};
    bool m_isOffscreen = false;
};

}  // namespace engine
