"""Old razorback, built like the boar: black, with silver bristles, great tusks and the arrows of three archers."""
from animals.Boar import ANIMAL as BOAR
from kit.variant import variant

TAIL, CREST = BOAR["lofts"]


def broken(x, z, y, lean, length):
    """The rest of an arrow that sticks in the back."""
    ends = ((z, y), (z - lean, y + length))
    slices = [(z + 0.013, y, z - 0.013, y, 0.013, "aaaa", x) for z, y in ends]
    return {"part": "crest", "bones": ["spine", "chest"], "slices": slices}


ANIMAL = variant(
    BOAR,
    palette={
        "f": "#48444a",
        "m": "#57525a",
        "d": "#333036",
        "k": "#211f24",
        "g": "#2a282d",
        "p": "#7c7678",
        "s": "#8d6a66",
        "b": "#b9b4ac",
        "i": "#6f5a5a",
        "a": "#d9a765",
    },
    lofts=[
        TAIL,
        CREST
        | {
            "slices": [
                (za - 0.03 * (i % 2), ya + 0.05 * (i % 2), zb, yb, width * 1.2, paint)
                for i, (za, ya, zb, yb, width, paint) in enumerate(CREST["slices"])
            ]
        },
        broken(0.11, 0.02, 0.8, 0.1, 0.28),
        broken(-0.1, 0.2, 0.82, 0.06, 0.3),
        broken(0.1, -0.28, 0.74, 0.16, 0.24),
    ],
    horns=[
        {
            "path": [(0.05, 0.4, 0.77), (0.11, 0.43, 0.84), (0.13, 0.53, 0.87), (0.11, 0.64, 0.83)],
            "radii": [0.028, 0.026, 0.019, 0.003],
            "paint": "t",
            "sides": 4,
        }
    ],
)
