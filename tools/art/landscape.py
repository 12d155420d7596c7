"""Low-poly landscapes: title screen layers, lobby background and stage pictures."""
from random import Random

from animals import standing_deer
from draw import circle, glow, mix, polygon


def facet(points, colour):
    """A triangle whose thin outline closes the seam to its neighbours."""
    return polygon(points, fill=colour, stroke=colour, stroke_width=0.9, stroke_linejoin="round")


def blend(stops, share):
    """Colour at `share` of a list of (offset, colour)."""
    for (a, first), (b, second) in zip(stops, stops[1:]):
        if share <= b:
            return mix(first, second, (share - a) / (b - a))
    return stops[-1][1]


def mesh(left, right, top, bottom, columns, rows, stops, seed, contrast=0.1):
    """Ground or sky of triangles between the heights top(x) and bottom(x); lit from the middle of the picture."""
    random = Random(seed)

    def corner(column, row):
        x = left + (right - left) * column / columns
        if 0 < column < columns:
            x += random.uniform(-0.3, 0.3) * (right - left) / columns
        high, low = top(x), bottom(x)
        step = row / rows
        if 0 < row < rows:
            step += random.uniform(-0.28, 0.28) / rows
        return x, high + (low - high) * step, step

    grid = [[corner(column, row) for column in range(columns + 1)] for row in range(rows + 1)]
    parts = []
    for row in range(rows):
        for column in range(columns):
            a, b, c, d = grid[row][column], grid[row][column + 1], grid[row + 1][column + 1], grid[row + 1][column]
            for triangle in ((a, b, c), (a, c, d)) if random.random() < 0.5 else ((a, b, d), (b, c, d)):
                share = sum(point[2] for point in triangle) / 3
                light = random.uniform(-contrast, contrast)
                colour = mix(blend(stops, share), "#fff0c8" if light > 0 else "#07161a", abs(light))
                parts.append(facet([point[:2] for point in triangle], colour))
    return "".join(parts)


def heights(points):
    """Height of a broken line at any x."""

    def at(x):
        for (x1, y1), (x2, y2) in zip(points, points[1:]):
            if x <= x2:
                return y1 + (y2 - y1) * (x - x1) / (x2 - x1)
        return points[-1][1]

    return at


def level(y):
    return lambda _: y


def pine(x, base, height, colour, light, seed=0, lit_side=1):
    """A conifer of stacked facets, its lit side towards the sun."""
    random = Random(seed * 7919 + int(x))
    width, tiers, parts = height * 0.24, max(4, min(7, round(height / 45))), []
    parts.append(
        polygon(
            [
                (x - height * 0.022, base),
                (x + height * 0.022, base),
                (x + height * 0.016, base - height * 0.2),
                (x - height * 0.016, base - height * 0.2),
            ],
            fill=mix(colour, "#07100f", 0.5),
        )
    )
    for tier in range(tiers):
        low = base - height * (0.1 + 0.72 * tier / tiers)
        high = base - height * (0.34 + 0.66 * tier / (tiers - 1))
        half = width * (1 - 0.8 * tier / tiers) * random.uniform(0.9, 1.1)
        sway = random.uniform(-0.08, 0.08) * half
        middle = (x + sway, low + height * 0.03)
        shade_colour = mix(colour, "#07100f", 0.28 - 0.05 * tier)
        lit_colour = mix(colour, light, 0.16 + 0.07 * tier)
        left, right = (x - half, low + random.uniform(0, 0.03) * height), (
            x + half,
            low + random.uniform(0, 0.03) * height,
        )
        tip = (x + sway * 0.3, high)
        parts.append(facet([tip, middle, left], lit_colour if lit_side < 0 else shade_colour))
        parts.append(facet([tip, right, middle], lit_colour if lit_side > 0 else shade_colour))
    return "".join(parts)


