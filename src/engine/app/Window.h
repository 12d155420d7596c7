#pragma once

// The game's only window, with its OpenGL ES 3.0 context. Off-screen it is invisible but draws the same.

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
        glm::ivec2 size{540, 960};  // scaled down if the desktop has no room for it
        bool isOffscreen = false;
    };

    // Throws std::runtime_error with the reason when there is no display or no usable graphics.
    explicit Window(const Options& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Passes all events since the last call to the input. Returns false each time the player asks to close the window.
    bool pump(Input& input);

    // The part of the frame that the game draws to, in pixels from the bottom left corner: the whole frame, or its
    // middle if the window has a shape that pages are not made for. Touch positions start from this part's corner.
    Rect screen() const;
    void resize(glm::ivec2 size);  // off-screen never larger than at creation
    float dpi() const;             // pixels per inch; 0 if unknown
    bool isVisible() const;        // false while minimised: nothing needs to be drawn
    void startTextInput(bool isOn);

    void clear(float r, float g, float b);
    Image capture() const { return capture(screen()); }  // the screen as drawn so far, before present()
    Image capture(const Rect& area) const;               // any part of the frame
    void present();

private:
    Window() = default;  // the public constructor calls it first, so that the destructor runs even if that one throws
    void handle(const SDL_Event& event, Input& input);
    void handleButton(const SDL_MouseButtonEvent& event, Input& input);
    glm::ivec2 frameSize() const;
    Vec2 toScreen(float x, float y) const;  // x and y from 0 to 1, from the window's top left corner
    Vec2 fromMouse(float x, float y) const;

    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    bool m_isCloseAsked = false;
    bool m_isPressMissing = false;  // SDL will not report the mouse button's next press, only its release
    glm::ivec2 m_offscreenSize{0};
    bool m_isOffscreen = false;
};

}  // namespace engine
