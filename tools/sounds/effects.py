"""The short sounds. Everything with a pitch lies in D major pentatonic, the home key of the music, so
a button never clashes with what is playing."""

import numpy as np

from synth import *

# ---------------------------------------------------------------- interface


def run(player, names, step, level=1.0, start=0.0, **options):
    """Notes one after the other, as parts for mix()."""
    return [(start + i * step, level, player(note(name), **options)) for i, name in enumerate(names.split())]


def chord(player, names, start=0.0, level=1.0, strum=0.018, **options):
    return run(player, names, strum, level / np.sqrt(len(names.split())), start, **options)


def button_tap():
    return mix(0.16, (0, 1, wood(620, 0.12, 0.5)), (0, 0.35, marimba(note("D5"), 0.15)))


def popup_open():
    air = swell(breeze(curve(0.3, (0, 500), (0.3, 1500))), 0.12, 0.15)
    return wet(
        mix(0.5, (0, 0.12, air), (0.04, 0.8, kalimba(note("A4"), 0.4)), (0.11, 0.8, kalimba(note("D5"), 0.38))),
        0.15,
        0.5,
    )


def x_ray():
    rise = swell(breeze(curve(0.9, (0, 600), (0.5, 3200), (0.9, 2200)), 0.15), 0.4, 0.4)
    shine = mix(1.2, *run(bell, "D6 A6 B6", 0.09, 0.3, 0.22, length=0.9))
    return wet(mix(1.3, (0, 0.3, rise), (0, 1, shine)), 0.3, 1.0)


def count_coin():
    """A loop of coins dropping into a pouch."""
    ring = Ring(0.48)
    for i, name in enumerate(("B6", "D7", "A6", "D7")):
        coin = struck(note(name), 0.3, [(1, 1, 0.05), (1.51, 0.6, 0.035), (2.63, 0.3, 0.02)], 0.001)
        ring.add(i * 0.12, (1, 0.7, 0.85, 0.7)[i], coin)
    return ring.dry[0]


def count_point():
    """A loop of light wooden ticks."""
    ring = Ring(0.4)
    for i in range(5):
        ring.add(i * 0.08, 1 if i % 5 == 0 else 0.75, marimba(note("D6"), 0.2) + 0.3 * wood(1500, 0.2))
    return ring.dry[0]


def badge():
    return wet(
        mix(1.6, *chord(string, "D4 A4 D5", 0, 0.7, length=1.5), *run(bell, "F#5 A5 D6", 0.1, 0.5, 0.08, length=1.3)),
        0.25,
        1.1,
    )


def result_signal():
    horn = lambda f, length: strings(f, length, 0.05, length * 0.6, 1700)
    return wet(
        mix(
            1.7,
            (0, 0.5, drum(70, 0.8)),
            *chord(horn, "D4 A4", 0, 0.8, 0, length=0.32),
            *chord(horn, "D4 F#4 A4 D5", 0.26, 1.0, 0, length=1.3),
            *chord(string, "D5 A5", 0.26, 0.4, length=1.3),
        ),
        0.25,
        1.2,
    )


def item_appear():
    air = swell(breeze(curve(0.4, (0, 900), (0.4, 2600))), 0.2, 0.2)
    return wet(mix(0.9, (0, 0.16, air), *run(kalimba, "D5 F#5 A5", 0.07, 0.7, 0.1, length=0.7)), 0.25, 0.8)


def item_get():
    return wet(mix(0.7, (0, 0.4, wood(480, 0.15)), *run(kalimba, "A5 D6", 0.07, 0.8, 0.015, length=0.6)), 0.18, 0.6)


def item_all():
    return wet(
        mix(
            1.5,
            *run(kalimba, "D5 E5 F#5 A5 B5 D6 E6 F#6", 0.045, 0.6, length=0.6),
            *chord(string, "D4 A4 D5 F#5", 0.36, 0.9, length=1.1),
        ),
        0.25,
        1.0,
    )


