"""Frosthorn, built like the ibex: a coat like a winter sky and horns of ice."""
from animals.Ibex import ANIMAL as IBEX
from kit.variant import variant

ANIMAL = variant(
    IBEX,
    palette={
        "f": "#8494a8",
        "m": "#9fadbd",
        "d": "#62738a",
        "g": "#46556b",
        "k": "#37435a",
        "p": "#e6eef4",
        "c": "#f2f7fa",
        "b": "#eef6fb",
        "a": "#63bfe2",
        "e": "#c4eefb",
        "i": "#c7d2de",
        "s": "#6c7d93",
    },
)
