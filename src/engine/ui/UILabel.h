#pragma once

// A text, always shown as it stands: nothing in it is ever taken for markup. With a term it shows the
// term's translation and follows the player's language.

#include "engine/render/TextLayout.h"
#include "engine/ui/UIWidget.h"

namespace engine {

class UILabel : public UIWidget {
public:
    NESTED_ENUM(Overflow, uint8_t, ShrinkContent, ClampContent, ResizeFreely, ResizeHeight, Ellipsis)
    NESTED_ENUM(Alignment, uint8_t, Automatic, Left, Center, Right)
    NESTED_ENUM(Effect, uint8_t, None, Shadow, Outline)

    // A text that shrinks to fit becomes no smaller, as nobody could read it. Where it lacks room then, it wants
    // more of it or other words; `packer --check` names the terms that do.
    static constexpr float SmallestSize = 14;

    std::string text;
    std::string term;
    std::shared_ptr<Font> font;  // the standard font when there is none
    float fontSize = 24;
    Overflow overflow = Overflow::ShrinkContent;
    Alignment alignment = Alignment::Automatic;  // as the pivot lies
    int maxLines = 0;                            // 0: as many as fit
    float spacingX = 0;
    float spacingY = 0;
    Effect effect = Effect::None;
    Color effectColor{0, 0, 0, 1};
    Vec2 effectDistance{1, 1};  // of the shadow to the lower right; x is an outline's width
    FIELDS_DERIVED(UILabel, UIWidget, text, term, font, fontSize, overflow, alignment, maxLines, spacingX, spacingY,
                   effect, effectColor, effectDistance)

    void onEnable() override;
    void onFieldsChanged() override { localize(); }
    void localize();

    // The text as it is laid out now.
    const TextLayout& layout() const;
    // Of a label that resizes with its text: already as large as the text that was set last.
    Rect localRect() const override;

    // Where the first line's character at `byte` starts, in the label's own space, and which one is there.
    float caretAt(size_t byte) const;
    size_t byteAt(float x) const;

protected:
    uint64_t looks() const override { return UILooks::of(*this); }
    void fill(UICanvas& canvas) override;

private:
    TextFormat format() const;

    mutable TextLayout m_layout;
    mutable std::shared_ptr<Font> m_layoutFont;
    mutable uint64_t m_layoutLooks = 0;
};

}  // namespace engine
