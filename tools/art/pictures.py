"""All single pictures: title, backgrounds, icons of things, cards, flags and stand-ins."""
from concurrent.futures import ThreadPoolExecutor

import landscape
from draw import bleed, render, save
from logo import logo


def title():
    """Layers of the title screen, far to near, and the wordmark."""
    for name, body in landscape.title_layers():
        yield f"DefaultObject/Title/{name[5:]}", (landscape.WIDE, landscape.TALL, body), 2, 128
    for name in ("TitleDefault", "Title_SC"):
        yield f"DefaultObject/TitleLogo/{name}", (600, 380, logo()), 2, 256


GROUPS = (title,)


def draw_one(item):
    name, source, scale, colours = item
    save(bleed(render(*source, scale)), name, colours)


def build():
    with ThreadPoolExecutor() as pool:
        list(pool.map(draw_one, (item for group in GROUPS for item in group())))


if __name__ == "__main__":
    build()