def wood(ground, left, right, count, size, colour, light, seed, sun_x=360):
    """Pines along a ground line, the far ones first."""
    random = Random(seed)
    trees = sorted(
        (random.uniform(0.6, 1.15) * size, left + (right - left) * (i + random.uniform(0.1, 0.9)) / count)
        for i in range(count)
    )
    return "".join(
        pine(
            x,
            ground(x) + height * 0.05,
            height,
            mix(colour, light, random.uniform(0, 0.07)),
            light,
            i,
            1 if x < sun_x else -1,
        )
        for i, (height, x) in enumerate(trees)
    )


def archer(dark, lit, aim=-24):
    """A hooded archer at full draw, aiming right and `aim` degrees down; 240 x 300, feet on y = 296."""

    def piece(light, *points):
        return facet(points, mix(dark, lit, light))

    legs = (
        piece(0.02, (94, 160), (120, 166), (98, 230), (74, 224)),
        piece(0, (74, 224), (98, 230), (80, 284), (60, 280)),
        piece(0, (60, 278), (81, 282), (86, 296), (50, 296)),
        piece(0.16, (108, 166), (134, 158), (160, 220), (136, 232)),
        piece(0.1, (136, 232), (160, 220), (162, 282), (143, 282)),
        piece(0.03, (142, 276), (163, 276), (182, 296), (140, 296)),
    )
    body = (
        # drawing arm behind the coat, skirt of the coat
        piece(0.06, (84, 150), (114, 152), (112, 204), (78, 196)),
        piece(0.2, (114, 152), (142, 148), (150, 190), (112, 204)),
        piece(0.14, (88, 100), (112, 92), (114, 154), (86, 152)),
        piece(0.34, (112, 92), (138, 98), (142, 150), (114, 154)),
        piece(0.0, (85, 146), (142, 143), (143, 152), (84, 156)),
        # cloak
        piece(0.1, (98, 88), (94, 122), (62, 176), (70, 118)),
        piece(0.02, (94, 122), (92, 160), (50, 226), (62, 176)),
        piece(0.06, (62, 176), (50, 226), (30, 204), (44, 166)),
        piece(0.14, (70, 118), (62, 176), (44, 166)),
        # quiver with arrows
        piece(0.2, (76, 84), (91, 78), (108, 138), (94, 143)),
        *(
            piece(0.7, (x, y), (x + 6, y - 3), (x + 11, y + 18), (x + 7, y + 20))
            for x, y in ((68, 64), (75, 58), (82, 62))
        ),
        # bow arm, drawing arm
        piece(0.42, (126, 94), (134, 111), (196, 103), (196, 94)),
        piece(0.2, (116, 96), (104, 112), (66, 96), (70, 84)),
        piece(0.36, (70, 84), (66, 94), (120, 92), (120, 83)),
        # hood, face
        piece(0.16, (92, 72), (112, 42), (118, 94), (98, 94)),
        piece(0.4, (112, 42), (134, 56), (130, 74), (122, 92), (118, 94)),
        piece(0.85, (128, 62), (137, 72), (132, 84), (124, 86)),
        f'<path d="M172 14C192 26 206 66 199 98C206 130 192 170 172 182" fill="none" stroke="{mix(dark, lit, 0.62)}" stroke-width="6.5" stroke-linecap="round" stroke-linejoin="round"/>',
        f'<path d="M172 14 118 88 172 182" fill="none" stroke="{mix(dark, lit, 0.9)}" stroke-width="1.4"/>',
        f'<path d="M112 88 228 97" stroke="{mix(dark, lit, 0.95)}" stroke-width="3"/>',
        piece(1, (242, 98), (225, 91), (225, 104)),
    )
    return "".join(legs) + f'<g transform="rotate({aim} 114 160)">{"".join(body)}</g>'


def placed(body, x, y, scale, flip=False):
    return f'<g transform="translate({x} {y}) scale({-scale if flip else scale} {scale})">{body}</g>'