def match_start():
    beats = [(at, level, drum(66, 0.7, 0.4)) for at, level in ((0, 0.9), (0.2, 0.6), (0.4, 1.0))]
    return wet(
        mix(1.6, *beats, *chord(string, "D3 A3 D4", 0.4, 0.9, length=1.2), (0.4, 0.5, flute(note("A4"), 0.9))),
        0.25,
        1.1,
    )


def match_search():
    """A loop: two low drums and a turning figure, waiting."""
    ring = Ring(2.4)
    for at, level in ((0, 0.8), (0.3, 0.4), (1.2, 0.7)):
        ring.add(at, level, drum(60, 0.6, 0.15))
    for i, name in enumerate("D4 A4 B4 A4 E4 A4 B4 A4".split()):
        ring.add(i * 0.3, 0.45, kalimba(note(name), 1.0))
    return ring.dry[0]


def match_done():
    return wet(
        mix(
            1.6,
            (0, 0.8, drum(74, 0.8, 0.4)),
            *run(string, "D4 A4 D5", 0.08, 0.6, length=1.3),
            *chord(bell, "F#5 A5", 0.24, 0.5, length=1.2),
        ),
        0.25,
        1.1,
    )


def select_animal():
    ticks = [(0.06 * i + 0.004 * i * i, 0.6 + 0.04 * i, wood(700 + 40 * i, 0.1)) for i in range(9)]
    return wet(mix(1.0, *ticks), 0.12, 0.4)


def select_finish():
    return wet(mix(0.9, (0, 0.8, wood(420, 0.2)), *chord(kalimba, "D5 A5", 0.01, 1.0, length=0.8)), 0.2, 0.7)


def duel_result():
    return wet(
        mix(
            2.2,
            *[(at, 0.7, drum(64, 0.7, 0.3)) for at in (0, 0.16, 0.32)],
            (0.48, 1, drum(56, 1.0, 0.3)),
            *chord(lambda f, length: strings(f, length, 0.08, 1.1, 1500), "D3 A3 D4 F#4", 0.48, 1.0, 0, length=1.6),
            *run(bell, "A5 D6", 0.12, 0.35, 0.5, length=1.3),
        ),
        0.28,
        1.3,
    )


def upgrade_xp():
    rise = swell(breeze(curve(0.5, (0, 700), (0.5, 2500)), 0.25), 0.3, 0.15)
    return wet(mix(0.8, (0, 0.14, rise), *run(marimba, "D5 E5 F#5 A5", 0.075, 0.6, 0.03, length=0.45)), 0.18, 0.6)


def upgrade_success():
    return wet(
        mix(
            2.0,
            (0, 0.5, wood(300, 0.25)),
            *run(string, "D4 F#4 A4 D5", 0.06, 0.6, length=1.6),
            *run(bell, "F#5 A5 D6 F#6", 0.07, 0.4, 0.24, length=1.4),
        ),
        0.28,
        1.2,
    )


def notification():
    return wet(mix(0.9, *run(kalimba, "D5 A5 F#5", 0.1, 0.7, length=0.7)), 0.22, 0.7)


def flee_warning():
    """Hooves that hurry away under a short horn call."""
    horn = lambda f, length: strings(f, length, 0.05, length * 0.6, 1700)
    hooves = [(0.13 * i, 0.8 * 0.9**i, drum(70 if i % 2 else 58, 0.4, 0.4)) for i in range(12)]
    calls = [(0, 0.9, horn(note("A3"), 0.3)), (0.25, 1, horn(note("D4"), 0.9))]
    return wet(mix(1.9, *hooves, *calls), 0.2, 0.8)


def bag_appear():
    rustle = colour(noise(0.35), band(2600, 0.9)) * curve(0.35, (0, 0), (0.05, 1), (0.13, 0.3), (0.18, 0.8), (0.35, 0))
    return wet(
        mix(
            1.2,
            (0, 0.12, rustle),
            (0.16, 0.9, drum(85, 0.5, 0.5)),
            *chord(string, "D4 A4 D5", 0.22, 0.6, 0.04, length=0.95),
        ),
        0.2,
        0.8,
    )


