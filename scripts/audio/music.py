"""The tunes. A bar has eight places: a note, "-" to hold it, or "." for silence."""
from dataclasses import dataclass, replace

from synth import bass, chime, flute, glide, horn, in_a_room, looped, lute, mix, pitch, rush

CHORDS = {
    "C": "c3 c4 e4 g4", "D": "d3 a3 d4 f#4", "Dm": "d3 a3 d4 f4", "E": "e2 g#3 b3 e4", "Em": "e2 g3 b3 e4",
    "F": "f2 a3 c4 f4", "G": "g2 g3 b3 d4", "Gm": "g2 g3 bb3 d4", "A": "a2 a3 c#4 e4", "Am": "a2 a3 c4 e4",
    "Bb": "bb2 bb3 d4 f4", "B": "b2 b3 d#4 f#4", "Bm": "b2 b3 d4 f#4",
}
DRUMS = {"B": (0.55, glide(130, 48, 0.22, 14)), "t": (0.22, glide(230, 150, 0.12, 26)), "s": (0.09, rush(4200, 3600, 0.06, 45))}


@dataclass
class Tune:
    beats_a_minute: int
    voice: object
    chords: str  # one a bar
    melody: str  # bars between "|"
    picking: str = "12321232"  # which string of the chord the lute plays
    drums: str = "........"

    @property
    def place(self):
        return 30 / self.beats_a_minute

    def notes(self):
        places = self.melody.replace("|", " ").split()
        for start, note in enumerate(places):
            if note in "-.":
                continue
            length = 1
            while places[start + length:start + length + 1] == ["-"]:
                length += 1
            yield start * self.place, 0.5, self.voice(pitch(note), length * self.place)

    def accompaniment(self):
        for bar, chord in enumerate(self.chords.split()):
            strings = [pitch(note) for note in CHORDS[chord].split()]
            for place, (string, drum) in enumerate(zip(self.picking, self.drums)):
                second = (bar * 8 + place) * self.place
                if place % 4 == 0:
                    yield second, 0.34, bass(strings[0], 3 * self.place)
                if string != ".":
                    yield second, 0.19 if place % 2 else 0.25, lute(strings[int(string)], self.place)
                if drum != ".":
                    yield second, *DRUMS[drum]

    def once(self):
        return in_a_room(mix(*self.notes(), *self.accompaniment()))

    def loop(self):
        return looped(self.once(), len(self.chords.split()) * 8 * self.place)

    def opening(self):
        """Two bars without the melody, which lead into the loop."""
        chords = self.chords.split()
        return replace(self, chords=f"{chords[0]} {chords[-1]}", melody="").loop()


LOBBY = Tune(92, flute, "G Em C D G Em Am D C G Am D", """
    b4 - - d5 g5 - d5 - | e5 - - d5 b4 - - - | c5 - e5 - g5 - e5 c5 | d5 - - - a4 - . . |
    b4 - - d5 g5 - a5 - | b5 - - a5 g5 - e5 - | c5 - e5 - a5 - g5 e5 | f#5 - - - d5 - . . |
    e5 - g5 - e5 - c5 - | d5 - g5 - d5 - b4 - | c5 - b4 a4 e5 - c5 - | a4 - - - - - . .""")
REEDMARSH = Tune(126, flute, "Dm C Dm Am Dm C Bb A F C Gm A", """
    d5 - f5 g5 a5 - f5 d5 | e5 - g5 e5 c5 - . c5 | d5 - f5 g5 a5 - c6 a5 | e5 - - d5 c5 - a4 - |
    d5 - f5 g5 a5 - f5 d5 | e5 - g5 e5 c5 - e5 g5 | f5 - d5 f5 bb5 - a5 g5 | a5 - - - e5 - . . |
    a5 - a5 g5 f5 - c5 f5 | g5 - g5 f5 e5 - c5 e5 | d5 - g5 - bb5 a5 g5 f5 | e5 - c#5 - a4 - . .""",
                 "1.321.32", "B.stB.ts")
WEIRS = Tune(116, chime, "Em C G D Em C Am B C G Am B", """
    e5 . b5 . g5 . b5 a5 | g5 . e5 . c5 . e5 g5 | d5 . g5 . b5 . d6 b5 | a5 - - - f#5 . d5 . |
    e5 . b5 . g5 . b5 a5 | g5 . e5 . c6 . b5 a5 | e5 . a5 . c6 b5 a5 g5 | f#5 - - - d#5 . b4 . |
    e6 . c6 . g5 . c6 . | d6 . b5 . g5 . b5 . | c6 b5 a5 . e5 . a5 g5 | f#5 - - - b5 - - -""",
             "13231323", "B.s.t.ss")
