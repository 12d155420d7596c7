// The game client. `Usage` lists its options.

#include <malloc.h>

#include <cstdio>
#include <iostream>
#include <sstream>

#include "app/GameApp.h"
#include "app/ScriptDriver.h"
#include "engine/base/Log.h"
#include "player/account/AccountStorage.h"
#include "workbench/PanelGround.h"

using namespace archery;

static constexpr const char* Usage =
    "Usage: hunt --settings FILE [options]\n"
    "  --content FOLDER   the shipped content (default: beside the program or above it)\n"
    "  --script FILE      play a script; if it fails, print the failed line and exit with code 1\n"
    "  --pictures FOLDER  where the script leaves its pictures\n"
    "  --offscreen        draw without a display\n"
    "  --scene NAME       begin with another scene: Showroom has the common dialogs, Ground a hunting ground\n"
    "  --size WxH         size of the window in pixels\n"
    "  --reset-account    forget the player of this machine and start as a new one\n"
    "For --scene Ground:\n"
    "  --ground MAP  --preset NUMBER  --animals Deer,Fox,...  --seed NUMBER\n";

// Returns exit code 2, so that wrong options can be told from the 1 of a failed run.
static int failWithUsage(std::string_view what) {
    std::cerr << "wrong options: " << what << "\n" << Usage;
    return 2;
}

// The content is beside the installed program. For a program that was just built, it is in a folder further up.
static fs::path findContent() {
    // Starts at the real path of the executable, so the working directory does not matter. A
    // program in /a/b/bin tries /a/b/bin, /a/b and /a in turn. The search ends at the root, where
    // /content is returned even if it does not exist.
    fs::path folder = fs::canonical("/proc/self/exe").parent_path();
    while (folder.has_relative_path() && !fs::exists(folder / "content/resources")) folder = folder.parent_path();
    return folder / "content";
}

int main(int count, char** arguments) {
    // 512 << 10 is 512 KB and 8 << 20 is 8 MB. Setting either threshold also stops glibc from
    // adjusting both by itself at run time.
    mallopt(M_MMAP_THRESHOLD, 512 << 10);  // gives the memory of unpacked pictures back to the system
    mallopt(M_TRIM_THRESHOLD, 8 << 20);    // keeps what every frame needs again, instead of fetching it page by page
    mallopt(M_ARENA_MAX, 2);               // otherwise each thread keeps freed memory of its own, 30 MB after an hour
    GameApp::Options options;
    options.content = findContent();
    fs::path settingsFile, scriptFile, pictures = ".";
    bool isAccountReset = false;
    // The first matching branch wins. --size matches only if its value holds two numbers, as in
    // 1280x720; with 1280 alone the chain runs on and ends in the usage error.
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        // Moves i past the value, so the loop does not take it for an option. An option at the end
        // of the line gets an empty text, which atoi turns into 0.
        const auto value = [&]() -> const char* { return i + 1 < count ? arguments[++i] : ""; };
        if (name == "--settings")
            settingsFile = value();
        else if (name == "--content")
            options.content = value();
        else if (name == "--script")
            scriptFile = value();
        else if (name == "--pictures")
            pictures = value();
        else if (name == "--scene")
            options.firstScene = value();
        else if (name == "--ground")
            PanelGround::s_choice.map = value();
        else if (name == "--preset")
            PanelGround::s_choice.preset = std::atoi(value());
        else if (name == "--seed")
            PanelGround::s_choice.seed = static_cast<unsigned>(std::atoi(value()));
        else if (name == "--animals") {
            std::istringstream list(value());
            // Deer,Fox adds two entries and an empty value adds none. Entries are appended, so a
            // repeated --animals extends the list.
            for (std::string animal; std::getline(list, animal, ',');) PanelGround::s_choice.animals.push_back(animal);
        } else if (name == "--offscreen")
            options.display = GameApp::Display::Offscreen;
        else if (name == "--reset-account")
            isAccountReset = true;
        else if (name == "--size" && std::sscanf(value(), "%fx%f", &options.size.x, &options.size.y) == 2)
            continue;
        else if (name == "--help") {
            std::cout << Usage;
            return 0;
        } else
            return failWithUsage(name);
    }
    // Checked after the loop, so that --help works without a settings file.
    if (settingsFile.empty()) return failWithUsage("--settings FILE is missing");

    try {
        loadSettings(options.settings, settingsFile);
        const auto text = readFile(scriptFile);
        // An empty scriptFile means that no script was asked for; only a named file that cannot be
        // read is an error.
        if (!text && !scriptFile.empty()) throw std::runtime_error("cannot read " + scriptFile.string());
        GameApp app(options);
        if (isAccountReset) AccountStorage::forget();
        // Declared after app, so the driver that was given the app is destroyed before it. Without
        // a script it stays empty and run gets a null pointer.
        std::optional<ScriptDriver> script;
        if (text) script.emplace(app, *text, pictures);
        return app.run(script ? &*script : nullptr);
    } catch (const std::exception& error) {
        log::error(error.what());
        return 1;
    }
}
