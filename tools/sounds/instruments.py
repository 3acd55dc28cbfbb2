"""The players of the band. Each gives one note as samples: instrument(hertz, seconds held, vigour from 0 to 1, chance).

All of it is computed; there are no recordings.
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


def hit(samples, noise):
    """The short noise with which a string or a bar is struck."""
    samples[:len(noise)] += noise * np.exp(-5 * np.arange(len(noise)) / len(noise))
    return samples


# ---- Struck and plucked: partials that ring out, each (multiple of the pitch, loudness, how fast it fades) ----
def ringing(hertz, seconds, partials, chance):
    time = np.arange(int(seconds * RATE)) / RATE
    return sum((loudness * np.exp(-fading * time) * np.sin(TURN * hertz * multiple * time + chance.uniform(0, TURN))
                for multiple, loudness, fading in partials if hertz * multiple < 17000), np.zeros(len(time)))


def string(hertz, held, vigour, chance, place, fading, brightest, bite, noise, body, tail=.12):
    """`place` is where the finger plucks it, `body` what the wood adds: (pitch, width, loudness)."""
    seconds = min(held + tail, 5 / fading)
    partials = []
    for n in range(1, int(min(32, 15000 / hertz)) + 1):
        loudness = abs(np.sin(np.pi * n * place)) / n ** (1.35 - .45 * vigour) * np.exp(-(n * hertz / brightest) ** 2)
        loudness *= 1 + sum(more * np.exp(-((n * hertz - pitch) / width) ** 2) for pitch, width, more in body)
        for wobble in (1, 1.0006):  # it swings in two directions
            partials.append((n * np.sqrt(1 + 1.2e-4 * n * n) * wobble, loudness / 2, fading * (1 + bite * n)))
    samples = ringing(hertz, seconds, partials, chance)
    return fade(hit(samples, noise * vigour * hiss(.012, 900, 6000, chance)), .0015, min(tail, seconds / 3))


def ukulele(hertz, held, vigour, chance):
    return string(hertz, held, vigour, chance, .18, 3.2, 5200, .22, .16, [(420, 90, 1.1), (900, 200, .6), (2500, 700, .5)])


def pizzicato(hertz, held, vigour, chance):
    body = [(300, 80, .9), (700, 160, .8), (1500, 300, .5)]
    return sum(string(hertz * 2 ** (cents / 1200), .21, vigour, chance, .13, 8.5, 3800, .35, .08, body) for cents in (-5, 6))


def dulcimer(hertz, held, vigour, chance):
    """Strings under a hammer."""
    body = [(500, 150, .6), (1800, 500, .7), (3500, 900, .5)]
    return sum(string(hertz * 2 ** (cents / 1200), held + .25, vigour, chance, .09, 2.6, 7500, .16, .22, body, .3)
               for cents in (-4, 4))


def upright(hertz, held, vigour, chance):
    body = [(110, 40, .5), (240, 80, .7), (700, 200, .9), (1300, 300, .6)]
    samples = string(hertz, held, vigour, chance, .21, 2.3, 1900, .3, .12, body, .09)
    return 1.25 * np.tanh(1.6 * samples) / 1.6 + .25 * np.tanh(3 * samples)  # a phone plays its overtones alone


def marimba(hertz, held, vigour, chance):
    deep = 5.5 * (hertz / 440) ** .5
    samples = ringing(hertz, 1.1, [(1, 1, deep), (2, .05, 8), (3.93, .32 * vigour, 17), (9.4, .12 * vigour, 45)], chance)
    return fade(hit(samples, .2 * vigour * hiss(.006, 500, 3500, chance)), .001, .2)


def kalimba(hertz, held, vigour, chance):
    samples = ringing(hertz, 1.3, [(1, 1, 4), (2, .08, 6), (5.9, .2 * vigour, 22), (11.6, .1 * vigour, 40)], chance)
    return fade(hit(samples, .25 * vigour * hiss(.009, 300, 2500, chance)), .001, .3)


def celesta(hertz, held, vigour, chance):
    partials = [(1, 1, 3), (2.005, .12, 4), (4, .3 * vigour, 8), (6.3, .1 * vigour, 16), (10.1, .06 * vigour, 30)]
    return fade(hit(ringing(hertz, 1.6, partials, chance), .1 * vigour * hiss(.005, 1500, 7000, chance)), .001, .4)


def bells(hertz, held, vigour, chance):
    partials = [(1, 1, 2.8), (2.756, .35 * vigour, 6), (5.404, .2 * vigour, 14), (8.9, .09 * vigour, 28)]
    return fade(ringing(hertz, 1.8, partials, chance), .0008, .4)


# ---- Blown and bowed: a tone that opens with its loudness, from its dark colour to its bright one ----
def one_turn(hertz, colour):
    """One swing of the tone; the colour says how loud each partial is: (which one, its pitch)."""
    n = np.arange(1, int(min(60, 15500 / hertz)) + 1)
    partials = np.zeros(2049, complex)
    partials[n] = colour(n, n * hertz) * np.exp(.7j * n * n)
    samples = np.fft.irfft(partials, 4096)
    return samples / np.sqrt((samples ** 2).mean())


def turned(one, angle):
    return np.interp(angle / TURN % 1 * 4096, np.arange(4097), np.append(one, one[0]))


def blown(hertz, held, vigour, chance, dark, bright, into, out, breath=0, tremble=.004, trembles_at=.25, scoop=.3,
          push=.12, together=(0,)):
    """`scoop`: how many half tones it begins too low; `push`: how much louder it begins; `together`: several players, in
    cents."""
    seconds = held + out
    time = np.arange(int(seconds * RATE)) / RATE
    swing = tremble * np.sin(TURN * 5.3 * time + chance.uniform(0, TURN)) * np.clip((time - trembles_at) / .25, 0, 1)
    loud = np.clip(time / into, 0, 1) ** .8 * (1 - push + push * np.exp(-time / .15)) * (1 + 12 * swing)
    loud *= np.clip((seconds - time) / out, 0, 1) ** 1.5
    openness = np.clip(loud * (.35 + .65 * vigour), 0, 1)
    dark, bright = one_turn(hertz, dark), one_turn(hertz, bright)
    pitch = hertz * 2 ** (-scoop * np.exp(-time / .028) / 12) * (1 + swing)
    samples = np.zeros(len(time))
    for cents in together:
        angle = TURN * np.cumsum(pitch * 2 ** (cents / 1200)) / RATE + chance.uniform(0, TURN)
        samples += turned(dark, angle) * (1 - openness) + turned(bright, angle) * openness
    if breath:
        samples += 3 * breath * hiss(seconds, hertz, 5 * hertz, chance)[:len(time)] * (.5 + np.exp(-time / .04))
    return samples * loud


def steep(slope, end=1e9):
    return lambda n, pitch: n ** -slope * np.exp(-pitch / end)


def throat(slope, *favoured):
    return lambda n, pitch: n ** -slope * (.15 + sum(more * np.exp(-((pitch - middle) / width) ** 2)
                                                     for middle, width, more in favoured))


def clarinet(hertz, held, vigour, chance):
    def odd(slope, end):  # its even partials are faint
        return lambda n, pitch: np.where(n % 2 == 1, 1, .12 + .03 * n) * steep(slope, end)(n, pitch)
    return blown(hertz, held, vigour, chance, odd(1.9, 1e9), odd(1.05, 6000), .035, .07, .012, .003, .3, .35)


def bassoon(hertz, held, vigour, chance):
    return blown(hertz, held, vigour, chance, throat(.5, (480, 170, 1), (1150, 250, .25)),
                 throat(.3, (500, 200, 1), (1200, 350, .6), (2300, 500, .25)), .022, .05, .006, trembles_at=.2)


def tuba(hertz, held, vigour, chance):
    return blown(hertz, held, vigour, chance, steep(1.6), steep(.75, 1100), .022, .06, .004, .002, .4, .5, .3)


def horn(hertz, held, vigour, chance):
    return blown(hertz, held, vigour, chance, steep(1.5, 1600), steep(.55, 2300), .05, .1, .004, .0025, .35, .3, .2, (-4, 5))


def trumpet(hertz, held, vigour, chance):
    return blown(hertz, held, vigour, chance, steep(1.1, 2500), steep(.2, 2300), .025, .06, .004, .004, .2, .35, .25, (-3, 3))


def accordion(hertz, held, vigour, chance):
    return blown(hertz, held, vigour, chance, throat(.8, (800, 600, 1)), throat(.5, (900, 700, 1), (2200, 900, .6)),
                 .04, .08, 0, .0008, .2, 0, .1, (-9, 0, 11))


def strings(hertz, held, vigour, chance):
    return blown(hertz, held, vigour, chance, steep(1.3, 2500), steep(.95, 4200), .16, .25, .003, .0035, .1, .05, 0,
                 (-11, -4, 3, 12))


def fiddle(hertz, held, vigour, chance):
    return blown(hertz, held, vigour, chance, steep(1.1, 3000), throat(.6, (500, 250, .8), (1100, 400, .7), (2800, 900, .5)),
                 .04, .08, .006, .006, .15, .4, .15)


def whistle(hertz, held, vigour, chance):
    def pure(others):
        return lambda n, pitch: np.where(n == 1, 1, others / n)
    return blown(hertz, held, vigour, chance, pure(.03), pure(.12), .045, .07, .035, .0075, .18, .9)


def glass(hertz, held, vigour, chance):
    """Wet fingers on the rims of glasses."""
    def thin(n, pitch):
        return np.select([n == 1, n == 2, n == 4], [1, .25, .12], 0)
    return blown(hertz, held, vigour, chance, thin, thin, .25, .5, .01, .003, .2, 0, 0, (-3, 4))


# ---- Drums: drum(vigour, chance) ----
def falling(seconds, high, low, speed, fading):
    time = np.arange(int(seconds * RATE)) / RATE
    return np.sin(TURN * np.cumsum(low + (high - low) * np.exp(-speed * time)) / RATE) * np.exp(-fading * time)


def skin(low, seconds, overtones):
    """A head that is struck; a small speaker plays its overtones."""
    samples = falling(seconds, 1.6 * low, low, 28, 3.6 / seconds)
    return samples + overtones * np.tanh(2.2 * samples)


def rattle(seconds, low, high, into, fading, chance):
    """Noise that comes within `into` seconds, then fades."""
    samples = hiss(seconds, low, high, chance)
    time = np.arange(len(samples)) / RATE
    return samples * np.clip(time / into, 0, 1) * np.exp(-np.maximum(time - into, 0) * fading)


def kick(vigour, chance):
    samples = falling(.3, 210, 62, 38, 13)
    return hit(samples + .45 * np.tanh(2.5 * samples), .8 * vigour * hiss(.01, 1200, 5000, chance))


def snare(vigour, chance):
    return falling(.2, 260, 185, 40, 24) + 2.2 * rattle(.2, 1500, 9500, .0005, 21, chance)


def brush(vigour, chance):
    return rattle(.22, 1800, 9000, .03, 17, chance) + .15 * falling(.22, 230, 190, 30, 30)


def hat(vigour, chance):
    return rattle(.07, 7000, 16000, .0005, 70, chance)


def shaker(vigour, chance):
    return rattle(.09, 4500, 13000, .022, 60, chance)


def tambourine(vigour, chance):
    return rattle(.2, 6000, 15000, .001, 24, chance) + .2 * ringing(5200, .2, [(1, 1, 25), (1.31, 1, 25), (1.74, 1, 28)], chance)


def cymbal(vigour, chance):
    return rattle(1.9, 3500, 15000, .001, 2.6, chance) + .3 * rattle(1.9, 1000, 5000, .001, 7, chance)


def clap(vigour, chance):
    samples = hiss(.2, 900, 5000, chance)
    time = np.arange(len(samples)) / RATE
    hands = ((0, 170), (.011, 170), (.023, 26))
    return samples * sum(np.where(time >= late, np.exp(-(time - late) * fading), 0) for late, fading in hands)


def block(vigour, chance):
    return ringing(880, .14, [(1, 1, 42), (1.62, .5, 60), (2.9, .2, 90)], chance)


def low_block(vigour, chance):
    return ringing(620, .16, [(1, 1, 38), (1.62, .5, 55), (2.9, .2, 80)], chance)


def pot(vigour, chance):
    """A lid on a pan."""
    return ringing(740, .5, [(1, 1, 13), (1.51, .7, 17), (2.76, .6 * vigour, 22), (4.1, .4 * vigour, 30)], chance)


def triangle(vigour, chance):
    return ringing(3900, 1.2, [(1, 1, 5), (1.72, .7, 6), (2.63, .4, 9)], chance)


def tom(vigour, chance):
    return skin(165, .35, .35)


def low_tom(vigour, chance):
    return skin(92, .42, .4)


def guiro(vigour, chance):
    """A frog, perhaps."""
    samples = rattle(.26, 900, 4200, .02, 3, chance)
    time = np.arange(len(samples)) / RATE
    return samples * (np.sin(TURN * (28 * time + 55 * time * time)) > .55)


def drop(vigour, chance):
    """Water, into water."""
    time = np.arange(int(.16 * RATE)) / RATE
    return np.sin(TURN * np.cumsum(700 + 9000 * time * time * 20) / RATE) * np.exp(-26 * time)


def boing(vigour, chance):
    time = np.arange(int(.7 * RATE)) / RATE
    pitch = 150 * (1 + .25 * np.sin(TURN * 11 * time) * np.exp(-4 * time))
    low, high = (np.sin(TURN * np.cumsum(multiple * pitch) / RATE) for multiple in (1, 4.3))
    return np.tanh(2 * low + .8 * high * np.exp(-3 * time)) * np.exp(-5 * time)


DRUMS = {drum.__name__: drum for drum in (kick, snare, brush, hat, shaker, tambourine, cymbal, clap, block, low_block, pot,
                                          triangle, tom, low_tom, guiro, drop, boing)}
PITCHED = {player.__name__: player for player in (ukulele, pizzicato, dulcimer, upright, marimba, kalimba, celesta, bells,
                                                  clarinet, bassoon, tuba, horn, trumpet, accordion, strings, fiddle,
                                                  whistle, glass)}
