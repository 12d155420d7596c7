"""The wordmark: faceted letters under a stag's head, an arrow through the line."""
from random import Random

from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont

from animals import head
from draw import RESOURCES, box, gradient, mix, path, polygon


def letters(text, size, centre, baseline, spacing=0):
    """Outline of a line of text in the title font, and its left and right end."""
    font = TTFont(RESOURCES / "Font/Title.ttf")
    glyphs, names, scale = font.getGlyphSet(), font.getBestCmap(), size / font["head"].unitsPerEm
    widths = [glyphs[names[ord(letter)]].width * scale + spacing for letter in text]
    left = x = centre - (sum(widths) - spacing) / 2
    outline = SVGPathPen(glyphs, lambda number: f"{number:.2f}")
    for letter, width in zip(text, widths):
        glyphs[names[ord(letter)]].draw(TransformPen(outline, (scale, 0, 0, -scale, x, baseline)))
        x += width
    return outline.getCommands(), left, x - spacing


def faceted(name, outline, box_of_text, top, bottom, seed):
    """Letters cut from a sheet of lit facets."""
    random, (x1, y1, x2, y2) = Random(seed), box_of_text
    shards = []
    x = x1 - 20
    while x < x2:
        width, lean = random.uniform(22, 46), random.uniform(-26, 26)
        shards.append(
            polygon(
                [(x, y1), (x + width, y1), (x + width + lean, y2), (x + lean, y2)],
                fill="#ffffff" if random.random() < 0.5 else mix("Amber", "Ink", 0.3),
                fill_opacity=random.uniform(0.05, 0.2),
            )
        )
        x += width
    return (
        f'<clipPath id="{name}">{path(outline)}</clipPath>{gradient(name + "fill", (0, top), (1, bottom))}'
        f'<g clip-path="url(#{name})">{box(x1 - 40, y1, x2 - x1 + 80, y2 - y1, 0, fill=f"url(#{name}fill)")}{"".join(shards)}</g>'
    )


def rim(outline, width, colour, drop=0):
    return f'<g transform="translate(0 {drop})">{path(outline, fill=colour, stroke=colour, stroke_width=width, stroke_linejoin="round")}</g>'


def logo():
    """SVG body of 600 x 380 units."""
    first, a, b = letters("ARCHERY", 98, 280, 236, 3)
    second, c, d = letters("HUNT", 150, 280, 342, 6)
    stag = f'<g transform="translate(182 4) scale(1.96)">{head("Deer")}</g>'
    halo = f'<filter id="out" color-interpolation-filters="sRGB" x="-20%" y="-20%" width="140%" height="140%"><feMorphology operator="dilate" radius="5"/><feColorMatrix values="0 0 0 0 .04 0 0 0 0 .106 0 0 0 0 .102 0 0 0 1 0"/></filter><g filter="url(#out)">{stag}</g>'
    arrow = (
        polygon([(18, 289), (c - 2, 289), (c - 2, 297), (18, 297)], fill="Sand")
        + polygon([(4, 276), (30, 276), (42, 289), (16, 289)], fill="Ember")
        + polygon([(4, 310), (30, 310), (42, 297), (16, 297)], fill=mix("Ember", "Night", 0.35))
        + polygon([(d + 2, 289), (520, 289), (520, 297), (d + 2, 297)], fill="Sand")
        + polygon([(514, 274), (556, 293), (520, 293)], fill="Cream")
        + polygon([(514, 312), (556, 293), (520, 293)], fill=mix("Sand", "PineLight", 0.3))
    )
    arrow_rim = arrow.replace('fill="', 'stroke="#0A1B1A" stroke-width="13" stroke-linejoin="round" fill="')
    body = (
        halo
        + stag
        + arrow_rim
        + arrow
        + rim(first, 20, "Night", 5)
        + rim(second, 22, "Night", 6)
        + rim(first, 14, "Night")
        + rim(second, 16, "Night")
        + rim(second, 3, mix("Amber", "Ink", 0.45), 3)
        + faceted("one", first, (a, 166, b, 240), "#ffffff", mix("Cream", "Gold", 0.25), 5)
        + faceted("two", second, (c, 238, d, 346), "#ffe38f", "Amber", 3)
    )
    return f'<g transform="translate(20 10)">{body}</g>'
