#!/usr/bin/env python3
"""Reads scores as a teacher of harmony would, and says where to look again. Ears have the last word.

    tools/sounds/proofread.py hub zone_
"""
import sys
from itertools import combinations

import score
from arrange import notes_of
from instruments import DRUMS

NAMES = "C C# D Eb E F F# G Ab A Bb B".split()


def name_of(pitch):
    return NAMES[pitch % 12]


def foreign(section):
    """Long or stressed notes of the tune that aren't in their chord, and don't go on to the next tone either."""
    stressed = (0, section.size // 2) if section.size == 8 else (0,)
    for note, following in zip(section.melody, section.melody[1:] + [None]):
        counts = note.at % section.size in stressed or note.length >= 2
        goes_on = following and 0 < abs(following.pitch - note.pitch) <= 2
        if counts and not goes_on and note.pitch % 12 not in section.chord_at(note.at).tones:
            yield note.at, f"{name_of(note.pitch)} is foreign to its chord"


def parallels(section, bass):
    """Tune and bass that go the same way in octaves or fifths sound like one."""
    below = {note.at: note for note in bass}
    pairs = [(note, below[note.at]) for note in section.melody if note.at in below]
    for (first, under_first), (second, under_second) in zip(pairs, pairs[1:]):
        apart = {(first.pitch - under_first.pitch) % 12, (second.pitch - under_second.pitch) % 12}
        same_way = (second.pitch - first.pitch) * (under_second.pitch - under_first.pitch) > 0
        if same_way and apart in ({0}, {7}) and second.at - first.at <= section.size / 2:
            yield second.at, f"tune and bass in {'fifths' if apart == {7} else 'octaves'}"


def clashes(one, other):
    """Half a tone between two players, for a beat or more."""
    for note in one:
        for beside in other:
            together = min(note.at + note.length, beside.at + beside.length) - max(note.at, beside.at)
            if together >= 1.9 and abs(note.pitch - beside.pitch) in (1, 11, 13):
                yield max(note.at, beside.at), f"{name_of(note.pitch)} against {name_of(beside.pitch)}"


def remarks(section):
    players = [(part, notes_of(section, part, False)) for part in section.parts if part.player not in DRUMS]
    yield from foreign(section)
    for part, notes in players:
        if part.how == "bass" and not part.joins_in:
            yield from parallels(section, notes)
    for (part, notes), (other, others) in combinations(players, 2):
        for at, what in clashes(notes, others):
            yield at, f"{part.player} and {other.player}: {what}"


def main():
    wanted = tuple(sys.argv[1:]) or ""
    for path in sorted(score.FOLDER.iterdir()):
        if path.stem.startswith(wanted):
            for section in score.read(path.stem).sections:
                for at, what in sorted(set(remarks(section))):
                    print(f"{path.stem}, {section.title}, bar {int(at // section.size) + 1}: {what}")


if __name__ == "__main__":
    main()
