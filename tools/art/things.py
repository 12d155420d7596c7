"""Pictures of things on a 100 x 100 grid: bows, chests, rewards, ranks and people."""
from math import cos, hypot, pi, sin

from animals import INK, PALE, eye, half
from draw import COLOURS, circle, mix, polygon
from frames import coin, gem, placed


def tone(colour, light):
    return mix(colour, "#fff6dc" if light > 0 else "#100c18", abs(light))


def facet(colour, light, *points):
    fill = tone(colour, light)
    return polygon(points, fill=fill, stroke=fill, stroke_width=0.4, stroke_linejoin="round")


# --- bows: the upper limb from the grip to its tip; the lower one mirrors it -------------------------------------------


def limb(points, thick, thin, colour, side):
    """A tapering strip of facets along the points, lit on its outer edge."""
    parts, last = [], len(points) - 1
    edges = []
    for i, (x, y) in enumerate(points):
        (x1, y1), (x2, y2) = points[max(i - 1, 0)], points[min(i + 1, last)]
        length = hypot(x2 - x1, y2 - y1)
        nx, ny, half_width = -(y2 - y1) / length, (x2 - x1) / length, (thick + (thin - thick) * i / last) * 0.85
        edges.append(((x + nx * half_width, y + ny * half_width), (x, y), (x - nx * half_width, y - ny * half_width)))
    for i, ((a, m, b), (c, n, d)) in enumerate(zip(edges, edges[1:])):
        parts.append(facet(colour, 0.22 - 0.1 * (i % 2), *(flipped(p, side) for p in (a, m, n, c))))
        parts.append(facet(colour, -0.12 - 0.1 * (i % 2), *(flipped(p, side) for p in (m, b, d, n))))
    return "".join(parts)


def flipped(point, side):
    return point[0], 50 + side * (point[1] - 50)


BOWS = {  # points, thickness at grip and tip, limb colour, grip colour, ornament
    "BowShort": ([(64, 50), (63, 40), (57, 27), (47, 16), (38, 10)], 7, 3.5, "#a8683a", "#5c3626", None),
    "BowLong": ([(60, 50), (59.5, 38), (56, 22), (49, 8), (42, -2)], 6.5, 3, "#c9974f", "#2f5f4c", None),
    "BowRecurve": ([(66, 50), (64, 39), (57, 26), (44, 16), (39, 8), (45, 1)], 8, 4, "#8e3b2e", "#2b1d1a", "tips"),
    "BowHorn": ([(62, 50), (68, 38), (64, 24), (50, 13), (40, 10), (35, 3)], 9, 4, "#e3d2ac", "#6b452e", "spikes"),
    "BowLeaf": ([(63, 50), (64, 38), (58, 24), (47, 13), (38, 8)], 8, 3.5, "#4f9a5b", "#7a4a2c", "leaves"),
    "BowCompound": ([(66, 50), (70, 36), (65, 22), (52, 11)], 8.5, 6, "#47545e", "#e8892f", "wheels"),
    "BowFrost": ([(66, 50), (65, 39), (59, 25), (46, 15), (40, 7), (43, 0)], 10, 4.5, "#66c4ee", "#e9f6ff", "spikes"),
    "BowEmber": ([(64, 50), (68, 38), (63, 24), (49, 14), (41, 8), (44, 0)], 10, 4.5, "#e5533d", "#ffc24b", "flames"),
}


