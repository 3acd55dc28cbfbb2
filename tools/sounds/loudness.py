#!/usr/bin/python3
"""Says how loud all is in the game, in LUFS: of short sounds their loudest 0.4 s, of music each section.

    tools/sounds/loudness.py
"""
import sys

import numpy as np

import desk
import files
import score
from make_sounds import CONTENT

MUSIC_IN_GAME = -12  # how loud the game plays it


def sections(name):
    """Of the theme, and of the whole when the fight is hot."""
    rate, channels = files.read(CONTENT / "music" / f"{name}.opus")
    music = score.read(name)
    edges = np.cumsum([0] + [len(section.chords) for section in music.sections]) * channels.shape[1] // music.bars
    theme, joining_in = channels[[0, -1]], channels[1:-1]
    for samples in (theme, *(theme + layer for layer in joining_in)):
        yield [desk.loudness(samples[:, start:end], rate)[1] + MUSIC_IN_GAME for start, end in zip(edges, edges[1:])]


def main():
    for path in sorted((CONTENT / "music").iterdir()):
        theme, *hot = (" ".join(f"{value:.1f}" for value in each) for each in sections(path.stem))
        print(f"{path.stem:20} {theme}{''.join(f' | hot: {each}' for each in hot)}")
    sounds = {path.stem: files.read(path) for kind in ("sounds", "voices") for path in (CONTENT / kind).iterdir()}
    table = {name: desk.loudness(channels, rate)[0] for name, (rate, channels) in sounds.items()}
    for name, value in sorted(table.items(), key=lambda one: -one[1]):
        print(f"{value:6.1f}  {name}")


if __name__ == "__main__":
    sys.exit(main())
