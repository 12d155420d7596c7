"""Packs frames and icons into the atlas UI/Atlas/Common: one picture and its list of sprites."""
import json
from concurrent.futures import ThreadPoolExecutor

import numpy
from PIL import Image

from draw import RESOURCES, bleed, render, save
from frames import FRAMES
from icons import ICONS, icon

SCALE = 2  # atlas pixels per layout unit
MARGIN = 2  # repeated edge pixels around each sprite, so that neighbours never shine in
WIDTH = 2048


def extruded(picture):
    data = numpy.array(picture)
    return Image.fromarray(numpy.pad(data, ((MARGIN, MARGIN), (MARGIN, MARGIN), (0, 0)), mode="edge"))


def pack(pictures):
    """Shelf packing, tallest first; returns the places and the height used."""
    places, x, y, shelf = {}, 0, 0, 0
    for name, picture in sorted(pictures.items(), key=lambda item: (-item[1].height, item[0])):
        if x + picture.width > WIDTH:
            x, y, shelf = 0, y + shelf, 0
        places[name] = (x, y)
        x, shelf = x + picture.width, max(shelf, picture.height)
    return places, y + shelf


def build():
    sources = dict(FRAMES)
    sources.update({f"Icon{name}": (48, 48, icon(name), None) for name in ICONS})
    with ThreadPoolExecutor() as pool:
        drawn = pool.map(lambda source: extruded(bleed(render(*source[:3], SCALE))), sources.values())
    pictures = dict(zip(sources, drawn))
    places, height = pack(pictures)
    sheet = Image.new("RGBA", (WIDTH, -(-height // 4) * 4))
    sprites = []
    for name in sorted(pictures):
        picture, (x, y) = pictures[name], places[name]
        sheet.paste(picture, (x, y))
        sprite = {
            "rect": [x + MARGIN, y + MARGIN, picture.width - 2 * MARGIN, picture.height - 2 * MARGIN],
            "border": [round(side * SCALE) for side in sources[name][3] or (0, 0, 0, 0)],
            "padding": [0, 0, 0, 0],
        }
        sprites.append(f"  {json.dumps(name)}: {json.dumps(sprite)}")
    save(sheet, "UI/Atlas/Common")
    (RESOURCES / "UI/Atlas/Common.atlas.json").write_text(
        f'{{"format": 1, "texture": "res:UI/Atlas/Common", "scale": {SCALE}, "sprites": {{\n'
        + ",\n".join(sprites)
        + "\n}}\n"
    )


if __name__ == "__main__":
    build()