def ornament(kind, points, colour, grip, side):
    outer = points[len(points) // 2]

    def at(x, y):
        return flipped((outer[0] + x, outer[1] + y), side)

    if kind == "leaves":
        return facet("#8fcf6a", 0.1, at(2, 2), at(14, -6), at(18, -16), at(6, -8)) + facet(
            "#8fcf6a", -0.15, at(4, 12), at(17, 8), at(23, 0), at(8, 3)
        )
    if kind == "spikes":
        return facet(colour, 0.35, at(2, 4), at(15, -6), at(3, -6)) + facet(
            colour, -0.1, at(5, 14), at(19, 8), at(5, 5)
        )
    if kind == "flames":
        return facet("#ffb03a", 0.1, at(1, 6), at(8, -4), at(12, -18), at(0, -8)) + facet(
            "#ff7d2e", 0, at(4, 16), at(13, 8), at(21, -6), at(5, 3)
        )
    tip = flipped(points[-1], side)
    if kind == "wheels":
        return circle(*tip, 9, fill="#22292e") + circle(*tip, 6, fill=grip) + circle(*tip, 2.2, fill="#22292e")
    if kind == "tips":
        return circle(*tip, 3.2, fill="Gold")
    return ""


def bow(name):
    points, thick, thin, colour, grip, extra = BOWS[name]
    tip, nock = points[-1], points[-2] if len(points) == 6 else points[-1]
    strings = [(nock, flipped(nock, -1))] + (
        [((tip[0] + 4, tip[1]), (tip[0] - 5, 100 - tip[1]))] if extra == "wheels" else []
    )
    body = "".join(f'<path d="M{a[0]} {a[1]}L{b[0]} {b[1]}" stroke="#fff1cf" stroke-width="1.6"/>' for a, b in strings)
    body += "".join(
        ornament(extra, points, colour, grip, side) + limb(points, thick, thin, colour, side) for side in (1, -1)
    )
    if extra in ("wheels", "tips"):
        body += "".join(ornament(extra, points, colour, grip, side) for side in (1, -1))
    gx = points[0][0]
    body += facet(grip, 0.15, (gx - 7, 39), (gx, 37), (gx, 63), (gx - 7, 61)) + facet(
        grip, -0.15, (gx, 37), (gx + 7, 39), (gx + 7, 61), (gx, 63)
    )
    return f'<g transform="translate(50 50) rotate(32) scale(.98) translate(-54 -50)">{body}</g>'


# --- chests ------------------------------------------------------------------------------------------------------------

CHESTS = {
    "ChestWood": ("#a8683a", "#c9c3a4", None),
    "ChestIron": ("#5f7480", "#e3e8e6", None),
    "ChestGold": ("#d98a2b", "#ffe08a", "gem"),
    "ChestDuel": ("#2f7fae", "#ffc24b", "arrows"),
}


def chest(name):
    wood, metal, mark = CHESTS[name]
    body = '<ellipse cx="50" cy="91" rx="42" ry="6" fill="#0a1b1a" fill-opacity=".4"/>'
    # lid: top, front slope; box: left and right half of the front
    body += (
        facet(wood, 0.32, (22, 22), (78, 22), (86, 34), (14, 34))
        + facet(wood, 0.14, (14, 34), (50, 34), (50, 50), (9, 50))
        + facet(wood, 0.02, (50, 34), (86, 34), (91, 50), (50, 50))
    )
    body += facet(wood, -0.05, (11, 54), (50, 54), (50, 90), (15, 90)) + facet(
        wood, -0.2, (50, 54), (89, 54), (85, 90), (50, 90)
    )
    body += facet(wood, -0.55, (10, 50), (90, 50), (89, 54), (11, 54))
    for side in (-1, 1):  # bands

        def at(x, y):
            return 50 + side * x, y

        light = 0.1 if side < 0 else -0.12
        body += facet(metal, light + 0.15, at(18, 22), at(25, 22), at(29, 34), at(21, 34)) + facet(
            metal, light, at(21, 34), at(29, 34), at(31, 50), at(22, 50)
        )
        body += facet(metal, light - 0.12, at(22, 54), at(31, 54), at(29, 90), at(21, 90))
    body += facet(metal, 0.25, (39, 43), (50, 40), (50, 70), (41, 65)) + facet(
        metal, -0.05, (50, 40), (61, 43), (59, 65), (50, 70)
    )
    if mark == "gem":
        return body + f'<svg x="41" y="44" width="18" height="18" viewBox="0 0 48 48">{gem("#e5533d")}</svg>'
    if mark == "arrows":
        return body + placed("Duel", 40.5, 44.5, 19, "Ink")
    return body + circle(50, 52, 3.6, fill=INK) + polygon([(48.5, 53), (51.5, 53), (52.5, 61), (47.5, 61)], fill=INK)


# --- rewards -----------------------------------------------------------------------------------------------------------


def inner(body, x, y, size):
    return f'<svg x="{x}" y="{y}" width="{size}" height="{size}" viewBox="0 0 48 48">{body}</svg>'


def coins():
    return inner(coin(), 8, 38, 44) + inner(coin(), 48, 40, 44) + inner(coin(), 24, 8, 54)


def gems():
    return inner(gem("#2fae86"), 6, 42, 40) + inner(gem("#2fae86"), 54, 44, 38) + inner(gem("#3ecf8e"), 22, 10, 58)


def token(symbol, colour):
    """A faceted hexagonal token for a booster or item."""
    rim = [(50 + 46 * cos(pi / 3 * i - pi / 2), 50 + 46 * sin(pi / 3 * i - pi / 2)) for i in range(6)]
    face = [(50 + 38 * cos(pi / 3 * i - pi / 2), 50 + 38 * sin(pi / 3 * i - pi / 2)) for i in range(6)]
    lights = (0.1, -0.12, -0.26, -0.18, 0.08, 0.3)
    body = polygon(rim, fill="Night", stroke="Night", stroke_width=5, stroke_linejoin="round")
    for i in range(6):
        body += facet(colour, lights[i] + 0.2, rim[i], rim[(i + 1) % 6], face[(i + 1) % 6], face[i]) + facet(
            colour, lights[i] * 0.55, (50, 50), face[i], face[(i + 1) % 6]
        )
    return (
        body
        + placed(symbol, 28, 29.5, 44, "Night").replace("<svg", '<svg opacity=".35"')
        + placed(symbol, 28, 27, 44, "Cream")
    )


TOKENS = {
    "BoosterWeight": ("Weight", "#c98a3a"),
    "BoosterLure": ("Lure", "#3f9fd0"),
    "BoosterRadar": ("Radar", "#3d9a6b"),
    "BoosterFur": ("Paw", "#b7567c"),
    "BoosterPower": ("Power", "#e5533d"),
    "ItemInfrared": ("Infrared", "#8f4fc0"),
    "ItemSlow": ("Timer", "#4fb3a8"),
}


# --- divisions ---------------------------------------------------------------------------------------------------------

DIVISIONS = {
    "Bronze": ("#b87442", 0),
    "Silver": ("#aebbc2", 0),
    "Gold": ("#f3b33d", 1),
    "Platinum": ("#63c7b8", 1),
    "Diamond": ("#5aa9f0", 2),
    "Legend": ("#d9533f", 2),
}


def division(name):
    """A shield with crossed arrows; higher ones grow wings, the highest a crown."""
    colour, level = DIVISIONS[name]
    body = ""
    if level:
        for side in (-1, 1):
            for i in range(3):
                y = 30 + i * 13
                body += facet(
                    colour,
                    (0.35 if side < 0 else 0.05) - i * 0.12,
                    (50 + side * 28, y),
                    (50 + side * (50 - i * 5), y - 12),
                    (50 + side * (45 - i * 5), y + 6),
                    (50 + side * 26, y + 15),
                )
    if level == 2:
        body += facet("#ffc24b", 0.2, (34, 20), (32, 3), (42, 11), (50, 0), (50, 20)) + facet(
            "#ffc24b", -0.12, (66, 20), (68, 3), (58, 11), (50, 0), (50, 20)
        )

    def shield(grow, left, right):
        a, b, c, d, e = (50, 14 - grow), (18 - grow, 22 - grow), (20 - grow, 58), (50, 94 + grow * 1.3), (50, 50)
        mirror = [(100 - x, y) for x, y in (b, c)]
        return (
            facet(left, 0.3, a, b, e)
            + facet(left, 0.12, b, c, e)
            + facet(left, -0.06, c, d, e)
            + facet(right, 0.05, a, mirror[0], e)
            + facet(right, -0.12, mirror[0], mirror[1], e)
            + facet(right, -0.26, mirror[1], d, e)
        )

    body += (
        shield(5, mix(colour, "Night", 0.72), mix(colour, "Night", 0.72))
        + shield(0, mix(colour, "#ffffff", 0.3), colour)
        + f'<g transform="translate(50 50) scale(.8) translate(-50 -50)">{shield(0, colour, mix(colour, "Night", 0.15))}</g>'
    )
    return body + placed("Duel", 30, 31, 40, mix(colour, "Night", 0.75))


# --- people: drawn like the animal heads, as half faces ----------------------------------------------------------------

SKIN = "#d99e72"
PEOPLE = {
    "Hunter": (
        "#2f5f4c",
        [
            ("#345c46", 0.05, [(0, 78), (14, 74), (36, 84), (42, 102), (0, 102)]),
            ("#345c46", -0.15, [(14, 74), (36, 84), (42, 102), (24, 102)]),
            ("#c9974f", 0, [(0, 80), (10, 74), (15, 82), (0, 98)]),
            (SKIN, -0.3, [(0, 60), (12, 62), (12, 78), (0, 86)]),
            (SKIN, 0.12, [(0, 30), (17, 32), (13, 50), (0, 52)]),
            (SKIN, -0.04, [(17, 32), (22, 40), (20, 56), (13, 50)]),
            (SKIN, 0.2, [(0, 44), (4, 46), (6, 57), (0, 59)]),
            (SKIN, -0.02, [(4, 46), (20, 54), (14, 62), (6, 57)]),
            ("#6b3f25", 0.1, [(0, 60), (7, 58), (15, 60), (20, 50), (19, 66), (11, 78), (0, 82)]),
            ("#6b3f25", -0.12, [(15, 60), (20, 50), (19, 66), (11, 78)]),
            ("#3a1f17", 0, [(0, 65), (6, 65), (4, 68), (0, 69)]),
            ("#6b3f25", 0, [(6, 41), (14, 40), (15, 43), (6, 43.5)]),
            *eye(10.5, 46.5, 2.5),
            ("#2f7a54", 0.2, [(0, 8), (14, 10), (18, 30), (0, 33)]),
            ("#2f7a54", 0, [(14, 10), (22, 16), (24, 32), (18, 30)]),
            ("#c9974f", 0, [(0, 28), (23, 26), (24, 32), (0, 34)]),
            ("#245f43", 0.05, [(0, 33), (24, 31), (36, 34), (24, 38), (0, 38)]),
        ],
        "#e5533d",  # feather
    ),
    "Ranger": (
        "#6a4a6f",
        [
            ("#28544a", 0.02, [(0, 78), (14, 72), (34, 82), (40, 102), (0, 102)]),
            ("#28544a", -0.2, [(14, 72), (34, 82), (40, 102), (24, 102)]),
            ("#8e3b2e", -0.1, [(16, 34), (25, 44), (25, 76), (17, 84), (12, 70)]),
            ("#e0a67c", -0.28, [(0, 60), (10, 62), (10, 76), (0, 86)]),
            ("#e8b58c", 0.12, [(0, 28), (16, 30), (13, 48), (0, 50)]),
            ("#e8b58c", -0.02, [(16, 30), (20, 40), (18, 56), (13, 48)]),
            ("#e8b58c", 0.22, [(0, 42), (3, 46), (5, 56), (0, 58)]),
            ("#e8b58c", 0.02, [(3, 46), (13, 47), (18, 56), (11, 68), (5, 56)]),
            ("#e8b58c", -0.12, [(0, 58), (5, 56), (11, 68), (4, 74), (0, 75)]),
            ("#c4554c", 0, [(0, 64), (5, 64.5), (3, 67.5), (0, 68)]),
            ("#8e3b2e", -0.1, [(5, 40.5), (13, 39), (14, 41.5), (5, 42.5)]),
            *eye(10, 46, 2.9),
            ("#8e3b2e", 0.15, [(0, 20), (14, 24), (18, 38), (8, 32), (0, 30)]),
            ("#2f7a6a", 0.2, [(0, 6), (16, 12), (14, 25), (0, 21)]),
            ("#2f7a6a", 0.02, [(16, 12), (28, 28), (20, 38), (14, 25)]),
            ("#2f7a6a", -0.15, [(28, 28), (32, 54), (30, 78), (24, 66), (20, 38)]),
        ],
        None,
    ),
    "Scout": (
        "#4a6a86",
        [
            ("#7a4a2c", 0.05, [(0, 78), (14, 74), (36, 82), (42, 102), (0, 102)]),
            ("#7a4a2c", -0.18, [(14, 74), (36, 82), (42, 102), (24, 102)]),
            (PALE, 0, [(0, 84), (14, 72), (24, 78), (16, 92), (0, 98)]),
            ("#9c6243", -0.3, [(0, 60), (11, 62), (11, 78), (0, 88)]),
            ("#b0714c", 0.12, [(0, 30), (17, 32), (13, 49), (0, 51)]),
            ("#b0714c", -0.04, [(17, 32), (21, 40), (19, 58), (13, 49)]),
            ("#b0714c", 0.22, [(0, 43), (4, 46), (6, 57), (0, 59)]),
            ("#b0714c", 0, [(4, 46), (13, 48), (19, 58), (12, 70), (6, 57)]),
            ("#b0714c", -0.15, [(0, 59), (6, 57), (12, 70), (5, 76), (0, 77)]),
            ("#6d3328", 0, [(0, 66), (6, 65), (4, 68.5), (0, 69)]),
            ("#2a1a14", 0, [(5, 41), (14, 39.5), (15, 42.5), (5, 43.5)]),
            *eye(10.5, 46.5, 2.6),
            ("#8d949c", 0.2, [(0, 8), (16, 12), (20, 26), (0, 26)]),
            ("#8d949c", -0.05, [(16, 12), (25, 22), (26, 34), (20, 26)]),
            (PALE, 0.1, [(0, 24), (20, 23), (27, 32), (24, 38), (0, 33)]),
            (PALE, -0.15, [(20, 26), (30, 34), (30, 60), (22, 56), (21, 40)]),
        ],
        None,
    ),
}


def dressed(name, ground, colours):
    """The same person in other colours."""
    _, facets, feather = PEOPLE[name]
    return ground, [(colours.get(colour, colour), light, shape) for colour, light, shape in facets], colours.get(feather, feather)


PEOPLE["HunterAutumn"] = dressed(
    "Hunter",
    "#8a6a3a",
    {
        "#345c46": "#8f4a2c",
        "#2f7a54": "#a34a2e",
        "#245f43": "#7d3b2a",
        "#c9974f": "#e8b04a",
        "#e5533d": "#f0c24b",
    },
)
PEOPLE["RangerNight"] = dressed("Ranger", "#5a5f86", {"#28544a": "#2b3354", "#2f7a6a": "#34406a"})
PEOPLE["ScoutSnow"] = dressed("Scout", "#6f9fbe", {"#7a4a2c": "#c3d0d8", "#8d949c": "#9fc0d4", PALE: "#eef4f7"})


def backdrop(colour, size=100):
    """Two-tone diagonal ground behind a face."""
    return (
        facet(colour, 0.12, (0, 0), (size, 0), (0, size))
        + facet(colour, -0.1, (size, 0), (size, size), (0, size))
        + facet(colour, 0.24, (0, 0), (size * 0.5, 0), (size * 0.3, size * 0.4), (0, size * 0.6))
        + facet(colour, -0.22, (size, size * 0.45), (size, size), (size * 0.55, size))
    )


def person(name):
    colour, facets, feather = PEOPLE[name]
    behind = facet(feather, 0.1, (66, 29), (80, 2), (84, 12), (72, 30)) if feather else ""
    return backdrop(colour) + behind + "".join(half(facets, side) for side in (-1, 1))


def nobody(hood):
    """The player without a picture: a plain bust."""
    ground = backdrop("PineLight")
    bust = [
        (COLOURS["Cream"], -0.12, [(0, 72), (16, 70), (34, 80), (40, 102), (0, 102)]),
        (COLOURS["Cream"], -0.04, [(0, 20), (15, 25), (20, 42), (14, 60), (0, 68)]),
    ]
    if hood:
        bust += [(COLOURS["Gold"], 0, [(0, 12), (18, 20), (27, 42), (22, 66), (20, 42), (14, 28), (0, 23)])]
    return ground + "".join(half(bust, side) for side in (-1, 1))
