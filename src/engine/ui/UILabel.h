#pragma once

// Shows a text literally: nothing in it is taken for markup. If `term` is set, shows its translation and follows the
// player's language.

#include "engine/render/TextLayout.h"
#include "engine/ui/UIWidget.h"

namespace engine {

class UILabel : public UIWidget {
public:
    NESTED_ENUM(Overflow, uint8_t, ShrinkContent, ClampContent, ResizeFreely, ResizeHeight, Ellipsis)
    NESTED_ENUM(Alignment, uint8_t, Automatic, Left, Center, Right)
    NESTED_ENUM(Effect, uint8_t, None, Shadow, Outline)

    // Text that shrinks to fit never gets smaller than this, to stay readable. If it still does not fit, the label
    // needs more room or the text other words; `packer --check` names these terms.
    static constexpr float SmallestSize = 14;

    std::string text;
    std::string term;
    std::shared_ptr<Font> font;  // the standard font when there is none
    float fontSize = 24;
    Overflow overflow = Overflow::ShrinkContent;
    Alignment alignment = Alignment::Automatic;  // Automatic: follows the pivot
    int maxLines = 0;                            // 0: as many as fit
    float spacingX = 0;
    float spacingY = 0;
    Effect effect = Effect::None;
    Color effectColor{0, 0, 0, 1};
    Vec2 effectDistance{1, 1};  // shadow's offset to the lower right; for an outline, x is its width
    FIELDS_DERIVED(UILabel, UIWidget, text, term, font, fontSize, overflow, alignment, maxLines, spacingX, spacingY,
                   effect, effectColor, effectDistance)

    void onEnable() override;
    void onFieldsChanged() override { localize(); }
    void localize();

    // The text as it is laid out now.
    const TextLayout& layout() const;
    // If the label resizes with its text, this is already the size of the current text.
    Rect localRect() const override;

    // Converts a byte offset in the first line to the x position where that character starts, in the label's own space,
    // and back.
    float caretAt(size_t byte) const;
    size_t byteAt(float x) const;

protected:
    uint64_t appearanceHash() const override { return UIAppearanceHash::of(*this); }
    void fill(UICanvas& canvas) override;

private:
    TextFormat format() const;

    mutable TextLayout m_layout;
    mutable std::shared_ptr<Font> m_layoutFont;
    mutable uint64_t m_layoutHash = 0;
};

}  // namespace engine
