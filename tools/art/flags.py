"""Country flags, 96 x 64 units, in simplified form."""
from math import cos, pi, sin

from draw import polygon


def field(colour, x=0, y=0, w=96, h=64):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" fill="{colour}"/>'


def rows(*colours):
    return "".join(
        field(colour, y=64 * i / len(colours), h=64 / len(colours) + 0.1) for i, colour in enumerate(colours)
    )


def columns(*colours):
    return "".join(
        field(colour, x=96 * i / len(colours), w=96 / len(colours) + 0.1) for i, colour in enumerate(colours)
    )


def cross(ground, *bars):
    """Nordic cross of one or two (colour, width) bars."""
    return field(ground) + "".join(
        field(colour, x=36 - w / 2, w=w) + field(colour, y=32 - w / 2, h=w) for colour, w in bars
    )


def star(x, y, r, colour, points=5):
    inner = 0.38 if points == 5 else 0.55
    return polygon(
        [
            (
                x + (r if i % 2 == 0 else r * inner) * sin(pi * i / points),
                y - (r if i % 2 == 0 else r * inner) * cos(pi * i / points),
            )
            for i in range(points * 2)
        ],
        fill=colour,
    )


def union_jack(w, h):
    def saltire(colour, width):
        return f'<path d="M0 0L{w} {h}M{w} 0L0 {h}" stroke="{colour}" stroke-width="{width * h / 64}"/>'

    def upright(colour, width):
        return field(colour, x=w / 2 - width * h / 128, w=width * h / 64, h=h) + field(
            colour, y=h / 2 - width * h / 128, w=w, h=width * h / 64
        )

    return (
        f'<svg width="{w}" height="{h}">{field("#1f3a7a", w=w, h=h)}{saltire("#fff", 13)}{saltire("#cf2b3a", 4.5)}'
        f'{upright("#fff", 21)}{upright("#cf2b3a", 12)}</svg>'
    )


def trigram(x, y, angle, bars):
    lines = "".join(
        field("#222", x=-9, y=-6 + i * 5, w=18, h=3)
        + ("" if whole else field("#fff", x=-1, y=-6.2 + i * 5, w=2, h=3.4))
        for i, whole in enumerate(bars)
    )
    return f'<g transform="translate({x} {y}) rotate({angle})">{lines}</g>'


KOREA = field(
    "#fff"
) + '<g transform="rotate(33.7 48 32)"><circle cx="48" cy="32" r="16" fill="#2455a4"/>' '<path d="M32 32a16 16 0 0 1 32 0a8 8 0 0 1-16 0a8 8 0 0 0-16 0z" fill="#d3303c"/></g>' + trigram(
    20, 14, -56, (1, 1, 1)
) + trigram(
    76, 50, -56, (0, 0, 0)
) + trigram(
    76, 14, 56, (0, 1, 0)
) + trigram(
    20, 50, 56, (1, 0, 1)
)
MAPLE = "M48 10l4 8 5-2.5-2 11 7-6.5 1.5 4 7-1-2.5 6.5 3 2-11.5 9 1.2 4.5-11.2-1.6.5 11h-4l.5-11-11.2 1.6 1.2-4.5-11.5-9 3-2L26.5 23l7 1L35 20l7 6.5-2-11 5 2.5z"

FLAGS = {
    "us": "".join(field("#c8313e" if i % 2 == 0 else "#fff", y=64 * i / 13, h=5) for i in range(13))
    + field("#2b3f7e", w=42, h=34.5)
    + "".join(
        star(6 + 10 * i + (5 if j % 2 else 0), 5.5 + j * 6, 2.1, "#fff")
        for j in range(5)
        for i in range(4 if j % 2 == 0 else 3)
    ),
    "kr": KOREA,
    "de": rows("#262626", "#d62a30", "#f7c534"),
    "fr": columns("#2b4a9b", "#fff", "#e23b45"),
    "gb": union_jack(96, 64),
    "jp": field("#fff") + '<circle cx="48" cy="32" r="19" fill="#c8243f"/>',
    "ca": field("#fff") + field("#d92e3a", w=24) + field("#d92e3a", x=72, w=24) + f'<path d="{MAPLE}" fill="#d92e3a"/>',
    "se": cross("#2a6cab", ("#f8cc36", 12)),
    "fi": cross("#fff", ("#24478c", 17)),
    "br": field("#2b9b4f")
    + polygon([(48, 6), (88, 32), (48, 58), (8, 32)], fill="#f8d33a")
    + '<circle cx="48" cy="32" r="14.5" fill="#2c4490"/>'
    '<path d="M34 29.5Q50 26 62 36.5" fill="none" stroke="#fff" stroke-width="3"/>',
    "in": rows("#f39a3c", "#fff", "#2d8c47")
    + '<circle cx="48" cy="32" r="8" fill="none" stroke="#2b3c86" stroke-width="1.8"/>'
    + "".join(
        f'<path d="M48 32V24.5" stroke="#2b3c86" stroke-width=".8" transform="rotate({i * 15} 48 32)"/>'
        for i in range(24)
    ),
    "au": field("#22367d")
    + union_jack(48, 32)
    + star(24, 48, 8.5, "#fff", 7)
    + star(72, 11, 4.5, "#fff", 7)
    + star(61, 28, 4.5, "#fff", 7)
    + star(83, 24, 4.5, "#fff", 7)
    + star(73, 52, 4.5, "#fff", 7)
    + star(77, 35, 2.6, "#fff"),
    "no": cross("#c8313e", ("#fff", 16), ("#27407c", 8)),
    "dk": cross("#cf2f3d", ("#fff", 10)),
    "it": columns("#2f9150", "#fff", "#d5363f"),
    "es": field("#c9302f") + field("#f7c534", y=16, h=32),
}
PLAIN = (
    field("#3A7A67")
    + '<circle cx="48" cy="32" r="19" fill="none" stroke="#FFF4DD" stroke-width="4"/><ellipse cx="48" cy="32" rx="8" ry="19" fill="none" '
    'stroke="#FFF4DD" stroke-width="3.5"/><path d="M29 32h38" stroke="#FFF4DD" stroke-width="3.5"/>'
)


def flag(code):
    """Rounded cloth with a thin darker rim, so that white flags keep their shape."""
    return (
        f'<clipPath id="cloth"><rect width="96" height="64" rx="8"/></clipPath><g clip-path="url(#cloth)">{FLAGS.get(code, PLAIN)}</g>'
        '<rect x="1" y="1" width="94" height="62" rx="7" fill="none" stroke="#000" stroke-opacity=".22" stroke-width="2"/>'
    )
