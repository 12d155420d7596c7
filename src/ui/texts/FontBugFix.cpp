/*
 * Writes one huge "|" per font in bigFonts to the shared glyph atlas and drops the resulting
 * quads, as only the effect on the atlas matters.
 */
#include "ui/texts/FontBugFix.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/render/GlyphAtlas.h"

namespace archery {

REGISTER_COMPONENT(FontBugFix);

void FontBugFix::start() {
    std::vector<QuadVertex> unseen;
    for (const auto& font : bigFonts) {
        if (!font) continue;
        const TextLayout stroke = layoutText("|", {.font = font.get(), .size = static_cast<float>(fontSize)});
        GlyphAtlas::Instance().write(stroke, {}, unseen);
    }
}

}  // namespace archery
