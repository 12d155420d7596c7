"""Instruments and tools from which every sound of the game is made: numpy arrays of samples at RATE,
one row per channel or a single row for mono.

Pieces that loop are mixed into a ring (`Ring`): what rings on past the end is heard at the start, so
there is no seam."""

import numpy as np

RATE = 44100
rng = np.random.default_rng()


def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def note(name):
    """The frequency of "A4", "F#3" or "Bb2"."""
    steps = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}[name[0]]
    steps += name.count("#") - name[1:].count("b")
    return 440.0 * 2 ** ((steps - 9 + 12 * (int(name[-1]) - 4)) / 12)


# --- shaping ---


def swell(x, attack, release):
    """Soft start and end; keeps clicks away."""
    x = np.array(x, dtype=float)
    n, m = min(int(attack * RATE), x.shape[-1]), min(int(release * RATE), x.shape[-1])
    if n:
        x[..., :n] *= np.sin(np.linspace(0, np.pi / 2, n)) ** 2
    if m:
        x[..., -m:] *= np.cos(np.linspace(0, np.pi / 2, m)) ** 2
    return x


def colour(x, gain):
    """Filters by a function from frequencies to gains. Circular, so rings stay seamless."""
    n = x.shape[-1]
    return np.fft.irfft(np.fft.rfft(x) * gain(np.maximum(np.fft.rfftfreq(n, 1 / RATE), 1e-3)), n)


def low(cutoff, order=2):
    return lambda f: 1 / np.sqrt(1 + (f / cutoff) ** (2 * order))


def high(cutoff, order=2):
    return lambda f: 1 / np.sqrt(1 + (cutoff / f) ** (2 * order))


def band(centre, octaves):
    return lambda f: np.exp(-((np.log2(f / centre) / octaves) ** 2) * 2)


def noise(length):
    return rng.standard_normal(int(length * RATE))


def curve(length, *points):
    """Straight lines through (second, value) points."""
    return np.interp(seconds(length), *zip(*points))


# --- instruments: all return mono ---


def struck(frequency, length, partials, attack=0.002):
    """Sine partials (ratio, level, seconds to fade to a third) that ring out."""
    t = seconds(length)
    x = sum(
        level * np.exp(-t / fade) * np.sin(2 * np.pi * frequency * ratio * t)
        for ratio, level, fade in partials
        if frequency * ratio < 16000
    )
    return swell(x, attack, min(0.05, length / 4))


def string(frequency, length=2.5, bright=0.5, warmth=1.0):
    """A plucked gut string: harp, lute or guitar by its brightness."""
    body = min(1.6, 160 / frequency + 0.35) * warmth
    partials = [
        (k * np.sqrt(1 + 0.00008 * k * k), np.sin(np.pi * k * 0.23) * bright ** (k - 1) / k**0.4, body / k**0.7)
        for k in range(1, 22)
    ]
    return struck(frequency, length, partials, 0.003)


def kalimba(frequency, length=1.6):
    return struck(frequency, length, [(1, 1, 0.5), (2.01, 0.12, 0.25), (5.4, 0.16, 0.05), (8.9, 0.05, 0.02)], 0.0015)


def marimba(frequency, length=1.0):
    return struck(frequency, length, [(1, 1, 0.28), (3.95, 0.22, 0.07), (9.2, 0.07, 0.025)], 0.0015)


def bell(frequency, length=2.5):
    return struck(
        frequency,
        length,
        [(1, 1, 0.9), (2.0, 0.35, 0.6), (2.76, 0.25, 0.35), (5.4, 0.12, 0.15), (8.1, 0.05, 0.08)],
        0.002,
    )


def wood(frequency, length=0.25, hardness=1.0):
    """A knock on wood."""
    click = colour(noise(length), band(frequency * 2.5, 0.8)) * np.exp(-seconds(length) / 0.006)
    tone = struck(frequency, length, [(1, 1, 0.035), (2.7, 0.5, 0.018), (4.6, 0.3 * hardness, 0.01)], 0.0005)
    return swell(tone + 0.8 * hardness * click / max(np.abs(click).max(), 1e-9) * 0.5, 0.0005, 0.02)


def drum(frequency=62, length=1.0, skin=0.25):
    """A soft frame drum."""
    t = seconds(length)
    fall = frequency * (1 + 0.9 * np.exp(-t / 0.03))
    tone = np.sin(2 * np.pi * np.cumsum(fall) / RATE) * np.exp(-t / 0.22)
    slap = colour(noise(length), band(420, 1.2)) * np.exp(-t / 0.03)
    return swell(tone + skin * slap / np.abs(slap).max(), 0.003, 0.1)


