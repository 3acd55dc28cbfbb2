"""The tunes, and the small band that plays them.

A tune is played by sections, each a melody and its chords. A bar is eight steps: a digit is a degree of the major scale
(hex, 8 an octave above 1), "." holds it, "-" is a rest. A bar's chord is the degree of its root; two share the bar.
A tune has two layers of the same length: the theme alone, and what joins in when the fight is hot.
"""
from functools import lru_cache

import numpy as np

from tones import RATE, lay, noise, room, tone

MEADOW = {
    "home": ("1 5 4 5 1 6 25 1", "5.345.8. 7.6.5... 6.456.9. 8.7.5... 5.345.8. 7.6.a... 9.876.7. 8.....--"),
    "home again": ("1 5 4 5 1 6 45 1", "5.345.8. 7.8.9.5. 6.456.8. 9.7.5.7. 8.a.c.a. 8.7.6.8. 6.8.7.9. 8.....--"),
    "hill": ("6 3 4 1 6 2 5 5", "a...9.8. 7...5... 6...7.8. 5....... a...9.8. 9...6... 7.8.9.b. 9.....--"),
    "frogs": ("4 1 5 1 4 1 25 1", "8.8.6.8. 5.3.5.-- 7.7.5.7. 8.a.8.-- 8.8.6.8. a.8.5.3. 4.6.9.7. 8.....--"),
}
BRAVE = {
    "call": ("6 4 1 5 6 1 5 6", "6..76.a. 9..86.8. a...8.5. 9...7.5. 6..76.a. c..ba.8. 9.a.b.9. a.....--"),
    "call again": ("6 4 1 5 6 1 5 6", "6..76.a. 9..86.8. a...8.c. b...9.7. 8..78.a. c..ba.8. 9.8.7.5. 6.....--"),
    "memory": ("1 5 6 3 4 1 2 5", "8...9.a. 9...7.5. 8...7.6. 7....... 6...7.8. a...8.5. 6...8.9. 9.....--"),
    "ride": ("6 6 4 4 5 5 6 5", "6.a.9.a. 8.a.6... 6.a.9.8. 6.8.4... 7.b.a.b. 9.7.5... 6.8.a.8. 9...7.--"),
}
CALM = {
    "evening": ("1 6 4 5 1 3 4 5", "5...3.5. 8...6... 6.5.4.6. 5....... 5...3.5. a...9.7. 8...6.4. 5.....--"),
    "stars": ("4 1 2 6 4 1 5 1", "8...a.8. 5...3... 6...9.6. 8....... 8...a.c. a...8.5. 7...9.7. 8.....--"),
}
# The places between the battles and below the ground. Most begin with the first notes of the meadow's "home", or of the
# brave one's "call": slower, turned over or broken up.
TITLE = {
    "title": ("1 1 5 1 4 2 5 1", "5...3.4. 5...8... 7...6... 5....... 6...4.5. 6...9... 8...7... 5......."),
    "window": ("6 3 4 1 2 6 4 5", "a...8.6. 7...5... 6...8.6. 5....... 9...6.4. 8...6... 6.5.4.6. 5...7..."),
}
ISLANDS = {
    "market": ("1 4 1 5 1 4 5 1", "5.345.8. 6...8... 5.345.a. 9....... c.a.8.5. 6.8.6.4. 5.7.9.7. 8.....--"),
    "pier": ("4 1 2 5 4 1 5 1", "8...6.8. 5.3.5... 4.6.9.6. 7...5... 8...6.8. a...8.5. 7.9.7.5. 8.....--"),
}
EARTH = {
    "roots": ("1 4 6 5 1 4 5 1", "5...3.5. 6...4... 8...6.8. 7....... 8...5.3. 4...6... 5.4.2... 3.....--"),
    "drips": ("6 3 6 3 4 1 2 5", "a.--8.-- 7.--a.-- 8.--6.-- 7.--5.-- 8.--6.-- 5.--8.-- 9.--6.-- 7......."),
}
EMBER = {
    "hearth": ("6 6 4 5 6 2 5 6", "6...7.6. a....... 9...8.6. 7....... 6...7.8. 9...6... 7...5... 6.....--"),
    "simmer": ("4 5 6 6 4 5 1 5", "8.8.6.4. 9.9.7.5. a.8.6... 8....... 8.a.8.6. 9.b.9.7. c...a.8. 9.....--"),
}
FROST = {
    "crystals": ("1 3 4 1 2 6 4 5", "c...a.8. 7...a... 8...6.4. 5....... 9...6... 8...a... 8...6... 7......."),
    "breath": ("6 4 1 5 6 4 5 1", "a....... 8....... 5...8... 9....... a...c... b...8... 9...7... 8.....--"),
}
MOSS = {
    "moss": ("1 5 4 5 1 5 4 1", "8.a98.5. 7...5... 6.876.4. 5.....-- 8.a98.5. 9...7... 8.6.4.6. 8.....--"),
    "stumps": ("6 2 5 1 4 1 25 1", "a.8.6.8. 9.6.4... 7.9.7.5. 8.....-- 6.6.8.6. 5.8.a.8. 9.6.7.5. 8.....--"),
}
GRUMBLE = {
    "grumble": ("6 6 2 6 6 6 5 6", "6.6.5.6. 8...6... 4.4.3.4. 6....... 6.6.5.6. a...8... 7.9.7.5. 6.....--"),
    "stomp": ("4 4 6 6 2 2 5 5", "8...6.4. 8...6.4. a...8.6. a...8.6. b...9.6. b...9.6. 9.7.5.7. 9.....--"),
}
GLOW = {
    "gallery": ("1 6 2 5 1 6 4 5", "5..8..a. a..8..6. 9..6..4. 7..9.... 5..8..c. a..8..6. 6..8..6. 9.....--"),
    "spores": ("4 5 3 6 4 5 1 1", "8.6.8.-- 9.7.9.-- a.7.a.-- c.a.8.-- 8.6.8.a. 9.7.9.b. c.a.8.5. 8.....--"),
}
BAKERY = {
    "buns": ("6 5 4 5 6 5 45 6", "6.8.a.8. 7.9.7... 6.8.6.4. 5.7.5... 6.8.a.c. b.9.7... 8.6.7.9. 6.....--"),
    "steam": ("1 5 6 3 4 1 2 5", "c...a.8. 9...7.5. a...8.6. 7...5... 8...6.8. a...8... 9...6.9. 7.....--"),
}
KEEP = {
    "gate": ("1 1 4 5 1 6 25 1", "555.8.8. a...8... 6.8.b.8. 9.....-- 555.8.8. a...c... b.9.9.7. 8.....--"),
    "crumbs": ("6 3 4 1 6 3 4 5", "a..98.6. 7..65... 8..76.4. 5....... a..98.6. 7..9a... 8.6.8.b. 9.....--"),
}
CELLAR = {
    "shelves": ("6 1 5 2 6 1 5 5", "6.a.8.a. 8.c.a... 7.9.b.9. 9...6... 6.a.8.a. c...a.8. 9.7.9.b. 9.....--"),
    "grudges": ("4 6 5 3 4 6 2 5", "8...b.8. a...8... 9...7.5. 7....... 8...b.a. c...a.8. b.9.6.9. 7.....--"),
}
LABORATORY = {
    "flask": ("1 4 2 5 1 4 5 1", "1.3.5.8. 6.8.6.-- 2.4.6.9. 7.9.7.-- 5.8.a.c. b.8.6.-- 7.9.7.5. 8.....--"),
    "bubbles": ("4 3 2 1 4 3 5 5", "8.6.4.6. 7.5.a.7. 6.4.9.6. 5.3.8.5. b.8.6.8. a.7.5.7. 9.7.5.7. 9...b..."),
}
ENDINGS = {
    "victory": ("1 4 51 -", "555.8.a. d..bd..- c.e.f... ........"),
    "defeat": ("6 4 51 -", "a..98..- 8..76..- 5.7.5... ........"),
}
# The band: colours of the melody in each section, and what the others do in a bar. Bass: degrees above the root.
# Strings: "x" is the whole chord, "/" its next note. Drums: "x" deep, "o" bright, "-" soft. Who has no part is silent.
SILENT = dict(answer=0, soft_drums="........", drums="........", drive="........")
TUNES = {
    "battle_meadow": dict(
        pace=116, key=294, sections=MEADOW, order="home, home again, hill, home, frogs, home again",
        leads="whistle, reed, whistle, whistle, wood, reed", swing=.12, pad=0, answer=.11, bass="1...5...",
        strings="..x...x/", soft_drums="--.-.-.-", drums="x.o.x.ox", drive="..8...8."),
    "battle_brave": dict(
        pace=132, key=262, sections=BRAVE, order="call, call again, memory, ride, call, memory, ride",
        leads="reed, brass, whistle, string, reed, brass, string", swing=0, pad=.05, answer=.11,
        bass="1..1..5.", strings="///x////", soft_drums="x.....-.", drums="x.xox.xo", drive="1.118.11"),
    "calm": dict(
        pace=84, key=262, sections=CALM, order="evening, stars, evening, stars", leads="box, whistle, whistle, box", swing=0,
        pad=.06, bass="1.......", strings="////////"),
    "menu": dict(
        pace=88, key=277, sections=TITLE, order="title, window, title, window", leads="box, whistle, whistle, box", swing=0,
        pad=.06, bass="1.......", strings="//.///./"),
    "hub": dict(
        pace=104, key=262, sections=ISLANDS, order="market, pier, market, market, pier",
        leads="wood, whistle, reed, box, whistle", swing=.12, pad=.03, bass="1...5...", strings="..x...x/",
        soft_drums="....-.-."),
    "cavern_earth": dict(
        pace=80, key=247, sections=EARTH, order="roots, drips, roots, drips", leads="reed, box, whistle, wood", swing=0, pad=.07,
        bass="1.......", strings="/.../..."),
    "cavern_ember": dict(
        pace=92, key=233, sections=EMBER, order="hearth, simmer, hearth, simmer", leads="reed, wood, string, reed", swing=.1,
        pad=.07, bass="1..1....", strings="/.//./..", soft_drums="x......."),
    "cavern_frost": dict(
        pace=76, key=277, sections=FROST, order="crystals, breath, crystals, breath", leads="box, whistle, bell, whistle",
        swing=0, pad=.07, bass="1.......", strings="/./././."),
    "zone_mossy_hall": dict(
        pace=112, key=277, sections=MOSS, order="moss, stumps, moss, stumps, moss", leads="reed, whistle, wood, reed, whistle",
        swing=.14, pad=.03, answer=.11, bass="1...5...", strings="..x...x.", soft_drums="-..-.-.-", drums="x.o.x.o.",
        drive="1...8.1."),
    "zone_grumblers_den": dict(
        pace=104, key=220, sections=GRUMBLE, order="grumble, stomp, grumble, stomp", leads="reed, brass, string, reed", swing=0,
        pad=.06, answer=.12, bass="1.1...5.", strings="x...x...", soft_drums="x...x.-.", drums="x..xx.o.", drive="1.1.1.5."),
    "zone_glow_gallery": dict(
        pace=108, key=277, sections=GLOW, order="gallery, spores, gallery, spores", leads="box, whistle, wood, box", swing=0,
        pad=.06, answer=.1, bass="1..5..1.", strings="/./././/", soft_drums="--.--.-.", drums="x..x..o.", drive="1..1..8."),
    "zone_bakery_vent": dict(
        pace=126, key=247, sections=BAKERY, order="buns, steam, buns, buns, steam", leads="wood, reed, whistle, string, reed",
        swing=.12, pad=.03, answer=.11, bass="1...5.5.", strings="..x...xx", soft_drums="-.-.-.--", drums="x.o.xxo.",
        drive="1.8.1.8."),
    "zone_crumble_keep": dict(
        pace=120, key=233, sections=KEEP, order="gate, crumbs, gate, crumbs, gate", leads="brass, reed, whistle, string, brass",
        swing=0, pad=.05, answer=.12, bass="1...5...", strings="x..xx.x.", soft_drums="x.-.x.--", drums="x.ooxoox",
        drive="1.115.11"),
    "zone_ice_cellar": dict(
        pace=110, key=262, sections=CELLAR, order="shelves, grudges, shelves, grudges", leads="box, whistle, bell, reed", swing=0,
        pad=.07, answer=.1, bass="1.....5.", strings="////////", soft_drums="..-...--", drums="x...o..x", drive="1...1.8."),
    "zone_puddle_lab": dict(
        pace=130, key=277, sections=LABORATORY, order="flask, bubbles, flask, flask, bubbles",
        leads="wood, box, reed, whistle, wood", swing=.1, pad=.02, answer=.11, bass="1..5.1..", strings=".x.x.x.x",
        soft_drums="-..-..-.", drums="x.xo..xo", drive="1..8..1."),
    "victory": dict(
        pace=190, key=220, sections=ENDINGS, order="victory", leads="brass", swing=0, pad=.08, answer=.2, bass="1...1.1.",
        strings="x...x.x.", soft_drums="x...x.x.", drums="x.oox.oo"),
    "defeat": dict(
        pace=150, key=233, sections=ENDINGS, order="defeat", leads="reed", swing=.1, pad=.05, bass="1...1...",
        strings="x...x..."),
}
SCALE = (0, 2, 4, 5, 7, 9, 11)
PART = 147  # samples, which are 320 when packed


