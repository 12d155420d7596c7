"""Frames, buttons, bars and other pieces that screens are built from, in layout units.

A sprite is (width, height, SVG body, border): the border (left, right, top, bottom) does not stretch.
"""
from math import cos, pi, sin

from draw import box, circle, glow, gradient, mix, path, polygon, shade
from icons import icon


def even(size):
    return (size, size, size, size)


def plate(size, radius, fill, edge, edge_width=2):
    """A panel body: flat gradient and one clear edge that catches light at the top."""
    inner = edge_width / 2
    return (
        gradient("body", (0, shade(fill, 0.05)), (1, shade(fill, -0.12)))
        + gradient("edge", (0, shade(edge, 0.2)), (1, edge))
        + box(
            inner,
            inner,
            size - edge_width,
            size - edge_width,
            radius - inner,
            fill="url(#body)",
            stroke="url(#edge)",
            stroke_width=edge_width,
        )
    )


def button(fill, lip=6, size=72, radius=20, light=0.45):
    """A key that stands up from the screen: dark lip below, light rim above."""
    return (
        gradient("face", (0, shade(fill, 0.22)), (0.5, fill), (1, shade(fill, -0.06)))
        + box(0, 0, size, size, radius, fill=mix(fill, "Night", 0.45))
        + box(0, 0, size, size - lip, radius, fill="url(#face)")
        + box(
            1.5,
            1.5,
            size - 3,
            size - lip - 3,
            radius - 1.5,
            fill="none",
            stroke=shade(fill, 0.6),
            stroke_width=2,
            stroke_opacity=light,
        )
    )


def pill(width, height, fill, edge="", opacity=1):
    stroke = {"stroke": edge, "stroke_width": 2} if edge else {}
    inset = 1 if edge else 0
    return box(
        inset,
        inset,
        width - 2 * inset,
        height - 2 * inset,
        height / 2 - inset,
        fill=fill,
        fill_opacity=opacity,
        **stroke,
    )


def placed(name, x, y, size, colour):
    """A white icon set into a piece, in a colour of its own."""
    drawn = icon(name).replace('fill="#fff" mask', f'fill="{shade(colour, 0)}" mask')
    return f'<svg x="{x}" y="{y}" width="{size}" height="{size}" viewBox="0 0 48 48">{drawn}</svg>'


def popup():
    """A popup with its title band; the band is part of the upper border."""
    return (
        gradient("body", (0, shade("Pine", 0.04)), (1, shade("Pine", -0.12)))
        + gradient("band", (0, shade("PineLight", 0.05)), (1, shade("PineSoft", 0.02)))
        + '<clipPath id="shape"><rect width="120" height="160" rx="28"/></clipPath><g clip-path="url(#shape)">'
        + box(0, 0, 120, 160, 0, fill="url(#body)")
        + box(0, 0, 120, 76, 0, fill="url(#band)")
        + box(0, 76, 120, 3, 0, fill="Gold")
        + box(0, 79, 120, 6, 0, fill="Night", fill_opacity=0.22)
        + "</g>"
        + gradient("edge", (0, shade("PineLight", 0.3)), (0.5, "PineLight"), (1, "PineLight"))
        + box(1.5, 1.5, 117, 157, 26.5, fill="none", stroke="url(#edge)", stroke_width=3)
    )


def spinner():
    """Twelve feathers, fading; turn the sprite clockwise in steps of 30 degrees."""
    return "".join(
        f'<rect x="29.5" y="4" width="5" height="16" rx="2.5" fill="#fff" fill-opacity="{0.12 + 0.88 * i / 11:.2f}" '
        f'transform="rotate({i * 30} 32 32)"/>'
        for i in range(12)
    )


def soft_shadow(size, blur, radius, colour, opacity):
    return (
        f'<filter id="soft" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="{blur / 2.6}"/></filter>'
        + f'<g filter="url(#soft)">{box(blur, blur, size - 2 * blur, size - 2 * blur, radius, fill=colour, fill_opacity=opacity)}</g>'
    )


def rays():
    """Light rays behind a reward."""
    wedges = "".join(
        polygon(
            [(128, 128)] + [(128 + 128 * cos(a), 128 + 128 * sin(a)) for a in (i * pi / 8, i * pi / 8 + pi / 16)],
            fill="url(#fade)",
        )
        for i in range(16)
    )
    return (
        '<radialGradient id="fade" gradientUnits="userSpaceOnUse" cx="128" cy="128" r="126">'
        '<stop offset="0" stop-color="#fff" stop-opacity=".9"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>'
        + wedges
    )


