#!/usr/bin/env python3
"""Makes every sound of the game from the two tables below: content/sounds and content/music.

    tools/sounds/make_sounds.py            all of them
    tools/sounds/make_sounds.py hit calm   some
"""
import math
import pathlib
import random
import struct
import sys
import wave

RATE = 22050
CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"

# A sound is a list of tones: (start, seconds, first pitch, last pitch, loudness, colour). Pitches in Hz.
SOUNDS = {
    "click": [(0, .05, 900, 700, .5, "wood")],
    "back": [(0, .06, 620, 430, .5, "wood")],
    "open": [(0, .08, 440, 660, .3, "soft"), (.05, .1, 660, 880, .3, "soft")],
    "alert": [(0, .12, 880, 880, .4, "bell"), (.14, .25, 1175, 1175, .4, "bell")],
    "coin": [(0, .08, 1319, 1319, .35, "bell"), (.07, .3, 1760, 1760, .35, "bell")],
    "build_start": [(0, .07, 320, 260, .6, "wood"), (.13, .07, 350, 280, .6, "wood"), (.26, .09, 320, 240, .7, "wood")],
    "build_done": [(0, .09, 392, 392, .5, "wood"), (.09, .09, 523, 523, .5, "wood"), (.18, .35, 784, 784, .4, "bell")],
    "upgrade": [(i * .07, .3, p, p, .3, "bell") for i, p in enumerate((523, 659, 784, 1047))],
    "sell": [(0, .1, 520, 300, .5, "wood"), (.1, .25, 1568, 1568, .3, "bell")],
    "trained": [(0, .07, 500, 800, .35, "soft"), (.06, .09, 800, 620, .3, "soft")],
    "spawn": [(i * .06, .09, 300 + 60 * i, 520 + 60 * i, .35, "soft") for i in range(4)],
    "drag_start": [(0, .09, 380, 700, .3, "soft")],
    "drag_stop": [(0, .09, 700, 380, .3, "soft")],
    "place": [(0, .1, 260, 180, .7, "wood"), (.02, .2, 784, 784, .25, "bell")],
    "shoot": [(0, .09, 1100, 420, .3, "soft"), (0, .03, 0, 0, .15, "noise")],
    "shoot_heavy": [(0, .18, 260, 90, .6, "soft"), (0, .08, 0, 0, .25, "noise")],
    "hit": [(0, .07, 240, 120, .55, "wood"), (0, .04, 0, 0, .3, "noise")],
    "hit_fire": [(0, .25, 0, 0, .35, "noise"), (0, .12, 300, 90, .35, "soft")],
    "hit_cold": [(i * .03, .16, p, p, .2, "bell") for i, p in enumerate((2093, 2637, 3136))],
    "hit_spark": [(i * .025, .03, p, p / 2, .3, "buzz") for i, p in enumerate((1900, 900, 2300, 1200))],
    "slug_dies": [(0, .22, 620, 140, .35, "soft"), (.2, .05, 900, 1200, .2, "soft")],
    "ability_offense": [(0, .5, 0, 0, .5, "noise"), (0, .5, 400, 70, .6, "buzz"), (.1, .4, 160, 60, .6, "soft")],
    "ability_support": [(i * .08, .3, p, p, .35, "brass") for i, p in enumerate((392, 523, 659))],
    "ability_recovery": [(i * .07, .5, p, p, .25, "bell") for i, p in enumerate((784, 988, 1175, 1568, 1976))],
    "ability_utility": [(0, .35, 300, 1200, .35, "soft"), (.15, .35, 400, 1600, .25, "soft")],
    "energy_low": [(0, .12, 330, 300, .45, "buzz"), (.15, .2, 247, 220, .45, "buzz")],
    "capture": [(0, .15, 523, 523, .3, "brass"), (.14, .15, 659, 659, .3, "brass"), (.28, .4, 784, 784, .35, "brass")],
    "lost": [(0, .2, 440, 415, .3, "brass"), (.2, .4, 330, 294, .3, "brass")],
    "destroyed": [(0, .7, 0, 0, .7, "noise"), (0, .5, 180, 40, .8, "soft"), (.12, .1, 300, 150, .5, "wood"),
                  (.25, .1, 240, 120, .4, "wood")],
    "nexus_hit": [(0, .35, 130, 60, .8, "soft"), (0, .15, 0, 0, .3, "noise"), (0, .4, 587, 560, .2, "bell")],
    "gorvald_moves": [(0, .14, 90, 60, .8, "soft"), (.2, .16, 100, 60, .8, "soft"), (.2, .06, 0, 0, .2, "noise")],
    "gorvald_falls": [(0, .7, 500, 90, .45, "brass"), (.65, .25, 80, 45, .9, "soft")],
    "victory": [(t, d, p, p, .32, "brass") for t, d, p in (
        (0, .14, 523), (.15, .14, 523), (.3, .14, 523), (.45, .4, 698), (.85, .3, 880), (1.15, .9, 1047), (1.15, .9, 659),
        (1.15, .9, 784))],
    "defeat": [(t, d, p, p * .97, .32, "brass") for t, d, p in ((0, .35, 392), (.4, .35, 370), (.8, .35, 349), (1.2, 1, 262),
                                                                (1.2, 1, 311))],
}

