"""Snow hare, built like the rabbit: white but for the tips of its ears."""
from animals.Rabbit import ANIMAL as RABBIT
from kit.variant import variant

ANIMAL = variant(
    RABBIT,
    palette={
        "f": "#e6ebf0",
        "m": "#f4f6f8",
        "d": "#ccd6e0",
        "b": "#b4c2d0",
        "p": "#fbfcfc",
        "c": "#ffffff",
        "r": "#4a4650",
        "i": "#d9c9c8",
    },
    ear={"paint": ("f", "i", "n")},
)
