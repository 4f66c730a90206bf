"""The sounds of battles and buttons."""
from synth import chime, glide, horn, lute, mix, pitch, rush, shaped, struck


def run(instrument, notes, apart, held=0.1):
    """Notes one after the other."""
    return mix(*[(i * apart, 1, instrument(pitch(note), held)) for i, note in enumerate(notes.split())])


def thud(depth, seconds=0.16):
    """A phone's loudspeaker has no depth, so the knock on top has to carry it."""
    knock = struck(600 + depth * 2, seconds, [(1, 1, 3 / seconds), (1.6, 0.7, 4 / seconds), (2.7, 0.4, 7 / seconds)])
    return mix((0, 0.4, glide(depth * 2.6, depth, seconds, 3 / seconds)), (0, 0.8, knock),
               (0, 0.8, rush(1700, 700, seconds * 0.8, 12)))


def clang(note, seconds=0.3):
    """A tool that hits something: its partials are no tune."""
    return mix((0, 1, struck(pitch(note), seconds, [(1, 0.7, 12), (1.47, 1, 14), (2.09, 0.8, 17), (2.56, 0.5, 22)])),
               (0, 0.6, thud(110, 0.1)))


def snap(frequency):
    """Teeth or claws."""
    return mix((0, 0.8, rush(900, 2400, 0.08, 0, 0.05)), (0.06, 0.7, rush(2600, 1300, 0.07, 30)),
               (0.06, 1, glide(frequency, frequency * 0.55, 0.09, 22)))


def twang(note):
    """A bowstring, and what it sends off."""
    return mix((0, 0.9, struck(pitch(note), 0.2, [(1, 0.6, 16), (2, 1, 18), (3, 0.6, 24), (4, 0.3, 30)])),
               (0.01, 0.9, rush(2600, 900, 0.18, 9, 0.02)))


def spark(note):
    ring = shaped(chime(pitch(note) * 1.5, 0)[:8000], release=0.15)
    return mix((0, 0.8, glide(pitch(note) * 2, pitch(note), 0.16, 14)), (0, 0.7, ring),
               (0, 0.5, rush(3600, 2200, 0.08, 30)))


def splash(depth):
    """Something wet that was thrown."""
    return mix((0, 0.7, rush(700, 1900, 0.1, 0, 0.06)), (0.09, 1, rush(2200, 800, 0.16, 14)),
               (0.1, 0.6, bubbles(depth, depth * 1.3)))


def whirl(turns):
    """A broom that goes round, faster and faster."""
    return mix(*[(i * 0.13, 0.6 + 0.4 * i / turns, rush(600 + 90 * i, 2000 + 160 * i, 0.18, 0, 0.1))
                 for i in range(turns)])


def puffs(count):
    """Somebody blows himself up."""
    return mix(*[(i * 0.09, 0.7 + 0.1 * i, glide(380 + 60 * i, 620 + 90 * i, 0.1, 10)) for i in range(count)])


def honk(frequency, seconds=0.09):
    return mix(*[(0, loudness, glide(frequency * i, frequency * i * 0.88, seconds, 12))
                 for i, loudness in [(1, 0.5), (2, 1), (3, 0.7), (5, 0.3)]])


def bell(frequency, seconds):
    """Its hum is an octave deeper, and lost on a phone."""
    return struck(frequency, seconds, [(0.5, 0.5, 2), (1, 0.5, 2.2), (1.2, 0.5, 2.6), (1.5, 0.6, 3), (2, 1, 3),
                                       (3, 0.4, 5), (4.2, 0.2, 8)])


def bubbles(*frequencies):
    return mix(*[(i * 0.06, 1, glide(low, low * 2.2, 0.07, 18)) for i, low in enumerate(frequencies)])


def crackle(count):
    return mix(*[(i * 0.045, 0.85 ** i, rush(3800 - 370 * (i % 4), 1500, 0.05, 40)) for i in range(count)])


