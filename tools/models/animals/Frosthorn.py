"""Frosthorn, built like the ibex: a coat like a winter sky and horns of ice."""
from animals.Ibex import ANIMAL as IBEX
from kit.variant import variant

ANIMAL = variant(
    IBEX,
    palette={
        "f": "#63748c",
        "m": "#8191a7",
        "d": "#47576f",
        "g": "#334058",
        "k": "#2a364c",
        "p": "#e6eef4",
        "c": "#f2f7fa",
        "b": "#eef6fb",
        "a": "#63bfe2",
        "e": "#c4eefb",
        "i": "#c7d2de",
        "s": "#52637b",
    },
)
