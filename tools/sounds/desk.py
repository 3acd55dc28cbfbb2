"""The mixing desk: how loud things are to ears, the hall around them, and the last touches.

Samples are of one channel, or of the left and the right: an array for each.
"""
import numpy as np


def weighted(samples, rate):
    """As ears weigh it (ITU-R BS.1770): less bass, more treble."""
    def response(b, a):
        z = np.exp(-2j * np.pi * np.fft.rfftfreq(samples.shape[-1], 1 / rate) / rate)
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
    return np.fft.irfft(np.fft.rfft(samples) * response(*shelf) * response(*high_pass), samples.shape[-1])


def loudness(samples, rate):
    """In LUFS, from both speakers: the loudest 0.4 s, and the whole without its pauses."""
    channels = np.atleast_2d(samples)
    tenth = rate // 10
    power = weighted(np.pad(channels, ((0, 0), (0, 4 * tenth - channels.shape[1] % tenth))), rate) ** 2
    tenths = 2 * power.mean(0).reshape(-1, tenth).mean(1)
    blocks = np.convolve(tenths, np.ones(4) / 4, "valid")
    heard = blocks[blocks > blocks.mean() / 10]
    return tuple(10 * np.log10(value + 1e-12) - .691 for value in (blocks.max(), heard.mean()))


def for_small_speakers(samples, rate):
    """Less of what a phone can't play, more of what makes plucks and reeds clear."""
    pitches = np.fft.rfftfreq(samples.shape[-1], 1 / rate)
    curve = np.interp(np.log(pitches + 1), np.log([25, 45, 80, 150, 300, 700, 1500, 3000, 6000, 12000, 19000]),
                      [-40, -12, -7, -5, -2, 0, 1, 3, 2, 1, -4])
    return np.fft.irfft(np.fft.rfft(samples) * 10 ** (curve / 20), samples.shape[-1])


def hall(samples, rate, seconds, share):
    """What the walls on each side answer. It goes round the loop."""
    chance = np.random.default_rng(3)
    time = np.arange(int(seconds * rate)) / rate
    echoes = chance.normal(0, 1, (2, len(time))) * np.exp(-6.5 * time / seconds) * np.clip((time - .014) / .02, 0, 1)
    for late, wall in ((.017, 9), (.023, -7), (.031, 6), (.042, -5)):
        for side in (0, 1):
            echoes[side, int((late + .003 * side) * rate)] += wall
    count = samples.shape[-1]
    pitches = np.fft.rfftfreq(count, 1 / rate) + 1e-9
    walls = np.fft.rfft(echoes, count) / np.sqrt((1 + (300 / pitches) ** 4) * (1 + (pitches / 5000) ** 2))
    answer = np.fft.irfft(np.fft.rfft(samples) * walls, count)
    return answer * share * np.sqrt((samples ** 2).mean() / (answer ** 2).mean())


def limited(samples, top):
    """Turned down just before what would be too loud, and softly up again. Wants whole blocks of 240 samples."""
    def around(values, reach):
        return np.stack([np.roll(values, by) for by in range(-reach, reach + 1)])
    gains = np.minimum(1, top / (np.abs(samples).max(0).reshape(-1, 240).max(1) + 1e-9))
    gains = around(around(gains, 2).min(0), 1).mean(0)
    middles = np.arange(len(gains)) * 240 + 120
    return samples * np.interp(np.arange(samples.shape[1]), middles, gains, period=samples.shape[1])