def coin():
    return (
        circle(24, 25.5, 20, fill=mix("Amber", "Ink", 0.45))
        + gradient("metal", (0, "#ffe9a0"), (0.5, "Gold"), (1, "Amber"))
        + circle(24, 23, 20, fill="url(#metal)")
        + circle(24, 23, 15, fill=mix("Gold", "Amber", 0.55))
        + circle(24, 24, 14.2, fill=mix("Gold", "Amber", 0.15))
        + polygon(
            [(24, 12.5), (32, 27), (27, 25.6), (27, 34), (21, 34), (21, 25.6), (16, 27)], fill=mix("Amber", "Ink", 0.35)
        )
        + path(
            "M9 17A16.5 16.5 0 0 1 20 7.5",
            stroke="#fff",
            stroke_width=3,
            stroke_opacity=0.75,
            fill="none",
            stroke_linecap="round",
        )
    )


def gem(colour):
    """A cut stone seen from the front; each facet has its own shade."""
    outline = [(13, 6), (35, 6), (45, 18), (24, 44), (3, 18)]
    facets = [
        ([(13, 6), (24, 6), (16, 18), (3, 18)], 0.35),
        ([(24, 6), (35, 6), (45, 18), (32, 18)], 0.12),
        ([(24, 6), (32, 18), (16, 18)], 0.6),
        ([(3, 18), (16, 18), (24, 44)], -0.05),
        ([(16, 18), (32, 18), (24, 44)], 0.18),
        ([(32, 18), (45, 18), (24, 44)], -0.28),
    ]
    return polygon(
        outline, fill=shade(colour, -0.6), stroke=shade(colour, -0.6), stroke_width=4, stroke_linejoin="round"
    ) + "".join(
        polygon(points, fill=mix(colour, "#ffffff" if light > 0 else "Night", abs(light))) for points, light in facets
    )


def rarity(colour, pips):
    """Rarity mark: a faceted shield with one to five pips."""
    left, right = [(24, 3), (6, 10), (6, 27), (24, 45)], [(24, 3), (42, 10), (42, 27), (24, 45)]
    whole = left + right[::-1]
    spots = {
        1: [(24, 23)],
        2: [(17, 22), (31, 22)],
        3: [(24, 15), (16, 26), (32, 26)],
        4: [(17, 16), (31, 16), (17, 29), (31, 29)],
        5: [(16, 14), (32, 14), (24, 22), (16, 30), (32, 30)],
    }[pips]
    return (
        polygon(whole, fill=shade(colour, -0.6), stroke=shade(colour, -0.6), stroke_width=4, stroke_linejoin="round")
        + polygon(left, fill=mix(colour, "#ffffff", 0.18))
        + polygon(right, fill=shade(colour, -0.18))
        + "".join(polygon([(x, y - 5), (x + 5, y), (x, y + 5), (x - 5, y)], fill="#fff") for x, y in spots)
    )


def star(fill_left, fill_right):
    def half(side):
        points = []
        for i in range(6):
            r = 10 if i % 2 else 20
            a = -pi / 2 + side * pi * i / 5
            points.append((24 + r * cos(a), 25.5 + r * sin(a)))
        return points

    outline = half(1) + half(-1)[::-1]
    return (
        polygon(
            outline,
            fill=mix("Amber", "Ink", 0.6),
            stroke=mix("Amber", "Ink", 0.6),
            stroke_width=5,
            stroke_linejoin="round",
        )
        + polygon(half(-1), fill=fill_left)
        + polygon(half(1), fill=fill_right)
    )


def medal(colour, place):
    digits = {
        1: "M20.5 24.5 25 21v16",
        2: "M19.5 25c0-6 9.5-5.5 9.5-.5 0 4-9 7-9.5 12H29.5",
        3: "M19.5 22.5c3-3.5 9-2 9 2 0 3-2.5 4-4.5 4 2.5 0 5 1.2 5 4.3 0 4.7-7 5.7-10 2",
    }
    return (
        polygon([(11, 2), (21, 2), (27, 16), (19, 20)], fill="Ember")
        + polygon([(37, 2), (27, 2), (21, 16), (29, 20)], fill=shade("Ember", -0.3))
        + circle(24, 30, 16.5, fill=mix(colour, "Ink", 0.55))
        + circle(24, 29, 16, fill=mix(colour, "#ffffff", 0.3))
        + circle(24, 29, 12.5, fill=colour)
        + path(
            digits[place], stroke="Ink", stroke_width=4, fill="none", stroke_linecap="round", stroke_linejoin="round"
        )
    )


