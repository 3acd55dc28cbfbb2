"""Gorvalds talk without words: a throat that hums, and a mouth that shapes it."""
import numpy as np

from tones import HIGHEST, RATE, edges

# What a mouth lets through: three pitches that it favours, and how loud it is. Each letter is one shape.
MOUTH = {
    "a": (800, 1250, 2600, 1), "e": (520, 1850, 2600, .9), "i": (310, 2250, 3000, .8), "o": (500, 850, 2500, 1),
    "u": (340, 700, 2300, .8), "m": (280, 900, 2200, .3), "b": (250, 700, 2100, .02), "r": (420, 1150, 1600, .6),
}

BREATH = {"h": .07, "t": .02}  # what only blows, and its seconds

# How each says hello, sets out, works wonders, is hurt, wins and loses. A syllable is its sounds, its seconds, and its
# first and last pitch in half tones above the voice.
BOOTS = {
    "greets": [("ho", .17, 3, 4), ("hoa", .3, 8, 3)],
    "moves": [("ha", .12, 2, 5), ("ha", .15, 5, 9)],
    "casts": [("brua", .24, 0, 7), ("ba", .24, 12, 8)],
    "casts2": [("ha", .13, 5, 7), ("brao", .36, 9, 14)],
    "hurts": [("uo", .2, 9, 2)],
    "wins": [("ho", .14, 5, 5), ("ho", .14, 7, 7), ("hoa", .42, 12, 7)],
    "loses": [("oau", .32, 7, 3), ("mu", .4, 2, -3)],
}
VOICES = {
    "gorvald_boots": (118, 1, .01, BOOTS),
    "gorvald_boots_training": (196, 1.18, .01, BOOTS),
    "gorvald_granny_moss": (225, 1.1, .035, {
        "greets": [("iu", .2, 0, 5), ("hu", .34, 9, 4)],
        "moves": [("ta", .12, 7, 5), ("ta", .2, 3, 1)],
        "casts": [("ei", .16, 2, 4), ("ia", .3, 7, 12)],
        "casts2": [("hi", .12, 5, 9), ("eia", .34, 12, 7)],
        "hurts": [("oi", .24, 10, 4)],
        "wins": [("hi", .11, 9, 8), ("hi", .11, 8, 7), ("hi", .11, 7, 6), ("hia", .3, 9, 4)],
        "loses": [("o", .16, 5, 4), ("ie", .22, 4, 2), ("ma", .36, 1, -3)],
    }),
    "gorvald_professor_puddle": (165, 1.06, .006, {
        "greets": [("bom", .16, 0, 7), ("bi", .12, 12, 14), ("am", .24, 5, 2)],
        "moves": [("bub", .09, 0, 9), ("bub", .09, 3, 12), ("bub", .09, 6, 15)],
        "casts": [("iu", .14, 5, 9), ("re", .14, 9, 9), ("ba", .3, 14, 12)],
        "casts2": [("bi", .12, 9, 12), ("bi", .12, 9, 12), ("bua", .3, 14, 17)],
        "hurts": [("bub", .13, 12, 3), ("bu", .14, 0, 7)],
        "wins": [("a", .12, 5, 5), ("ha", .18, 9, 9), ("biba", .34, 14, 9)],
        "loses": [("um", .2, 5, 4), ("bo", .14, 2, 0), ("bum", .3, -1, -5)],
    }),
    "gorvald_sir_crumble": (138, .96, .018, {
        "greets": [("a", .12, 0, 0), ("ha", .14, 5, 5), ("ram", .34, 9, 7)],
        "moves": [("ro", .12, 0, 2), ("ra", .22, 7, 7)],
        "casts": [("ta", .11, 7, 7), ("ta", .11, 7, 7), ("ra", .36, 12, 11)],
        "casts2": [("ho", .14, 0, 0), ("ra", .14, 7, 7), ("rao", .34, 12, 9)],
        "hurts": [("ua", .14, 12, 9), ("ou", .14, 7, 3)],
        "wins": [("hu", .16, 5, 7), ("ra", .16, 12, 12), ("ho", .13, 9, 8), ("ho", .2, 8, 5)],
        "loses": [("hem", .22, 4, 3), ("bro", .2, 2, 0), ("ma", .36, -1, -5)],
    }),
}
GAP = .035


def syllable(voice, sounds, seconds, first, last):
    pitch, size, tremble, _ = voice
    count = int(seconds * RATE)
    part, time = np.linspace(0, 1, count), np.arange(count) / RATE
    shapes = np.array([MOUTH[s] for s in sounds if s in MOUTH])
    places = np.linspace(0, 1, len(shapes)) ** 1.3 if len(shapes) > 1 else [0]
    *favoured, loudness = (np.interp(part, places, shape) for shape in shapes.T)
    pitches = pitch * 2 ** ((first + (last - first) * part) / 12) * (1 + tremble * np.sin(40 * time))
    angle = 2 * np.pi * np.cumsum(pitches) / RATE

    def let_through(heights):
        return sum(share / (1 + ((heights - size * middle) / width) ** 2)
                   for middle, width, share in zip(favoured, (90, 130, 200), (1, .6, .22)))

    samples = np.zeros(count)
    for n in range(1, int(.6 * HIGHEST / pitches.min())):
        samples += np.sin(n * angle + n * n) * let_through(n * pitches) / n ** .6
    samples *= loudness
    if sounds[0] in BREATH:
        blown = np.clip(time / BREATH[sounds[0]], 0, 1)
        hiss = np.convolve(np.random.default_rng(count).normal(0, 1, count), (.25, .5, .25), "same")
        samples = samples * blown + .15 * hiss * (1 - blown)
    return edges(samples, .008, .4 * seconds)


def make_line(voice, line):
    gap = np.zeros(int(GAP * RATE))
    return np.concatenate([part for said in voice[3][line] for part in (syllable(voice, *said), gap)][:-1])
