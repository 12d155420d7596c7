"""Voices of the animals: a buzz from the throat, coloured by the mouth. Short, and never in agony."""

import numpy as np

from synth import RATE, colour, curve, low, mix, rng, swell, wet


def mouth(*formants):
    """Lets some frequencies through: (middle, octaves, level) each."""
    return lambda f: 0.02 + sum(level * np.exp(-((np.log2(f / at) / wide) ** 2) * 2) for at, wide, level in formants)


def voice(pitch, loud, formants, rough=0.0, breath=0.1, flutter=0.0):
    """`pitch` and `loud` are curves; `rough` shakes the single beats of the throat, `flutter` the whole tone."""
    t = np.arange(len(pitch)) / RATE
    wobble = colour(rng.standard_normal(len(pitch)), low(45, 1))
    pitch = pitch * (1 + rough * 0.12 * wobble / np.abs(wobble).max() + flutter * np.sin(2 * np.pi * 11 * t))
    phase = np.cumsum(pitch) / RATE
    beat = np.floor(phase).astype(int)
    strength = 1 - rough * 0.7 * rng.random(beat[-1] + 1)[beat]
    buzz = np.exp(-(phase % 1) * 7) * strength
    x = colour(buzz - buzz.mean() + breath * rng.standard_normal(len(pitch)), mouth(*formants))
    x = x / np.abs(x).max() * loud * (1 + 2 * flutter * np.sin(2 * np.pi * 11 * t))
    return swell(x, 0.006, 0.03)


def bleat(length, start, end):
    """Deer, elk, moose and ibex."""
    return voice(
        curve(length, (0, start * 0.85), (length * 0.2, start), (length, end)),
        curve(length, (0, 0.3), (length * 0.15, 1), (length * 0.6, 0.7), (length, 0)),
        [(520, 0.35, 1), (1350, 0.3, 0.6), (2600, 0.3, 0.25)],
        rough=0.35,
        flutter=0.05,
    )


def growl(length, start, end):
    """Bear, boar, wolf and lynx."""
    return voice(
        curve(length, (0, start), (length, end)),
        curve(length, (0, 0.2), (length * 0.25, 1), (length * 0.7, 0.6), (length, 0)),
        [(330, 0.5, 1), (850, 0.4, 0.7), (1900, 0.5, 0.2)],
        rough=0.9,
        breath=0.25,
    )


def squeak(length, start, end):
    """Rabbit, raccoon and fox."""
    return voice(
        curve(length, (0, start * 0.7), (length * 0.25, start), (length, end)),
        curve(length, (0, 0), (length * 0.2, 1), (length * 0.5, 0.7), (length, 0)),
        [(1100, 0.4, 1), (2700, 0.4, 0.5)],
        rough=0.15,
        breath=0.15,
    )


def quack(length, start):
    """Duck."""
    return voice(
        curve(length, (0, start), (length * 0.3, start * 1.15), (length, start * 0.8)),
        curve(length, (0, 0.2), (length * 0.12, 1), (length * 0.6, 0.8), (length, 0)),
        [(1150, 0.25, 1), (2300, 0.25, 0.8), (3300, 0.2, 0.3)],
        rough=0.3,
    )


def outside(length, *parts):
    return wet(mix(length, *parts), 0.16, 0.7)


ANIMALS = {
    "DeerHit": lambda: outside(0.5, (0, 1, bleat(0.42, 250, 215))),
    "DeerDie": lambda: outside(1.1, (0, 1, bleat(0.95, 215, 110))),
    "BeastHit": lambda: outside(0.6, (0, 1, growl(0.5, 105, 80))),
    "BeastDie": lambda: outside(1.3, (0, 1, growl(1.15, 95, 42))),
    "SmallHit": lambda: outside(0.3, (0, 1, squeak(0.2, 880, 640))),
    "SmallDie": lambda: outside(0.6, (0, 0.8, squeak(0.16, 820, 620)), (0.2, 1, squeak(0.34, 700, 330))),
    "BirdHit": lambda: outside(0.45, (0, 1, quack(0.14, 265)), (0.19, 0.8, quack(0.13, 280))),
    "BirdDie": lambda: outside(0.7, (0, 1, quack(0.16, 270)), (0.22, 0.8, quack(0.4, 215))),
}