def sun(x, y, radius):
    return (
        glow("sun", (0, "#fff6cf", 0.95), (0.25, "#ffd98a", 0.55), (0.6, "#ffb45c", 0.2), (1, "#ff9a4a", 0))
        + circle(x, y, radius * 4.5, fill="url(#sun)")
        + polygon_disc(x, y, radius, "#fff3c9")
    )


def polygon_disc(x, y, radius, colour):
    from math import cos, pi, sin

    return polygon([(x + radius * cos(pi * i / 9), y + radius * sin(pi * i / 9)) for i in range(18)], fill=colour)


DUSK = [
    (0, "#123240"),
    (0.25, "#28525a"),
    (0.42, "#7d7263"),
    (0.52, "#d98b57"),
    (0.6, "#f8b65e"),
    (0.7, "#ffdc92"),
    (1, "#ffe9b4"),
]
WIDE, TALL = 720, 1400  # 40 units more than the screen on either side, for the slow drift of the layers


def birds(places, colour):
    return "".join(
        f'<path d="M{x - s} {y - s * 0.35}Q{x - s * 0.4} {y - s * 0.5} {x} {y}Q{x + s * 0.4} {y - s * 0.5} {x + s} {y - s * 0.35}" '
        f'fill="none" stroke="{colour}" stroke-width="{s * 0.2:.1f}" stroke-linecap="round"/>'
        for x, y, s in places
    )


def title_layers():
    """Back to front: (name, body)."""
    far = heights(
        [(0, 740), (90, 640), (150, 690), (220, 570), (310, 690), (380, 720), (500, 730), (630, 610), (720, 700)]
    )
    near = heights([(0, 690), (110, 740), (230, 780), (350, 800), (470, 776), (560, 780), (640, 750), (720, 700)])
    ridge = heights(
        [(0, 930), (120, 925), (250, 900), (340, 850), (420, 812), (500, 800), (590, 815), (660, 850), (720, 860)]
    )
    floor = heights([(0, 1060), (140, 1075), (300, 1120), (450, 1150), (600, 1130), (720, 1090)])
    sky = (
        mesh(-4, WIDE + 4, level(0), level(TALL), 9, 17, DUSK, 4, 0.035)
        + sun(440, 640, 82)
        + birds([(130, 560, 15), (166, 542, 11), (94, 548, 9), (600, 540, 10)], "#3b4a4a")
    )
    mountains = (
        mesh(-4, WIDE + 4, far, level(900), 16, 4, [(0, "#b9825c"), (0.5, "#d79a62"), (1, "#f0b871")], 8, 0.12)
        + wood(near, -20, 740, 34, 70, "#7b6a4a", "#ffca7a", 3, 455)
        + mesh(-4, WIDE + 4, near, level(1010), 14, 4, [(0, "#6f6a47"), (1, "#8f7d4e")], 2, 0.08)
    )
    stand = (
        wood(ridge, -10, 300, 11, 190, "#2a5a4a", "#ffbe6a", 11, 455)
        + wood(ridge, 650, 740, 3, 200, "#2a5a4a", "#ffbe6a", 5, 455)
        + placed(standing_deer("#3a2418", "#f2a24e"), 600, 556, 1.17, True)
        + mesh(-4, WIDE + 4, ridge, level(1220), 14, 5, [(0, "#4c7350"), (0.25, "#2f5f4c"), (1, "#1c443b")], 6, 0.09)
    )
    front = (
        wood(floor, -30, 120, 3, 430, "#14382f", "#e89a4e", 21, 455)
        + wood(floor, 640, 760, 3, 480, "#14382f", "#e89a4e", 9, 455)
        + mesh(-4, WIDE + 4, floor, level(TALL), 12, 5, [(0, "#1d473a"), (0.3, "#12332c"), (1, "#0a1b1a")], 12, 0.06)
        + placed(archer("#0c2220", "#f0a050"), 100, 778, 1.1)
    )
    return [("TitleSky", sky), ("TitleMountains", mountains), ("TitleRidge", stand), ("TitleFront", front)]