def chest(wood, metal):
    """Small closed chest for slots and buttons."""
    return (
        box(4, 8, 40, 34, 7, fill=mix(wood, "Ink", 0.65))
        + path("M6 22v-4a8 8 0 0 1 8-8h20a8 8 0 0 1 8 8v4z", fill=mix(wood, "Cream", 0.2))
        + box(6, 24, 36, 16, 3, fill=wood)
        + box(10, 10, 5, 30, 0, fill=metal)
        + box(33, 10, 5, 30, 0, fill=shade(metal, -0.15))
        + box(18, 18, 12, 14, 3, fill=mix(metal, "Cream", 0.35))
        + circle(24, 24, 2.3, fill="Ink")
        + box(23, 24, 2, 5, 1, fill="Ink")
    )


def reticle():
    """Aiming mark: a broken ring with ticks, dark-rimmed to stand out against snow and shade alike."""
    marks = "".join(
        f'<path d="M64 {a}V{b}" transform="rotate({turn} 64 64)"/>' for turn in range(0, 360, 90) for a, b in ((6, 26),)
    ) + "".join(
        f'<path d="M{64 + 46 * cos(a)} {64 + 46 * sin(a)}A46 46 0 0 1 {64 + 46 * cos(a + 1.07)} {64 + 46 * sin(a + 1.07)}"/>'
        for a in (0.25 + i * pi / 2 for i in range(4))
    )

    def drawn(colour, width):
        return f'<g fill="none" stroke="{colour}" stroke-width="{width}" stroke-linecap="round">{marks}</g>'

    return (
        f'<g opacity=".5">{drawn("#0a1b1a", 8)}{circle(64, 64, 5, fill="Night")}</g>'
        + drawn("#fff", 4)
        + circle(64, 64, 3.2, fill="Ember")
    )


def radar():
    """Round dial for the animal finder; blips are laid on it."""
    return (
        circle(80, 80, 79, fill="Night", fill_opacity=0.72)
        + circle(80, 80, 77, fill="none", stroke="Moss", stroke_width=4)
        + "".join(
            circle(80, 80, r, fill="none", stroke="Moss", stroke_width=1.5, stroke_opacity=0.55) for r in (26, 52)
        )
        + path("M80 4V156M4 80H156", stroke="Moss", stroke_width=1.5, stroke_opacity=0.4)
        + polygon([(80, 72), (86, 88), (80, 84), (74, 88)], fill="Cream")
    )


def sweep():
    """Turning light of the radar: a fan of wedges, fading."""
    return "".join(
        polygon(
            [(80, 80)] + [(80 + 76 * sin(a), 80 - 76 * cos(a)) for a in (-i * 0.08, -(i + 1.08) * 0.08)],
            fill="#fff",
            fill_opacity=round(0.6 * (1 - i / 14) ** 1.5, 3),
        )
        for i in range(14)
    )


RARITIES = {"Common": "#989c9d", "Rare": "#43c1ff", "Epic": "#a13eca", "Mythical": "#ff4a4a", "Legendary": "#ff8900"}

