"""The pieces that loop: music for title, lobby and hunt, and the forest around the hunter."""

import numpy as np

from synth import *


def title():
    """Morning in the hills: harp, strings and a flute tune. D major, 72 beats a minute, 16 bars."""
    beat = 60 / 72
    bar = 4 * beat
    ring = Ring(16 * bar)
    harmony = [
        "D2 A3 D4 F#4",
        "D2 A3 D4 F#4",
        "B1 F#3 B3 D4",
        "G1 B3 D4 G4",
        "D2 A3 D4 F#4",
        "F#2 A3 C#4 F#4",
        "G1 B3 D4 G4",
        "A1 A3 C#4 E4",
    ] * 2
    for i, names in enumerate(harmony):
        bass, *chord = names.split()
        start = i * bar
        ring.add(start, 0.22, strings(note(bass) * 2, bar + 0.8, 0.5, 1.2, 420), 0, 0.15)
        for pan, name in zip((-0.4, 0, 0.4), chord):
            ring.add(start, 0.15, strings(note(name), bar + 1.2, 0.9, 1.4, 1900), pan, 0.35)
        figure = [bass.replace("1", "2"), *chord, chord[1], chord[2], chord[1], chord[0]]
        for j, name in enumerate(figure):
            octave = 2 if j in (2, 3, 5) else 1
            ring.add(
                start + j * beat / 2 + rng.normal(0, 0.006),
                0.24 + 0.04 * (j == 0),
                string(note(name) * octave, 2.6, 0.76),
                0.35 - 0.1 * j,
                0.35,
            )
    tune = [
        (0, "F#5", 3),
        (3, "E5", 1),
        (4, "D5", 2),
        (6, "A4", 2),
        (8, "B4", 1.5),
        (9.5, "D5", 0.5),
        (10, "F#5", 2),
        (12, "E5", 1),
        (13, "D5", 2.6),
        (16, "F#5", 2),
        (18, "A5", 2),
        (20, "G5", 0.5),
        (20.5, "F#5", 2.5),
        (24, "E5", 1),
        (25, "D5", 1),
        (26, "B4", 1.8),
        (28, "C#5", 1),
        (29, "E5", 2.6),
    ]
    for at, name, beats in tune:
        ring.add((32 + at) * beat, 0.2, flute(note(name), beats * beat * 1.02), -0.15, 0.6)
    for i in range(8, 16):
        ring.add(i * bar, 0.3, drum(58, 1.0, 0.1), 0, 0.4)
        ring.add(i * bar + 2.5 * beat, 0.16, drum(66, 0.8, 0.1), 0.1, 0.4)
    return ring.render(2.6)


def lobby():
    """By the camp fire: kalimba and lute over a light beat. D major, 92 beats a minute, 20 bars."""
    beat = 60 / 92
    bar = 4 * beat
    ring = Ring(20 * bar)
    harmony = ["D2 D4 F#4 A4", "G2 D4 G4 B4", "B2 D4 F#4 B4", "A2 C#4 E4 A4"] * 5
    for i, names in enumerate(harmony):
        bass, *chord = names.split()
        start = i * bar
        for at, level in ((0, 1), (1.5, 0.6), (3, 0.7)):
            ring.add(start + at * beat, 0.24 * level, string(note(bass), 1.2, 0.5), 0, 0.08)
        for at in (0.5, 1, 2, 2.5, 3.5):  # the lute, strummed off the beat
            for k, name in enumerate(chord):
                ring.add(
                    start + at * beat + 0.012 * k, 0.08 + 0.03 * (at == 2), string(note(name), 0.9, 0.78, 0.5), 0.4, 0.2
                )
        for pan, name in zip((-0.3, 0.3), chord[:2]):
            ring.add(start, 0.05 if i < 4 else 0.09, strings(note(name), bar + 1, 0.8, 1.2, 1500), pan, 0.4)
        for eighth in range(8):
            ring.add(start + eighth * beat / 2, 0.022 if eighth % 2 else 0.036, shaker(0.09), -0.35, 0.15)
        ring.add(start, 0.22, drum(64, 0.6, 0.2), 0, 0.15)
        ring.add(start + 2.5 * beat, 0.15, drum(70, 0.5, 0.2), 0, 0.15)
        ring.add(start + beat, 0.07, wood(520, 0.2, 0.5), 0.25, 0.3)
        ring.add(start + 3 * beat, 0.07, wood(520, 0.2, 0.5), 0.25, 0.3)
    phrase_a = [
        (0, "A5"),
        (0.5, "F#5"),
        (1.5, "D5"),
        (2, "E5"),
        (3, "F#5"),
        (4, "B5"),
        (4.5, "A5"),
        (5.5, "G5"),
        (6, "D5"),
        (8, "F#5"),
        (8.5, "E5"),
        (9.5, "D5"),
        (10, "B4"),
        (11, "D5"),
        (12, "E5"),
        (13, "C#5"),
        (13.5, "E5"),
        (14.5, "A5"),
    ]
    phrase_b = [
        (0, "D6"),
        (1, "A5"),
        (1.5, "B5"),
        (2.5, "A5"),
        (3, "F#5"),
        (4, "G5"),
        (5, "B5"),
        (5.5, "A5"),
        (6.5, "G5"),
        (8, "F#5"),
        (9, "D5"),
        (9.5, "F#5"),
        (10.5, "B5"),
        (12, "A5"),
        (13, "E5"),
        (13.5, "C#5"),
        (14.5, "E5"),
    ]
    for part, phrase in ((1, phrase_a), (2, phrase_a), (3, phrase_b), (4, phrase_a)):
        for at, name in phrase:
            ring.add((part * 16 + at) * beat + rng.normal(0, 0.005), 0.17, kalimba(note(name)), -0.2, 0.3)
    for at, name, beats in [
        (48, "F#5", 3.5),
        (52, "G5", 2),
        (54, "B5", 2),
        (56, "A5", 1.5),
        (57.5, "F#5", 2.3),
        (60, "E5", 3.5),
    ]:
        ring.add(at * beat, 0.06, flute(note(name), beats * beat), 0.15, 0.6)
    return ring.render(1.8, 3500)


