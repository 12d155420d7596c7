"""All single pictures: title, backgrounds, icons of things, cards, flags and stand-ins."""
from concurrent.futures import ThreadPoolExecutor

import landscape
import things
from animals import HEADS, head
from draw import bleed, box, gradient, mix, polygon, render, save
from flags import FLAGS, flag
from frames import RARITIES, placed, rays
from logo import logo

SCREEN = 1.5  # of pictures that fill the screen: each takes 12 MB as it is drawn
ICON = 2.56  # pixels per unit of a 100 x 100 thing: 256 pixels


def rounded(body, width, height, radius):
    return f'<clipPath id="frame"><rect width="{width}" height="{height}" rx="{radius}"/></clipPath><g clip-path="url(#frame)">{body}</g>'


def title():
    """Layers of the title screen, far to near, and the wordmark."""
    for name, body in landscape.title_layers():
        yield f"DefaultObject/Title/{name[5:]}", (landscape.WIDE, landscape.TALL, body), SCREEN, 128
    for name in ("TitleDefault", "Title_SC"):
        yield f"DefaultObject/TitleLogo/{name}", (600, 380, logo()), 2, 256


def backgrounds():
    yield "UI/Background/Lobby", (landscape.WIDE, landscape.TALL, landscape.lobby()), SCREEN, 128
    yield "UI/Background/Page", (640, landscape.TALL, landscape.page()), 1, 64
    for name in landscape.STAGES:
        yield f"UI/StageIcon/{name}", (360, 240, landscape.stage(name)), 2, 128


def icons():
    for name in HEADS:
        yield f"UI/AnimalIcon/{name}", (108, 108, f'<g transform="translate(4 7)">{head(name)}</g>'), 256 / 108, 0
    for name in things.BOWS:
        yield f"UI/BowIcon/{name}", (100, 100, things.bow(name)), ICON, 0
    for name in things.CHESTS:
        yield f"UI/ChestIcon/{name}", (100, 100, things.chest(name)), ICON, 0
    yield "UI/RewardIcon/IconCoin", (100, 100, things.coins()), ICON, 0
    yield "UI/RewardIcon/IconCash", (100, 100, things.gems()), ICON, 0
    for name, look in things.TOKENS.items():
        yield f"UI/RewardIcon/{name}", (100, 100, things.token(*look)), ICON, 0
    for name in things.DIVISIONS:
        yield f"UI/Division/DivisionIcon/{name}", (
            110,
            106,
            f'<g transform="translate(5 6)">{things.division(name)}</g>',
        ), 256 / 110, 0
    for name in things.PEOPLE:
        yield f"Character/Icon/{name}", (100, 100, rounded(things.person(name), 100, 100, 20)), ICON, 0
    for code in FLAGS:
        yield f"Flag/{code}", (96, 64, flag(code)), 2, 0


def stand_ins():
    """What shows while, or because, the real picture is missing."""
    tile = rounded(things.backdrop("PineSoft"), 100, 100, 18)
    yield "DefaultObject/defaultIcon", (100, 100, tile + placed("Paw", 26, 25, 48, "Sand")), ICON, 0
    yield "DefaultObject/Bow/defaultBow", (100, 100, tile + placed("Bows", 24, 24, 52, "Sand")), ICON, 0
    yield "DefaultObject/UI/DefaultProfile", (100, 100, rounded(things.nobody(False), 100, 100, 20)), ICON, 0
    yield "DefaultObject/UI/DefaultProfileTutorial", (100, 100, rounded(things.nobody(True), 100, 100, 20)), ICON, 0
    yield "Flag/DefaultFlag", (96, 64, flag("")), 2, 0
    yield "DefaultObject/DefaultEventQuest", (600, 260, banner(600, 260, "Fox", "Boar")), 2, 128
    yield "DefaultObject/DefaultEventQuestSmall", (280, 130, banner(280, 130, "Fox")), 2, 128


def banner(width, height, *animals):
    """A strip of evening woods with heads looking in from the right."""
    scale = height / 240
    woods = f'<g transform="scale({max(width / 360, scale)})">{landscape.stage("Forest")}</g>'
    dusk = gradient("dusk", (0, "Pine", 0.95), (0.55, "Pine", 0.45), (1, "Amber", 0.25), across=True) + box(
        0, 0, width, height, 0, fill="url(#dusk)"
    )
    size = height * 0.9 / 100
    heads = "".join(
        f'<g transform="translate({width - (i + 1) * height * 0.92} {height * 0.12}) scale({size})">{head(name)}</g>'
        for i, name in enumerate(animals)
    )
    return rounded(woods + dusk + heads, width, height, 20)


