"""What each player plays in a section: from the score's patterns and chords to notes."""
import re

from score import Note, read_notes

# The lowest tone that each takes for chords: thirds further down are mud.
LOWEST = dict(accordion=58, horn=53, strings=55, pizzicato=60, marimba=60, kalimba=60, celesta=67, glass=60, ukulele=60,
              dulcimer=58, bells=72, clarinet=57, bassoon=50, trumpet=58, fiddle=60, whistle=72)
STRINGS = dict(ukulele=(67, 60, 64, 69), dulcimer=(55, 62, 67, 71), pizzicato=(55, 62, 69, 76))


def written_out(pattern):
    """Its bars: "1... x3 | 1.5." are four."""
    bars = [re.fullmatch(r"\s*(\S+)(?: x(\d+))?\s*", bar).groups() for bar in pattern.split("|")]
    return [bar for bar, times in bars for _ in range(int(times or 1))]


def signs(section, pattern):
    """(eighth, sign) of all but the rests."""
    pattern = "".join(written_out(pattern))
    return [(at, sign) for at in range(section.length) if (sign := pattern[at % len(pattern)]) != "."]


def tune(section, how, player):
    notes = section.melody
    if "below" in how:
        def next_below(note):
            tones = section.chord_at(note.at).tones
            return next(pitch for pitch in range(note.pitch - 3, note.pitch - 13, -1) if pitch % 12 in tones)
        notes = [note._replace(pitch=next_below(note)) for note in notes]
    octaves = how.count("8va") - how.count("8vb")
    return [note._replace(pitch=note.pitch + 12 * octaves) for note in notes]


def own(section, text, player):
    notes = read_notes(text, section.size)
    size = section.size * (text.count("|") + 1)
    return [note._replace(at=note.at + again) for again in range(0, section.length, size) for note in notes
            if note.at + again < section.length]


def bass(section, pattern, player):
    lowest = 33 if player == "tuba" else 36
    notes, played = [], signs(section, pattern)
    for (at, sign), (after, _) in zip(played, played[1:] + [(section.length, "")]):
        chord = section.chord_at(at)
        goal = section.chord_at(at // section.size * section.size + section.size).bass
        third, fifth = chord.tones[1], chord.tones[2] if chord.bass == chord.tones[0] else chord.tones[0]
        wanted = {"1": chord.bass, "8": chord.bass, "3": third, "5": fifth, "<": goal - 1, ">": goal + 1}[sign]
        pitch = lowest + (wanted - lowest) % 12 + (12 if sign == "8" else 0)
        if sign in "<>":  # right beside where it leads to
            pitch = lowest + (goal - lowest) % 12 + (1 if sign == ">" else -1)
        notes.append(Note(at, .85 * min(4, after - at), pitch, .85 if at % section.size == 0 else .75))
    return notes


def voicing(chord, lowest, before):
    """Three tones of the chord that are near to the three before."""
    tones = chord.tones if len(chord.tones) == 3 else (chord.tones[1], chord.tones[3], chord.tones[0])
    middle = lowest + 6

    def far(pitch):
        return min(abs(pitch - near) for near in before) + .15 * abs(pitch - middle)
    return sorted(min((pitch for pitch in range(lowest - 2, lowest + 15) if pitch % 12 == tone), key=far) for tone in tones)


def voicings(section, moments, player):
    """At each moment three tones of its chord, by small steps from those before."""
    lowest = LOWEST[player]
    voices = [lowest + 2, lowest + 6, lowest + 10]
    for at in moments:
        voices = voicing(section.chord_at(at), lowest, voices)
        yield voices


def held_chords(section, pattern):
    """(eighth, how long), but no longer than the harmony lasts: players go along with it."""
    for at, sign in signs(section, pattern):
        end = min(at + int(sign), section.length)
        while at < end:
            change = next((later for later in range(at + 1, end) if section.chord_at(later) != section.chord_at(at)), end)
            yield at, change - at
            at = change


def chords(section, pattern, player):
    held = list(held_chords(section, pattern))
    return [Note(at, .95 * length, pitch, .6)
            for (at, length), voices in zip(held, voicings(section, [at for at, _ in held], player)) for pitch in voices]


def broken(section, pattern, player):
    played = signs(section, pattern)
    return [Note(at, 2, voices[(int(sign) - 1) % 3] + (int(sign) - 1) // 3 * 12, .65)
            for (at, sign), voices in zip(played, voicings(section, [at for at, _ in played], player))]


def strum(section, pattern, player):
    """The hand finds the nearest frets."""
    notes = []
    for at, sign in signs(section, pattern):
        tones = section.chord_at(at).tones
        frets = [next(pitch for pitch in range(open_, open_ + 12) if pitch % 12 in tones) for open_ in STRINGS[player]]
        for i, pitch in enumerate(frets[::-1][:3] if sign == "U" else frets):
            notes.append(Note(at, .25 if sign == "x" else 1.7, pitch, (.7 if sign == "D" else .52) - .04 * i, .01 * i))
    return notes


def drums(section, rhythm):
    bars = written_out(rhythm)
    rows = [bars[bar % len(bars)] for bar in range(len(section.chords))]
    return [Note((bar + i / len(row)) * section.size, 0, 0, int(sign) / 9)
            for bar, row in enumerate(rows) for i, sign in enumerate(row) if sign != "."]


HOW = dict(tune=tune, own=own, bass=bass, chords=chords, broken=broken, strum=strum)


def notes_of(section, part, is_drum):
    return drums(section, part.text) if is_drum else HOW[part.how](section, part.text, part.player)
