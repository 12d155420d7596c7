/*
 * Lays out a text and hands it to the canvas. layout() keeps its result until a value that shapes
 * the text changes, with format() translating the label's fields for it. The rectangle of a
 * resizing label, the caret positions and the drawing all start from this one layout, so that they
 * agree with each other.
 */
#include "engine/ui/UILabel.h"

#include "engine/base/Utf8.h"
#include "engine/localization/Localization.h"
#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(UILabel);

void UILabel::onEnable() {
    localize();
    UIWidget::onEnable();
}

void UILabel::localize() {
    if (term.empty()) return;
    // Without a translation the text of the template stays.
    if (std::string translated = Localization::Instance().text(term); !translated.empty()) text = std::move(translated);
}

// Uses the font that layout() stored, so layout() has to run first. The remainder by 3 is the
// pivot's column: Right is 5, which gives 2 and so TextAlign::Right.
TextFormat UILabel::format() const {
    static constexpr TextAlign ByPivot[] = {TextAlign::Left, TextAlign::Center, TextAlign::Right};
    const bool isFree = overflow == Overflow::ResizeFreely;
    TextFormat format{.font = m_layoutFont.get(), .size = fontSize, .letterSpacing = spacingX, .lineSpacing = spacingY};
    format.align = alignment == Alignment::Automatic ? ByPivot[static_cast<int>(pivot) % 3]
                                                     : static_cast<TextAlign>(static_cast<int>(alignment) - 1);
    format.width = isFree ? 0 : width;
    format.height = isFree || overflow == Overflow::ResizeHeight ? 0 : height;
    format.maxLines = maxLines;
    if (overflow == Overflow::ShrinkContent) format.smallestSize = std::min(fontSize, SmallestSize);
    format.hasEllipsis = overflow == Overflow::ShrinkContent || overflow == Overflow::Ellipsis;
    return format;
}

const TextLayout& UILabel::layout() const {
    const std::shared_ptr<Font> used = font ? font : Font::standard();
    // Colours and effects are left out, as they do not move any glyph. A new field that affects
    // the layout has to be added here, or the old layout stays in use.
    const uint64_t hash = UIAppearanceHash::ofValues(text, used, fontSize, overflow, alignment, pivot, maxLines,
                                                     spacingX, spacingY, width, height);
    if (hash != m_layoutHash) {
        m_layoutHash = hash;
        m_layoutFont = used;
        m_layout = layoutText(text, format());
    }
    return m_layout;
}

Rect UILabel::localRect() const {
    Vec2 size(width, height);
    if (overflow == Overflow::ResizeFreely) size = layout().size;
    if (overflow == Overflow::ResizeHeight) size.y = layout().size.y;
    const Vec2 offset = pivotOffset(pivot);
    return {-offset.x * size.x, -offset.y * size.y, size.x, size.y};
}

float UILabel::caretAt(size_t byte) const {
    const TextLayout& lines = layout();
    TextFormat line = format();
    const Rect area = localRect();
    // Without a line to measure, the caret goes where the alignment would place it: at the left
    // edge, in the middle or at the right edge.
    if (lines.lines.empty() || !line.font)
        return area.x + area.width * (line.align == TextAlign::Left ? 0 : line.align == TextAlign::Center ? 0.5f : 1);
    // The layout may have shrunk the text to fit, so distances are measured at its size, not at
    // fontSize.
    line.size = lines.fontSize;
    return area.x + lines.lines[0].left + caretOffset(text, byte, line);
}

size_t UILabel::byteAt(float x) const {
    size_t byte = 0;
    for (size_t next = 0; next < text.size(); byte = next) {
        utf8::next(text, next);
        // The nearer edge of a character wins: if it reaches from 10 to 20, an x of 14 gives its
        // start and 16 goes on to the next. Beyond the last middle the end of the text is
        // returned.
        if (x < (caretAt(byte) + caretAt(next)) / 2) return byte;
    }
    return byte;
}

void UILabel::fill(UICanvas& canvas) {
    const TextLayout& lines = layout();
    const Rect area = localRect();
    // Spare height is divided by the pivot: with 16 units left, a centred text starts 8 below the
    // top edge, and one with a top pivot directly at it.
    const float room = area.height - lines.size.y;
    const Vec2 topLeft(area.x, area.y + area.height - room * (1 - pivotOffset(pivot).y));
    const Color behind = (effectColor * tint).withAlpha(effectColor.a * tint.a * color.a);
    if (effect == Effect::Shadow) canvas.addText(lines, topLeft + effectDistance * Vec2(1, -1), behind);
    if (effect == Effect::Outline) canvas.addText(lines, topLeft, behind, effectDistance.x);
    canvas.addText(lines, topLeft, color * tint);
}

}  // namespace engine