def shaker(length=0.12, level=1.0):
    x = colour(noise(length), band(7000, 0.7))
    return level * swell(x / np.abs(x).max(), length * 0.35, length * 0.6)


def flute(frequency, length, breath=0.05):
    """A wooden flute: slow start, some air, vibrato that comes in late."""
    t = seconds(length)
    vibrato = 1 + 0.004 * np.sin(2 * np.pi * 4.8 * t) * np.clip((t - 0.35) / 0.6, 0, 1)
    glide = 1 - 0.012 * np.exp(-t / 0.035)
    phase = 2 * np.pi * np.cumsum(frequency * vibrato * glide) / RATE
    x = np.sin(phase) + 0.22 * np.sin(2 * phase) + 0.1 * np.sin(3 * phase) + 0.02 * np.sin(4 * phase)
    air = colour(noise(length), band(frequency * 2, 1.0))
    return swell(x + breath * air / air.std(), 0.07, min(0.25, length / 3)) * curve(
        length, (0, 0.8), (length * 0.3, 1), (length, 0.75)
    )


def strings(frequency, length, attack=0.9, release=1.2, dark=900):
    """A soft bowed section: a few players, never quite together."""
    t = seconds(length)
    x = np.zeros(len(t))
    for cents in (-7, -3, 0, 4, 8):
        f = frequency * 2 ** (cents / 1200)
        drift = 1 + 0.0012 * np.sin(2 * np.pi * rng.uniform(3.5, 5.5) * t + rng.uniform(0, 6))
        phase = 2 * np.pi * np.cumsum(f * drift) / RATE + rng.uniform(0, 6)
        for k in range(1, int(min(14, 7000 / f)) + 1):
            x += np.sin(k * phase) / k * low(dark)(k * f)
    return swell(x / 5, attack, release)


def breeze(path, width=0.4):
    """Noise whose centre follows `path` (frequencies, one a sample): air, whooshes, a flying arrow."""
    real, imaginary = (colour(rng.standard_normal(len(path)), low(path.mean() * width / 2)) for _ in range(2))
    phase = 2 * np.pi * np.cumsum(path) / RATE
    x = real * np.cos(phase) + imaginary * np.sin(phase)
    return x / x.std() / 3


# --- putting things together ---


def mix(length, *parts):
    """Mono: (second, level, sound) each."""
    out = np.zeros(int(length * RATE))
    for at, level, sound in parts:
        start = int(at * RATE)
        sound = sound[: len(out) - start]
        out[start : start + len(sound)] += level * sound
    return swell(out, 0, 0.03)


def room(length=1.2, dark=3500):
    """The echo of a clearing: two channels of fading noise."""
    t = seconds(length)
    tail = np.array([colour(noise(length), low(dark, 1)) for _ in range(2)]) * np.exp(-t / (length / 5))
    tail = swell(tail, 0.012, length / 3)
    return tail / np.sqrt((tail**2).sum(axis=1, keepdims=True))


def wet(x, amount=0.18, length=0.9, dark=4000):
    """Mono sound in a small room, mono again; grows by the room's length."""
    tail = room(length, dark)[0]
    n = len(x) + len(tail)
    echo = np.fft.irfft(np.fft.rfft(x, n) * np.fft.rfft(tail, n), n)
    return swell(np.pad(x, (0, len(tail))) + amount * echo, 0, 0.1)


class Ring:
    """A stereo piece that loops."""

    def __init__(self, length):
        self.length = length
        self.dry = np.zeros((2, int(length * RATE)))
        self.send = np.zeros((2, int(length * RATE)))

    def add(self, at, level, sound, pan=0.0, echo=0.2):
        """pan from -1 (left) to 1 (right)."""
        angle = (pan + 1) * np.pi / 4
        places = (int(at * RATE) + np.arange(sound.shape[-1])) % self.dry.shape[1]
        for channel, gain in enumerate((np.cos(angle), np.sin(angle))):
            np.add.at(self.dry[channel], places, level * gain * sound)
            np.add.at(self.send[channel], places, echo * level * gain * sound)

    def render(self, room_length=2.2, dark=3000, air=1.5):
        """With its echo; `air` lifts what lies above the tune."""
        n = self.dry.shape[1]
        tail = np.zeros((2, n))
        tail[:, : int(room_length * RATE)] = room(room_length, dark)
        x = self.dry + np.fft.irfft(np.fft.rfft(self.send) * np.fft.rfft(tail), n)
        return colour(x, lambda f: 1 + air * high(1500, 1)(f))