# --- stage pictures, 360 x 240 -----------------------------------------------------------------------------------------


def lake(ground):
    """Still water below the shore, with a few lights on it."""
    water = mesh(-4, 364, level(150), level(212), 10, 3, [(0, "#8fc7d6"), (1, "#3f88a6")], 5, 0.08)
    return (
        water
        + "".join(
            f'<path d="M{x} {y}h{w}" stroke="#eafaff" stroke-opacity=".7" stroke-width="2" stroke-linecap="round"/>'
            for x, y, w in ((60, 170, 40), (170, 160, 26), (250, 182, 50), (110, 196, 34))
        )
        + ground
    )


STAGES = {  # sky, far hills, ground, trees (colour, count, size), sun
    "Meadow": (
        ["#5fb3c9", "#c9ecd4"],
        ["#7fb98f", "#a7d08f"],
        ["#8cc15a", "#4f8f45"],
        ("#3f8150", 7, 62),
        (270, 52, 20),
    ),
    "Forest": (
        ["#2f6d6a", "#b9d99a"],
        ["#4f8f73", "#6fa673"],
        ["#3f7a4c", "#1f4a39"],
        ("#235843", 16, 125),
        (190, 60, 17),
    ),
    "Lake": (["#4a83a8", "#f6d9b0"], ["#6f8fa3", "#9bb0a9"], ["#5f9a58", "#35683f"], ("#2f6650", 9, 70), (250, 70, 19)),
    "Canyon": (
        ["#e58b55", "#ffe1a3"],
        ["#b5583c", "#e08f55"],
        ["#c9743f", "#8a4430"],
        ("#6f7d3a", 4, 42),
        (80, 66, 22),
    ),
    "Mountain": (
        ["#3f6fa5", "#dcecf2"],
        ["#7d93ad", "#c9d6dd"],
        ["#6d8f78", "#3b5f57"],
        ("#2c5a54", 9, 66),
        (60, 46, 16),
    ),
    "Snowfield": (
        ["#7d9fc9", "#f3e6ea"],
        ["#a9bfd8", "#dfe9f2"],
        ["#f4f8fb", "#a9c1d6"],
        ("#5d8797", 9, 78),
        (286, 60, 18),
    ),
}


def stage(name):
    sky, hills, soil, (tree, count, size), place = STAGES[name]
    steep = {"Mountain": 78, "Canyon": 52, "Snowfield": 48}.get(name, 24)
    far = heights(
        [
            (-4, 140),
            (50, 138 - steep),
            (96, 132),
            (160, 134 - steep * 0.8),
            (214, 136),
            (290, 132 - steep * 1.1),
            (364, 142),
        ]
    )
    near = heights([(-4, 178), (80, 166), (170, 182), (260, 170), (364, 160)])
    ground = mesh(-4, 364, near, level(244), 9, 3, [(0, soil[0]), (1, soil[1])], 7, 0.08)
    back = (
        mesh(-4, 364, level(-2), level(160), 7, 5, [(0, sky[0]), (1, sky[1])], 3, 0.04)
        + sun(*place)
        + mesh(-4, 364, far, level(190), 13, 3, [(0, hills[1]), (1, hills[0])], 9, 0.12)
    )
    if name == "Lake":
        near = heights([(-4, 156), (364, 150)])
        ground = mesh(
            -4,
            364,
            heights([(-4, 200), (110, 214), (240, 208), (364, 190)]),
            level(244),
            9,
            2,
            [(0, soil[0]), (1, soil[1])],
            7,
            0.08,
        )
        return back + wood(near, -10, 370, count, size, tree, "#fff0c0", 4, place[0]) + lake(ground)
    return back + wood(near, -10, 370, count, size, tree, "#fff0c0", 4, place[0]) + ground


