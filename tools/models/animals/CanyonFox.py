"""Canyon fox, built like the red one: dusty like the rocks, with large ears and a black tip to its tail."""
from animals.Fox import ANIMAL as FOX
from kit.variant import variant

ANIMAL = variant(
    FOX,
    palette={
        "f": "#b98a6c",
        "m": "#cba084",
        "d": "#866452",
        "k": "#a87a5e",
        "g": "#b98a6c",
        "p": "#f0d9bd",
        "c": "#f6e6cf",
        "i": "#e9bfa4",
    },
    lofts=[
        {
            "part": "tail",
            "bones": ["hips", "tail", "tail2"],
            "slices": [
                (-0.55, 0.94, -0.57, 0.84, 0.045, "dffp"),
                (-0.69, 0.935, -0.66, 0.77, 0.085, "dffp"),
                (-0.91, 0.87, -0.86, 0.65, 0.11, "dffp"),
                (-1.13, 0.79, -1.09, 0.58, 0.1, "nnnn"),
                (-1.29, 0.72, -1.27, 0.6, 0.06, "nnnn"),
                (-1.39, 0.67, -1.38, 0.65, 0.008, "nnnn"),
            ],
        }
    ],
    ear={"along": (0.5, 1, -0.1), "length": 0.4, "width": 0.27},
)
