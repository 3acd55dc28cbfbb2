#!/usr/bin/env python3
"""Says how loud every sound is in the game, in LU above its music: of short ones their loudest 0.4 s, of music all of it.

    tools/sounds/loudness.py
"""
import sys

import numpy as np

import files
from make_sounds import CONTENT

MUSIC_IN_GAME = .25  # how loud the game plays it


def weighted(samples, rate):
    """As ears weigh it (ITU-R BS.1770): less bass, more treble."""
    def response(b, a):
        z = np.exp(-2j * np.pi * np.fft.rfftfreq(len(samples), 1 / rate) / rate)
        return np.polyval(b[::-1], z) / np.polyval(a[::-1], z)

    def second_order(hertz, quality, top, middle, low):
        k = np.tan(np.pi * hertz / rate)
        size = 1 + k / quality + k * k
        b = ((top + middle * k / quality + low * k * k) / size, 2 * (low * k * k - top) / size,
             (top - middle * k / quality + low * k * k) / size)
        return b, (1, 2 * (k * k - 1) / size, (1 - k / quality + k * k) / size)

    gain = 10 ** (4 / 20)
    shelf = second_order(1682, .7072, gain, gain ** .5, 1)
    high_pass = second_order(38.1, .5003, 1, 0, 0)
    return np.fft.irfft(np.fft.rfft(samples) * response(*shelf) * response(*high_pass), len(samples))


def loudness(path):
    """The loudest 0.4 s, and the whole without its pauses."""
    rate, channels = files.read(path)
    power = weighted(np.pad(channels[0], (0, rate // 2)), rate) ** 2
    tenths = power[:len(power) // (rate // 10) * (rate // 10)].reshape(-1, rate // 10).mean(1)
    blocks = np.convolve(tenths, np.ones(4) / 4, "valid")
    heard = blocks[blocks > blocks.mean() / 10]
    return tuple(10 * np.log10(value) - .691 for value in (blocks.max(), heard.mean()))


def main():
    music = {path.stem: loudness(path)[1] + 20 * np.log10(MUSIC_IN_GAME) for path in (CONTENT / "music").iterdir()}
    usual = np.mean(list(music.values()))
    table = {name: value - usual for name, value in music.items()}
    table |= {path.stem: loudness(path)[0] - usual for kind in ("sounds", "voices") for path in (CONTENT / kind).iterdir()}
    print(f"music: {usual:.1f} LUFS")
    for name, above in sorted(table.items(), key=lambda one: -one[1]):
        print(f"{above:+6.1f}  {name}{' (music)' if name in music else ''}")


if __name__ == "__main__":
    sys.exit(main())
