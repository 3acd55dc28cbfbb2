"""Writes samples as files that every player reads, and reads them again. Opus wants Debian's opus-tools."""
import subprocess
import wave

import numpy as np

from tones import RATE

OPUS_RATE = 48000
# A second, for each channel.
VOICE_KILOBITS = 16
MUSIC_KILOBITS = 20


def to_integers(samples):
    return np.round(np.clip(samples, -.95, .95) * 32767).astype("<i2")


def write_plain(path, samples):
    with wave.open(str(path), "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(to_integers(samples).tobytes())


def at_opus_rate(samples):
    count = round(len(samples) * OPUS_RATE / RATE)
    waves = np.fft.rfft(samples)
    return np.fft.irfft(np.pad(waves, (0, count // 2 + 1 - len(waves))), count) * count / len(samples)


def pack(path, channels, kilobits):
    raw = to_integers(np.stack(channels, 1)).tobytes()
    form = ("--raw", "--raw-rate", OPUS_RATE, "--raw-chan", len(channels), "--bitrate", kilobits * len(channels))
    always_the_same = ("--serial", 1, "--padding", 0)
    subprocess.run([str(word) for word in ("opusenc", "--quiet", "--music", *form, *always_the_same, "-", path)],
                   input=raw, check=True)


def write_voice(path, samples):
    pack(path, [at_opus_rate(samples)], VOICE_KILOBITS)


def write_music(path, theme, *joining_in):
    """Left, what joins in, and right."""
    pack(path, [theme[0], *joining_in, theme[1]], MUSIC_KILOBITS)


def read(path):
    """Its rate and its channels."""
    if path.suffix == ".opus":
        raw = subprocess.run(["opusdec", "--quiet", "--no-dither", "--force-wav", path, "-"], check=True,
                             stdout=subprocess.PIPE, stderr=subprocess.DEVNULL).stdout
        channels = int.from_bytes(raw[22:24], "little")
        samples = np.frombuffer(raw[raw.index(b"data") + 8:], "<i2")
        rate = OPUS_RATE
    else:
        with wave.open(str(path)) as file:
            rate, channels = file.getframerate(), file.getnchannels()
            samples = np.frombuffer(file.readframes(file.getnframes()), "<i2")
    order = [0, 2, 1] if channels == 3 else range(channels)  # opusdec puts the middle last
    return rate, samples.reshape(-1, channels).T[order] / 32768
