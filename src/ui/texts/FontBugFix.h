#pragma once

#include "engine/object/Component.h"
#include "engine/render/Font.h"

namespace archery {

using namespace engine;

// Makes the glyph atlas grow once, when the scene starts, instead of step by step during the game.
class FontBugFix : public Component {
public:
    std::vector<std::shared_ptr<Font>> bigFonts;
    int fontSize = 1200;  // of the "|" that it draws; the atlas limits the size
    FIELDS(FontBugFix, bigFonts, fontSize)

    void start() override;
};

}  // namespace archery
