"""The sounds of battles and buttons."""
from synth import chime, glide, horn, lute, mix, pitch, rush, struck


def run(instrument, notes, apart, held=0.1):
    """Notes one after the other."""
    return mix(*[(i * apart, 1, instrument(pitch(note), held)) for i, note in enumerate(notes.split())])


def thud(depth, seconds=0.16):
    """A phone's loudspeaker has no depth, so the knock on top has to carry it."""
    knock = struck(depth * 5, seconds, [(1, 1, 4 / seconds), (1.6, 0.7, 5 / seconds), (2.7, 0.5, 7 / seconds)])
    return mix((0, 0.7, glide(depth * 2.6, depth, seconds, 3 / seconds)), (0, 0.6, knock),
               (0, 0.9, rush(1500, 500, seconds * 0.7, 18)))


def bubbles(*frequencies):
    return mix(*[(i * 0.06, 1, glide(low, low * 2.2, 0.07, 18)) for i, low in enumerate(frequencies)])


def crackle(count):
    return mix(*[(i * 0.045, 0.85 ** i, rush(3800 - 370 * (i % 4), 1500, 0.05, 40)) for i in range(count)])


# By their path below Audios/SoundFXs: how loud at most, and what makes them.
EFFECTS = {
    "UI/sfx_button_click": (0.35, lambda: struck(pitch("e5"), 0.09, [(1, 1, 45), (2.7, 0.3, 80)])),
    "UI/sfx_button_unavailable": (0.3, lambda: mix((0, 1, glide(400, 350, 0.09, 14)), (0.1, 1, glide(320, 270, 0.14, 14)))),
    "UI/sfx_coins": (0.22, lambda: run(chime, "b5 e6", 0.07, 0)),
    "UI/sfx_reward": (0.3, lambda: run(chime, "g5 b5 d6 g6", 0.08)),
    "UI/sfx_star": (0.3, lambda: mix((0, 1, chime(pitch("d6"), 0)), (0, 0.6, thud(110)))),
    "UI/sfx_level_up": (0.22, lambda: mix((0, 1, run(horn, "c5 e5 g5", 0.11)), (0.33, 1, horn(pitch("c6"), 0.45)))),
    "UI/sfx_equip": (0.4, lambda: mix((0, 1, thud(120)), (0.03, 0.4, struck(1300, 0.25, [(1, 1, 20), (1.5, 0.6, 26)])))),
    "UI/sfx_summon": (0.35, lambda: mix((0, 1, rush(300, 3000, 0.8, 0, 0.5)), (0.5, 0.6, run(chime, "d5 a5 d6 f#6 a6", 0.07)))),
    "Characters/sfx_hit": (0.4, lambda: mix((0, 0.5, rush(700, 2200, 0.09, 0, 0.05)), (0.06, 1, thud(85)))),
    "Characters/sfx_shot": (0.2, lambda: mix((0, 1, rush(2400, 700, 0.2, 8, 0.02)), (0, 0.4, glide(760, 380, 0.14, 16)))),
    "Characters/sfx_cast": (0.28, lambda: mix((0, 1, rush(350, 2600, 0.5, 0, 0.35)), (0.1, 0.4, run(lute, "d4 a4 d5 a5", 0.09)))),
    "Characters/sfx_smash": (0.5, lambda: mix((0, 1, thud(48, 0.5)), (0, 0.7, rush(1100, 250, 0.6, 5)))),
    "Characters/sfx_fire": (0.38, lambda: mix((0, 1, rush(900, 220, 0.65, 3, 0.04)), (0.08, 0.3, crackle(7)))),
    "Characters/sfx_ice": (0.24, lambda: mix((0, 0.5, run(chime, "e7 b6 g6 d7", 0.04, 0)), (0, 1, rush(4500, 3000, 0.2, 14)))),
    "Characters/sfx_lightning": (0.42, lambda: mix((0, 1, crackle(6)), (0.05, 0.7, rush(260, 90, 0.6, 4)))),
    "Characters/sfx_poison": (0.28, lambda: bubbles(260, 380, 300, 470, 340, 540)),
    "Characters/sfx_arcane": (0.28, lambda: run(chime, "c5 f#5 bb5 e6", 0.06, 0)),
    "Characters/sfx_heal": (0.24, lambda: run(chime, "c5 e5 g5 c6", 0.09)),
    "Characters/sfx_shield": (0.28, lambda: mix((0, 1, glide(220, 440, 0.35, 5)), (0.1, 0.5, chime(pitch("a5"), 0)))),
    "Characters/sfx_bell": (0.42, lambda: struck(pitch("g3"), 1.8, [(1, 1, 2), (2, 0.7, 2.4), (2.4, 0.5, 3), (3, 0.3, 4), (4.2, 0.2, 6)])),
    "Characters/sfx_drum": (0.5, lambda: mix(*[(0.07 * i, 0.4 + 0.1 * i, thud(115)) for i in range(6)], (0.48, 1.2, thud(60, 0.3)))),
    "Characters/sfx_steam": (0.22, lambda: mix((0, 1, rush(2000, 3000, 0.9, 1, 0.1)), (0.15, 0.25, glide(1500, 1900, 0.7, 1)))),
}
