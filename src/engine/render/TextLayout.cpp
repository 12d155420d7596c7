/*
 * Shapes a text and arranges it in lines that suit an area. Breaker cuts the text at its line
 * feeds into paragraphs and shapes each of them once, in ems, so trying another font size only
 * repeats the line breaking. layoutText first settles the size, then breaks the lines, cuts what
 * the area cannot hold and walks a pen over the remaining glyphs to place them. Lines point to the
 * paragraphs inside the Breaker, which must therefore outlive them.
 */
#include "engine/render/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Utf8.h"

namespace engine {

namespace {

constexpr float Tolerance = 0.01f;  // a text exactly as wide as its area fits

bool isIdeograph(uint32_t c) {
    return (c >= 0x3040 && c < 0x3100) || (c >= 0x3400 && c < 0xA000);
}
bool isClosingMark(uint32_t c) {
    return c == 0x3001 || c == 0x3002 || c == 0xFF0C || c == 0xFF01 || c == 0xFF1F || c == 0x300D;
}

// Lines may break between words, after a hyphen, and between the characters of scripts without spaces.
bool mayBreakBefore(std::string_view text, size_t byte) {
    // The first next() moves `at` on to `byte`, so the second one reads the character that starts
    // there. `byte` must lie before the end of the text.
    size_t at = utf8::previous(text, byte);
    const uint32_t before = utf8::next(text, at);
    const uint32_t after = utf8::next(text, at);
    // Of several spaces in a row, only the last one allows a break after it.
    if (before == ' ') return after != ' ';
    // Keeps "-5" and "10-20" whole.
    if (before == '-') return after != ' ' && !(after >= '0' && after <= '9');
    return (isIdeograph(before) || isIdeograph(after)) && after != ' ' && !isClosingMark(after);
}

struct Paragraph {
    size_t firstByte;
    size_t endByte;
    std::vector<ShapedGlyph> glyphs;  // measured in ems
};

struct Line {
    const Paragraph* paragraph;
    size_t first, end;  // glyphs; the spaces at the end are left out
    float width;
    bool isWordBroken = false;
};

class Breaker {
public:
    Breaker(std::string_view text, const TextFormat& format) : m_text(text), m_format(format) {
        // With <=, a text that ends in a line feed gets its empty last line: "a\n" becomes the
        // paragraphs [0, 1) and [2, 2).
        for (size_t start = 0; start <= text.size();) {
            const size_t end = std::min(text.find('\n', start), text.size());
            m_paragraphs.push_back({start, end, format.font->shape(text.substr(start, end - start))});
            // Shaping counts bytes from the start of the paragraph, but isSpace and mayBreakBefore
            // look them up in the whole text.
            for (ShapedGlyph& glyph : m_paragraphs.back().glyphs) glyph.byte += static_cast<uint32_t>(start);
            start = end + 1;
        }
    }

    std::vector<Line> breakLines(float size) const {
        std::vector<Line> lines;
        for (const Paragraph& paragraph : m_paragraphs) {
            size_t first = 0;
            // The body runs at least once, so an empty paragraph still takes up a line.
            do {
                lines.push_back(nextLine(paragraph, first, size));
                first = skipSpaces(paragraph, lines.back().end);
            } while (first < paragraph.glyphs.size());
        }
        return lines;
    }

    // The largest size, down to the smallest one allowed, at which nothing is cut or broken.
    float fittingSize() const {
        const float largest = m_format.size;
        if (m_format.smallestSize <= 0 || fits(largest)) return largest;
        constexpr float Step = 0.5f;
        // Counts half steps: from 20 down to 12 there are 16. The search relies on smaller sizes
        // fitting whenever a larger one does. If none fits, it ends at the last step, which is not
        // below the smallest size.
        int low = 0, high = std::max(0, static_cast<int>((largest - m_format.smallestSize) / Step));  // steps down
        while (low < high) {
            const int middle = (low + high) / 2;
            if (fits(largest - static_cast<float>(middle) * Step))
                high = middle;
            else
                low = middle + 1;
        }
        return largest - static_cast<float>(low) * Step;
    }

    size_t linesAllowed(float size) const {
        size_t allowed = m_format.maxLines > 0 ? static_cast<size_t>(m_format.maxLines) : SIZE_MAX;
        if (m_format.height > 0) {
            // An area as high as the font size holds one line, although accents may stick out.
            const float further = (m_format.height + Tolerance - size) / pitch(size);
            // At least one line is always allowed. With a height of 50, a size of 20 and a pitch
            // of 24, `further` is 1.25, which allows two lines.
            allowed = std::min(allowed, 1 + static_cast<size_t>(std::max(0.0f, further)));
        }
        return allowed;
    }

    // The lower limit keeps a negative line spacing from making the divisor in linesAllowed zero
    // or negative.
    float pitch(float size) const { return std::max(1.0f, size * m_format.font->lineHeight() + m_format.lineSpacing); }

    float advance(const ShapedGlyph& glyph, float size) const { return glyph.advance * size + m_format.letterSpacing; }