# --- backgrounds -------------------------------------------------------------------------------------------------------


def tent(x, y, s, colour):
    def at(px, py):
        return x + px * s, y + py * s

    return (
        facet([at(-70, 0), at(-8, -84), at(14, 0)], mix(colour, "#fff0c8", 0.25))
        + facet([at(-8, -84), at(58, -70), at(86, 0), at(14, 0)], mix(colour, "#07161a", 0.25))
        + facet([at(-34, 0), at(-8, -62), at(-2, 0)], "#ffb648")
        + facet([at(-16, 0), at(-8, -62), at(-2, 0)], "#8a4a22")
    )


def fire(x, y, s):
    def at(*points):
        return [(x + px * s, y + py * s) for px, py in points]

    return (
        glow("fire", (0, "#ffd27a", 0.85), (0.4, "#ff9a3c", 0.35), (1, "#ff7a2a", 0))
        + circle(x, y - 18 * s, 150 * s, fill="url(#fire)")
        + facet(at((-30, 4), (24, -8), (28, -1), (-26, 12)), "#5c3626")
        + facet(at((30, 4), (-24, -8), (-28, -1), (26, 12)), "#7a4a2c")
        + facet(at((-19, 0), (-12, -28), (0, -8), (4, -56), (20, -22), (18, 0)), "#f0702c")
        + facet(at((-10, 0), (-4, -20), (4, -34), (12, -12), (10, 0)), "#ffc24b")
        + facet(at((-4, 0), (2, -17), (6, 0)), "#fff3c9")
    )


def lobby():
    """The hunters' camp at nightfall; the middle stays calm for the archer and the buttons."""
    ridge = heights([(-4, 640), (120, 560), (240, 620), (360, 540), (480, 610), (600, 550), (724, 630)])
    shore = heights([(-4, 730), (200, 750), (420, 742), (724, 720)])
    camp = heights([(-4, 900), (180, 880), (360, 892), (560, 876), (724, 900)])
    night = [(0, "#0e2430"), (0.3, "#1d4450"), (0.48, "#4f6a63"), (0.58, "#c98a58"), (1, "#f0b066")]
    stars = "".join(
        circle(
            (i * 197 + 60) % 720,
            (i * 89) % 420 + 20,
            1.2 + i % 3 * 0.5,
            fill="#fff4dd",
            fill_opacity=0.25 + i % 4 * 0.18,
        )
        for i in range(46)
    )
    return (
        mesh(-4, WIDE + 4, level(-2), level(1000), 9, 12, night, 14, 0.035)
        + stars
        + mesh(-4, WIDE + 4, ridge, level(800), 14, 3, [(0, "#a8764f"), (1, "#6f6a4c")], 15, 0.1)
        + wood(shore, -20, 740, 26, 150, "#2a5a4c", "#f0b066", 16, 360)
        + mesh(-4, WIDE + 4, shore, level(960), 12, 3, [(0, "#3d6a4c"), (1, "#285544")], 17, 0.08)
        + wood(camp, -30, 150, 4, 420, "#1b4639", "#e89a4e", 18, 360)
        + wood(camp, 590, 750, 4, 460, "#1b4639", "#e89a4e", 19, 360)
        + mesh(
            -4,
            WIDE + 4,
            camp,
            level(TALL + 2),
            12,
            7,
            [(0, "#3b6247"), (0.3, "#234a3d"), (0.7, "#12302a"), (1, "#0a1b1a")],
            20,
            0.06,
        )
        + tent(165, 925, 1.15, "#b56a3a")
        + fire(520, 950, 0.9)
    )


def page():
    """Quiet ground of the full-screen pages."""
    return mesh(
        -4, 644, level(-2), level(TALL + 2), 7, 14, [(0, "#1c463d"), (0.5, "#143630"), (1, "#0d2623")], 31, 0.035
    )
