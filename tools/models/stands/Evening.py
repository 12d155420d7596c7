"""Where the hunted animal is shown: a meadow by a brook, the sun just gone. Seen from 1 to 7 m before the animal,
which stands 8 m ahead of the origin."""
import numpy as np

from kit.shape.mesh import Mesh
from kit.stage.conifers import spruce
from kit.stage.far import cloud, ridge
from kit.stage.flowers import flowers
from kit.stage.land import Land
from kit.stage.low import bush, tuft
from kit.stage.noise import aside, noise, smooth
from kit.stage.scene import Scene, Thing
from kit.stage.sky import Sky
from kit.stage.solid import rock
from kit.stage.stage import Stage

DUSK = {"t": "#6f5648", "T": "#42353a", "d": "#3b5a52", "g": "#5a7a50", "l": "#93a05c", "h": "#c3b36a"}
DUSK |= {"r": "#8d8798", "R": "#716c84", "m": "#7f9065", "p": "#e0709a", "w": "#f6e8f0", "o": "#ffd25e", "v": "#8a78d8"}
HEATH = DUSK | {"d": "#8a3f62", "g": "#a94f74", "l": "#c9658a", "h": "#e58aa6"}

STAND = {
    "seed": 12,
    "spots": [(0, 8, "Deer", 90, "Idle1", 0)],
    "land": {
        "profile": [(0, 0), (12, 0), (20, -0.5), (34, -1.2), (60, -0.6), (90, 1), (130, 0)],
        "bumps": [(24, 46, 22, 22, 7.5), (-34, 70, 26, 20, 5)],
        "rough": 0.35,
        "valley": 7,
        "size": 110,
        "brook": [
            (-46, 44, -1.1, 1.6),
            (-24, 36, -1.2, 1.7),
            (-9, 33, -1.3, 1.8),
            (-2, 42, -1.3, 2.0),
            (-6, 56, -1.2, 2.2),
            (-16, 68, -1.1, 2.6),
            (-12, 84, -1, 3),
        ],
    },
    "soil": {"s": "#46604c", "a": "#536c4d", "b": "#62784e", "c": "#748452", "d": "#8b9058", "m": "#8a7c68", "w": "#8a90c0"},
    "air": {
        "sun": (-16, 4),
        "halo": [(34, 0.45, "#ffc9a8"), (14, 0.4, "#ffdcb8")],
        "sky": [(0, "#f6bfae"), (5, "#efa9b0"), (11, "#cf93b6"), (19, "#9a80b4"), (30, "#6a67a2"), (48, "#454a84")],
        "light": (-60, 30),
        "haze": ("#c9a3bd", "#f2bda8"),
        "haze_power": 3,
    },
    "ridges": [
        dict(radius=640, base=-20, height=165, colour="#7d76a8", fade=(0.1, 0.65), seed=5, peaks=0.08, light=0.3)
        | dict(snow=("#f4c4c4", 0.62), step=1.9),
        dict(radius=420, base=-12, height=62, colour="#6b7a86", fade=(0.2, 0.6), seed=8, peaks=0.09, rough=0.5),
        dict(radius=230, base=-8, height=22, colour="#66805f", fade=(0.12, 0.45), seed=9, peaks=0.1, rough=0.3),
    ],
    "cloud": ("#a582b0", "#e6a2b0", "#ffc9b4"),
    "clouds": [(-14, 17, 190, 3, 0.8), (12, 23, 220, 3, 0.8), (2, 34, 170, 3.4, 0.7)],
}


def paint(land, x, z, normal):
    if land.shore(x, z) < 0.5:
        return "m"
    v = 0.8 * noise(x / 8, z / 8, 21) + 0.35 * noise(x / 2.2, z / 2.2, 22)
    return "sabcd"[np.searchsorted([-0.6, -0.15, 0.3, 0.7], v)]


def furnish(g):
    g.kinds(
        heath=lambda i: bush(HEATH, i, 0.7),
        rock=lambda i: rock(DUSK, i, 1, 0.7, moss=0.8),
        tuft=lambda i: tuft(DUSK, i, 0.5),
        pink=lambda i: flowers(DUSK, i, "pw", height=0.2),
        violet=lambda i: flowers(DUSK, i + 4, "v", 8, 0.5, 0.2, 0.06),
        far=lambda i: spruce(DUSK, i, 8),
    )

    def beside(x, z):  # neither before the animal nor between its legs
        return abs(x) > (1.3 if z < 9 else 0)

    near = {"angle": 34, "reach": (6, 24)}
    g.scatter("tuft", 60, beside, 0.3, (0.4, 0.9), **near)
    g.scatter("pink", 40, lambda x, z: beside(x, z) * (noise(x / 4, z / 4, 3) > 0), 0.3, **near)
    g.scatter("violet", 40, lambda x, z: beside(x, z) * (noise(x / 4, z / 4, 4) > 0), 0.3, **near)
    g.scatter("heath", 10, lambda x, z: abs(x) > 2.4, 1, (0.5, 1), reach=(11, 34), angle=30)
    g.scatter("rock", 9, lambda x, z: abs(x) > 2.4, 1, (0.3, 0.8), sink=0.05, reach=(10, 40), angle=30)
    g.scatter("far", 26, lambda x, z: smooth(8, 16, aside(x, z, 2)), 2, (0.7, 1.2), reach=(52, 95), angle=34)


class Meadow(Land):
    """Level where the animal stands."""

    def height(self, x, z):
        return super().height(x, z) * smooth(2.5, 7, np.hypot(x, np.asarray(z) - 8))


def shade():
    """What lies below an animal that looks along z and reaches one metre."""
    m = Mesh({"d": "#000000"})
    a = np.arange(11) * 2 * np.pi / 11
    rim = np.c_[0.17 * np.cos(a), np.full(11, 0.01), 0.38 * np.sin(a)]
    for p, q in zip(rim, np.roll(rim, -1, 0)):
        m.tri(np.array([0, 0.01, 0]), q, p, "d")
    scene = Scene()
    scene.things["shade"] = Thing.of(m)
    scene.put("shade")
    return scene


def build(name, description):
    g, sky = Stage(STAND), Sky(STAND["air"])
    g.land = Meadow(STAND["land"])
    g.lay(paint)
    furnish(g)
    far = {"sky": sky.dome()} | {f"ridge{i}": ridge(sky, **hills) for i, hills in enumerate(STAND["ridges"])}
    for part, shape in far.items():
        g.scene.surround(part, Thing.shown(*shape), "")
    for i, (right, up, length, *look) in enumerate(STAND["clouds"]):
        g.scene.things[f"cloud{i}"] = Thing.shown(*cloud(sky, i, right, up, length, STAND["cloud"], *look))
        g.scene.put(f"cloud{i}")
    # The camera always looks ahead, from up to 15 m off.
    g.scene.nodes = [
        node for node in g.scene.nodes if "." not in node["name"] or node["name"][-1] in "017" or "ground" in node["name"]
    ]
    return {name: g.scene, f"{name}_shade": shade()}
