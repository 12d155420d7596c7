"""Background sounds of the hunting grounds: wind, water and animals. Every piece loops."""

import numpy as np

from synth import *


def gusts(length, slowest=1):
    """A strength that wanders between 0 and 1 and ends where it began, so that it can loop."""
    t = seconds(length)
    x = sum(np.sin(2 * np.pi * k * t / length + rng.uniform(0, 6)) / k**0.5 for k in (1, 2, 3, 5, 7) if k >= slowest)
    return (x - x.min()) / np.ptp(x)


def wind(ring, level, dark, leaves=0.0, rustle=3400):
    """Air that comes and goes on both sides; what it moves rustles in the strong gusts."""
    for side in (-0.8, 0.8):
        strength = gusts(ring.length)
        air = colour(noise(ring.length), lambda f: low(dark, 1)(f) * high(90)(f))
        ring.add(0, level, air / air.std() * (0.35 + 0.65 * strength), side, 0)
        if leaves:
            moved = colour(noise(ring.length), band(rustle, 1.0))
            ring.add(0, leaves, moved / moved.std() * (0.15 + strength**2), side, 0)


def whistling(ring, level, pitch):
    """Wind that sings round an edge."""
    for side in (-0.6, 0.6):
        strength = gusts(ring.length, 2)
        song = breeze(pitch * (0.8 + 0.5 * strength), 0.09)
        ring.add(0, level, swell(song * strength**2, 0.5, 0.5), side, 0.6)


def place(ring, callers):
    """Adds calls, each from a fixed direction. Distant ones are quieter and have more echo."""
    for call, pan, level, times in callers:
        for at in times:
            ring.add(at, level, call(), pan, 0.9 if level > 0.04 else 2.2)


# ---------------------------------------------------------------- voices


def chirp(points, level=1.0):
    """A whistled line through (second, frequency) points."""
    length = points[-1][0]
    path = curve(length, *points)
    return level * swell(np.sin(2 * np.pi * np.cumsum(path) / RATE), min(0.015, length / 3), min(0.03, length / 2))


def great_tit():
    two = [(0, 1, chirp([(0, 4700), (0.1, 4600)])), (0.14, 0.8, chirp([(0, 3500), (0.13, 3450)]))]
    return mix(1.4, *[(i * 0.34 + at, level, sound) for i in range(4) for at, level, sound in two])


def blackbird():
    parts, at = [], 0.0
    for _ in range(rng.integers(4, 7)):
        f, length = rng.uniform(1700, 2700), rng.uniform(0.12, 0.3)
        parts.append(
            (
                at,
                rng.uniform(0.6, 1),
                chirp([(0, f), (length * 0.4, f * rng.uniform(0.85, 1.25)), (length, f * rng.uniform(0.8, 1.1))]),
            )
        )
        at += length + rng.uniform(0.02, 0.08)
    for i in range(5):
        parts.append((at + i * 0.045, 0.3, chirp([(0, 4200 + 500 * (i % 2)), (0.035, 5200)])))
    return mix(at + 0.4, *parts)


def wren():
    return mix(
        1.5,
        *[
            (i * 0.055, 0.5 + 0.5 * np.sin(np.pi * i / 24), chirp([(0, 5600 + 300 * (i % 3)), (0.04, 4600)]))
            for i in range(24)
        ]
    )


def cuckoo():
    call = lambda f, length: swell(
        np.sin(2 * np.pi * f * seconds(length)) + 0.12 * np.sin(4 * np.pi * f * seconds(length)), 0.04, 0.08
    )
    return mix(
        2.6,
        *[(i * 1.3 + at, 1, call(f, length)) for i in range(2) for at, f, length in ((0, 660, 0.18), (0.36, 545, 0.3))]
    )


def woodpecker():
    return mix(0.9, *[(i * 0.052, np.sin(np.pi * (i + 1) / 15), wood(620, 0.06)) for i in range(13)])


def skylark():
    """Up in the air, without a breath."""
    parts, at = [], 0.0
    while at < 3.5:
        f = rng.uniform(2800, 5200)
        for _ in range(rng.integers(2, 7)):
            length = rng.uniform(0.03, 0.07)
            parts.append((at, rng.uniform(0.4, 1), chirp([(0, f), (length, f * rng.uniform(0.8, 1.25))])))
            at += length + 0.015
    return swell(mix(at + 0.2, *parts), 0.8, 1.0)