def rank_up():
    horn = lambda f, length: strings(f, length, 0.04, length * 0.55, 2000)
    steps = [
        part
        for i, names in enumerate(("D4 F#4", "E4 A4", "F#4 B4"))
        for part in chord(horn, names, i * 0.16, 0.7, 0, length=0.25)
    ]
    return wet(
        mix(
            2.6,
            *steps,
            (0.48, 0.9, drum(60, 1.0, 0.3)),
            *chord(horn, "D4 A4 D5 F#5", 0.48, 1.1, 0, length=1.9),
            *run(bell, "D6 F#6 A6 D7", 0.08, 0.25, 0.55, length=1.4),
        ),
        0.28,
        1.3,
    )


# ---------------------------------------------------------------- bow and arrow


def creaks(length, count, rise):
    """Wood under tension: tiny slips, ever denser and higher."""
    parts = []
    for i in range(count):
        x = (i + rng.uniform(0, 0.8)) / count
        parts.append((length * x**0.8, rng.uniform(0.3, 1), wood(rng.uniform(280, 340) * (1 + rise * x), 0.06, 0.4)))
    return mix(length + 0.08, *parts)


def bow_ready():
    stretch = swell(breeze(curve(0.75, (0, 180), (0.75, 420)), 0.5), 0.3, 0.35)
    return mix(
        0.9,
        (0, 0.5, creaks(0.7, 34, 0.7)),
        (0, 0.22, stretch),
        (0.02, 0.25, colour(noise(0.2), band(3000, 0.8)) * curve(0.2, (0, 0), (0.06, 0.2), (0.2, 0))),
    )


def bow_hold():
    """A loop: the drawn bow hums and now and then creaks."""
    ring = Ring(2.0)
    t = seconds(2.0)
    hum = sum(level * np.sin(2 * np.pi * f * t) for f, level in ((73, 1), (146.5, 0.5), (219.5, 0.25)))
    ring.add(0, 0.12, hum * (1 + 0.2 * np.sin(2 * np.pi * 3 * t)))
    for i in range(7):
        ring.add(i * 0.28 + rng.uniform(0, 0.15), rng.uniform(0.1, 0.3), wood(rng.uniform(430, 560), 0.08, 0.4))
    return ring.dry[0]


def twang(frequency, length=0.5):
    """The bowstring hits its stop and quivers."""
    t = seconds(length)
    quiver = 1 + 0.03 * np.exp(-t / 0.05)
    phase = 2 * np.pi * np.cumsum(frequency * quiver) / RATE
    tone = sum(np.sin(k * phase) * np.exp(-t * k**0.6 / 0.07) / k**0.7 for k in range(1, 14))
    snap = colour(noise(length), band(2400, 1.1)) * np.exp(-t / 0.008)
    return swell(tone * 0.5 + snap / np.abs(snap).max(), 0.0008, 0.1)


def whoosh(length, start, end, peak=0.3, width=0.5):
    return (
        breeze(curve(length, (0, start), (length, end)), width)
        * curve(length, (0, 0), (length * peak, 1), (length, 0)) ** 2
    )


def bow_shot():
    return wet(
        mix(0.7, (0, 1, twang(104)), (0, 0.5, drum(95, 0.25, 0.4)), (0.015, 0.35, whoosh(0.45, 2400, 900, 0.15))),
        0.12,
        0.7,
    )


def fly_arrow():
    return wet(
        mix(0.9, (0, 0.8, whoosh(0.8, 3000, 900, 0.18, 0.25)), (0, 0.25, whoosh(0.5, 1400, 500, 0.25))), 0.15, 0.8
    )


def bow_reload():
    slide = colour(noise(0.28), band(4200, 0.7)) * curve(0.28, (0, 0), (0.1, 0.7), (0.2, 1), (0.28, 0))
    return mix(
        0.6, (0, 0.1, slide), (0.27, 0.4, wood(950, 0.08)), (0.4, 0.8, wood(680, 0.1)), (0.41, 0.12, twang(150, 0.15))
    )