def pitch(key, degree):
    octave, step = divmod(degree - 1, 7)
    return key * 2 ** (octave + SCALE[step] / 12)


def chord_near(root, lowest):
    """Its three notes from there up, so that chords lead into each other by small steps."""
    return sorted(lowest + (root + above - lowest) % 7 for above in (0, 2, 4))


@lru_cache(None)
def play(colour, seconds, hertz):
    return tone(colour, seconds, hertz)


@lru_cache(None)
def drum(kind):
    if kind == "x":
        deep = tone("soft", .2, 190, 55)
        lay(deep, 0, noise(.04, 1500, 500))
        return deep
    return 2.2 * noise(.16, 2200, 1500) if kind == "o" else .5 * noise(.06, 5000, 4500)


def notes(melody):
    """(step, steps, degree) of each note."""
    steps = melody.replace(" ", "")
    for at, degree in enumerate(steps):
        if degree not in ".-":
            held = steps[at + 1:]
            yield at, 1 + len(held) - len(held.lstrip(".")), int(degree, 16)


class Band:
    def __init__(self, tune):
        self.tune = tune = SILENT | tune
        order, leads = tune["order"].split(", "), tune["leads"].split(", ")
        self.sections = [(*tune["sections"][name], lead) for name, lead in zip(order, leads)]
        steps = 8 * sum(len(chords.split()) for chords, *_ in self.sections)
        # A length that fits both rates; the pace gives way a little.
        parts = round(steps * 30 / tune["pace"] * RATE / PART)
        self.theme, self.lively = np.zeros((2, parts * PART))
        self.step = len(self.theme) / RATE / steps

    def put(self, layer, at, samples):
        late = self.tune["swing"] if int(at) % 2 else 0
        lay(layer, (at + late) * self.step, samples if int(at) % 4 == 0 else .85 * samples)

    def note(self, layer, colour, at, steps, degree, loudness):
        self.put(layer, at, loudness * play(colour, steps * self.step, pitch(self.tune["key"], degree)))

    def play_melody(self, at, chords, melody, lead):
        for start, steps, degree in notes(melody):
            self.note(self.theme, lead, at + start, steps + .3, degree, .3)
            root = chords[start // 8][-(start % 8 >= 4)]
            below = [near for near in chord_near(int(root), degree - 8) if near <= degree - 2][-1]
            self.note(self.lively, "brass", at + start, steps, below, self.tune["answer"])

    def accompany(self, at, step, root):
        """One step of a bar under its chord."""
        tune, chord, deep = self.tune, chord_near(root, 1), root - 14 if root > 3 else root - 7
        for pattern, layer, loudness in ((tune["bass"], self.theme, .3), (tune["drive"], self.lively, .22)):
            if pattern[step] != ".":
                self.note(layer, "bass", at, 3, deep + int(pattern[step]) - 1, loudness)
        for pattern, layer, loudness in ((tune["soft_drums"], self.theme, .12), (tune["drums"], self.lively, .3)):
            if pattern[step] != ".":
                self.put(layer, at, loudness * drum(pattern[step]))
        if tune["strings"][step] == "x":
            for i, degree in enumerate(chord):
                self.note(self.theme, "string", at + i * .06, 4, degree, .13)
        elif tune["strings"][step] == "/":
            self.note(self.theme, "string", at, 5, (*chord, chord[0] + 7, chord[2])[step % 5], .14)
        if tune["pad"] and step % 4 == 0:
            for degree in chord:
                self.note(self.theme, "reed", at, 5, degree, tune["pad"])

    def perform(self):
        at = 0
        for chords, melody, lead in self.sections:
            chords = chords.split()
            self.play_melody(at, chords, melody, lead)
            for chord in chords:
                for step in range(8):
                    if chord != "-":
                        self.accompany(at + step, step, int(chord[-(step >= 4)]))
                at += 8
        return room(self.theme, .35), room(self.lively, .25)