    // Fills the last visible line with the rest of its paragraph and cuts it off where the area ends.
    void cutLast(Line& line, float size, std::vector<ShapedGlyph>& ellipsis) const {
        const std::vector<ShapedGlyph>& glyphs = line.paragraph->glyphs;
        float tail = 0;
        if (m_format.hasEllipsis) {
            ellipsis = m_format.font->shape("\u2026");
            for (const ShapedGlyph& glyph : ellipsis) tail += advance(glyph, size);
        }
        // Starts again at the line's first glyph without looking for breaks, so the cut may fall
        // inside a word. With glyphs 10 wide, an ellipsis of 12 and a width of 100, eight glyphs
        // stay and the line is 92 wide.
        line.end = line.first;
        line.width = 0;
        while (line.end < glyphs.size()) {
            const float wider = line.width + advance(glyphs[line.end], size);
            if (m_format.width > 0 && wider + tail > m_format.width + Tolerance) break;
            line.width = wider;
            ++line.end;
        }
        line.width += tail;
    }

private:
    bool fits(float size) const {
        const std::vector<Line> lines = breakLines(size);
        return lines.size() <= linesAllowed(size) &&
               std::none_of(lines.begin(), lines.end(), [](const Line& line) { return line.isWordBroken; });
    }

    bool isSpace(const ShapedGlyph& glyph) const { return m_text[glyph.byte] == ' '; }

    size_t skipSpaces(const Paragraph& paragraph, size_t at) const {
        while (at < paragraph.glyphs.size() && isSpace(paragraph.glyphs[at])) ++at;
        return at;
    }

    Line nextLine(const Paragraph& paragraph, size_t first, float size) const {
        const std::vector<ShapedGlyph>& glyphs = paragraph.glyphs;
        Line line{&paragraph, first, first, 0};
        // With glyphs 10 wide and an area of 35, "ab cd" reaches 40 at the c. The line returned is
        // then the one saved in front of the c: two glyphs, 20 wide.
        Line atBreak = line;  // the line up to the last place where it may break
        float pen = 0;
        for (size_t i = first; i < glyphs.size(); ++i) {
            // Several glyphs can belong to one character; a break between them would tear it
            // apart.
            const bool startsCharacter = i == first || glyphs[i].byte != glyphs[i - 1].byte;
            if (i > first && startsCharacter && mayBreakBefore(m_text, glyphs[i].byte)) atBreak = line;
            pen += advance(glyphs[i], size);
            if (isSpace(glyphs[i])) continue;  // spaces may hang over the edge
            // The spacing after the last letter does not count towards the width.
            const float width = pen - m_format.letterSpacing;
            // The first glyph is accepted even if it is too wide. Otherwise breakLines would get
            // the same empty line again and again.
            if (m_format.width > 0 && width > m_format.width + Tolerance && i > first) {
                if (atBreak.end > first) return atBreak;
                line.isWordBroken = true;
                return line;
            }
            line.end = i + 1;
            line.width = width;
        }
        return line;
    }

    std::string_view m_text;
    const TextFormat& m_format;
    std::vector<Paragraph> m_paragraphs;
};

float leftOf(TextAlign align, float room) {
    return align == TextAlign::Left ? 0 : align == TextAlign::Center ? room / 2 : room;
}

}  // namespace

TextLayout layoutText(std::string_view text, const TextFormat& format) {
    TextLayout layout;
    layout.fontSize = format.size;
    if (!format.font || text.empty()) return layout;

    const Breaker breaker(text, format);
    const float size = layout.fontSize = breaker.fittingSize();
    std::vector<Line> lines = breaker.breakLines(size);
    layout.fits = std::ranges::none_of(lines, &Line::isWordBroken);
    std::vector<ShapedGlyph> ellipsis;
    if (lines.size() > breaker.linesAllowed(size)) {
        layout.fits = false;
        // One line or more remains, so lines.back() is valid.
        lines.resize(breaker.linesAllowed(size));
        breaker.cutLast(lines.back(), size, ellipsis);
    }

    for (const Line& line : lines) layout.size.x = std::max(layout.size.x, line.width);
    const float pitch = breaker.pitch(size);
    layout.size.y = pitch * static_cast<float>(lines.size());
    const float areaWidth = format.width > 0 ? format.width : layout.size.x;

    const Font& font = *format.font;
    // Half of the line height that ascent and descent leave over goes above the text. With 1.2,
    // 0.8 and 0.2 at size 20, the base line lies 18 below the top.
    const float firstBaseLine = ((font.lineHeight() - font.ascent() - font.descent()) / 2 + font.ascent()) * size;
    Vec2 pen{0, -firstBaseLine};
    const auto place = [&](const ShapedGlyph& glyph) {
        layout.glyphs.push_back({glyph.font, glyph.glyph, pen + Vec2(glyph.x, glyph.y) * size});
        pen.x += breaker.advance(glyph, size);
    };
    for (const Line& line : lines) {
        const std::vector<ShapedGlyph>& glyphs = line.paragraph->glyphs;
        const auto byteAt = [&](size_t glyph) {
            // The glyph after the line is the space that ended it, or there is none and the
            // paragraph's end counts.
            return glyph < glyphs.size() ? glyphs[glyph].byte : line.paragraph->endByte;
        };
        pen.x = leftOf(format.align, areaWidth - line.width);
        layout.lines.push_back({byteAt(line.first), byteAt(line.end), pen.x, line.width});
        for (size_t i = line.first; i < line.end; ++i) place(glyphs[i]);
        // The pen still stands behind the last glyph. `ellipsis` is empty unless the line was cut.
        if (&line == &lines.back()) std::for_each(ellipsis.begin(), ellipsis.end(), place);
        pen.y -= pitch;
    }
    return layout;
}

// Uses the format's full size, without shrinking, and needs a font. A `byte` past the end measures
// the whole text.
float caretOffset(std::string_view text, size_t byte, const TextFormat& format) {
    float offset = 0;
    for (const ShapedGlyph& glyph : format.font->shape(text.substr(0, byte)))
        offset += glyph.advance * format.size + format.letterSpacing;
    return offset;
}

}  // namespace engine