# By their path below Audios/SoundFXs: how loud at most, and what makes them.
EFFECTS = {
    "UI/sfx_button_click": (0.35, lambda: struck(pitch("e5"), 0.09, [(1, 1, 45), (2.7, 0.3, 80)])),
    "UI/sfx_button_unavailable": (0.3, lambda: mix((0, 1, honk(400)), (0.11, 1, honk(330, 0.15)))),
    "UI/sfx_coins": (0.22, lambda: run(chime, "b5 e6", 0.07, 0)),
    "UI/sfx_reward": (0.3, lambda: run(chime, "g5 b5 d6 g6", 0.08)),
    "UI/sfx_star": (0.3, lambda: mix((0, 1, chime(pitch("d6"), 0)), (0, 0.6, thud(110)))),
    "UI/sfx_level_up": (0.18, lambda: mix((0, 1, run(horn, "c5 e5 g5", 0.11)), (0.33, 1, horn(pitch("c6"), 0.45)))),
    "UI/sfx_equip": (0.4, lambda: mix((0, 1, thud(120)), (0.03, 0.4, struck(1300, 0.25, [(1, 1, 20), (1.5, 0.6, 26)])))),
    "UI/sfx_summon": (0.35, lambda: mix((0, 1, rush(300, 3000, 0.8, 0, 0.5)), (0.5, 0.6, run(chime, "d5 a5 d6 f#6 a6", 0.07)))),
    # A blow or shot for each kind of weapon, and another for its second swing.
    "Characters/sfx_hit": (0.4, lambda: mix((0, 0.5, rush(700, 2200, 0.09, 0, 0.05)), (0.06, 1, thud(85)))),
    "Characters/sfx_hit_2": (0.4, lambda: mix((0, 0.5, rush(900, 1700, 0.09, 0, 0.05)), (0.06, 1, thud(150, 0.13)))),
    "Characters/sfx_clang": (0.4, lambda: clang("g5")),
    "Characters/sfx_clang_2": (0.4, lambda: clang("d5")),
    "Characters/sfx_bite": (0.4, lambda: snap(1300)),
    "Characters/sfx_bite_2": (0.4, lambda: mix((0, 1, snap(1050)), (0.07, 0.6, snap(1500)))),
    "Characters/sfx_shot": (0.33, lambda: twang("g4")),
    "Characters/sfx_shot_2": (0.33, lambda: twang("bb4")),
    "Characters/sfx_spark": (0.3, lambda: spark("a5")),
    "Characters/sfx_spark_2": (0.3, lambda: spark("d6")),
    "Characters/sfx_splash": (0.35, lambda: splash(420)),
    "Characters/sfx_splash_2": (0.33, lambda: splash(560)),
    # Ultimates.
    "Characters/sfx_whirl": (0.35, lambda: whirl(7)),
    "Characters/sfx_toll": (0.3, lambda: mix((0, 1, rush(300, 900, 0.5, 0, 0.4)), (0.3, 0.8, run(bell, "g4 d5", 0.25, 0.8)))),
    "Characters/sfx_swell": (0.35, lambda: mix((0, 0.8, rush(400, 1500, 0.7, 0, 0.5)), (0, 0.7, puffs(8)))),
    "Characters/sfx_candle": (0.3, lambda: mix((0, 0.8, rush(3000, 1200, 0.35, 7, 0.02)), (0.15, 0.9, run(chime, "e5 g5 c6 e6", 0.09)))),
    "Characters/sfx_cast": (0.28, lambda: mix((0, 1, rush(350, 2600, 0.5, 0, 0.35)), (0.1, 0.4, run(lute, "d4 a4 d5 a5", 0.09)))),
    "Characters/sfx_smash": (0.5, lambda: mix((0, 1, thud(48, 0.45)), (0.02, 0.9, rush(1600, 600, 0.6, 5)), (0.1, 0.4, crackle(5)))),
    "Characters/sfx_fire": (0.38, lambda: mix((0, 1, rush(900, 220, 0.65, 3, 0.04)), (0.08, 0.3, crackle(7)))),
    "Characters/sfx_ice": (0.24, lambda: mix((0, 0.5, run(chime, "e7 b6 g6 d7", 0.04, 0)), (0, 1, rush(4500, 3000, 0.2, 14)))),
    "Characters/sfx_lightning": (0.42, lambda: mix((0, 1, crackle(6)), (0.05, 0.7, rush(260, 90, 0.6, 4)))),
    "Characters/sfx_poison": (0.28, lambda: bubbles(260, 380, 300, 470, 340, 540)),
    "Characters/sfx_arcane": (0.28, lambda: run(chime, "c5 f#5 bb5 e6", 0.06, 0)),
    "Characters/sfx_heal": (0.24, lambda: run(chime, "c5 e5 g5 c6", 0.09)),
    "Characters/sfx_shield": (0.28, lambda: mix((0, 1, glide(220, 440, 0.35, 5)), (0.1, 0.5, chime(pitch("a5"), 0)))),
    "Characters/sfx_bell": (0.42, lambda: bell(pitch("g4"), 1.6)),
    "Characters/sfx_drum": (0.5, lambda: mix(*[(0.07 * i, 0.4 + 0.1 * i, thud(115)) for i in range(6)], (0.48, 1.2, thud(60, 0.3)))),
    "Characters/sfx_steam": (0.22, lambda: mix((0, 1, rush(2000, 3000, 0.9, 1, 0.1)), (0.15, 0.25, glide(1500, 1900, 0.7, 1)))),
}
