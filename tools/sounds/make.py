#!/usr/bin/python3
"""Makes every sound of the game, into content/.

    tools/sounds/make.py            all of them
    tools/sounds/make.py BowShot    only these

Its packages: apt-get install $(cat tools/sounds/packages.txt). Prints length, peak and loudness of each."""

import pathlib
import subprocess
import sys
import zlib

import numpy as np

import ambience
import animals
import effects
import music
from synth import RATE, colour, high, low, rng, swell

TARGET = pathlib.Path(__file__).resolve().parents[2] / "content"


def as_heard(f):
    """How loud the ear perceives each frequency, as modelled by ITU-R BS.1770."""
    z = np.exp(-2j * np.pi * f / 48000)
    head = (1.53512486 - 2.69169619 * z + 1.19839281 * z**2) / (1 - 1.69065929 * z + 0.73248077 * z**2)
    bass = (1 - 2 * z + z**2) / (1 - 1.99004745 * z + 0.99007225 * z**2)
    return np.abs(head * bass)


def loudness(x):
    """In LUFS, as ffmpeg's ebur128 measures it: over all of the sound, but not its silence."""
    length, step = int(0.4 * RATE), int(0.1 * RATE)
    missing = max(length - x.shape[-1], 0)  # what is shorter counts as one block
    heard = colour(np.pad(np.atleast_2d(x), ((0, 0), (0, missing))), as_heard)
    sums = np.concatenate(([0], np.cumsum((heard**2).sum(axis=0))))
    power = (sums[length::step] - sums[:-length:step]) / length
    power = power[power > 10 ** ((-70 + 0.691) / 10)]
    return 10 * np.log10(power[power > power.mean() / 10].mean()) - 0.691


def rounded(x):
    """Compresses peaks above 0.6 softly, so that none is clipped and knocks keep their punch."""
    over = np.maximum(np.abs(x) - 0.6, 0)
    return np.sign(x) * (np.minimum(np.abs(x), 0.6) + 0.3 * np.tanh(over / 0.3))


def brought_to(wanted, x):
    """Brings a sound to this loudness, and makes up for what the compressed peaks have lost."""
    gain = wanted - loudness(x)
    for _ in range(6):
        gain += wanted - loudness(rounded(x * 10 ** (gain / 20)))
    return rounded(x * 10 ** (gain / 20))


def without_silence(x):
    """Cuts off the inaudible end."""
    heard = np.nonzero(np.abs(x) > np.abs(x).max() / 700)[0]
    return swell(x[: heard[-1] + RATE // 20], 0, 0.05)


def write(folder, name, x, wanted, quality):
    x = colour(np.atleast_2d(x), high(32))
    x = brought_to(wanted, x)
    file = TARGET / folder / f"{name}.ogg"
    file.parent.mkdir(parents=True, exist_ok=True)
    command = f"oggenc -Q -r -B 16 -C {len(x)} -R {RATE} -q {quality} --serial 1 -o".split()
    subprocess.run([*command, file, "-"], input=(x.T * 32767).round().astype("<i2").tobytes(), check=True)
    peak, size = np.abs(x).max(), file.stat().st_size / 1000
    print(f"{name:18} {x.shape[1] / RATE:6.2f} s  peak {peak:.2f}  {loudness(x):6.1f} LUFS  {size:6.1f} kB")


def everything():
    """Folder, name, maker, loudness and quality of each sound."""
    for folder, table in (("UI", effects.INTERFACE), ("Hunt", effects.HUNT), ("Animal", animals.ANIMALS)):
        for name, make in table.items():
            yield f"resources/Sound/{folder}", name, make, effects.LOUDNESS - effects.QUIETER.get(name, 0), 3
    for folder, table in (("resources/Sound/Music", music.MUSIC), ("bundles/huntmusic", music.HUNTS)):
        for name, make in table.items():
            yield folder, name, make, music.LOUDNESS, 2
    for name, make in ambience.GROUNDS.items():
        yield f"bundles/map{name.lower()}", f"{name}Ambience", make, ambience.LOUDNESS, 0


def main():
    chosen = set(sys.argv[1:])
    for folder, name, make, wanted, quality in everything():
        if chosen and name not in chosen:
            continue
        rng.bit_generator.state = np.random.PCG64(zlib.crc32(name.encode())).state  # the same sound from every run
        x = make()
        if folder.startswith("resources/Sound/") and not folder.endswith("Music") and name not in effects.LOOPS:
            x = without_silence(x)
        write(folder, name, x, wanted, quality)


main()
