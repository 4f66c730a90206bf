"""The tunes. A bar has eight places: a note, "-" to hold it, or "." for silence."""
from dataclasses import dataclass, replace
from math import log

from synth import bass, chime, flute, glide, horn, in_a_room, looped, lute, mix, pitch, rush

CHORDS = {
    "C": "c3 c4 e4 g4", "D": "d3 a3 d4 f#4", "Dm": "d3 a3 d4 f4", "E": "e2 g#3 b3 e4", "Em": "e2 g3 b3 e4",
    "F": "f2 a3 c4 f4", "G": "g2 g3 b3 d4", "Gm": "g2 g3 bb3 d4", "A": "a2 a3 c#4 e4", "Am": "a2 a3 c4 e4",
    "Bb": "bb2 bb3 d4 f4", "B": "b2 b3 d#4 f#4", "Bm": "b2 b3 d4 f#4",
}
DRUMS = {"B": (0.55, glide(130, 48, 0.22, 14)), "t": (0.22, glide(230, 150, 0.12, 26)), "s": (0.09, rush(4200, 3600, 0.06, 45))}


@dataclass
class Strain:
    """Some bars of one character. Without a melody the others play on while it rests."""
    chords: str  # one a bar
    melody: str = ""  # bars between "|"
    voice: object = flute
    second: object = None  # what sings below the melody
    picking: str = "12321232"  # which string of the chord the lute plays
    drums: str = "........"

    @property
    def bars(self):
        return len(self.chords.split())

    def last(self, bars):
        return replace(self, chords=" ".join(self.chords.split()[-bars:]),
                       melody="|".join(self.melody.split("|")[-bars:]))

    def notes(self):
        """Of the melody: at which place, how many places long, and how high."""
        places = self.melody.replace("|", " ").split()
        for start, note in enumerate(places):
            if note in "-.":
                continue
            length = 1
            while places[start + length:start + length + 1] == ["-"]:
                length += 1
            yield start, length, pitch(note)

    def notes_below(self):
        """In halves of a bar: a note of the chord, a third to a sixth below the melody and near the one before."""
        chords = [[pitch(note) * octave for note in CHORDS[chord].split() for octave in (1, 2, 4)]
                  for chord in self.chords.split()]
        sung = {start + place: note for start, length, note in self.notes() for place in range(length)}
        before = None
        for start in range(0, 8 * self.bars, 4):
            if start in sung:
                close = [note for note in chords[start // 8] if 1.18 < sung[start] / note < 1.7]
                before = min(close, key=lambda note: abs(log(note / (before or sung[start]))))
                yield start, 4, before

    def sounds(self, place):
        """Of (second, loudness, sound), with so many seconds to a place."""
        for start, length, note in self.notes():
            yield start * place, 0.5, self.voice(note, length * place)
        for start, length, note in self.notes_below() if self.second else ():
            yield start * place, 0.3, self.second(note, length * place)
        for bar, chord in enumerate(self.chords.split()):
            strings = [pitch(note) for note in CHORDS[chord].split()]
            for i, (string, drum) in enumerate(zip(self.picking, self.drums)):
                second = (bar * 8 + i) * place
                if i % 4 == 0:
                    yield second, 0.34, bass(strings[0], 3 * place)
                if string != ".":
                    yield second, 0.19 if i % 2 else 0.25, lute(strings[int(string)], place)
                if drum != ".":
                    yield second, *DRUMS[drum]


class Tune:
    def __init__(self, beats_a_minute, *strains):
        self.beats_a_minute, self.strains = beats_a_minute, strains
        self.place = 30 / beats_a_minute  # its seconds

    def once(self):
        sounds, bars = [], 0
        for strain in self.strains:
            sounds += [(bars * 8 * self.place + second, *sound) for second, *sound in strain.sounds(self.place)]
            bars += strain.bars
        return in_a_room(mix(*sounds))

    def loop(self):
        return looped(self.once(), sum(strain.bars for strain in self.strains) * 8 * self.place)

    def opening(self):
        """Its own last two bars, which lead into the loop."""
        return Tune(self.beats_a_minute, self.strains[-1].last(2)).loop()


def song(beats_a_minute, picking, drums, *strains):
    """Strains over the same accompaniment."""
    return Tune(beats_a_minute, *[replace(strain, picking=picking, drums=drums) for strain in strains])


LOBBY = song(92, "12321232", "........",
    Strain("G Em C D G Em Am D C G Am D", """
        b4 - - d5 g5 - d5 - | e5 - - d5 b4 - - - | c5 - e5 - g5 - e5 c5 | d5 - - - a4 - . . |
        b4 - - d5 g5 - a5 - | b5 - - a5 g5 - e5 - | c5 - e5 - a5 - g5 e5 | f#5 - - - d5 - . . |
        e5 - g5 - e5 - c5 - | d5 - g5 - d5 - b4 - | c5 - b4 a4 e5 - c5 - | a4 - - - - - . .""", flute),
    Strain("G C G D", ". . . . d6 - b5 - | . . . . . . . . | . . . . g5 - b5 - | . . . . . . . .", chime),
    Strain("C G D Em C G Am D C G D G", """
        e4 - g4 - c5 - b4 g4 | d4 - g4 - b4 - - - | a4 - f#4 a4 d5 - c5 a4 | b4 - - g4 e4 - . . |
        e4 - g4 - c5 - d5 e5 | d5 - b4 - g4 - - - | c5 - b4 a4 e4 - a4 c5 | a4 - - - f#4 - . . |
        g4 - e4 g4 c5 - e5 - | d5 - c5 b4 d5 - g4 - | f#4 - a4 - d5 - c5 a4 | g4 - - - - - . .""", horn, flute),
    Strain("Em Bm C G Am Em Am D", """
        g5 - f#5 e5 b4 - e5 - | f#5 - d5 - b4 - - - | e5 - d5 c5 g4 - c5 e5 | d5 - - b4 g4 - . . |
        a4 - c5 - e5 - d5 c5 | b4 - e5 - g5 - - - | a5 - g5 e5 c5 - e5 - | d5 - e5 f#5 a5 - - -""", flute, horn))
REEDMARSH = song(126, "1.321.32", "B.stB.ts",
    Strain("Dm C Dm Am Dm C Bb A F C Gm A", """
        d5 - f5 g5 a5 - f5 d5 | e5 - g5 e5 c5 - . c5 | d5 - f5 g5 a5 - c6 a5 | e5 - - d5 c5 - a4 - |
        d5 - f5 a5 d6 - a5 f5 | g5 - e5 c5 e5 - e5 g5 | f5 - d5 f5 bb5 - a5 g5 | a5 - - - e5 - . . |
        a5 - a5 g5 f5 - c5 f5 | g5 - g5 f5 e5 - c5 e5 | d5 - g5 - bb5 a5 g5 f5 | e5 - c#5 - a4 - . .""", flute),
    Strain("Dm C Dm Am"),
    Strain("Dm Dm C Am Bb F Gm A F C Dm Am Bb Gm A A", """
        d4 - a4 - f4 - a4 - | d5 - - c5 a4 - f4 - | e4 - g4 - c5 - a4 g4 | a4 - - - e4 - . . |
        f4 - bb4 - d5 - c5 bb4 | a4 - c5 - f4 - - - | g4 - bb4 - d5 - c5 bb4 | c#5 - - - a4 - . . |
        c5 - a4 c5 f5 - e5 c5 | g4 - c5 - e5 - - - | f5 - e5 d5 a4 - d5 - | c5 - a4 - e4 - - - |
        d5 - bb4 d5 f5 - d5 - | bb4 - a4 g4 d5 - bb4 - | a4 - c#5 - e5 - d5 c#5 | e5 - - - a4 - . .""", horn, flute))
WEIRS = song(116, "13231323", "B.s.t.ss",
    Strain("Em C G D Em C Am B C G Am B", """
        e5 . b5 . g5 . b5 a5 | g5 . e5 . c5 . e5 g5 | d5 . g5 . b5 . d6 b5 | a5 - - - f#5 . d5 . |
        e5 . b5 . g5 . b5 a5 | g5 . e5 . c6 . b5 a5 | e5 . a5 . c6 b5 a5 g5 | f#5 - - - d#5 . b4 . |
        e6 . c6 . g5 . c6 . | d6 . b5 . g5 . b5 . | c6 b5 a5 . e5 . a5 g5 | f#5 - - - b5 - - -""", chime),
    Strain("Em C Am B"),
    Strain("C D Bm Em C D G B Em D C G Am Em B B", """
        g5 - e5 - c5 - e5 g5 | f#5 - - d5 a4 - - - | b4 - d5 - f#5 - e5 d5 | e5 - - - b4 - . . |
        c5 - e5 - g5 - a5 g5 | f#5 - a5 - d5 - - - | b5 - a5 g5 d5 - g5 - | f#5 - - - d#5 - . . |
        e5 - b4 e5 g5 - f#5 e5 | a5 - - f#5 d5 - - - | g5 - e5 g5 c6 - b5 g5 | d5 - g5 - b5 - - - |
        c6 - b5 a5 e5 - a5 - | g5 - f#5 e5 b4 - e5 - | d#5 - f#5 - b5 - a5 f#5 | b5 - - - b4 - . .""", flute, horn))
HEIGHTS = song(134, "11312131", "B.tBB.tt",
    Strain("Am Am F E Am C Dm E F G Dm E", """
        a4 - - a4 c5 - b4 a4 | e5 - - - - - d5 c5 | c5 - - a4 f4 - a4 c5 | b4 - - - g#4 - e4 - |
        a4 - - a4 c5 - b4 a4 | e5 - - - g5 - e5 - | f5 - e5 d5 a4 - d5 f5 | e5 - - - - - . . |
        f5 - - e5 c5 - a4 - | d5 - - c5 b4 - g4 - | a4 - d5 - f5 - e5 d5 | b4 - g#4 - e4 - . .""", horn),
    Strain("Am Am F E Am E"),
    Strain("F G Am Am F G C E Am Em F C Dm Am E E", """
        a5 - f5 - c5 - f5 a5 | g5 - - d5 b4 - - - | c5 - e5 - a5 - g5 e5 | a5 - - - e5 - . . |
        f5 - a5 - c6 - a5 f5 | b5 - a5 g5 d5 - g5 - | e5 - g5 - c6 - g5 e5 | g#5 - - - e5 - . . |
        a5 - e5 a5 c6 - b5 a5 | g5 - - e5 b4 - - - | a5 - c5 f5 a5 - g5 f5 | e5 - - g5 c5 - - - |
        d5 - f5 - a5 - f5 d5 | c5 - e5 - a5 - c6 a5 | b5 - g#5 - e5 - f#5 g#5 | b5 - - - e5 - . .""", flute, horn))
GATES = song(120, "1.231.23", "B..tB.st",
    Strain("Em Em C D Em G Am B C D Em B", """
        e4 - - e4 g4 - f#4 e4 | b4 - - - - - a4 g4 | c5 - b4 - g4 - e4 g4 | a4 - - - f#4 - d4 - |
        e4 - - e4 g4 - f#4 e4 | d5 - - - b4 - g4 - | c5 - b4 a4 e4 - a4 c5 | b4 - - - - - . . |
        e5 - - d5 c5 - g4 - | f#5 - - e5 d5 - a4 - | g5 - f#5 e5 b4 - e5 g5 | f#5 - d#5 - b4 - . .""", horn),
    Strain("Em C Am B"),
    Strain("Am Em B Em C G Am B C D G Em Am C B B", """
        e5 - c5 - a4 - c5 e5 | g5 - - f#5 e5 - - - | f#5 - d#5 - b4 - d#5 f#5 | e5 - - - b4 - . . |
        g5 - e5 g5 c6 - b5 a5 | b5 - - g5 d5 - - - | a5 - g5 - e5 - c5 a4 | b4 - - - d#5 - . . |
        e5 - g5 - c5 - e5 - | f#5 - a5 - d5 - - - | g5 - b5 - a5 - g5 d5 | e5 - - g5 b5 - - - |
        c6 - a5 - e5 - a5 - | g5 - e5 - c5 - d5 e5 | f#5 - - d#5 b4 - f#5 - | a5 - f#5 - d#5 - . .""", flute, horn))
GREEN = song(132, "1.321.23", "B.stB.st",
    Strain("G C G D G Em Am D C G D G", """
        d5 - g5 b5 a5 g5 - d5 | e5 g5 c6 - b5 a5 g5 - | d5 - g5 b5 d6 - b5 g5 | a5 - f#5 - d5 - . . |
        d5 - g5 b5 a5 g5 - d5 | e5 g5 b5 - g5 - e5 - | c5 e5 a5 - g5 e5 c5 - | d5 - f#5 a5 d5 - . . |
        c6 - b5 a5 g5 - e5 g5 | b5 - a5 g5 d5 - g5 - | a5 - f#5 g5 a5 b5 a5 f#5 | g5 - - - d5 - . .""", flute),
    Strain("G C G D Em D"),
    Strain("Em Em Am D Em G C D G D Em C G Am D D", """
        e4 - g4 b4 e5 - b4 g4 | b4 - - a4 g4 - e4 - | a4 - c5 e5 c5 - a4 - | f#4 - a4 - d4 - . . |
        g4 - b4 - e5 - d5 b4 | d5 - - b4 g4 - d4 - | e4 - g4 c5 e5 - c5 g4 | a4 - - - f#4 - . . |
        b4 - d5 b4 g4 - b4 d5 | a4 - - f#4 d4 - a4 - | g4 b4 e5 - d5 b4 g4 - | c5 - e5 - c5 g4 e4 - |
        d4 - g4 - b4 - d5 - | c5 b4 a4 - e4 - a4 c5 | d5 - c5 a4 f#4 - a4 - | d5 - - - d5 - . .""", horn, flute))
ORCHARD = song(108, "1.3.2.3.", "B...t.t.",
    Strain("Em Am Em B Em C Am B G D Am B", """
        e5 . . g5 . . b5 . | a5 . . e5 . . c5 . | b4 . e5 . g5 . f#5 e5 | d#5 - - - . . b4 . |
        e5 . . g5 . . b5 . | c6 . . g5 . . e5 . | a5 . c6 . b5 a5 g5 a5 | b5 - - - f#5 - . . |
        d5 . g5 . b5 . g5 . | a5 . f#5 . d5 . f#5 . | e5 . a5 . c6 b5 a5 g5 | f#5 - d#5 - b4 - . .""", chime),
    Strain("Em Am Em B"),
    Strain("Am D G C Am B Em Em C D B B", """
        c5 - . a4 e5 - . c5 | d5 - . a4 f#5 - . d5 | b4 - . g4 d5 - g5 - | e5 - d5 - c5 - . . |
        a4 - . c5 e5 - a5 - | f#5 - e5 - d#5 - . . | e5 - . b4 g5 - . e5 | b5 - a5 g5 e5 - . . |
        g5 - . e5 c5 - e5 - | a5 - . f#5 d5 - f#5 - | b4 - d#5 - f#5 - a5 - | f#5 - - - b4 - . .""", flute, horn))

# The music takes two seconds to fade in, so the first bar of these only swells.
FANFARE = Tune(
    132, Strain("G", "d5 - - - d5 - d5 d5", horn, None, "1.1.1111", "t.t.tttt"),
    Strain("C G C", "g4 c5 e5 g5 - e5 g5 - | a5 - g5 - d5 - g5 - | c6 - - - - - . .", horn, horn, "1.2.3...", "B.ttB..."))
JIG = Tune(
    140, Strain("D", "d5 - - - d5 - e5 f#5", flute, None, "1.1.1.11", "s.s.ssss"),
    Strain("G D G", "d5 g5 b5 g5 d6 - b5 - | a5 b5 c6 a5 f#5 - a5 - | g5 - - - - - . .", flute, horn, "123.3...", "B.s.B..."))
LAMENT = Tune(
    96, Strain("Am", "a4 - - - c5 - d5 -", flute, None, "1.2.3.2."),
    Strain("Am Dm Am", "e5 - - d5 c5 - b4 - | a4 - f4 - d4 - g#4 - | a4 - - - - - . .", flute, horn, "1.2.3..."))
LAST_LIGHT = Tune(
    92, Strain("Em", "b4 . . . e5 . g5 .", chime, None, "3.2.1.2."),
    Strain("Em B Em", "b5 . g5 . e5 . g5 . | f#5 . d#5 . b4 . . . | e5 - - - - - . .", chime, flute, "3.2.1..."))

# By their path below Audios/Musics.
MUSIC = {
    "Bg/lobby_intro": LOBBY.opening, "Bg/lobby_loop": LOBBY.loop,
    "Bg/reedmarsh_intro": REEDMARSH.opening, "Bg/reedmarsh_loop": REEDMARSH.loop,
    "Bg/weirs_intro": WEIRS.opening, "Bg/weirs_loop": WEIRS.loop,
    "Bg/heights_intro": HEIGHTS.opening, "Bg/heights_loop": HEIGHTS.loop,
    "Bg/gates_intro": GATES.opening, "Bg/gates_loop": GATES.loop,
    "Bg/green_intro": GREEN.opening, "Bg/green_loop": GREEN.loop,
    "Bg/orchard_intro": ORCHARD.opening, "Bg/orchard_loop": ORCHARD.loop,
    "Bg/hook_bg": song(112, "11312131", "B...B.tt", *HEIGHTS.strains).loop,
    "Common/victory": FANFARE.once, "Common/victory_02": JIG.once,
    "Common/lose": LAMENT.once, "Common/lose_02": LAST_LIGHT.once,
}
