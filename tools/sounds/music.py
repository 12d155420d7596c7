"""Music for title, lobby and hunts. Every piece loops."""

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


def shore():
    """Still water: a harp in slow circles, a flute that waits for its echo. G major, 66 beats a minute, 12 bars."""
    beat = 60 / 66
    bar = 4 * beat
    ring = Ring(12 * bar)
    harmony = ["G2 D4 G4 B4", "E2 B3 E4 G4", "C2 G3 E4 G4", "D2 A3 D4 F#4"] * 3
    for i, names in enumerate(harmony):
        bass, *chord = names.split()
        start = i * bar
        ring.add(start, 0.16, strings(note(bass) * 2, bar + 1.5, 1.4, 1.8, 480), 0, 0.2)
        for pan, name in zip((-0.4, 0, 0.4), chord):
            ring.add(start, 0.08, strings(note(name), bar + 1.8, 1.6, 2, 1300), pan, 0.4)
        for j, k in enumerate((0, 1, 2, 1, 2, 0)):
            ring.add(
                start + (0.5 + j * 0.5) * beat + rng.normal(0, 0.01),
                0.2 - 0.015 * j,
                string(note(chord[k]) * (2 if j in (2, 4) else 1), 2.6, 0.7),
                0.5 - 0.2 * j,
                0.5,
            )
    for at, name, beats in (
        (5, "B4", 1.5),
        (6.5, "D5", 2.5),
        (13, "A4", 2.6),
        (21, "E5", 1),
        (22, "D5", 0.8),
        (23, "B4", 3),
        (30, "F#4", 0.8),
        (31, "A4", 3),
        (37, "G4", 1),
        (38, "B4", 1),
        (39, "D5", 3.4),
        (45, "A4", 2.4),
    ):
        ring.add(at * beat, 0.11, flute(note(name), beats * beat, 0.1), -0.2, 0.9)
    return ring.render(3.0, 2600)


def heights():
    """Thin air: open fifths that swell and leave, single bells, a drum far below. E minor, 48 seconds."""
    ring = Ring(48)
    for start, names in ((0, "E2 B2 F#3"), (12, "C3 G3 D4"), (24, "A2 E3 B3"), (36, "B2 F#3 C#4")):
        for pan, name in zip((-0.5, 0, 0.5), names.split()):
            ring.add(start, 0.14, strings(note(name), 15.5, 4, 4.5, 800), pan, 0.5)
    for start in range(0, 48, 6):
        ring.add(start, 0.24, drum(46, 1.6, 0.08), 0, 0.7)
    for start, names in ((3, "B4 E5"), (10.5, "F#5"), (15, "G4 D5 E5"), (22.5, "B4"), (27, "E5 F#5"), (39, "C#5 F#5 B5")):
        for k, name in enumerate(names.split()):
            ring.add(start + 0.75 * k, 0.1, bell(note(name), 3), 0.5 - 0.4 * k, 1.0)
    for at, name, length in ((6, "E4", 3.5), (18, "G4", 1.4), (19.4, "F#4", 3), (31, "A4", 1), (32, "B4", 4), (43, "F#4", 3)):
        ring.add(at, 0.1, flute(note(name), length, 0.16), -0.3, 1.2)
    return ring.render(3.6, 2200)


MUSIC = {"Title": title, "Lobby": lobby}
HUNTS = {"TrailMusic": hunt, "ShoreMusic": shore, "HeightsMusic": heights}
LOUDNESS = -23  # LUFS: clearly heard, and well below the effects