def bow_cancel():
    return mix(0.5, (0, 0.35, creaks(0.25, 9, -0.4)), (0.22, 0.35, twang(82, 0.25)), (0.0, 0.12, whoosh(0.3, 500, 220)))


def last_shoot():
    return wet(
        mix(1.4, (0, 1, twang(92, 0.6)), (0, 1, drum(52, 1.2, 0.4)), (0.02, 0.4, whoosh(0.9, 2600, 400, 0.1))), 0.3, 1.5
    )


def last_arrow():
    """Slow motion: the shaft turns heavily through the air."""
    length = 3.2
    t = seconds(length)
    turns = 0.55 + 0.45 * np.sin(2 * np.pi * np.cumsum(curve(length, (0, 7), (length, 4.5))) / RATE)
    air = breeze(curve(length, (0, 520), (length, 300)), 0.6) * turns
    depth = 0.4 * np.sin(2 * np.pi * 55 * t) * turns
    return swell(wet(air + depth, 0.3, 1.2, 1800)[: len(t)], 0.25, 0.9)


def last_fly():
    return wet(mix(0.8, (0, 1, whoosh(0.6, 500, 3400, 0.8, 0.35)), (0.45, 0.5, whoosh(0.3, 3400, 900, 0.1))), 0.2, 0.9)


# ---------------------------------------------------------------- where it lands


def thud(frequency, length=0.4, dirt=0.3, tone=600):
    t = seconds(length)
    grit = colour(noise(length), band(tone, 1.2)) * np.exp(-t / 0.035)
    return drum(frequency, length, 0.1) + dirt * grit / np.abs(grit).max()


def shaft(frequency=46, length=0.6):
    """An arrow stuck in something hard keeps shaking."""
    t = seconds(length)
    return swell(
        np.sin(2 * np.pi * 310 * t) * (0.5 + 0.5 * np.sin(2 * np.pi * frequency * t)) * np.exp(-t / 0.13), 0.004, 0.1
    )


def hit_something():
    return wet(mix(0.6, (0, 1, thud(110, 0.35, 0.5)), (0, 0.3, wood(360, 0.15))), 0.15, 0.6)


def hit_stone():
    clink = struck(2150, 0.5, [(1, 1, 0.05), (1.47, 0.7, 0.035), (2.09, 0.5, 0.03), (2.9, 0.4, 0.015)], 0.0005)
    return wet(
        mix(
            0.8,
            (0, 0.8, clink),
            (0, 0.5, thud(170, 0.2, 0.8, 1800)),
            (0.13, 0.2, wood(900, 0.1)),
            (0.22, 0.1, wood(1000, 0.1)),
        ),
        0.2,
        0.9,
    )


def hit_tree():
    return wet(mix(0.9, (0, 1, wood(210, 0.3)), (0, 0.6, thud(120, 0.3, 0.2)), (0.01, 0.35, shaft())), 0.18, 0.8)


def hit_land():
    return wet(
        mix(
            0.6,
            (0, 0.9, thud(88, 0.4, 0.7, 900)),
            (0.02, 0.12, colour(noise(0.25), band(3500, 0.9)) * curve(0.25, (0, 0), (0.02, 1), (0.25, 0))),
        ),
        0.1,
        0.5,
    )


def hit_critical():
    return wet(
        mix(1.3, (0, 1, thud(64, 0.8, 0.5)), (0, 0.5, wood(250, 0.2)), *chord(bell, "D5 A5", 0.02, 0.3, length=1.0)),
        0.3,
        1.2,
    )


def hit_close():
    return wet(
        mix(
            0.6,
            (0, 1, thud(82, 0.45, 0.55, 480)),
            (0, 0.4, whoosh(0.12, 1800, 500, 0.1)),
            (0.012, 0.3, wood(180, 0.15, 0.3)),
        ),
        0.1,
        0.5,
    )


