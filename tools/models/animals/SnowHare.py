"""Snow hare, built like the rabbit: white but for black ear tips and a brown back, by which a hunter finds it."""
from animals.Rabbit import ANIMAL as RABBIT
from kit.variant import variant

ANIMAL = variant(
    RABBIT,
    palette={
        "f": "#e6ebf0",
        "m": "#f4f6f8",
        "d": "#917b69",
        "b": "#6f5b4b",
        "p": "#fbfcfc",
        "c": "#ffffff",
        "r": "#4a4650",
        "i": "#d9c9c8",
    },
    ear={"paint": ("f", "i", "n")},
)
