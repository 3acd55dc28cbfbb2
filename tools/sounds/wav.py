"""Writes samples as files that every player reads."""
import struct
import wave

import numpy as np

from tones import RATE


def to_integers(samples):
    return np.round(np.clip(samples, -.95, .95) * 32767).astype(int)


def write_plain(path, samples):
    with wave.open(str(path), "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(to_integers(samples).astype("<i2").tobytes())


# Longer ones are packed to a quarter (IMA ADPCM): each sample is the nearest of 16 steps from the one before.
STEP_SIZES = (
    7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118, 130,
    143, 157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408, 449, 494, 544, 598, 658, 724, 796, 876, 963, 1060, 1166, 1282,
    1411, 1552, 1707, 1878, 2066, 2272, 2499, 2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484, 7132, 7845, 8630,
    9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767)
BLOCK = 512  # bytes for each channel
SAMPLES_IN_BLOCK = (BLOCK - 4) * 2 + 1


def pack_block(samples, index):
    """The codes of one block of one channel, and where in the table of steps the next one begins."""
    level = samples[0]
    head = struct.pack("<hBB", level, index, 0)
    codes = []
    for sample in samples[1:]:
        size = STEP_SIZES[index]
        rises = sample >= level
        code = min(7, abs(sample - level) * 4 // size)
        change = (size >> 3) + sum(size >> shift for bit, shift in ((4, 0), (2, 1), (1, 2)) if code & bit)
        level = max(-32768, min(32767, level + (change if rises else -change)))
        index = max(0, min(88, index + (-1, -1, -1, -1, 2, 4, 6, 8)[code]))
        codes.append(code if rises else code | 8)
    return head, bytes(low | high << 4 for low, high in zip(codes[::2], codes[1::2])), index


def write_packed(path, *channels):
    """Their length must fill whole blocks: players would hear the empty rest of the last one."""
    channels = [to_integers(channel).tolist() for channel in channels]
    count = len(channels[0])
    assert count % SAMPLES_IN_BLOCK == 0
    packed = bytearray()
    indices = [0] * len(channels)
    for start in range(0, count, SAMPLES_IN_BLOCK):
        blocks = [pack_block(channel[start:start + SAMPLES_IN_BLOCK], index) for channel, index in zip(channels, indices)]
        indices = [index for _, _, index in blocks]
        packed += b"".join(head for head, _, _ in blocks)
        for at in range(0, BLOCK - 4, 4):  # channels take turns
            packed += b"".join(codes[at:at + 4] for _, codes, _ in blocks)
    size = BLOCK * len(channels)
    form = struct.pack("<HHIIHHHH", 0x11, len(channels), RATE, RATE * size // SAMPLES_IN_BLOCK, size, 4, 2,
                       SAMPLES_IN_BLOCK)
    chunks = b"".join(name + struct.pack("<I", len(data)) + data for name, data in (
        (b"fmt ", form), (b"fact", struct.pack("<I", count)), (b"data", bytes(packed))))
    path.write_bytes(b"RIFF" + struct.pack("<I", 4 + len(chunks)) + b"WAVE" + chunks)
