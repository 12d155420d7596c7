"""White wolf, built like the grey one, with eyes of ice and a dark ridge, by which a hunter finds it in the snow."""
from animals.Wolf import ANIMAL as WOLF
from kit.variant import variant

ANIMAL = variant(
    WOLF,
    palette={
        "f": "#eceeee",
        "m": "#f8f8f5",
        "d": "#ccd4db",
        "e": "#bcc6cf",
        "k": "#e3e6e6",
        "g": "#e3e6e6",
        "b": "#4d5a6b",
        "p": "#fbfbf9",
        "c": "#ffffff",
        "y": "#49b4e6",
        "i": "#3f4856",
    },
)
