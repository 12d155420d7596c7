#pragma once

// The running client: content, world, window and main loop. There is one per process. Tests run it without a window.

#include <memory>
#include <string>

#include "engine/app/Input.h"
#include "engine/app/Window.h"
#include "engine/object/World.h"
#include "engine/render/QuadRenderer.h"
#include "engine/scene/SceneRenderer.h"
#include "net/game/GameSettings.h"

namespace archery {

class ScriptDriver;

class GameApp {
public:
    enum class Display { Window, Offscreen, None };

    struct Options {
        GameSettings settings;
        fs::path content;  // the folder shipped with the game
        Display display = Display::Window;
        Vec2 size{540, 960};
        std::string firstScene = "splash";
    };

    explicit GameApp(const Options& options);
    ~GameApp();

    // Runs until the player quits or the script has ended. Returns the process's exit code.
    int run(ScriptDriver* script = nullptr);
    // Runs one frame of this length, and draws it if it can be seen.
    void frame(double seconds);

    Input& input() { return m_input; }
    void resize(Vec2 pixels);
    bool savePicture(const fs::path& file);  // saves the next frame

    // A picture of what the player sees now, or of the interface alone on black. Empty without a display.
    enum class Shown { Everything, Interface };
    Image picture(Shown shown = Shown::Everything);
    Vec3 background{0.04f, 0.11f, 0.10f};  // colour behind everything; every page covers it
    int unseenFrames = 12;                 // off-screen, only one of this many frames is drawn

private:
    void loadContent(const fs::path& content);
    void readInput();
    bool isFrameSeen();
    void draw();
    void drawOnWindow(Shown shown);

    World m_world;
    Input m_input;
    std::unique_ptr<Window> m_window;
    std::unique_ptr<SceneRenderer> m_sceneRenderer;
    std::unique_ptr<QuadRenderer> m_renderer;
    std::optional<fs::path> m_wantedPicture;
    bool m_isOffscreen = false;
    int m_framesSinceDrawn = 0;
    bool m_isPaused = false;  // while the window is minimised
};

}  // namespace archery