# A tune is bars of eight steps. Melody: degrees of the major scale in hex, "." goes on. Chords: their degree in each bar.
MUSIC = {
    "calm": dict(pace=.34, key=262, chords="1645164514561451", drums="........", lead="bell", melody="""
        5.3.5.8. 6...5... 4.6.8.6. 5....... 5.3.5.8. a.9.8.6. 8.6.4.6. 5.......
        3.5.8.5. 6...4... 5.7.9.7. 8...6... 3.2.1.3. 4.6.5.4. 2.5.7.5. 8......."""),
    "battle_meadow": dict(pace=.25, key=294, chords="1145114561455511", drums="x.o.x.ox", lead="wood", melody="""
        5.5.6.5. 8.8.5... 6.4.6.8. 7.5.2... 3.5.8.5. 3.5.a.8. 6.8.6.4. 5.......
        8.7.6.8. a.a.8... 6.5.4.6. 5.7.9.7. 9.8.7.5. 7.9.7.5. 8.5.3.5. 8......."""),
    "battle_brave": dict(pace=.21, key=220, chords="6645664566451455", drums="x.xox.xo", lead="brass", melody="""
        6..6c.b. a...8... 8.6.4.6. 9..7..5. 6..6c.b. a.c.d... d.c.a.8. 9.7.5...
        c..c.bc. d..c.a.. b.a.8.6. 9...7... 8.a.c... a.8.6... b.9.7.9. b...9..."""),
}
SCALE = (0, 2, 4, 5, 7, 9, 11)


def pitch(key, degree):
    octave, step = divmod(degree - 1, 7)
    return key * 2 ** (octave + SCALE[step] / 12)


def tone(seconds, first, last, loudness, colour, chance):
    """One tone, with a soft start and an end that fades out."""
    count = int(seconds * RATE)
    angle = held = 0.0
    samples = []
    for i in range(count):
        part = i / count
        angle += 2 * math.pi * (first + (last - first) * part) / RATE
        if colour == "noise":
            held += (chance.uniform(-1, 1) - held) * (.7 - .6 * part)
            value = held
        elif colour == "soft":
            value = math.sin(angle)
        elif colour == "wood":
            value = math.sin(angle) + .5 * math.sin(3.9 * angle) * math.exp(-30 * part)
        elif colour == "bell":
            value = math.sin(angle) + .35 * math.sin(2.76 * angle) * math.exp(-6 * part)
        elif colour == "brass":
            value = sum(math.sin(n * angle) / n for n in (1, 2, 3, 4)) * .6
        else:
            value = math.tanh(3 * math.sin(angle))
        fade = math.exp(-5 * part) if colour in ("bell", "wood", "noise") else 1 - part ** 2
        samples.append(value * loudness * fade * min(1, i / 60) * min(1, (count - i) / 200))
    return samples


def lay(track, start, samples):
    """What runs past the end goes on at the start, so that tunes loop without a gap."""
    at = int(start * RATE)
    for i, value in enumerate(samples):
        track[(at + i) % len(track)] += value


def make_sound(tones):
    chance = random.Random(1)
    track = [0.0] * int(max(start + seconds for start, seconds, *_ in tones) * RATE + 1)
    for start, *rest in tones:
        lay(track, start, tone(*rest, chance))
    return track


