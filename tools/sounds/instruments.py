"""The instruments of the band, each a few numbers by which one note becomes samples. There are no recordings.

Every note has a pitch in hertz, seconds for which it is held, a vigour from 0 to 1, and a chance of its own, so that no two
are quite alike.
"""
import numpy as np

RATE = 48000
TURN = 2 * np.pi


def fade(samples, into, out):
    """Lets it begin and end at nothing, within so many seconds."""
    into, out = (max(2, min(int(seconds * RATE), len(samples) // 2)) for seconds in (into, out))
    samples[:into] *= .5 - .5 * np.cos(np.pi * np.arange(into) / into)
    samples[-out:] *= .5 + .5 * np.cos(np.pi * np.arange(out) / out)
    return samples


def hiss(seconds, low, high, chance):
    """Noise of the pitches between two."""
    count = int(seconds * RATE)
    pitches = np.fft.rfftfreq(count, 1 / RATE) + 1e-9
    through = 1 / np.sqrt((1 + (low / pitches) ** 4) * (1 + (pitches / high) ** 4))
    return np.fft.irfft(np.fft.rfft(chance.normal(0, 1, count)) * through, count)


def strike(samples, noise):
    """Begins with the short noise of what hits it."""
    samples[:len(noise)] += noise * np.exp(-5 * np.arange(len(noise)) / len(noise))
    return samples


# ---- Bars and bells: partials that ring out ----
def ringing(hertz, seconds, partials, chance):
    """Partials: (multiple of the pitch, loudness, how fast it fades)."""
    time = np.arange(int(seconds * RATE)) / RATE
    return sum((loudness * np.exp(-fading * time) * np.sin(TURN * hertz * multiple * time + chance.uniform(0, TURN))
                for multiple, loudness, fading in partials if hertz * multiple < 17000), np.zeros(len(time)))


# Seconds; the mallet's noise (loudness, lowest and highest pitch); partials, the upper ones by how hard it is struck.
BARS = dict(
    marimba=(1.1, (.2, 500, 3500), [(1, 1, 5.5), (2, .06, 8), (3.93, .32, 17), (9.4, .12, 45)]),
    kalimba=(1.3, (.25, 300, 2500), [(1, 1, 4), (2, .1, 6), (5.9, .2, 22), (11.6, .1, 40)]),
    celesta=(1.6, (.1, 1500, 7000), [(1, 1, 3), (2.005, .15, 4), (4, .3, 8), (6.3, .1, 16), (10.1, .06, 30)]),
    bells=(1.8, (.05, 2000, 8000), [(1, 1, 2.8), (2.756, .35, 6), (5.404, .2, 14), (8.9, .09, 28)]),
)


def play_bar(hertz, held, vigour, chance, seconds, mallet, partials):
    loudness, low, high = mallet
    struck = [(multiple, share * (1 if multiple == 1 else vigour), fading) for multiple, share, fading in partials]
    samples = ringing(hertz, seconds, struck, chance)
    return fade(strike(samples, loudness * vigour * hiss(.007, low, high, chance)), .001, .3)


# ---- Strings that are plucked ----
# `place`: where along the string; `fading`: how fast, and `upper` how much faster its upper partials; `brightest`: no partial
# is heard far above that pitch; `finger`: its noise; `body`: what the wood adds (pitch, width, loudness); `twins`: in cents.
PLUCKED = dict(
    ukulele=dict(place=.18, fading=3.2, upper=.22, brightest=5200, finger=.16,
                 body=[(420, 90, 1.1), (900, 200, .6), (2500, 700, .5)]),
    pizzicato=dict(place=.13, fading=8.5, upper=.35, brightest=3800, finger=.08, longest=.21, twins=(-5, 6),
                   body=[(300, 80, .9), (700, 160, .8), (1500, 300, .5)]),
    dulcimer=dict(place=.09, fading=2.6, upper=.16, brightest=7500, finger=.22, rings=.4, twins=(-4, 4),
                  body=[(500, 150, .6), (1800, 500, .7), (3500, 900, .5)]),
    upright=dict(place=.21, fading=2.3, upper=.3, brightest=1900, finger=.12, rings=.09, growl=.25,
                 body=[(110, 40, .5), (240, 80, .7), (700, 200, .9), (1300, 300, .6)]),
)


def pluck(hertz, held, vigour, chance, place, fading, upper, brightest, finger, body, longest=9, rings=.12, twins=(0,),
          growl=0):
    seconds = min(held, longest, 5 / fading) + rings
    partials = []
    for n in range(1, int(min(32, 15000 / hertz)) + 1):
        loudness = abs(np.sin(np.pi * n * place)) / n ** (1.35 - .45 * vigour) * np.exp(-(n * hertz / brightest) ** 2)
        loudness *= 1 + sum(more * np.exp(-((n * hertz - pitch) / width) ** 2) for pitch, width, more in body)
        for wobble in (1, 1.0006):  # it swings in two directions
            partials.append((n * np.sqrt(1 + 1.2e-4 * n * n) * wobble, loudness / 2, fading * (1 + upper * n)))
    samples = sum(ringing(hertz * 2 ** (cents / 1200), seconds, partials, chance) for cents in twins)
    samples = fade(strike(samples, finger * vigour * hiss(.012, 900, 6000, chance)), .0015, min(rings, seconds / 3))
    return samples + growl * np.tanh(3 * samples)  # overtones, which are all that a phone plays of a bass


# ---- Blown and bowed: a tone that opens with its loudness, from a dark colour to a bright one ----
# A colour says how loud each partial is: (which one, its pitch).
def steep(slope, end=1e9):
    return lambda n, pitch: n ** -slope * np.exp(-pitch / end)


def odd(slope, end=1e9):
    return lambda n, pitch: np.where(n % 2 == 1, 1, .12 + .03 * n) * steep(slope, end)(n, pitch)


def throat(slope, *favoured):
    return lambda n, pitch: n ** -slope * (.15 + sum(more * np.exp(-((pitch - middle) / width) ** 2)
                                                     for middle, width, more in favoured))


def pure(others):
    return lambda n, pitch: np.where(n == 1, 1, others / n)


def rims(n, pitch):
    return np.select([n == 1, n == 2, n == 4], [1, .25, .12], 0)


# `into`, `out`: seconds to its full loudness, and to silence; `scoop`: how many half tones it begins too low; `push`: how
# much louder it begins; `tremble`: how far, `steady`: for how long it doesn't; `players`: how far apart they are, in cents.
WINDS = dict(
    clarinet=dict(dark=odd(1.9), bright=odd(1.05, 6000), into=.035, out=.07, breath=.036, tremble=.003, steady=.3, scoop=.35),
    bassoon=dict(dark=throat(.5, (480, 170, 1), (1150, 250, .25)),
                 bright=throat(.3, (500, 200, 1), (1200, 350, .6), (2300, 500, .25)), into=.022, out=.05, breath=.018, steady=.2),
    tuba=dict(dark=steep(1.6), bright=steep(.75, 1100), into=.022, out=.06, breath=.012, tremble=.002, steady=.4,
              scoop=.5, push=.3),
    horn=dict(dark=steep(1.5, 1600), bright=steep(.55, 2300), into=.05, out=.1, breath=.012, tremble=.0025, steady=.35,
              push=.2, players=(-4, 5)),
    trumpet=dict(dark=steep(1.1, 2500), bright=steep(.2, 2300), into=.025, out=.06, breath=.012, steady=.2, scoop=.35,
                 push=.25, players=(-3, 3)),
    accordion=dict(dark=throat(.8, (800, 600, 1)), bright=throat(.5, (900, 700, 1), (2200, 900, .6)), into=.04, out=.08,
                   tremble=.0008, steady=.2, scoop=0, push=.1, players=(-9, 0, 11)),
    strings=dict(dark=steep(1.3, 2500), bright=steep(.95, 4200), into=.16, out=.25, breath=.009, tremble=.0035, steady=.1,
                 scoop=.05, push=0, players=(-11, -4, 3, 12)),
    fiddle=dict(dark=steep(1.1, 3000), bright=throat(.6, (500, 250, .8), (1100, 400, .7), (2800, 900, .5)),
                into=.04, out=.08, breath=.018, tremble=.006, steady=.15, scoop=.4, push=.15),
    whistle=dict(dark=pure(.03), bright=pure(.12), into=.045, out=.07, breath=.1, tremble=.0075, steady=.18, scoop=.9),
    glass=dict(dark=rims, bright=rims, into=.25, out=.5, breath=.03, tremble=.003, steady=.2, scoop=0, push=0, players=(-3, 4)),
)


def one_turn(hertz, colour):
    """One swing of the tone."""
    n = np.arange(1, int(min(60, 15500 / hertz)) + 1)
    partials = np.zeros(2049, complex)
    partials[n] = colour(n, n * hertz) * np.exp(.7j * n * n)
    samples = np.fft.irfft(partials, 4096)
    return samples / np.sqrt((samples ** 2).mean())


def turned(one, angle):
    return np.interp(angle / TURN % 1 * 4096, np.arange(4097), np.append(one, one[0]))


def blow(hertz, held, vigour, chance, dark, bright, into, out, breath=0, tremble=.004, steady=.25, scoop=.3, push=.12,
         players=(0,)):
    seconds = held + out
    time = np.arange(int(seconds * RATE)) / RATE
    swing = tremble * np.sin(TURN * 5.3 * time + chance.uniform(0, TURN)) * np.clip((time - steady) / .25, 0, 1)
    loud = np.clip(time / into, 0, 1) ** .8 * (1 - push + push * np.exp(-time / .15)) * (1 + 12 * swing)
    loud *= np.clip((seconds - time) / out, 0, 1) ** 1.5
    openness = np.clip(loud * (.35 + .65 * vigour), 0, 1)
    dark, bright = one_turn(hertz, dark), one_turn(hertz, bright)
    pitch = hertz * 2 ** (-scoop * np.exp(-time / .028) / 12) * (1 + swing)
    samples = breath * hiss(seconds, hertz, 5 * hertz, chance)[:len(time)] * (.5 + np.exp(-time / .04))
    for cents in players:
        angle = TURN * np.cumsum(pitch * 2 ** (cents / 1200)) / RATE + chance.uniform(0, TURN)
        samples += turned(dark, angle) * (1 - openness) + turned(bright, angle) * openness
    return samples * loud


# ---- Drums ----
def falling(seconds, high, low, speed, fading):
    """A tone that falls, fast at first."""
    time = np.arange(int(seconds * RATE)) / RATE
    return np.sin(TURN * np.cumsum(low + (high - low) * np.exp(-speed * time)) / RATE) * np.exp(-fading * time)


def with_overtones(samples, share):
    """Small speakers play nothing else of a deep drum."""
    return samples + share * np.tanh(2.4 * samples)


def rattle(seconds, low, high, into, fading, chance):
    """Noise that comes within `into` seconds, then fades."""
    samples = hiss(seconds, low, high, chance)
    time = np.arange(len(samples)) / RATE
    return samples * np.clip(time / into, 0, 1) * np.exp(-np.maximum(time - into, 0) * fading)


def clap(chance):
    samples = hiss(.2, 900, 5000, chance)
    time = np.arange(len(samples)) / RATE
    hands = ((0, 170), (.011, 170), (.023, 26))
    return samples * sum(np.where(time >= late, np.exp(-(time - late) * fading), 0) for late, fading in hands)


def guiro(chance):
    """A frog, perhaps."""
    samples = rattle(.26, 900, 4200, .02, 3, chance)
    time = np.arange(len(samples)) / RATE
    return samples * (np.sin(TURN * (28 * time + 55 * time * time)) > .55)


def drop(chance):
    """Water, into water."""
    time = np.arange(int(.16 * RATE)) / RATE
    return np.sin(TURN * np.cumsum(700 + 180000 * time * time) / RATE) * np.exp(-26 * time)


def boing(chance):
    time = np.arange(int(.7 * RATE)) / RATE
    pitch = 150 * (1 + .25 * np.sin(TURN * 11 * time) * np.exp(-4 * time))
    low, high = (np.sin(TURN * np.cumsum(multiple * pitch) / RATE) for multiple in (1, 4.3))
    return np.tanh(2 * low + .8 * high * np.exp(-3 * time)) * np.exp(-5 * time)


DRUMS = dict(
    kick=lambda chance: strike(with_overtones(falling(.3, 210, 62, 38, 13), .45), .6 * hiss(.01, 1200, 5000, chance)),
    tom=lambda chance: with_overtones(falling(.35, 260, 165, 28, 10), .35),
    low_tom=lambda chance: with_overtones(falling(.42, 150, 92, 28, 8.5), .4),
    snare=lambda chance: falling(.2, 260, 185, 40, 24) + 2.2 * rattle(.2, 1500, 9500, .0005, 21, chance),
    brush=lambda chance: .15 * falling(.22, 230, 190, 30, 30) + rattle(.22, 1800, 9000, .03, 17, chance),
    hat=lambda chance: rattle(.07, 7000, 16000, .0005, 70, chance),
    shaker=lambda chance: rattle(.09, 4500, 13000, .022, 60, chance),
    cymbal=lambda chance: rattle(1.9, 3500, 15000, .001, 2.6, chance) + .3 * rattle(1.9, 1000, 5000, .001, 7, chance),
    tambourine=lambda chance: rattle(.2, 6000, 15000, .001, 24, chance)
        + .2 * ringing(5200, .2, [(1, 1, 25), (1.31, 1, 25), (1.74, 1, 28)], chance),
    block=lambda chance: ringing(880, .14, [(1, 1, 42), (1.62, .5, 60), (2.9, .2, 90)], chance),
    low_block=lambda chance: ringing(620, .16, [(1, 1, 38), (1.62, .5, 55), (2.9, .2, 80)], chance),
    pot=lambda chance: ringing(740, .5, [(1, 1, 13), (1.51, .7, 17), (2.76, .4, 22), (4.1, .25, 30)], chance),
    triangle=lambda chance: ringing(3900, 1.2, [(1, 1, 5), (1.72, .7, 6), (2.63, .4, 9)], chance),
    clap=clap, guiro=guiro, drop=drop, boing=boing,
)


def play(player, hertz, held, vigour, chance):
    if player in DRUMS:
        return fade(DRUMS[player](chance), .0005, .01)
    if player in BARS:
        return play_bar(hertz, held, vigour, chance, *BARS[player])
    return (pluck if player in PLUCKED else blow)(hertz, held, vigour, chance, **(PLUCKED | WINDS)[player])