def hit_far():
    x = wet(mix(0.7, (0, 1, thud(76, 0.5, 0.5, 380))), 0.7, 1.6, 1200)
    return colour(x, low(900, 1))


def step(number):
    grass = colour(noise(0.2), band(2400 + 300 * number, 1.1)) * curve(
        0.2, (0, 0), (0.03, 1), (0.08, 0.35), (0.11, 0.6), (0.2, 0)
    )
    return mix(0.25, (0, 0.5, thud(70 + 6 * number, 0.2, 0.3, 350)), (0.01, 0.14, grass))


def title_jingle():
    """Draw, release, and the chord where the arrow strikes: as the logo lands, and soon enough for a short title."""
    horn = lambda f, length: strings(f, length, 0.04, length * 0.7, 1900)
    return wet(
        mix(
            2.8,
            (0, 0.25, creaks(0.32, 14, 0.6)),
            (0.35, 0.8, twang(98, 0.5)),
            (0.35, 0.35, whoosh(0.45, 2600, 900, 0.2)),
            (0.75, 0.6, wood(210, 0.3)),
            (0.75, 0.9, drum(55, 1.2, 0.3)),
            *chord(horn, "D3 A3 D4 F#4 A4", 0.75, 1.2, 0, length=1.9),
            *run(string, "D4 A4 D5 F#5 A5 D6", 0.05, 0.45, 0.78, length=1.9),
            (1.15, 0.35, flute(note("A5"), 0.3)),
            (1.4, 0.4, flute(note("F#5"), 1.1)),
        ),
        0.3,
        1.8,
    )


INTERFACE = {
    "XRay": x_ray,
    "ResultCountCoin": count_coin,
    "ResultCountPoint": count_point,
    "ResultGetBadge": badge,
    "ResultSignal": result_signal,
    "ItemAppear": item_appear,
    "ItemGet": item_get,
    "ItemAll": item_all,
    "DuelMatchStart": match_start,
    "DuelMatchSearch": match_search,
    "DuelMatchDone": match_done,
    "DuelSelectAnimal": select_animal,
    "DuelSelectFinish": select_finish,
    "DuelResult": duel_result,
    "UpgradeXP": upgrade_xp,
    "UpgradeSuccess": upgrade_success,
    "TopNotification": notification,
    "BagAppear": bag_appear,
    "RankUp": rank_up,
    "ButtonTap": button_tap,
    "PopupOpen": popup_open,
    "TitleJingle": title_jingle,
}
HUNT = {
    "FleeWarning": flee_warning,
    "FlyArrow": fly_arrow,
    "BowReady": bow_ready,
    "BowReadyHold": bow_hold,
    "BowShot": bow_shot,
    "ComHit": hit_something,
    "BowReload": bow_reload,
    "BowShotCancel": bow_cancel,
    "BowHitStone": hit_stone,
    "BowHitTree": hit_tree,
    "BowHitLand": hit_land,
    "ComHitCritical": hit_critical,
    "BowLastShoot": last_shoot,
    "BowLastArrow": last_arrow,
    "BowLastFly": last_fly,
    "HitCloseRange": hit_close,
    "HitLongRange": hit_far,
    **{f"Walk{i + 1}": lambda i=i: step(i) for i in range(4)},
}
LOOPS = {"ResultCountCoin", "ResultCountPoint", "DuelMatchSearch", "BowReadyHold"}
LOUDNESS = -18  # LUFS
# By how many decibels some are quieter.
QUIETER = {
    "ButtonTap": 5,
    "PopupOpen": 4,
    "ResultCountCoin": 6,
    "ResultCountPoint": 6,
    "BowReadyHold": 10,
    "BowReady": 5,
    "BowReload": 4,
    "BowShotCancel": 5,
    "HitLongRange": 3,
    "DuelMatchSearch": 4,
    "Walk1": 7,
    "Walk2": 7,
    "Walk3": 7,
    "Walk4": 7,
}