HEIGHTS = Tune(134, horn, "Am Am F E Am C Dm E F G Dm E", """
    a4 - - a4 c5 - b4 a4 | e5 - - - - - d5 c5 | c5 - - a4 f4 - a4 c5 | b4 - - - g#4 - e4 - |
    a4 - - a4 c5 - b4 a4 | e5 - - - g5 - e5 - | f5 - e5 d5 a4 - d5 f5 | e5 - - - - - . . |
    f5 - - e5 c5 - a4 - | d5 - - c5 b4 - g4 - | a4 - d5 - f5 - e5 d5 | b4 - g#4 - e4 - . .""",
               "11312131", "B.tBB.tt")
GATES = Tune(120, horn, "Em Em C D Em G Am B C D Em B", """
    e4 - - e4 g4 - f#4 e4 | b4 - - - - - a4 g4 | c5 - b4 - g4 - e4 g4 | a4 - - - f#4 - d4 - |
    e4 - - e4 g4 - f#4 e4 | d5 - - - b4 - g4 - | c5 - b4 a4 e4 - a4 c5 | b4 - - - - - . . |
    e5 - - d5 c5 - g4 - | f#5 - - e5 d5 - a4 - | g5 - f#5 e5 b4 - e5 g5 | f#5 - d#5 - b4 - . .""",
             "1.231.23", "B..tB.st")
GREEN = Tune(132, flute, "G C G D G Em Am D C G D G", """
    d5 - g5 b5 a5 g5 - d5 | e5 g5 c6 - b5 a5 g5 - | d5 - g5 b5 d6 - b5 g5 | a5 - f#5 - d5 - . . |
    d5 - g5 b5 a5 g5 - d5 | e5 g5 b5 - g5 - e5 - | c5 e5 a5 - g5 e5 c5 - | d5 - f#5 a5 d5 - . . |
    c6 - b5 a5 g5 - e5 g5 | b5 - a5 g5 d5 - g5 - | a5 - f#5 g5 a5 b5 a5 f#5 | g5 - - - d5 - . .""",
             "1.321.23", "B.stB.st")
ORCHARD = Tune(108, chime, "Em Am Em B Em C Am B G D Am B", """
    e5 . . g5 . . b5 . | a5 . . e5 . . c5 . | b4 . e5 . g5 . f#5 e5 | d#5 - - - . . b4 . |
    e5 . . g5 . . b5 . | c6 . . g5 . . e5 . | a5 . c6 . b5 a5 g5 a5 | b5 - - - f#5 - . . |
    d5 . g5 . b5 . g5 . | a5 . f#5 . d5 . f#5 . | e5 . a5 . c6 b5 a5 g5 | f#5 - d#5 - b4 - . .""",
               "1.3.2.3.", "B...t.t.")
FANFARE = Tune(132, horn, "C G C", "g4 c5 e5 g5 - e5 g5 - | a5 - g5 - d5 - g5 - | c6 - - - - - . .", "1.2.3...", "B.ttB...")
JIG = Tune(140, flute, "G D G", "d5 g5 b5 g5 d6 - b5 - | a5 b5 c6 a5 f#5 - a5 - | g5 - - - - - . .", "123.3...", "B.s.B...")
LAMENT = Tune(96, flute, "Am Dm Am", "e5 - - d5 c5 - b4 - | a4 - f4 - d4 - g#4 - | a4 - - - - - . .", "1.2.3...")
LAST_LIGHT = Tune(92, chime, "Em B Em", "b5 . g5 . e5 . g5 . | f#5 . d#5 . b4 . . . | e5 - - - - - . .", "3.2.1...")

# By their path below Audios/Musics.
MUSIC = {
    "Bg/lobby_intro": LOBBY.opening, "Bg/lobby_loop": LOBBY.loop,
    "Bg/reedmarsh_intro": REEDMARSH.opening, "Bg/reedmarsh_loop": REEDMARSH.loop,
    "Bg/weirs_intro": WEIRS.opening, "Bg/weirs_loop": WEIRS.loop,
    "Bg/heights_intro": HEIGHTS.opening, "Bg/heights_loop": HEIGHTS.loop,
    "Bg/gates_intro": GATES.opening, "Bg/gates_loop": GATES.loop,
    "Bg/green_intro": GREEN.opening, "Bg/green_loop": GREEN.loop,
    "Bg/orchard_intro": ORCHARD.opening, "Bg/orchard_loop": ORCHARD.loop,
    "Bg/hook_bg": replace(HEIGHTS, beats_a_minute=112, drums="B...B.tt").loop,
    "Common/victory": FANFARE.once, "Common/victory_02": JIG.once,
    "Common/lose": LAMENT.once, "Common/lose_02": LAST_LIGHT.once,
}
