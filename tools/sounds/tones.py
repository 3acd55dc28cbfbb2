"""What all sounds are made of: tones, noise and a room, as arrays of samples."""
import numpy as np

RATE = 22050
HIGHEST = 7000  # Hz; nothing above it, or small speakers shriek

# A colour is how a tone begins (seconds), whether it is held or rings out, how far it trembles, and its partials:
# (multiple of the pitch, loudness, how fast it fades a second).
COLOURS = {
    "soft": (.006, True, 0, [(1, 1, 0), (2, .12, 0)]),
    "whistle": (.03, True, .004, [(1, 1, 0), (2, .22, 0), (3, .08, 0)]),
    "reed": (.03, True, .002, [(1, .8, 0), (2, .3, 0), (3, .45, 0), (4, .12, 0), (5, .2, 0), (7, .08, 0)]),
    "brass": (.025, True, .002, [(n, n ** -1.2, 0) for n in range(1, 8)]),
    "buzz": (.003, True, 0, [(n, 1 / n, 0) for n in (1, 3, 5, 7, 9)]),
    "wood": (.002, False, 0, [(1, 1, 14), (3.9, .4, 45)]),
    "skin": (.002, False, 0, [(1, 1, 12), (1.59, .7, 16), (2.14, .5, 22), (2.65, .3, 30)]),
    "bell": (.002, False, 0, [(1, 1, 6), (2.76, .3, 14)]),
    "box": (.002, False, 0, [(1, 1, 3), (2, .25, 5), (4, .12, 12), (6.3, .05, 25)]),
    "string": (.003, False, 0, [(n, abs(np.sin(n * .63)) / n, 2 + 1.1 * n) for n in range(1, 11)]),
    "bass": (.006, False, 0, [(1, 1, 2), (2, .7, 3), (3, .45, 5), (4, .3, 8), (5, .15, 12)]),
}


def edges(samples, first, last):
    """Lets it begin and end at nothing, within so many seconds."""
    into, out = (max(2, min(int(s * RATE), len(samples) // 2)) for s in (first, last))
    samples[:into] *= np.linspace(0, 1, into)
    samples[-out:] *= np.linspace(1, 0, out) ** 2
    return samples


def tone(colour, seconds, first, last=None):
    """One tone that glides from one pitch to the other."""
    begin, is_held, tremble, partials = COLOURS[colour]
    time = np.arange(int(seconds * RATE)) / RATE
    pitch = first + ((last or first) - first) * time / seconds
    pitch = pitch * (1 + tremble * np.sin(34 * time) * np.clip(4 * time - 1, 0, 1))
    angle = 2 * np.pi * np.cumsum(pitch) / RATE
    samples = sum(loudness * np.sin(multiple * angle + multiple ** 2) * np.exp(-fade * time)  # never all at their top
                  for multiple, loudness, fade in partials if multiple * pitch.max() < HIGHEST)
    return edges(samples, begin, .35 * seconds if is_held else .2 * seconds)


def noise(seconds, first, last):
    """A hiss or rumble whose middle glides from one pitch to the other."""
    count = int(seconds * RATE)
    source = np.random.default_rng(count).uniform(-1, 1, count)
    samples, low, band = np.zeros(count), 0., 0.
    for i in range(count):  # a filter that lets a band through; it takes two steps a sample to stay calm
        along = 2 * np.sin(np.pi * (first + (last - first) * i / count) / (2 * RATE))
        for _ in range(2):
            low += along * band
            band += along * (source[i] - low - .9 * band)
        samples[i] = band
    return edges(samples * np.exp(-4 * np.arange(count) / count), .002, .3 * seconds)


def lay(track, start, samples):
    """Adds the samples there. What runs past the end goes on at the start, so that tunes loop without a gap."""
    at = int(start * RATE) % len(track)
    while len(samples):
        fits = samples[:len(track) - at]
        track[at:at + len(fits)] += fits
        samples, at = samples[len(fits):], 0


def room(track, share, seconds=.9):
    """The same in a small hall. Its echo, too, goes round the loop."""
    time = np.arange(int(seconds * RATE)) / RATE
    echo = np.random.default_rng(1).normal(0, 1, len(time)) * np.exp(-6 * time / seconds) * np.clip(time / .012, 0, 1)
    echo *= share / np.sqrt((echo ** 2).sum())
    pitches = np.fft.rfftfreq(len(track), 1 / RATE)
    answer = np.fft.rfft(echo, len(track)) * (pitches > 250) * np.exp(-pitches / 4000)  # walls return neither end well
    return track + np.fft.irfft(np.fft.rfft(track) * answer, len(track))


def heard(samples):
    """How loud the loudest tenth of a second is on a phone, whose speaker has no bass."""
    pitches = np.fft.rfftfreq(len(samples), 1 / RATE)
    bright = np.fft.irfft(np.fft.rfft(samples) * (pitches > 300), len(samples)) ** 2
    count = RATE // 10
    return np.sqrt(np.convolve(bright, np.ones(count) / count).max())