def hunt():
    """On the trail: a low pulse, a drone and few notes, leaving room for the forest. D minor, 60 beats, 15 bars."""
    ring = Ring(60)
    for start in range(0, 60, 12):
        for pan, name in zip((-0.3, 0, 0.3), ("D2", "A2", "D3")):
            ring.add(start, 0.16, strings(note(name), 15.5, 3.5, 3.5, 650), pan, 0.3)
    for bar in range(15):
        start = bar * 4
        ring.add(start, 0.3, drum(52, 1.2, 0.12), 0, 0.35)
        ring.add(start + 0.34, 0.17, drum(50, 1.0, 0.1), 0, 0.35)
        if bar % 3 == 2:
            for k, at in enumerate((2.5, 3, 3.25, 3.5)):
                ring.add(start + at, 0.09 + 0.02 * k, drum(84, 0.4, 0.3), 0.3, 0.5)
    plucks = {
        4: "D4 A4 C5",
        9: "F4 E4",
        16: "A3 D4 G4",
        22: "C5 A4",
        28: "D4 A4 E5",
        34: "F4 D4",
        40: "G3 D4 A4",
        46: "C5 B4 G4",
        53: "E4 D4",
    }
    for start, names in plucks.items():
        for k, name in enumerate(names.split()):
            ring.add(start + 0.5 * k, 0.28, string(note(name), 3, 0.74), -0.45 + 0.2 * k, 0.7)
    for at, name, length in (
        (12, "A4", 2.6),
        (14.4, "G4", 0.5),
        (14.9, "A4", 2.2),
        (31, "D5", 2.2),
        (33.2, "C5", 0.5),
        (33.7, "A4", 3),
        (49, "E4", 1),
        (50, "F4", 0.8),
        (50.8, "D4", 3.2),
    ):
        ring.add(at, 0.13, flute(note(name), length, 0.12), 0.25, 1.0)
    for start in (18, 38, 56):
        for name in ("F3", "C4"):
            ring.add(start, 0.07, strings(note(name), 6, 2.5, 3, 700), -0.2, 0.6)
    return ring.render(3.2, 2400)


# ---------------------------------------------------------------- the forest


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


def forest():
    """Wind that comes and goes, birds near and far, a woodpecker now and then."""
    length = 48
    ring = Ring(length)
    t = seconds(length)
    for side in (-0.8, 0.8):
        gusts = sum(np.sin(2 * np.pi * k * t / length + rng.uniform(0, 6)) / k**0.5 for k in (1, 2, 3, 5, 7))
        gusts = (gusts - gusts.min()) / np.ptp(gusts)
        wind = colour(noise(length), lambda f: low(380, 1)(f) * high(90)(f))
        leaves = colour(noise(length), band(3400, 1.0))
        ring.add(0, 0.05, wind / wind.std() * (0.35 + 0.65 * gusts), side, 0)
        ring.add(0, 0.014, leaves / leaves.std() * (0.15 + gusts**2), side, 0)
    # Each bird has its place; distance is level, dullness and echo.
    for bird, pan, level, times in (
        (great_tit, -0.6, 0.05, (2, 4.2, 17, 19.3, 36)),
        (blackbird, 0.5, 0.075, (6, 9.5, 14, 23, 27.5, 33, 41)),
        (wren, 0.8, 0.022, (12, 30, 44)),
        (cuckoo, -0.3, 0.03, (20.5, 38.5)),
        (woodpecker, 0.1, 0.045, (25.5, 46.2)),
        (blackbird, -0.9, 0.018, (1, 11.5, 16, 21, 29, 35, 39.5, 46)),
    ):
        for at in times:
            ring.add(at, level, bird(), pan, 0.9 if level > 0.04 else 2.2)
    return ring.render(2.4, 3800, 0)


MUSIC = {"Title": title, "Lobby": lobby, "Hunt": hunt, "Forest": forest}
LOUDNESS = -23  # LUFS: clearly heard, and well below the effects
QUIETER = {"Forest": 3}  # it sounds together with music
