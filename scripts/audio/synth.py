"""A very small synthesiser. A sound is an array of samples between -1 and 1."""
import random
from functools import cache

import numpy as np

RATE = 32000
TAU = 2 * np.pi
HISS = 4500
SEMITONES = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}


def pitch(note):
    """The frequency of "a4", "f#3" or "bb2"."""
    shift = {"#": 1, "b": -1}.get(note[1:-1], 0)
    return 440 * 2 ** ((SEMITONES[note[0]] + shift - 9) / 12 + int(note[-1]) - 4)


def times(seconds):
    return np.arange(int(seconds * RATE)) / RATE


def shaped(sound, attack=0.004, release=0.02):
    """Without a click at either end."""
    place = np.arange(len(sound))
    return sound * np.minimum(1, np.minimum(place / (attack * RATE), place[::-1] / (release * RATE)))


def mix(*parts):
    """Of (second, loudness, sound)."""
    whole = np.zeros(max(int(second * RATE) + len(sound) for second, _, sound in parts))
    for second, loudness, sound in parts:
        start = int(second * RATE)
        whole[start:start + len(sound)] += loudness * sound
    return whole


def in_a_room(sound):
    echoes = [(0.043, 0.2), (0.071, 0.16), (0.113, 0.13), (0.187, 0.1), (0.293, 0.07), (0.431, 0.04)]
    return mix((0, 1, sound), *[(delay, loudness, sound) for delay, loudness in echoes])


def looped(sound, seconds):
    """What rings on beyond the end sounds at the beginning."""
    length = int(seconds * RATE)
    return mix((0, 1, sound[:length]), (0, 1, sound[length:]))


def normalised(sound, peak):
    return sound * peak / np.abs(sound).max()


def struck(frequency, seconds, partials):
    """Partials are (multiple of the frequency, loudness, how fast it dies away)."""
    t = times(seconds)
    return shaped(sum(loudness * np.exp(-decay * t) * np.sin(TAU * frequency * multiple * t)
                      for multiple, loudness, decay in partials if frequency * multiple < RATE / 2))


def blown(frequency, seconds, harmonics, attack):
    t = times(seconds + 0.04)
    phase = TAU * frequency * t + np.minimum(t, 0.5) * frequency / 700 * np.sin(TAU * 5.2 * t)
    return shaped(sum(loudness * np.sin(phase * (i + 1)) for i, loudness in enumerate(harmonics)), attack, 0.09)


# The instruments: each takes a frequency and the seconds of its note.

@cache
def lute(frequency, seconds):
    return struck(frequency, seconds + 0.5, [(1, 1, 4.5), (2, 0.5, 6), (3, 0.28, 9), (4, 0.14, 13), (5, 0.07, 18)])


@cache
def bass(frequency, seconds):
    return struck(frequency, seconds + 0.1, [(1, 0.8, 2.5), (2, 0.65, 4), (3, 0.35, 6), (4, 0.15, 9)])


@cache
def chime(frequency, seconds):
    return struck(frequency, seconds + 0.8, [(1, 1, 3.6), (2, 0.2, 5), (4, 0.14, 11), (5.4, 0.05, 20)])


@cache
def flute(frequency, seconds):
    return blown(frequency, seconds, [0.8, 0.16, 0.08], 0.04)


@cache
def horn(frequency, seconds):
    return blown(frequency, seconds, [0.55, 0.36, 0.22, 0.11, 0.05], 0.05)


def glide(first, last, seconds, decay):
    """A tone that slides from one frequency to another."""
    t = times(seconds)
    phase = TAU * np.cumsum(first * (last / first) ** (t / seconds)) / RATE
    return shaped(np.sin(phase) * np.exp(-decay * t), 0.002)


def mellowed(sound, frequency):
    """Without the hiss above that frequency."""
    share = float(1 - np.exp(-TAU * frequency / RATE))
    for _ in range(3):
        level = 0
        for i, sample in enumerate(sound):
            sound[i] = level = level + share * (sample - level)
    return np.array(sound)


def rush(first, last, seconds, decay, attack=0.003):
    """Noise around a frequency that slides: wind, flames, a blade in the air."""
    dice, low, band, sound = random.Random(first), 0, 0, []
    t = times(seconds)
    for step in (TAU * first * (last / first) ** (t / seconds) / RATE).tolist():
        low += step * band
        band += step * (dice.uniform(-1, 1) - low - 0.7 * band)
        sound.append(band)
    return shaped(normalised(mellowed(sound, HISS) * np.exp(-decay * t), 1), attack, seconds / 4)