def cricket():
    pulse = swell(np.sin(2 * np.pi * 4600 * seconds(0.016)), 0.004, 0.008)
    return mix(1.2, *[(k * 0.3 + i * 0.024, 0.6 + 0.2 * (i == 1), pulse) for k in range(4) for i in range(3)])


def cicada():
    t = seconds(5)
    buzz = colour(noise(5), band(5600, 0.25)) * (0.55 + 0.45 * np.sign(np.sin(2 * np.pi * 47 * t)))
    return swell(buzz / buzz.std() / 3, 1.5, 2.0)


def bee():
    """A bee that comes near and flies away."""
    length = rng.uniform(2.5, 4)
    path = curve(length, (0, 195), (length * 0.45, 215), (length * 0.55, 208), (length, 180))
    phase = 2 * np.pi * np.cumsum(path) / RATE
    return swell(sum(np.sin(k * phase) / k**1.2 for k in range(1, 12)), length * 0.45, length * 0.5)


def duck():
    parts = []
    for i in range(rng.integers(3, 6)):
        t = seconds(0.16)
        phase = 2 * np.pi * np.cumsum(curve(0.16, (0, 250), (0.04, 290), (0.16, 215))) / RATE
        quack = sum(np.sin(k * phase) * band(1250, 0.9)(k * 260) for k in range(1, 18)) * np.exp(-t / 0.09)
        parts.append((i * 0.27, 1 - 0.13 * i, swell(quack, 0.012, 0.04)))
    return mix(2, *parts)


def loon():
    """Carries over the whole lake."""
    return mix(
        3.4,
        (0, 0.7, chirp([(0, 620), (0.35, 650), (0.5, 930), (1.5, 950), (1.75, 760), (2.1, 700)])),
        (0, 0.1, chirp([(0, 1240), (0.35, 1300), (0.5, 1860), (1.5, 1900), (1.75, 1520), (2.1, 1400)])),
    )


def wave():
    """A small one runs up the shore."""
    length = rng.uniform(1.6, 2.6)
    wash = breeze(curve(length, (0, 380), (length * 0.4, 900), (length, 500)), 1.1)
    drops = [
        (rng.uniform(0.2, 0.8) * length, rng.uniform(0.05, 0.2), chirp([(0, f := rng.uniform(500, 1100)), (0.05, f * 1.6)]))
        for _ in range(5)
    ]
    return mix(length + 0.2, (0, 1, swell(wash, length * 0.4, length * 0.55)), *drops)


def eagle():
    cry = lambda f, length: chirp([(0, f * 0.85), (0.04, f), (length, f * 0.72)])
    return mix(2.4, *[(i * 0.34, 1 - 0.14 * i, cry(2900 - 90 * i, 0.24)) for i in range(5)])


def hawk():
    t = seconds(1.5)
    phase = 2 * np.pi * np.cumsum(curve(1.5, (0, 1900), (0.15, 2900), (0.7, 2700), (1.5, 1700))) / RATE
    rough = 1 + 0.35 * np.sin(2 * np.pi * 88 * t)
    return swell((np.sin(phase) + 0.3 * np.sin(2 * phase)) * rough, 0.08, 0.5)


def raven():
    parts = []
    for i in range(rng.integers(2, 4)):
        t = seconds(0.32)
        phase = 2 * np.pi * np.cumsum(curve(0.32, (0, 210), (0.08, 240), (0.32, 190))) / RATE
        croak = sum(np.sin(k * phase) * band(1100, 1.1)(k * 220) for k in range(1, 16))
        parts.append((i * 0.5, 1, swell(croak * (0.6 + 0.4 * np.sin(2 * np.pi * 62 * t)), 0.03, 0.1)))
    return mix(1.9, *parts)


def pebbles():
    falls = np.cumsum(rng.uniform(0.05, 0.28, 9))
    return mix(3, *[(at, 0.9**i, wood(rng.uniform(900, 1700), 0.08)) for i, at in enumerate(falls)])


def ice():
    """The snow settles, the ice beneath it answers."""
    drop = chirp([(0, 1500), (0.05, 700), (0.4, 260)])
    return mix(1.6, (0, 0.6, drop), (0.02, 0.5, thump := wood(180, 0.3)), (0.5, 0.2, thump))