def cards():
    """Card grounds by rarity, 240 x 320: the thing stands in the light of the upper half."""
    for name, colour in RARITIES.items():
        deep = mix(colour, "Night", 0.62)
        fan = [(120, 135)] + [
            (x, y)
            for x, y in (
                (0, 0),
                (60, 0),
                (120, 0),
                (180, 0),
                (240, 0),
                (240, 90),
                (240, 180),
                (240, 320),
                (120, 320),
                (0, 320),
                (0, 180),
                (0, 90),
                (0, 0),
            )
        ]
        lights = (0.22, 0.3, 0.34, 0.24, 0.12, 0.05, -0.08, -0.2, -0.14, 0, 0.1, 0.18)
        body = "".join(
            things.facet(mix(colour, "Night", 0.28), lights[i] * 0.8, fan[0], fan[i + 1], fan[i + 2]) for i in range(12)
        )
        body += (
            f'<g transform="translate(-8 7)" opacity=".28">{rays()}</g>'
            + gradient("foot", (0, deep, 0), (1, deep, 0.95))
            + box(0, 190, 240, 130, 0, fill="url(#foot)")
        )
        edge = box(4, 4, 232, 312, 22, fill="none", stroke=mix(colour, "#ffffff", 0.35), stroke_width=5) + box(
            1, 1, 238, 318, 25, fill="none", stroke=mix(colour, "Night", 0.6), stroke_width=2
        )
        yield f"UI/Card/TextureCard{name}", (240, 320, rounded(body, 240, 320, 26) + edge), 1.5, 200


def quests():
    """Season artwork: emblem, its ground, the button on the home page and the pass itself."""
    emblem = (
        f'<g transform="translate(22 0)">{rays()}</g>'
        + f'<g transform="translate(70 62) scale(1.6)">{things.division("Gold")}</g><g transform="translate(96 2) scale(1.08)">{head("Elk")}</g>'
    )
    yield "UI/Quest/QuestMain", (300, 256, emblem), 2, 0
    yield "UI/Quest/QuestMainBack", (
        640,
        320,
        f'<g transform="scale(1.78)">{landscape.stage("Lake")}</g>'
        + gradient("shade", (0, "Amber", 0.12), (1, "Pine", 0.95))
        + box(0, 0, 640, 320, 0, fill="url(#shade)"),
    ), 2, 128
    yield "UI/Quest/QuestMainButton", (280, 130, banner(280, 130, "Elk")), 2, 128
    yield "UI/Quest/DefaultQuestMainButton", (280, 130, banner(280, 130, "Deer")), 2, 128
    ticket = polygon(
        [
            (30, 60),
            (270, 30),
            (276, 96),
            (262, 104),
            (268, 128),
            (284, 132),
            (290, 190),
            (50, 220),
            (44, 156),
            (58, 146),
            (54, 124),
            (38, 120),
        ],
        fill="Night",
        stroke="Night",
        stroke_width=14,
        stroke_linejoin="round",
    )
    ticket += things.facet(
        "#ffc24b", 0.15, (30, 60), (150, 45), (170, 205), (50, 220), (44, 156), (58, 146), (54, 124), (38, 120)
    )
    ticket += things.facet(
        "#ffc24b", -0.08, (150, 45), (270, 30), (276, 96), (262, 104), (268, 128), (284, 132), (290, 190), (170, 205)
    )
    yield "UI/Quest/ProPass", (
        320,
        250,
        ticket + f'<g transform="translate(104 62) rotate(-7 54 60) scale(1.14)">{head("Deer")}</g>',
    ), 1.6, 0


GROUPS = (title, backgrounds, icons, stand_ins, cards, quests)


def draw_one(item):
    name, source, scale, colours = item
    save(bleed(render(*source, scale)), name, colours)


def build():
    with ThreadPoolExecutor() as pool:
        list(pool.map(draw_one, (item for group in GROUPS for item in group())))


if __name__ == "__main__":
    build()