def make_tune(pace, key, chords, drums, lead, melody):
    chance = random.Random(1)
    bars = melody.split()
    # A whole number of blocks, or players would hear the empty rest of the last one. The pace gives way a little.
    blocks = round(len(bars) * 8 * pace * RATE / SAMPLES_IN_BLOCK)
    track = [0.0] * (blocks * SAMPLES_IN_BLOCK)
    pace = len(track) / RATE / (len(bars) * 8)
    drum = {"x": tone(.16, 120, 45, .5, "soft", chance), "o": tone(.09, 0, 0, .22, "noise", chance)}
    for bar, (chord, notes) in enumerate(zip(chords, bars)):
        root = int(chord)
        for step in range(8):
            now = (bar * 8 + step) * pace
            if notes[step] != ".":
                length = 1 + len(notes[step + 1:]) - len(notes[step + 1:].lstrip("."))
                p = pitch(key, int(notes[step], 16))
                lay(track, now, tone(min(length, 4) * pace * 1.2, p, p, .2, lead, chance))
            p = pitch(key / 2, root + (0, 4, 2, 4)[step % 4])
            lay(track, now, tone(pace * 2, p, p, .1, "bell", chance))
            if step % 4 == 0:
                p = pitch(key / 4, root)
                lay(track, now, tone(pace * 3.6, p, p, .26, "soft", chance))
            if drums[step] != ".":
                lay(track, now, drum[drums[step]])
    return track


def to_integers(track):
    loudest = max(1.0, max(map(abs, track)))
    return [round(value / loudest * 30000) for value in track]


def write_plain(path, samples):
    with wave.open(str(path), "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(struct.pack(f"<{len(samples)}h", *samples))


# Tunes are packed to a quarter (IMA ADPCM): each sample as the nearest of 16 steps from the one before.
STEP_SIZES = (
    7, 8, 9, 10, 11, 12, 13, 14, 16, 17, 19, 21, 23, 25, 28, 31, 34, 37, 41, 45, 50, 55, 60, 66, 73, 80, 88, 97, 107, 118, 130,
    143, 157, 173, 190, 209, 230, 253, 279, 307, 337, 371, 408, 449, 494, 544, 598, 658, 724, 796, 876, 963, 1060, 1166, 1282,
    1411, 1552, 1707, 1878, 2066, 2272, 2499, 2749, 3024, 3327, 3660, 4026, 4428, 4871, 5358, 5894, 6484, 7132, 7845, 8630,
    9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767)
BLOCK = 512
SAMPLES_IN_BLOCK = (BLOCK - 4) * 2 + 1


def write_packed(path, samples):
    packed = bytearray()
    index = 0
    for start in range(0, len(samples), SAMPLES_IN_BLOCK):
        block = samples[start:start + SAMPLES_IN_BLOCK]
        level = block[0]
        packed += struct.pack("<hBB", level, index, 0)
        codes = []
        for sample in block[1:]:
            size = STEP_SIZES[index]
            rises = sample >= level
            code = min(7, abs(sample - level) * 4 // size)
            change = (size >> 3) + sum(size >> shift for bit, shift in ((4, 0), (2, 1), (1, 2)) if code & bit)
            level = max(-32768, min(32767, level + (change if rises else -change)))
            index = max(0, min(88, index + (-1, -1, -1, -1, 2, 4, 6, 8)[code]))
            codes.append(code if rises else code | 8)
        packed += bytes(low | high << 4 for low, high in zip(codes[::2], codes[1::2]))
    form = struct.pack("<HHIIHHHH", 0x11, 1, RATE, RATE * BLOCK // SAMPLES_IN_BLOCK, BLOCK, 4, 2, SAMPLES_IN_BLOCK)
    chunks = b"".join(name + struct.pack("<I", len(data)) + data for name, data in (
        (b"fmt ", form), (b"fact", struct.pack("<I", len(samples))), (b"data", bytes(packed))))
    path.write_bytes(b"RIFF" + struct.pack("<I", 4 + len(chunks)) + b"WAVE" + chunks)


def main():
    wanted = sys.argv[1:] or [*SOUNDS, *MUSIC]
    for folder in ("sounds", "music"):
        (CONTENT / folder).mkdir(exist_ok=True)
    for name in wanted:
        if name in MUSIC:
            write_packed(CONTENT / "music" / f"{name}.wav", to_integers(make_tune(**MUSIC[name])))
        else:
            write_plain(CONTENT / "sounds" / f"{name}.wav", to_integers(make_sound(SOUNDS[name])))


main()