# ---------------------------------------------------------------- grounds


def forest():
    """Evening among the trees: birds near and far, a woodpecker now and then."""
    ring = Ring(36)
    wind(ring, 0.05, 380, leaves=0.012)
    place(
        ring,
        (
            (great_tit, -0.6, 0.05, (2, 4.2, 17, 19.3)),
            (blackbird, 0.5, 0.075, (6, 9.5, 14, 23, 27.5, 33)),
            (wren, 0.8, 0.022, (12, 30)),
            (cuckoo, -0.3, 0.03, (20.5,)),
            (woodpecker, 0.1, 0.045, (25.5,)),
            (blackbird, -0.9, 0.018, (1, 11.5, 16, 21, 29, 35)),
        ),
    )
    return ring.render(2.4, 3800, 0)


def lake():
    """Small waves on the shore, ducks in the reeds, a loon on the far side."""
    ring = Ring(36)
    wind(ring, 0.03, 300, leaves=0.005, rustle=2600)
    at = 0.0
    while at < 35:
        ring.add(at, rng.uniform(0.1, 0.2), wave(), rng.uniform(-0.7, 0.7), 0.1)
        at += rng.uniform(0.9, 1.9)
    place(
        ring,
        (
            (duck, 0.6, 0.035, (5, 22)),
            (duck, -0.7, 0.016, (14.5, 30)),
            (loon, -0.2, 0.03, (9, 27)),
            (wren, 0.8, 0.014, (3, 17.5, 25)),
        ),
    )
    return ring.render(2.8, 3000, 0)


def mountain():
    """Wind round the cliffs, an eagle, a stone that lost its hold."""
    ring = Ring(32)
    wind(ring, 0.09, 520)
    whistling(ring, 0.045, 620)
    place(ring, ((eagle, 0.5, 0.035, (8, 23.5)), (eagle, -0.7, 0.014, (11,)), (pebbles, -0.5, 0.03, (17,))))
    return ring.render(3.4, 2600, 0)


def canyon():
    """Dry heat: cicadas in the scrub, a hawk whose cry comes back from the walls."""
    ring = Ring(32)
    wind(ring, 0.05, 340, leaves=0.004, rustle=4200)
    place(
        ring,
        (
            (cicada, 0.7, 0.03, (1, 9, 19, 26)),
            (cicada, -0.6, 0.018, (5, 14, 22.5)),
            (hawk, -0.2, 0.03, (12, 28.5)),
            (pebbles, 0.4, 0.035, (17.5,)),
        ),
    )
    return ring.render(3.8, 3200, 0)


def snowfield():
    """Snow swallows nearly everything: thin wind, drifting crystals, a raven, the ice at work."""
    ring = Ring(32)
    wind(ring, 0.07, 260, leaves=0.007, rustle=6500)
    whistling(ring, 0.02, 430)
    place(ring, ((raven, -0.5, 0.03, (7, 21)), (raven, 0.8, 0.012, (9.5,)), (ice, 0.2, 0.03, (15, 27.5))))
    return ring.render(1.4, 1800, 0)


def meadow():
    """A summer morning: larks above, crickets below, a bee in between."""
    ring = Ring(36)
    wind(ring, 0.035, 320, leaves=0.008, rustle=4800)
    place(
        ring,
        (
            (skylark, 0.3, 0.035, (1, 5.2, 9, 20, 24)),
            (skylark, -0.8, 0.014, (13, 17, 29, 33)),
            (cricket, -0.5, 0.02, (0, 1.3, 2.6, 7, 8.3, 15, 16.3, 17.6, 26, 27.3, 34)),
            (cricket, 0.8, 0.012, (4, 5.3, 11, 12.3, 22, 23.3, 24.6, 31, 32.3)),
            (bee, -0.1, 0.02, (10.5, 28)),
        ),
    )
    return ring.render(1.6, 4200, 0)


GROUNDS = {
    "Forest": forest,
    "Lake": lake,
    "Mountain": mountain,
    "Canyon": canyon,
    "Snowfield": snowfield,
    "Meadow": meadow,
}
LOUDNESS = -27  # LUFS: it sounds together with music
