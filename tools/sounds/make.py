#!/usr/bin/env python3
"""Makes every sound of the game: content/resources/Sound/*/*.ogg.

    tools/sounds/make.py            all of them
    tools/sounds/make.py BowShot    only these

Needs python3-numpy and vorbis-tools. Prints length, peak and loudness of each."""

import pathlib
import subprocess
import sys
import zlib

import numpy as np

import effects
import music
from synth import RATE, colour, high, low, rng, swell

TARGET = pathlib.Path(__file__).resolve().parents[2] / "content/resources/Sound"


def loudness(x):
    """Decibels of the loudest 0.4 seconds, as an ear would weigh them."""
    heard = colour(np.atleast_2d(x), lambda f: high(150, 1)(f) * low(9000, 1)(f) * (1 + 0.6 * high(1800)(f)))
    power = np.pad((heard**2).sum(axis=0), (0, int(0.4 * RATE)))
    sums = np.cumsum(power)
    window = int(0.4 * RATE)
    return 10 * np.log10((sums[window:] - sums[:-window]).max() / window + 1e-12)


def rounded(x):
    """Peaks above 0.6 are bent, so that none leaves the range and knocks keep their punch."""
    over = np.maximum(np.abs(x) - 0.6, 0)
    return np.sign(x) * (np.minimum(np.abs(x), 0.6) + 0.3 * np.tanh(over / 0.3))


def without_silence(x):
    """Ends where nothing can be heard any more."""
    heard = np.nonzero(np.abs(x) > np.abs(x).max() / 700)[0]
    return swell(x[: heard[-1] + RATE // 20], 0, 0.05)


def write(folder, name, x, wanted, quality):
    x = colour(np.atleast_2d(x), high(32))
    x = rounded(x * 10 ** ((wanted - loudness(x)) / 20))
    file = TARGET / folder / f"{name}.ogg"
    file.parent.mkdir(parents=True, exist_ok=True)
    command = f"oggenc -Q -r -B 16 -C {len(x)} -R {RATE} -q {quality} --serial 1 -o".split()
    subprocess.run([*command, file, "-"], input=(x.T * 32767).round().astype("<i2").tobytes(), check=True)
    peak, size = np.abs(x).max(), file.stat().st_size / 1000
    print(f"{folder}/{name:18} {x.shape[1] / RATE:6.2f} s  peak {peak:.2f}  {loudness(x):6.1f} dB  {size:6.1f} kB")


def main():
    chosen = set(sys.argv[1:])
    sounds = [("UI", effects.INTERFACE, 3), ("Hunt", effects.HUNT, 3), ("Music", music.MUSIC, 2)]
    for folder, name, make, quality in [(f, name, make, q) for f, table, q in sounds for name, make in table.items()]:
        if chosen and name not in chosen:
            continue
        rng.bit_generator.state = np.random.PCG64(zlib.crc32(name.encode())).state  # the same sound from every run
        x = make()
        if folder != "Music" and name not in effects.LOOPS:
            x = without_silence(x)
        write(folder, name, x, music.LOUDNESS.get(name, -17 - effects.QUIETER.get(name, 0)), quality)


main()
