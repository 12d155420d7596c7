"""Drawing kit shared by every picture script: palette, SVG pieces, rendering and PNG clean-up."""
import io
import json
import pathlib
import subprocess

import numpy
from PIL import Image

HERE = pathlib.Path(__file__).resolve().parent
RESOURCES = HERE.parents[1] / "content" / "resources"
PALETTE = json.loads((HERE / "palette.json").read_text())
COLOURS = {name: value[0] for name, value in PALETTE["colours"].items()}


def rgb(colour):
    """A palette name or #rrggbb as three numbers 0..255."""
    text = COLOURS.get(colour, colour)
    return tuple(int(text[i : i + 2], 16) for i in (1, 3, 5))


def mix(a, b, share):
    """Colour between a (share 0) and b (share 1)."""
    return "#%02x%02x%02x" % tuple(round(x + (y - x) * share) for x, y in zip(rgb(a), rgb(b)))


def shade(colour, amount):
    """Lighter towards cream for amount > 0, darker towards the night for amount < 0."""
    return mix(colour, "Cream" if amount > 0 else "Night", abs(amount))


def gradient(name, *stops, across=False):
    """Linear gradient definition, top to bottom; a stop is (offset, colour[, opacity])."""
    end = 'x2="1" y2="0"' if across else 'x2="0" y2="1"'
    marks = "".join(
        f'<stop offset="{s[0]}" stop-color="{mix(s[1], s[1], 0)}" ' f'stop-opacity="{s[2] if len(s) > 2 else 1}"/>'
        for s in stops
    )
    return f'<linearGradient id="{name}" x1="0" y1="0" {end}>{marks}</linearGradient>'


def glow(name, *stops):
    """Radial gradient definition, centre to rim."""
    marks = "".join(
        f'<stop offset="{s[0]}" stop-color="{mix(s[1], s[1], 0)}" ' f'stop-opacity="{s[2] if len(s) > 2 else 1}"/>'
        for s in stops
    )
    return f'<radialGradient id="{name}">{marks}</radialGradient>'


def box(x, y, w, h, r, **style):
    """Rounded rectangle; style keys use _ for -."""
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}" {attributes(style)}/>'


def path(d, **style):
    return f'<path d="{d}" {attributes(style)}/>'


def circle(x, y, r, **style):
    return f'<circle cx="{x}" cy="{y}" r="{r}" {attributes(style)}/>'


def polygon(points, **style):
    return f'<polygon points="{" ".join(f"{x:.2f},{y:.2f}" for x, y in points)}" {attributes(style)}/>'


def attributes(style):
    return " ".join(
        f'{key.replace("_", "-")}="{COLOURS.get(value, value) if isinstance(value, str) else value}"'
        for key, value in style.items()
    )


def render(width, height, body, scale):
    """Draw an SVG body of width x height units; returns a picture of width*scale pixels."""
    document = (
        f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
        f'viewBox="0 0 {width} {height}" width="{round(width * scale)}" height="{round(height * scale)}">{body}</svg>'
    )
    done = subprocess.run(["rsvg-convert"], input=document.encode(), capture_output=True)
    if done.returncode:
        raise ValueError(f"{done.stderr.decode().strip()} in: {document[:2000]}")
    return Image.open(io.BytesIO(done.stdout)).convert("RGBA")


def bleed(picture, rounds=4):
    """Give invisible pixels the colour of their neighbours, so that smooth scaling shows no dark rim."""
    data = numpy.array(picture).astype(numpy.float32)
    known = data[..., 3] > 0
    for _ in range(rounds):
        total = numpy.zeros_like(data[..., :3])
        count = numpy.zeros(known.shape, numpy.float32)
        for dy, dx in ((0, 1), (0, -1), (1, 0), (-1, 0)):
            near = numpy.roll(known, (dy, dx), (0, 1))
            total += numpy.roll(data[..., :3], (dy, dx), (0, 1)) * near[..., None]
            count += near
        fresh = ~known & (count > 0)
        data[fresh, :3] = total[fresh] / count[fresh][:, None]
        known |= fresh
    return Image.fromarray(data.round().astype(numpy.uint8))


def save(picture, name, colours=0):
    """Write content/resources/<name>.png; with colours set, reduce it to a palette of that size."""
    target = RESOURCES / f"{name}.png"
    target.parent.mkdir(parents=True, exist_ok=True)
    if numpy.array(picture)[..., 3].min() == 255:
        picture = picture.convert("RGB")
    picture.save(target, optimize=True)
    if colours:
        subprocess.run(
            ["pngquant", "--force", "--strip", "--speed", "1", "--output", target, str(colours), target], check=True
        )
