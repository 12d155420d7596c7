"""White wolf, built like the grey one, with eyes of ice."""
from animals.Wolf import ANIMAL as WOLF
from kit.variant import variant

ANIMAL = variant(
    WOLF,
    palette={
        "f": "#eceeee",
        "m": "#f8f8f5",
        "d": "#dde2e5",
        "e": "#cdd5db",
        "k": "#e3e6e6",
        "g": "#e3e6e6",
        "b": "#bcc7d0",
        "p": "#fbfbf9",
        "c": "#ffffff",
        "y": "#49b4e6",
        "i": "#8f9aa8",
    },
)
