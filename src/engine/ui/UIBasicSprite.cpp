/*
 * Draws one picture into a widget's area in the way that its type asks for. fill() gets the
 * picture from the derived class, applies flip, drawnPart and tint, and passes the result to one
 * of the fill methods, which cut it into rectangles or quads for the canvas. Areas are measured
 * upwards from their bottom left corner but texels downwards from the top, so vertical steps run
 * in opposite directions in the two.
 */
#include "engine/ui/UIBasicSprite.h"

#include <cmath>

namespace engine {

void UIBasicSprite::fill(UICanvas& canvas) {
    Source from = source();
    // A flip starts at the far edge and runs backwards: x 10 with width 20 becomes x 30 with width
    // -20. The helpers must therefore cope with negative texel sizes. The borders change sides
    // along with the picture.
    if (flip == Flip::Horizontally || flip == Flip::Both) {
        from.texels = {from.texels.x + from.texels.width, from.texels.y, -from.texels.width, from.texels.height};
        std::swap(from.border.x, from.border.z);
    }
    if (flip == Flip::Vertically || flip == Flip::Both) {
        from.texels = {from.texels.x, from.texels.y + from.texels.height, from.texels.width, -from.texels.height};
        std::swap(from.border.y, from.border.w);
    }
    const Rect whole = drawnArea();
    // drawnPart is in fractions of the area and squeezes the picture: with a width of 0.3, a
    // simple sprite shows whole in 30% of the space. fillAmount crops it instead.
    const Rect area{whole.x + whole.width * drawnPart.x, whole.y + whole.height * drawnPart.y,
                    whole.width * drawnPart.width, whole.height * drawnPart.height};
    // tint is separate from the widget's own color, so UIButton can change it and later reset it
    // without losing that color.
    const Color colour = color * tint;
    switch (type) {
        case Type::Simple:
            return canvas.addRect(area, from.texels, colour);
        case Type::Sliced:
            return fillSliced(canvas, from, area, colour);
        case Type::Tiled:
            return fillTiled(canvas, from, area, colour);
        case Type::Filled:
            return fillPart(canvas, from, area, colour);
    }
}

void UIBasicSprite::fillSliced(UICanvas& canvas, const Source& from, const Rect& area, const Color& colour) const {
    // Opposite borders that do not both fit into the area are drawn smaller.
    const float across = from.border.x + from.border.z, upwards = from.border.y + from.border.w;
    // Borders of 30 and 30 in a width of 40 give 2/3, so each is drawn 20 wide. The tighter
    // direction decides for all four sides, which keeps the corners in proportion. Without borders
    // there is no division by zero.
    const float shrink =
        std::min({1.0f, across > 0 ? area.width / across : 1, upwards > 0 ? area.height / upwards : 1});
    const Vec4 border = from.border * shrink;
    const float xs[] = {area.x, area.x + border.x, area.x + area.width - border.z, area.x + area.width};
    // From top to bottom, to match vs, which starts at the top of the picture; row 0 is thus the
    // top row.
    const float ys[] = {area.y + area.height, area.y + area.height - border.w, area.y + border.y, area.y};

    const float signX = from.texels.width < 0 ? -1.0f : 1.0f, signY = from.texels.height < 0 ? -1.0f : 1.0f;
    // Uses the border before shrinking: a smaller border still shows all its pixels. The signs
    // make the steps go inwards when the texels run backwards.
    const Vec4 texelBorder = from.border * from.texelsPerUnit * Vec4(signX, signY, signX, signY);
    const float right = from.texels.x + from.texels.width, bottom = from.texels.y + from.texels.height;
    const float us[] = {from.texels.x, from.texels.x + texelBorder.x, right - texelBorder.z, right};
    const float vs[] = {from.texels.y, from.texels.y + texelBorder.w, bottom - texelBorder.y, bottom};
    // A narrow middle part is cropped, not squeezed: squeezed into a single pixel, it would mix with the texture around
    // it and show as a dark seam.
    const float fitting = (xs[2] - xs[1]) * from.texelsPerUnit / shrink;
    // With 10 units of room at 2 pixels per unit and no shrinking, a middle part of 50 pixels
    // shows only its first 20. With more room than pixels it is shown whole and stretched.
    const float widths[] = {us[1] - us[0], signX * std::min(std::abs(us[2] - us[1]), fitting), us[3] - us[2]};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            canvas.addRect({xs[column], ys[row + 1], xs[column + 1] - xs[column], ys[row] - ys[row + 1]},
                           {us[column], vs[row], widths[column], vs[row + 1] - vs[row]}, colour);
}

void UIBasicSprite::fillTiled(UICanvas& canvas, const Source& from, const Rect& area, const Color& colour) const {
    // Tiles are at least 1/256 of the area, so that a wrong size cannot ask for millions of them.
    const float width = std::max({std::abs(from.texels.width) / from.texelsPerUnit, area.width / 256, 1.0f});
    // Flipped texels have negative sizes, but the loops below need positive steps.
    const float height = std::max({std::abs(from.texels.height) / from.texelsPerUnit, area.height / 256, 1.0f});
    // Tiling starts at the top left corner, so y counts downwards from the top of the area.
    for (float y = 0; y < area.height; y += height) {
        for (float x = 0; x < area.width; x += width) {
            // The last tile of a row or column is cropped: in a width of 25 with tiles of 10, the
            // third has a part of 0.5 and shows half its texels on 5 units.
            const Vec2 part = glm::min(Vec2(1), Vec2(area.width - x, area.height - y) / Vec2(width, height));
            canvas.addRect({area.x + x, area.y + area.height - y - height * part.y, width * part.x, height * part.y},
                           {from.texels.x, from.texels.y, from.texels.width * part.x, from.texels.height * part.y},
                           colour);
        }
    }
}

// Crops area and texels by the same share, so the visible part keeps its place and scale. The area
// is a copy because it is changed here.
void UIBasicSprite::fillPart(UICanvas& canvas, const Source& from, Rect area, const Color& colour) const {
    const float amount = glm::clamp(fillAmount, 0.0f, 1.0f);
    if (amount == 0) return;
    if (fillDirection == FillDirection::Radial360) return fillRadial(canvas, from, area, colour);
    Rect texels = from.texels;
    if (fillDirection == FillDirection::Horizontal) {
        // Both starts have to move before the widths are cut, as they need the full widths. An
        // amount of 0.25 on a width of 100 moves the area by 75 and leaves the right quarter.
        if (isInverted) {
            area.x += area.width * (1 - amount);
            texels.x += texels.width * (1 - amount);
        }
        area.width *= amount;
        texels.width *= amount;
    } else {
        // Filling from the top raises the area and keeps the first texels; filling from the bottom
        // leaves the area in place and skips the upper texels.
        if (isInverted)
            area.y += area.height * (1 - amount);
        else
            texels.y += texels.height * (1 - amount);
        area.height *= amount;
        texels.height *= amount;
    }
    canvas.addRect(area, texels, colour);
}

// A fan of triangles around the centre, clockwise from the top; isInverted fills the other way round.
void UIBasicSprite::fillRadial(UICanvas& canvas, const Source& from, const Rect& area, const Color& colour) const {
    // An amount of 0.3 ends at 2.4, which gives two whole triangles and one that covers 0.4 of an
    // eighth.
    const float end = glm::clamp(fillAmount, 0.0f, 1.0f) * 8;  // in eighths of a turn: edge middles and corners
    // Dividing by the larger component pushes the point out to the square: 1 eighth gives (1, 1),
    // a corner. As triangles end at each corner, none of them cuts one off.
    const auto onEdge = [](float eighths) {
        const float angle = eighths * glm::radians(45.0f);
        const Vec2 direction(std::sin(angle), std::cos(angle));
        return direction / std::max(std::abs(direction.x), std::abs(direction.y));  // on a square from -1 to 1
    };
    const uint32_t packed = premultiplied(colour);
    const auto corner = [&](Vec2 p) {
        return Vec2(area.x + area.width * (p.x + 1) / 2, area.y + area.height * (p.y + 1) / 2);
    };
    // Here y is turned round, since p.y = 1 is the top and texels start there.
    const auto texel = [&](Vec2 p) {
        return Vec2(from.texels.x + from.texels.width * (p.x + 1) / 2,
                    from.texels.y + from.texels.height * (1 - p.y) / 2);
    };
    for (float at = 0; at < end; ++at) {
        Vec2 first = onEdge(at), second = onEdge(std::min(at + 1, end));
        if (isInverted) first.x = -first.x, second.x = -second.x;
        // The canvas takes quads, so the last point is repeated to make a triangle.
        const Vec2 points[4] = {{0, 0}, first, second, second};
        Vec2 corners[4], texels[4];
        for (int i = 0; i < 4; ++i) corners[i] = corner(points[i]), texels[i] = texel(points[i]);
        canvas.addQuad(corners, texels, packed);
    }
}

}  // namespace engine
