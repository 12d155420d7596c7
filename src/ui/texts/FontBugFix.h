#pragma once

#include "engine/object/Component.h"
#include "engine/render/Font.h"

namespace archery {

using namespace engine;

// Has the glyph atlas grow once, when its scene begins, instead of step by step while somebody plays.
class FontBugFix : public Component {
public:
    std::vector<std::shared_ptr<Font>> bigFonts;
    int fontSize = 1200;  // of the stroke that it makes room for; the atlas draws none larger than it needs
    FIELDS(FontBugFix, bigFonts, fontSize)

    void start() override;
};

}  // namespace archery
