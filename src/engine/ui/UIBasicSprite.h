#pragma once

// A widget that shows one picture, or a part of one: stretched, with a border that keeps its size,
// repeated, or filled up to an amount.

#include "engine/ui/UIWidget.h"

namespace engine {

class UIBasicSprite : public UIWidget {
public:
    NESTED_ENUM(Type, uint8_t, Simple, Sliced, Tiled, Filled)
    NESTED_ENUM(Flip, uint8_t, None, Horizontally, Vertically, Both)
    NESTED_ENUM(FillDirection, uint8_t, Horizontal, Vertical, Radial360)

    Type type = Type::Simple;
    Flip flip = Flip::None;
    FillDirection fillDirection = FillDirection::Horizontal;
    float fillAmount = 1;        // 0 to 1: from the left, from the bottom, or clockwise from the top
    bool isInverted = false;     // fills from the other end
    Rect drawnPart{0, 0, 1, 1};  // part of the widget's area that the picture fills; for progress and scroll bars
    FIELDS_DERIVED(UIBasicSprite, UIWidget, type, flip, fillDirection, fillAmount, isInverted, drawnPart)

protected:
    // The part of the picture to show, in its pixels, and the border that does not stretch, in interface units.
    struct Source {
        Rect texels;
        Vec4 border{0};  // left, bottom, right, top
        float texelsPerUnit = 1;
    };
    virtual Source source() const = 0;
    virtual Rect drawnArea() const { return localRect(); }

    void fill(UICanvas& canvas) override;

private:
    void fillSliced(UICanvas& canvas, const Source& source, const Rect& area, const Color& colour) const;
    void fillTiled(UICanvas& canvas, const Source& source, const Rect& area, const Color& colour) const;
    void fillPart(UICanvas& canvas, const Source& source, Rect area, const Color& colour) const;
    void fillRadial(UICanvas& canvas, const Source& source, const Rect& area, const Color& colour) const;
};

}  // namespace engine