FRAMES = {
    # plain pieces for tinting
    "White": (8, 8, box(0, 0, 8, 8, 0, fill="#fff"), even(2)),
    "Round": (48, 48, box(0, 0, 48, 48, 16, fill="#fff"), even(18)),
    "Pill": (48, 48, box(0, 0, 48, 48, 24, fill="#fff"), even(23)),
    "RoundOutline": (48, 48, box(1.5, 1.5, 45, 45, 14.5, fill="none", stroke="#fff", stroke_width=3), even(18)),
    "Disc": (96, 96, circle(48, 48, 48, fill="#fff"), None),
    "Ring": (96, 96, circle(48, 48, 44, fill="none", stroke="#fff", stroke_width=7), None),
    "FadeDown": (
        8,
        64,
        gradient("f", (0, "#ffffff", 1), (1, "#ffffff", 0)) + box(0, 0, 8, 64, 0, fill="url(#f)"),
        None,
    ),
    "FadeUp": (8, 64, gradient("f", (0, "#ffffff", 0), (1, "#ffffff", 1)) + box(0, 0, 8, 64, 0, fill="url(#f)"), None),
    "FadeRight": (
        64,
        8,
        gradient("f", (0, "#ffffff", 1), (1, "#ffffff", 0), across=True) + box(0, 0, 64, 8, 0, fill="url(#f)"),
        None,
    ),
    "Glow": (
        128,
        128,
        glow("g", (0, "#ffffff", 0.95), (0.35, "#ffffff", 0.5), (0.7, "#ffffff", 0.12), (1, "#ffffff", 0))
        + circle(64, 64, 64, fill="url(#g)"),
        None,
    ),
    "Rays": (256, 256, rays(), None),
    "Shadow": (96, 96, soft_shadow(96, 20, 18, "#000000", 0.55), even(42)),
    "Halo": (96, 96, soft_shadow(96, 18, 20, "#ffffff", 0.9), even(42)),
    "Dim": (8, 8, box(0, 0, 8, 8, 0, fill="Night", fill_opacity=0.78), even(2)),
    # surfaces
    "Panel": (72, 72, plate(72, 24, "Pine", "PineLight"), even(26)),
    "Sheet": (72, 72, f'<svg width="72" height="72">{plate(144, 28, "Pine", "PineLight", 3)}</svg>', (30, 30, 30, 8)),
    "Card": (64, 64, plate(64, 18, "PineSoft", mix("PineSoft", "PineLight", 0.65)), even(20)),
    "CardSelected": (64, 64, plate(64, 18, mix("PineSoft", "Gold", 0.12), "Gold", 4), even(20)),
    "CardOff": (
        64,
        64,
        box(1, 1, 62, 62, 17, fill="PineDeep", fill_opacity=0.75, stroke="PineSoft", stroke_width=2),
        even(20),
    ),
    "Popup": (120, 160, popup(), (34, 34, 88, 34)),
    "Inset": (
        56,
        56,
        box(0, 0, 56, 56, 16, fill="Night", fill_opacity=0.55)
        + box(1, 1, 54, 54, 15, fill="PineDeep", fill_opacity=0.75, stroke="Night", stroke_width=2),
        even(18),
    ),
    "Toast": (80, 64, pill(80, 64, "Night", "Gold", 0.94), (33, 33, 31, 31)),
    "Tooltip": (56, 56, box(1, 1, 54, 54, 15, fill="Cream", stroke="Gold", stroke_width=2), even(18)),
    "TooltipArrow": (28, 16, path("M0 0h28L16.5 13.5a3.5 3.5 0 0 1-5 0z", fill="Cream"), None),
    "Ribbon": (
        140,
        56,
        polygon([(0, 12), (26, 12), (26, 56), (0, 56), (12, 34)], fill=shade("Amber", -0.45))
        + polygon([(140, 12), (114, 12), (114, 56), (140, 56), (128, 34)], fill=shade("Amber", -0.45))
        + gradient("r", (0, shade("Gold", 0.25)), (1, mix("Gold", "Amber", 0.5)))
        + box(14, 0, 112, 46, 6, fill="url(#r)"),
        (40, 40, 20, 20),
    ),
    "Divider": (
        96,
        4,
        gradient("d", (0, "PineLight", 0), (0.5, "PineLight", 1), (1, "PineLight", 0), across=True)
        + box(0, 1, 96, 2, 0, fill="url(#d)"),
        None,
    ),
    "Currency": (64, 44, pill(64, 44, "Night", mix("PineLight", "Pine", 0.3), 0.82), even(21)),
    "TopBar": (
        8,
        96,
        gradient("t", (0, "Night", 0.95), (0.7, "Night", 0.6), (1, "Night", 0)) + box(0, 0, 8, 96, 0, fill="url(#t)"),
        None,
    ),
    "BottomBar": (
        16,
        96,
        gradient("b", (0, "PineSoft"), (0.08, "Pine"), (1, "PineDeep"))
        + box(0, 0, 16, 96, 0, fill="url(#b)")
        + box(0, 0, 16, 3, 0, fill="PineLight"),
        (4, 4, 8, 8),
    ),
    # buttons
    "ButtonPrimary": (72, 72, button("Gold", light=0.7), (24, 24, 24, 30)),
    "ButtonSecondary": (72, 72, button("PineLight"), (24, 24, 24, 30)),
    "ButtonDuel": (72, 72, button("Sky", light=0.6), (24, 24, 24, 30)),
    "ButtonGreen": (72, 72, button("Moss", light=0.55), (24, 24, 24, 30)),
    "ButtonDanger": (72, 72, button("Ember"), (24, 24, 24, 30)),
    "ButtonOff": (72, 72, button(mix("Sand", "Pine", 0.62), light=0.15), (24, 24, 24, 30)),
    "ButtonGhost": (
        72,
        72,
        box(1.5, 1.5, 69, 69, 18.5, fill="Night", fill_opacity=0.35, stroke="Sand", stroke_width=3),
        (24, 24, 24, 24),
    ),
    "ButtonRound": (72, 72, button("PineLight", radius=33), None),
    "ButtonRoundGold": (72, 72, button("Gold", radius=33, light=0.7), None),
    "ButtonClose": (56, 56, button("Ember", 5, 56, 18) + placed("Close", 12, 9.5, 32, "Cream"), None),
    "ButtonBack": (64, 64, button("PineLight", 5, 64, 20) + placed("Back", 12, 9.5, 40, "Cream"), None),
    # choices
    "SwitchOn": (
        88,
        48,
        pill(88, 48, "Moss", shade("Moss", 0.3))
        + circle(64, 25.5, 18, fill="Night", fill_opacity=0.3)
        + circle(64, 24, 18, fill="Cream"),
        None,
    ),
    "SwitchOff": (
        88,
        48,
        pill(88, 48, "PineDeep", "PineLight")
        + circle(24, 25.5, 18, fill="Night", fill_opacity=0.4)
        + circle(24, 24, 18, fill="Sand"),
        None,
    ),
    "SwitchLocked": (
        88,
        48,
        pill(88, 48, "PineDeep", "PineSoft")
        + circle(24, 24, 18, fill="PineLight")
        + placed("Lock", 12, 11.5, 24, "PineDeep"),
        None,
    ),
    "CheckOn": (
        44,
        44,
        box(1.5, 1.5, 41, 41, 11, fill="Gold", stroke=shade("Gold", 0.4), stroke_width=3)
        + placed("Check", 7, 7, 30, "Ink"),
        None,
    ),
    "CheckOff": (44, 44, box(1.5, 1.5, 41, 41, 11, fill="PineDeep", stroke="PineLight", stroke_width=3), None),
    "RadioOn": (
        44,
        44,
        circle(22, 22, 20, fill="PineDeep", stroke="Gold", stroke_width=4) + circle(22, 22, 10.5, fill="Gold"),
        None,
    ),
    "RadioOff": (44, 44, circle(22, 22, 20, fill="PineDeep", stroke="PineLight", stroke_width=3), None),
    "TabOn": (
        72,
        64,
        box(0, 0, 72, 90, 20, fill="Gold") + box(2, 2, 68, 90, 18, fill=mix("Gold", "Amber", 0.15)),
        (24, 24, 24, 16),
    ),
    "TabOff": (72, 64, box(0, 4, 72, 90, 20, fill="PineSoft"), (24, 24, 24, 16)),
    "TabLocked": (72, 64, box(0, 4, 72, 90, 20, fill="PineDeep"), (24, 24, 24, 16)),
    "MenuOn": (
        96,
        96,
        gradient("m", (0, "Gold", 0.5), (1, "Gold", 0.04))
        + box(0, 0, 96, 96, 0, fill="url(#m)")
        + box(0, 0, 96, 5, 0, fill="Gold"),
        (8, 8, 8, 8),
    ),
    # bars
    "BarTrack": (48, 28, pill(48, 28, "Night", mix("PineLight", "Pine", 0.4), 0.85), even(13.5)),
    "BarFill": (
        40,
        20,
        gradient("f", (0, shade("Gold", 0.35)), (0.5, "Gold"), (1, "Amber")) + pill(40, 20, "url(#f)"),
        even(9.5),
    ),
    "BarFillGreen": (
        40,
        20,
        gradient("f", (0, shade("Moss", 0.4)), (0.5, "Moss"), (1, shade("Moss", -0.2))) + pill(40, 20, "url(#f)"),
        even(9.5),
    ),
    "BarFillBlue": (
        40,
        20,
        gradient("f", (0, shade("Sky", 0.4)), (0.5, "Sky"), (1, shade("Sky", -0.2))) + pill(40, 20, "url(#f)"),
        even(9.5),
    ),
    "BarFillRed": (
        40,
        20,
        gradient("f", (0, shade("Ember", 0.4)), (0.5, "Ember"), (1, shade("Ember", -0.2))) + pill(40, 20, "url(#f)"),
        even(9.5),
    ),
    "ScrollTrack": (10, 40, box(0, 0, 10, 40, 5, fill="Night", fill_opacity=0.5), even(4.5)),
    "ScrollThumb": (10, 40, box(0, 0, 10, 40, 5, fill="Sand"), even(4.5)),
    "SliderKnob": (
        48,
        48,
        circle(24, 26, 21, fill="Night", fill_opacity=0.45)
        + circle(24, 23.5, 21, fill="Cream", stroke="Gold", stroke_width=5),
        None,
    ),
    "Spinner": (64, 64, spinner(), None),
    # marks
    "Badge": (36, 36, pill(36, 36, "Ember", "Cream"), even(17.5)),
    "BadgeGold": (36, 36, pill(36, 36, "Gold", "Cream"), even(17.5)),
    "Sticker": (
        60,
        36,
        box(0, 0, 60, 36, 10, fill="Ember") + box(0, 0, 60, 18, 10, fill="#fff", fill_opacity=0.12),
        (14, 14, 14, 14),
    ),
    "ProfileFrame": (
        88,
        88,
        box(3, 3, 82, 82, 22, fill="none", stroke="Night", stroke_width=6)
        + box(3, 3, 82, 82, 22, fill="none", stroke="Gold", stroke_width=4),
        even(28),
    ),
    "LevelShield": (
        48,
        48,
        polygon(
            [(24, 2), (45, 10), (43, 32), (24, 46), (5, 32), (3, 10)],
            fill="Night",
            stroke="Cream",
            stroke_width=3,
            stroke_linejoin="round",
        )
        + polygon([(24, 6), (41, 12.5), (39.5, 30), (24, 41.5), (8.5, 30), (7, 12.5)], fill="Amber")
        + polygon([(24, 6), (7, 12.5), (8.5, 30), (24, 41.5)], fill="Gold"),
        None,
    ),
    # hunt
    "Reticle": (128, 128, reticle(), None),
    "RadarDial": (160, 160, radar(), None),
    "RadarSweep": (160, 160, sweep(), None),
    "Pointer": (
        48,
        48,
        polygon(
            [(24, 5), (42, 41), (24, 32), (6, 41)], fill="Gold", stroke="Night", stroke_width=4, stroke_linejoin="round"
        )
        + polygon([(24, 5), (42, 41), (24, 32)], fill="Amber"),
        None,
    ),
    # coloured icons
    "CommonIconCoin": (48, 48, coin(), None),
    "CommonIconCash": (48, 48, gem("#3ecf8e"), None),
    "IconExp": (
        48,
        48,
        polygon([(24, 2), (46, 24), (24, 46), (2, 24)], fill=shade("Sky", -0.6))
        + polygon([(24, 6), (42, 24), (24, 42), (6, 24)], fill="Sky")
        + polygon([(24, 6), (6, 24), (24, 24)], fill=shade("Sky", 0.55))
        + polygon([(24, 42), (42, 24), (24, 24)], fill=shade("Sky", -0.25)),
        None,
    ),
    "StarFull": (48, 48, star("#ffdc7a", "Gold"), None),
    "StarHalf": (48, 48, star("#ffdc7a", "PineDeep"), None),
    "StarEmpty": (48, 48, star("PineSoft", "PineDeep"), None),
    "Medal1": (48, 48, medal("#f8b551", 1), None),
    "Medal2": (48, 48, medal("#b9c2c6", 2), None),
    "Medal3": (48, 48, medal("#c07f3c", 3), None),
    "ChestWood": (48, 48, chest("#a8683a", "Sand"), None),
    "ChestDuel": (48, 48, chest("#2f7fae", "Gold"), None),
    **{
        f"CommonCardRarity{name}": (48, 48, rarity(colour, i + 1), None)
        for i, (name, colour) in enumerate(RARITIES.items())
    },
}
