"""Reads a score: a text in `scores`, called like the file that it becomes.

    Warm Boots
    At home. F major, 4/4, 104 beats a minute, swung

    tune A                                    chords stand above the melody, bar by bar
        F                    | D7
        - c5 f5:2 e5 c5 a4:2 | c5:3 a4 f#4:2 -:2

    players rhythm                            who play the same in several sections
        upright     mf  bass 1...5..<

    play A, softly: a whistle with strings    one section after the other; "loudly" is for a finale
        rhythm
        whistle     f   tune
        + trumpet   mp  tune below            with a plus: joins in when the fight is hot

Bars are of quarters or of eighths: 5/4, 7/8. The second line may say "swung" or "lightly swung", "in a cave" and "once" (it
doesn't begin again). A tune of another score with such bars goes by both names: "play cavern_frost A". Each player has a
dynamic, from pp to ff, and then what to play:

    tune           the melody; "8va" an octave above it, "8vb" below it; "below" a second voice of the chord's tones
    c5:2 -         notes: a C lasts two eighths (one if it says nothing), "-" is a rest, alone in a bar for all of it;
                   ' after a note makes it short, ^ loud
    bass 1...5..<  for each eighth: 1 root, 3 third, 5 fifth, 8 octave, < half a tone below the next bar's root, > above it
    chords 4...    the whole chord for so many eighths
    strum D.DU     the same one string after the other, Down or Up; x is damped
    broken 1232    the chord's tones one by one from its lowest; 4 is the first an octave higher
    ..7...75       drums: signs share their bar equally, 1 is soft and 9 loud

Patterns begin again when they are through; "1...5... x3 | 1.3.5.<." lasts four bars. A line that begins with | goes on with
the one above.
"""
import re
from functools import lru_cache
from pathlib import Path
from typing import NamedTuple

FOLDER = Path(__file__).resolve().parent / "scores"
STEPS = dict(c=0, d=2, e=4, f=5, g=7, a=9, b=11)
KINDS = {"": (0, 4, 7), "m": (0, 3, 7), "sus": (0, 5, 7), "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "6": (0, 4, 7, 9),
         "m6": (0, 3, 7, 9), "m7b5": (0, 3, 6, 10), "dim": (0, 3, 6, 9)}
DYNAMICS = dict(ff=3, f=0, mf=-3.5, mp=-7, p=-10.5, pp=-14)  # how much louder than a melody, in LU
WHOLE = {None: 0, "softly": -.6, "loudly": .7}  # a section beside the others: more, and players reach for the volume


class Chord(NamedTuple):
    tones: tuple  # half tones above C, the root first
    bass: int


class Note(NamedTuple):
    at: float  # in eighths, like its length
    length: float
    pitch: int  # in half tones; 60 is the middle C
    vigour: float = .8
    late: float = 0  # seconds


class Part(NamedTuple):
    player: str
    dynamic: float
    joins_in: bool
    how: str
    text: str


class Section(NamedTuple):
    title: str
    dynamic: float
    size: int  # eighths in a bar
    chords: list  # for each bar those that share it
    melody: list
    parts: list
    after: Chord  # with which the next section begins

    def chord_at(self, eighth):
        if eighth >= self.length:
            return self.after
        bar = self.chords[int(eighth // self.size)]
        return bar[int(eighth % self.size / self.size * len(bar))]

    @property
    def length(self):
        return len(self.chords) * self.size


def tone(name):
    return (STEPS[name[0].lower()] + name.count("#") - name[1:].count("b")) % 12


def read_chord(symbol):
    root, kind, bass = re.fullmatch(r"([A-G][#b]?)([^/]*)(?:/(.+))?", symbol).groups()
    return Chord(tuple((tone(root) + step) % 12 for step in KINDS[kind]), tone(bass or root))


def read_notes(text, size):
    notes = []
    for count, bar in enumerate(text.split("|")):
        at = 0
        for word in bar.split() if bar.strip() != "-" else ():
            name, octave, short, loud, length = re.fullmatch(r"(-|[a-g][#b]?)(\d?)('?)(\^?)(?::([\d.]+))?", word).groups()
            if name != "-":
                pitch = 12 * int(octave) + 12 + STEPS[name[0]] + name.count("#") - name[1:].count("b")
                notes.append(Note(count * size + at, .45 if short else float(length or 1), pitch, 1 if loud else .8))
            at += float(length or 1)
        if at not in (0, size):
            raise ValueError(f"{at:g} of {size} eighths: {bar}")
    return notes


def read_part(line):
    joins_in, player, dynamic, text = re.fullmatch(r"(\+ )?(\w+) +([mpf]+) +(.+)", line).groups()
    how = text.split()[0]
    has_name = how in ("tune", "bass", "chords", "strum", "broken")
    how, text = (how, text[len(how):].strip()) if has_name else ("own", text)
    return Part(player, DYNAMICS[dynamic], bool(joins_in), how, text)


class Score:
    def __init__(self, name):
        text = re.sub(r"\n +\|", " |", (FOLDER / f"{name}.txt").read_text().strip())
        blocks = [block.split("\n") for block in text.split("\n\n")]
        self.title, self.about = blocks[0]
        count, unit = re.search(r"(\d)/([48])", self.about).groups()
        self.size = int(count) * 8 // int(unit)  # eighths in a bar
        self.pace = int(re.search(r"(\d+) beats a minute", self.about)[1])
        self.swing = .56 if "lightly swung" in self.about else .62 if "swung" in self.about else .5
        self.is_in_a_cave, self.loops = "in a cave" in self.about, "once" not in self.about
        self.tunes, self.players, self.sections = {}, {}, []
        for head, *lines in blocks[1:]:
            kind, name, how, title = re.fullmatch(r"(\w+) ([^:,]+)(?:, (\w+))?(?:: (.+))?", head).groups()
            lines = [line.strip() for line in lines]
            if kind == "tune":
                self.tunes[name] = " | ".join(lines[::2]), " | ".join(lines[1::2])
            elif kind == "players":
                self.players[name] = self.read_parts(lines)
            else:
                self.sections.append(self.read_section(name, WHOLE[how], title, lines))
        self.sections = [section._replace(after=following.chords[0][0])
                         for section, following in zip(self.sections, self.sections[1:] + self.sections[:1])]

    def read_parts(self, lines):
        return [part for line in lines for part in self.players.get(line) or [read_part(line)]]

    def read_section(self, name, dynamic, title, lines):
        other, _, tune = name.rpartition(" ")
        chords, melody = (read(other) if other else self).tunes[tune]
        chords = [[read_chord(symbol) for symbol in bar.split()] for bar in chords.split("|")]
        notes = read_notes(melody, self.size)
        return Section(f"{tune}: {title}", dynamic, self.size, chords, notes, self.read_parts(lines), None)

    @property
    def bars(self):
        return sum(len(section.chords) for section in self.sections)


@lru_cache(None)
def read(name):
    return Score(name)
