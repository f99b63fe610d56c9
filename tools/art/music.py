"""The game's music: small pieces that end where they begin, written as notes and played by a few simple instruments.

A melody is text: "A4:3 G4:1 -:2" is an A for three beats, a G for one and a rest for two.
"""
import numpy as np
from sounds import NOTE
from synth import write

RATE = 32000


def pitch(name):
    return NOTE(name[:-1], int(name[-1]))


def envelope(length, attack, release, rate=RATE):
    """For a note of `length` seconds that then dies away."""
    t = np.arange(int((length + release) * rate)) / rate
    return np.minimum(1, t / attack) * np.clip(1 - (t - length) / release, 0, 1) ** 1.5


def string(f, seconds, seed, soft=0.5, damp=0.996):
    """A plucked string: its first shape runs around in a loop and loses its edge with each turn. Every pluck of a note is as strong as the last."""
    period = int(round(RATE / f))
    at = 2 * np.pi * np.arange(period) / period
    turn = sum(np.sin(np.pi * k * 0.22) / k * np.sin(k * at) for k in range(1, min(24, period // 2)))       # plucked at a fifth of its length
    for _ in range(int(2 + 6 * soft)):
        turn = (turn + np.roll(turn, 1)) / 2
    turn *= 0.36 / turn.std()
    turns = []
    for _ in range(int(seconds * RATE / period) + 1):
        turns.append(turn)
        turn = damp * (0.5 * turn + 0.5 * np.roll(turn, 1))
    sound = np.concatenate(turns)[:int(seconds * RATE)]
    want = RATE / f / (period + 0.5)                                        # the loop is a whole number of samples: correct the pitch
    return np.interp(np.arange(0, len(sound) - 1, 1 / want), np.arange(len(sound)), sound)


def bell(f, seconds, seed=0):
    t = np.arange(int(seconds * RATE)) / RATE
    return sum(a * np.sin(2 * np.pi * f * p * t) * np.exp(-t / d) for p, a, d in ((1, 1, 0.9), (2.0, 0.32, 0.5), (3.0, 0.12, 0.22), (5.4, 0.07, 0.08))) * np.minimum(1, t / 0.004)


def flute(f, length, seed):
    rng = np.random.default_rng(seed)
    shape = envelope(length * 0.92, 0.07, 0.22)
    t = np.arange(len(shape)) / RATE
    wobble = f * (1 + 0.0045 * np.sin(2 * np.pi * 5 * t) * np.clip(t / 0.5, 0, 1))
    phase = 2 * np.pi * np.cumsum(wobble) / RATE
    breath = rng.uniform(-1, 1, len(shape))
    breath = np.convolve(breath, np.ones(9) / 9, "same") * 0.10
    return (np.sin(phase) + 0.28 * np.sin(2 * phase) + 0.10 * np.sin(3 * phase) + 0.03 * np.sin(4 * phase) + breath) * shape


def strings(f, length, seed):
    """A soft section: several players, none quite in tune."""
    shape = envelope(length, 0.9, 1.4)
    t = np.arange(len(shape)) / RATE
    rng = np.random.default_rng(seed)
    out = np.zeros(len(shape))
    for _ in range(4):
        own = f * 2 ** (rng.uniform(-7, 7) / 1200)
        start = rng.uniform(0, 2 * np.pi)
        for k in range(1, 8):
            if own * k < 3600:
                out += np.sin(2 * np.pi * own * k * t + start * k) / k ** 1.9
    return out * shape / 4


def bass(f, length, seed):
    shape = envelope(length * 0.9, 0.03, 0.3)
    t = np.arange(len(shape)) / RATE
    return (np.sin(2 * np.pi * f * t) + 0.35 * np.sin(4 * np.pi * f * t) + 0.12 * np.sin(6 * np.pi * f * t)) * shape * np.exp(-t / (length + 0.6))


def horn(f, length, seed):
    """Brass that opens while it speaks."""
    shape = envelope(length * 0.9, 0.05, 0.18)
    t = np.arange(len(shape)) / RATE
    wobble = f * (1 + 0.003 * np.sin(2 * np.pi * 5.4 * t) * np.clip((t - 0.25) / 0.3, 0, 1))
    phase = 2 * np.pi * np.cumsum(wobble) / RATE
    open_ = np.clip(t / 0.09, 0, 1) * (0.75 + 0.25 * np.exp(-t / 0.3))
    return sum(np.sin(k * phase) / k ** (2.3 - 0.9 * open_) for k in range(1, 10) if f * k < 6000) * shape * 0.7


def bassoon(f, length, seed):
    """A dry, friendly grumble."""
    shape = envelope(length * 0.62, 0.02, 0.09)
    t = np.arange(len(shape)) / RATE
    loud = {1: 0.5, 2: 1.0, 3: 0.8, 4: 0.5, 5: 0.35, 6: 0.2, 7: 0.12}
    return sum(a * np.sin(2 * np.pi * f * k * t + k) for k, a in loud.items()) * shape * 0.5


def fiddle(f, length, seed):
    shape = envelope(length * 0.85, 0.035, 0.12)
    t = np.arange(len(shape)) / RATE
    wobble = f * (1 + 0.005 * np.sin(2 * np.pi * 5.8 * t) * np.clip((t - 0.12) / 0.2, 0, 1))
    phase = 2 * np.pi * np.cumsum(wobble) / RATE
    return sum(np.sin(k * phase) / k ** 1.25 * (1.5 if k in (3, 4) else 1) for k in range(1, 12) if f * k < 7000) * shape * 0.45


def drum(f, length, seed):
    """The lower the name of the note, the larger the drum."""
    t = np.arange(int(0.5 * RATE)) / RATE
    rng = np.random.default_rng(seed)
    skin = np.convolve(rng.uniform(-1, 1, len(t)), np.ones(6) / 6, "same") * np.exp(-t / 0.018)
    return np.sin(2 * np.pi * np.cumsum(f * (1 + 1.1 * np.exp(-t / 0.025))) / RATE) * np.exp(-t / 0.11) + 0.7 * skin


class Piece:
    """A circle of beats on which notes are laid; what rings beyond the end rings on at the beginning."""

    def __init__(self, beats, speed, seed):
        self.beat = 60 / speed
        self.length = int(round(beats * self.beat * RATE))
        self.dry, self.wet = np.zeros((self.length, 2)), np.zeros((self.length, 2))
        self.rng = np.random.default_rng(seed)
        self.count = 0

    def note(self, instrument, at, length, name, loud, side=0.0, room=0.4):
        self.count += 1
        sound = instrument(pitch(name) if isinstance(name, str) else name, length * self.beat if instrument not in (string, bell) else max(1.6, length * self.beat + 1.0), self.count)
        ends = min(len(sound) // 3, int(0.35 * RATE))
        sound[-ends:] *= np.linspace(1, 0, ends) ** 2                       # a hand on the string
        sound = sound * loud * self.rng.uniform(0.88, 1.0)
        start = int((at * self.beat + self.rng.uniform(0, 0.012)) * RATE)
        where = (start + np.arange(len(sound))) % self.length
        both = np.stack([sound * np.cos((side + 1) * np.pi / 4), sound * np.sin((side + 1) * np.pi / 4)], axis=1)
        np.add.at(self.dry, where, both * (1 - room))
        np.add.at(self.wet, where, both * room)

    def melody(self, instrument, at, text, loud, **more):
        for part in text.split():
            name, beats = part.split(":")
            if name != "-":
                self.note(instrument, at, float(beats), name, loud, **more)
            at += float(beats)
        return at

    def finish(self, name, hall=2.4, loudness=0.75):
        t = np.arange(int(hall * 1.6 * RATE)) / RATE
        rng = np.random.default_rng(5)
        out = self.dry.copy()
        for side in (0, 1):
            echo = rng.normal(size=len(t)) * np.exp(-t * 6.9 / hall) * np.minimum(1, t / 0.02)
            echo = np.convolve(echo, np.hanning(12) / np.hanning(12).sum(), "same")
            echo /= np.sqrt((echo ** 2).sum())
            whole = np.zeros(self.length); whole[:len(echo)] = echo[:self.length]
            out[:, side] += np.fft.irfft(np.fft.rfft(self.wet[:, side]) * np.fft.rfft(whole), self.length) * 0.9
        out = np.tanh(out / np.abs(out).max() * 1.25)
        write("Music/" + name, out, loudness, RATE, quality=2, closed=True)
        return out


def under_the_mountain():
    """Caves: slow, in D minor. A harp walks through the chords, bells sing above it, and water drips somewhere."""
    chords = {      # the harp's notes, the strings' notes, the bass
        "Dm": ("D3 A3 E4 F4 A4 F4 E4 A3", "D3 A3 F4", "D2"), "Bb": ("Bb2 F3 A3 D4 F4 D4 A3 F3", "Bb2 F3 D4", "Bb1"), "F": ("F3 C4 G4 A4 C5 A4 G4 C4", "F3 C4 A4", "F2"),
        "C": ("C3 G3 D4 E4 G4 E4 D4 G3", "C3 G3 E4", "C2"), "Gm": ("G2 D3 Bb3 D4 F4 D4 Bb3 D3", "G3 D4 Bb4", "G1"), "A4": ("A2 E3 A3 D4 E4 D4 A3 E3", "A2 E3 D4", "A1"), "A": ("A2 E3 A3 C#4 E4 C#4 A3 E3", "A2 E3 C#4", "A1"),
    }
    order = ["Dm", "Dm", "Bb", "Bb", "F", "F", "C", "C", "Gm", "Gm", "Dm", "Dm", "Bb", "Bb", "A4", "A", "Dm", "Dm", "Bb", "Bb", "Gm", "Gm", "C", "C"]
    piece = Piece(len(order) * 4, 69, 1)
    for bar, name in enumerate(order):
        harp, held, low = chords[name]
        notes = harp.split()
        for k in range(8):
            if not (bar % 4 == 3 and k in (5, 7)):
                piece.note(string, bar * 4 + k / 2, 1.5, notes[k], 0.20 if k % 4 else 0.27, side=-0.25 + 0.07 * k, room=0.45)
        if bar == 0 or order[bar - 1] != name or bar % 8 == 0:
            length = 8 if bar + 1 < len(order) and order[bar + 1] == name else 4
            for k, n in enumerate(held.split()):
                piece.note(strings, bar * 4, length, n, 0.085, side=(-0.6, 0.1, 0.6)[k], room=0.6)
            piece.note(bass, bar * 4, length, low, 0.115, room=0.15)
    song = "A4:3 G4:1 F4:2 E4:2 D4:3 F4:1 A4:4 C5:3 Bb4:1 A4:2 G4:2 G4:2 A4:1 G4:1 E4:4 "
    song += "Bb4:3 A4:1 G4:2 F4:2 A4:5 -:1 F4:2 D5:3 C5:1 Bb4:2 A4:2 A4:2 D5:2 C#5:4 "
    song += "F5:3 E5:1 D5:2 A4:2 Bb4:3 A4:1 F4:4 G4:2 A4:1 Bb4:1 D5:4 C5:2 G4:2 E4:4"
    piece.melody(bell, 0, song, 0.17, side=0.25, room=0.55)
    piece.melody(flute, 64, "A4:6 -:2 F4:6 -:2 D4:4 G4:4 E4:6 -:2", 0.07, side=-0.35, room=0.6)
    rng = np.random.default_rng(9)
    for at in np.sort(rng.uniform(0, len(order) * 4, 13)):                  # drops
        t = np.arange(int(0.09 * RATE)) / RATE
        drop = lambda f, length, seed: np.sin(2 * np.pi * np.cumsum(f * (1 + 6 * t)) / RATE) * np.exp(-t / 0.016) * np.minimum(1, t / 0.002)
        piece.note(drop, at, 0.1, float(rng.uniform(900, 1500)), 0.10, side=rng.uniform(-0.9, 0.9), room=0.85)
    piece.finish("under_the_mountain", hall=3.4)


def road_through_the_fields():
    """Outdoors: a walking tune in three, in G major. Lute, flute, later a fiddle below it."""
    chords = {"G": ("G2", "B3 D4 G4"), "D": ("D3", "A3 D4 F#4"), "Em": ("E2", "B3 E4 G4"), "C": ("C3", "C4 E4 G4"), "Am": ("A2", "C4 E4 A4"), "Bm": ("B2", "B3 D4 F#4")}
    verse, bridge, turn_ = "G D Em C G D C G", "Em C G D Em C Am D", "C G Am Em C G Am D"
    order = (verse + " " + verse + " " + bridge + " " + verse + " " + turn_ + " " + verse).split()
    piece = Piece(len(order) * 3, 112, 2)
    for bar, name in enumerate(order):
        low, high = chords[name]
        piece.note(string, bar * 3, 2.5, low, 0.30, side=-0.2, room=0.25)
        for k, beat in enumerate((1, 2)):
            for j, n in enumerate(high.split()):
                piece.note(string, bar * 3 + beat + 0.03 * j, 1, n, 0.10 if k else 0.12, side=-0.3 + 0.1 * j, room=0.3)
        if bar % 8 in (3, 7):                                               # a little run into the next line
            piece.note(string, bar * 3 + 2.5, 0.5, high.split()[2], 0.12, side=0.0, room=0.3)
    first = "D5:2 B4:1 A4:1 F#4:1 A4:1 G4:1 A4:1 B4:1 C5:2 E5:1 D5:2 B4:1 A4:1 B4:1 A4:1 G4:1 A4:1 E4:1 G4:3 "
    second = "D5:1 G5:1 B4:1 A4:2 F#4:1 G4:1 B4:1 E5:1 E5:1 D5:1 C5:1 D5:2 B4:1 A4:1 B4:1 A4:1 G4:1 E4:1 F#4:1 G4:3 "
    away = "E5:2 F#5:1 G5:2 E5:1 D5:1 E5:1 D5:1 A4:3 B4:2 E5:1 E5:1 D5:1 C5:1 C5:1 B4:1 A4:1 D5:3 "
    home = "E5:2 G5:1 D5:2 B4:1 C5:1 D5:1 E5:1 B4:3 E5:1 D5:1 C5:1 B4:1 D5:1 G5:1 A5:1 G5:1 E5:1 D5:3 "
    at = piece.melody(flute, 0, first + second, 0.17, side=0.25, room=0.4)
    at = piece.melody(flute, at, away, 0.16, side=0.25, room=0.4)
    at = piece.melody(string, at, first, 0.52, side=0.15, room=0.35)        # the lute alone
    at = piece.melody(flute, at, home + second, 0.17, side=0.25, room=0.4)
    for bar, name in enumerate(order):
        if bar >= 16:
            for k, n in enumerate(chords[name][1].split()[:2]):
                piece.note(strings, bar * 3, 3, n, 0.055, side=(-0.55, 0.5)[k], room=0.5)
    out = piece.finish("road_through_the_fields", hall=1.6)
    write("Music/title", out, 0.24, RATE, quality=2, closed=True)          # places play their music softly, the title as it is


# The eight notes that call the dog. Everything else in the game is made from them.
WHISTLE = "D5 B4 A4 F#4 A4 G4 A4 B4"


def under_three_moons():
    """Outdoors at night: somebody whistles the eight notes, slowly, and the vale answers."""
    chords = {"G": ("G2 D3 B3 D4 G4 D4", "G3 B3 D4"), "Em": ("E2 B2 G3 B3 E4 B3", "E3 G3 B3"), "C": ("C3 G3 C4 E4 G4 E4", "C3 G3 E4"), "D": ("D3 A3 D4 F#4 A4 F#4", "D3 A3 F#4"),
              "Bm": ("B2 F#3 B3 D4 F#4 D4", "B2 F#3 D4"), "Am": ("A2 E3 A3 C4 E4 C4", "A2 E3 C4")}
    order = "G D Bm Em D G Am D Em C G D C G D G".split()
    piece = Piece(len(order) * 6, 88, 3)
    for bar, name in enumerate(order):
        harp, held = chords[name]
        for k, n in enumerate(harp.split()):
            piece.note(string, bar * 6 + k, 2.5, n, 0.20 if k == 0 else 0.12, side=-0.3 + 0.1 * k, room=0.5)
        for k, n in enumerate(held.split()):
            piece.note(strings, bar * 6, 6, n, 0.055, side=(-0.6, 0.1, 0.6)[k], room=0.65)
    call = "D5:4 B4:2 A4:6 F#4:4 A4:2 G4:6 A4:4 B4:8 "
    piece.melody(flute, 0, call, 0.12, side=0.2, room=0.6)
    piece.melody(bell, 48, "B4:6 G4:6 D5:4 B4:2 A4:6 E5:4 D5:2 B4:6 A4:6 G4:6", 0.11, side=-0.2, room=0.6)
    piece.melody(flute, 66, "D4:6 E4:4 G4:2 G4:10", 0.07, side=0.45, room=0.7)
    piece.finish("under_three_moons", hall=3.6)


def by_the_fire():
    """Camp: a lute that has all the time in the world."""
    chords = {"G": ("G2", "D3 G3 B3 D4"), "C": ("C3", "G3 C4 E4 G4"), "D": ("D3", "A3 D4 F#4 A4"), "Em": ("E2", "B2 G3 B3 E4"), "Am": ("A2", "E3 A3 C4 E4"), "F": ("F2", "C3 A3 C4 F4")}
    order = "G D G D Em C Am D G D G D C G D G F C G D F C D G".split()
    piece = Piece(len(order) * 4, 84, 4)
    for bar, name in enumerate(order):
        low, high = chords[name]
        notes = high.split()
        piece.note(string, bar * 4, 3.5, low, 0.34, side=-0.1, room=0.25)
        for k, i in enumerate((0, 2, 1, 3, 2, 1, 0)):                       # fingers that know the way
            if not (bar % 4 == 3 and k > 4):
                piece.note(string, bar * 4 + 0.5 + k / 2, 1.4, notes[i], 0.14, side=-0.25 + 0.08 * i, room=0.3)
        if bar >= 8:
            for k, n in enumerate(notes[:2]):
                piece.note(strings, bar * 4, 4, n, 0.045, side=(-0.5, 0.5)[k], room=0.5)
    piece.melody(string, 0, "D5:2 B4:1 A4:1 F#4:2 A4:1 G4:1 A4:2 B4:2 D5:2 A4:2 B4:2 G4:1 A4:1 E4:2 G4:2 A4:1 B4:1 C5:2 A4:3 -:1", 0.46, side=0.2, room=0.35)
    piece.melody(flute, 32, "D5:2 B4:1 A4:1 F#4:2 A4:1 G4:1 A4:2 B4:2 D5:2 A4:2 E5:2 D5:1 C5:1 B4:2 G4:2 A4:2 C5:1 B4:1 G4:3 -:1", 0.12, side=0.3, room=0.45)
    piece.melody(string, 64, "C5:2 A4:2 G4:3 E4:1 D4:2 G4:1 B4:1 A4:4 C5:2 A4:1 F4:1 G4:2 E5:2 D5:2 F#4:2 G4:3 -:1", 0.46, side=0.2, room=0.35)
    piece.finish("by_the_fire", hall=1.4)


def sharp_teeth():
    """A battle: the eight notes have lost their temper."""
    chords = {"Dm": ("D3 A3 D4 F4", "D2"), "Bb": ("Bb2 F3 Bb3 D4", "Bb1"), "C": ("C3 G3 C4 E4", "C2"), "Gm": ("G2 D3 G3 Bb3", "G1"), "A": ("A2 E3 A3 C#4", "A1"), "F": ("F2 C3 F3 A3", "F1")}
    order = "Dm Dm Bb C Dm Dm Gm A Dm F C Gm Bb Gm A A Dm Dm Bb C Gm Dm A Dm".split()
    piece = Piece(len(order) * 4, 148, 5)
    for bar, name in enumerate(order):
        notes, low = chords[name]
        notes = notes.split()
        for k in range(8):                                                  # bows that never rest
            piece.note(fiddle, bar * 4 + k / 2, 0.5, notes[(0, 2, 1, 2, 3, 2, 1, 2)[k]], 0.195 if k % 4 == 0 else 0.13, side=-0.5, room=0.25)
        for at, length in ((0, 1.5), (1.5, 1), (3, 1)):
            piece.note(bass, bar * 4 + at, length, low, 0.09, room=0.1)
        for at, pitch_, loud in ((0, "D2", 0.17), (1.5, "D2", 0.11), (2, "A2", 0.09), (3, "D2", 0.14), (3.5, "A2", 0.065)):
            piece.note(drum, bar * 4 + at, 0.3, pitch_, loud, side=0.1, room=0.25)
        if bar % 8 == 7:
            for k in range(4):
                piece.note(drum, bar * 4 + 2 + k / 2, 0.3, "C3", 0.065 + 0.02 * k, side=0.4, room=0.3)
    call = "D5:1.5 Bb4:0.5 A4:2 F4:1.5 A4:0.5 G4:2 A4:1.5 Bb4:0.5 D5:2 C5:4 "
    piece.melody(horn, 0, call + "D5:1.5 Bb4:0.5 A4:2 F4:1.5 A4:0.5 D5:2 Bb4:3 G4:1 A4:4", 0.24, side=0.3, room=0.35)
    piece.melody(fiddle, 32, "D5:1 E5:1 F5:2 C5:1 A4:1 F4:2 G4:1 C5:1 E5:2 D5:3 Bb4:1 F5:1 D5:1 Bb4:2 G4:1 Bb4:1 D5:2 C#5:2 E5:2 A5:4", 0.225, side=0.35, room=0.3)
    piece.melody(horn, 64, call + "Bb4:2 D5:2 F5:3 D5:1 E5:2 C#5:2 D5:4", 0.24, side=0.3, room=0.35)
    piece.finish("sharp_teeth", hall=1.2, loudness=0.7)


def larger_than_the_lamp():
    """A battle with something that fills the room. It grows: steps in the dark, then bows, then the horn, and at last everybody."""
    chords = {"Dm": ("D3 A3 D4 F4", "D2"), "Bb": ("Bb2 F3 Bb3 D4", "Bb1"), "C": ("C3 G3 C4 E4", "C2"), "Gm": ("G2 D3 G3 Bb3", "G1"), "A": ("A2 E3 A3 C#4", "A1"), "F": ("F2 C3 F3 A3", "F1")}
    line = "Dm Dm Bb Gm Dm F C A".split()
    piece = Piece(len(line) * 4 * 6, 132, 6)
    for bar, name in enumerate(line * 6):
        notes, low = chords[name]
        notes, part = notes.split(), bar // 8
        for k, n in enumerate(notes[1:]):
            piece.note(strings, bar * 4, 4, n, (0.07, 0.06, 0.05, 0.05, 0.09, 0.06)[part], side=(-0.6, 0, 0.6)[k], room=0.5)
        for at, length in ((0, 1.5), (2.5, 1)):
            piece.note(bass, bar * 4 + at, length, low, 0.09, room=0.1)
        for at, pitch_, loud in ((0, "D2", 0.15), (0.5, "D2", 0.08)) if part in (0, 4) else ((0, "D2", 0.17), (1, "A2", 0.06), (1.5, "D2", 0.11), (2.5, "D2", 0.12), (3, "A2", 0.09), (3.5, "A2", 0.07)):
            piece.note(drum, bar * 4 + at, 0.3, pitch_, loud, side=0.1, room=0.3)
        if part not in (0, 4):
            for k in range(8):
                piece.note(fiddle, bar * 4 + k / 2, 0.5, notes[(0, 1, 2, 1, 3, 2, 1, 2)[k]], 0.17 if k % 4 == 0 else 0.11, side=-0.5, room=0.25)
        if bar % 8 == 7 and part != 3:
            for k in range(6):
                piece.note(drum, bar * 4 + 1 + k / 2, 0.3, "C3", 0.04 + 0.02 * k, side=0.4, room=0.3)
    slow = "D4:4 A4:4 D5:2 Bb4:2 Bb4:2 G4:2 A4:3 F4:1 C5:2 A4:2 G4:2 E5:2 C#5:2 E5:2 "
    quick = "D5:1 F5:1 A5:1 F5:1 E5:0.5 F5:0.5 E5:1 D5:2 D5:1 Bb4:1 F5:2 D5:1 Bb4:1 G4:2 A4:1 D5:1 F5:2 C5:1 A4:1 F5:1 C5:1 E5:1 C5:1 G5:2 E5:1 C#5:1 A4:2 "
    piece.melody(horn, 64, slow, 0.24, side=0.3, room=0.35)
    piece.melody(fiddle, 96, quick, 0.22, side=0.35, room=0.3)
    piece.melody(bell, 128, slow, 0.13, side=-0.2, room=0.6)                # the eye of it
    piece.melody(fiddle, 160, quick, 0.2, side=0.4, room=0.3)
    piece.melody(horn, 160, slow, 0.22, side=0.2, room=0.35)
    piece.finish("larger_than_the_lamp", hall=1.6, loudness=0.7)


def everybody_has_a_part():
    """Dizaruz: a town that rehearses while it trades. The bassoon keeps the shop open."""
    chords = {"G": ("G2", "B3 D4"), "D": ("D3", "A3 F#4"), "Em": ("E2", "B3 G4"), "C": ("C3", "C4 E4"), "Bm": ("B2", "B3 F#4"), "Am": ("A2", "C4 E4")}
    first, second = "G D Em C G D C D", "Em Bm C G Am Em D D"
    order = " ".join((first, second, first) * 2).split()
    piece = Piece(len(order) * 4, 112, 7)
    for bar, name in enumerate(order):
        low, high = chords[name]
        piece.note(bassoon, bar * 4, 1, low, 0.17, side=-0.3, room=0.25)
        piece.note(bassoon, bar * 4 + 2, 1, low, 0.13, side=-0.3, room=0.25)
        for at in (1, 3, 3.5) if bar % 4 == 3 else (1, 3):
            for k, n in enumerate(high.split()):
                piece.note(string, bar * 4 + at + 0.02 * k, 0.6, n, 0.12, side=0.1, room=0.3)
        if bar >= 24:
            for k, n in enumerate(high.split()):
                piece.note(strings, bar * 4, 4, n, 0.045, side=(-0.5, 0.5)[k], room=0.5)
    walk = ("D5:1.5 B4:0.5 D5:1 B4:1 A4:1.5 F#4:0.5 A4:2 G4:1.5 A4:0.5 B4:1 E5:1 C5:1 E5:1 G4:2 "
            "B4:1.5 D5:0.5 G5:1 D5:1 F#5:1 D5:1 A4:2 E5:1 C5:1 G4:1 E4:1 F#4:1 A4:1 D5:2 ")
    talk = ("E5:2 B4:1 G4:1 D5:2 B4:1 F#4:1 C5:1 B4:1 C5:1 E5:1 D5:3 B4:1 "
            "C5:1 A4:1 E5:1 C5:1 B4:1 G4:1 E4:2 F#4:1 G4:1 A4:1 C5:1 A4:2 D5:2 ")
    at = piece.melody(string, 0, walk, 0.42, side=0.2, room=0.35)
    at = piece.melody(flute, at, talk, 0.13, side=0.3, room=0.4)
    at = piece.melody(string, at, walk, 0.42, side=0.2, room=0.35)
    at = piece.melody(fiddle, at, walk, 0.14, side=0.35, room=0.4)
    at = piece.melody(flute, at, talk, 0.14, side=0.3, room=0.4)
    piece.melody(fiddle, at, walk, 0.13, side=0.35, room=0.4)
    piece.melody(flute, at, walk, 0.1, side=-0.1, room=0.45)
    piece.finish("everybody_has_a_part", hall=1.8)


def pot(f, length, seed):
    """A copper pot, struck with a ladle."""
    t = np.arange(int(1.1 * RATE)) / RATE
    return sum(a * np.sin(2 * np.pi * f * p * t) * np.exp(-t / d) for p, a, d in ((1, 1, 0.16), (2.41, 0.5, 0.10), (3.9, 0.3, 0.06), (5.7, 0.2, 0.03))) * np.minimum(1, t / 0.001)


def breath(f, length, seed):
    """Somebody large is asleep."""
    t = np.arange(int((length + 0.5) * RATE)) / RATE
    air = np.random.default_rng(seed).uniform(-1, 1, len(t))
    air = np.convolve(air, np.hanning(60) / np.hanning(60).sum(), "same")
    return air * np.sin(np.pi * np.clip(t / (length + 0.5), 0, 1)) ** 2 * 4


def lost_property():
    """Tethrys: the eight notes on bells, filed in the right order."""
    order = "C3:G3,E4 A2:E3,C4 F2:C4,A4 G2:B3,D4 E3:G3,B3 A2:E3,C4 D3:A3,F4 G2:D4,F4".split()
    piece = Piece(len(order) * 8, 92, 11)
    for bar, chord in enumerate(order * 2):
        low, high = chord.split(":")
        piece.note(string, bar * 4, 3.5, low, 0.22, side=-0.3, room=0.5)
        for k, n in enumerate(high.split(",") * 2):
            piece.note(bell, bar * 4 + 0.5 + k, 1, n, 0.05, side=0.4 - 0.2 * k, room=0.6)
    piece.melody(bell, 0, "G5:2 E5:1 D5:1 B4:1 C5:2 E5:1 C5:2 F5:1 A5:1 G5:2 D5:2 B4:2 E5:1 G5:1 E5:2 C5:2 D5:1 F5:1 A5:2 G5:3 -:1", 0.15, side=0.1, room=0.55)
    piece.melody(flute, 32, "G4:4 C5:3 E5:1 F5:4 D5:4 B4:4 C5:2 A4:2 F4:4 G4:4", 0.06, side=-0.4, room=0.65)
    piece.finish("lost_property", hall=3.0)


def supper_is_ready():
    """Gammon: everything in the kitchen joins in."""
    order = "F2:A3,C4 Bb2:D4,F4 C3:E4,G4 F2:A3,C4 D3:F4,A4 G2:Bb3,D4 C3:E4,Bb4 F2:A3,C4".split()
    piece = Piece(len(order) * 8, 126, 12)
    for bar, chord in enumerate(order * 2):
        low, high = chord.split(":")
        piece.note(bassoon, bar * 4, 1, low, 0.26, side=-0.3, room=0.2)
        piece.note(bassoon, bar * 4 + 2, 1, low, 0.2, side=-0.3, room=0.2)
        for at in (1, 2.5, 3):
            for n in high.split(","):
                piece.note(string, bar * 4 + at, 0.4, n, 0.11, side=0.2, room=0.2)
        for at, n in ((0, "C5"), (1.5, "F5"), (2, "C5"), (3, "A5"), (3.5, "F5")):
            piece.note(pot, bar * 4 + at, 0.3, n, 0.07, side=0.6, room=0.3)
    song = "C5:1.5 A4:0.5 G4:1 F4:1 D4:1 F4:1 D5:1.5 F4:0.5 E4:1 G4:1 C5:2 A4:2 -:1 F4:1 A4:1.5 F4:0.5 D5:1 A4:1 Bb4:1 G4:1 D4:2 E4:1 G4:1 Bb4:1 C5:1 A4:1 C5:1 F4:2 "
    piece.melody(pot, 0, song, 0.24, side=0.0, room=0.25)
    piece.melody(fiddle, 32, song, 0.13, side=0.25, room=0.25)
    piece.finish("supper_is_ready", hall=1.0)


def five_more_minutes():
    """Miala: breath, and one string."""
    piece = Piece(64, 52, 13)
    for k in range(8):
        piece.note(breath, k * 8, 3.4, "C4", 0.5 if k % 2 else 0.42, side=-0.2, room=0.4)
        piece.note(breath, k * 8 + 4.2, 3.0, "C4", 0.3, side=0.2, room=0.5)
    piece.melody(string, 1, "D4:8 B3:4 A3:12 F#3:4 A3:4 G3:8 A3:4 B3:16", 0.4, side=0.1, room=0.6)
    for at, chord in ((0, "G2 D3"), (16, "D2 A2"), (32, "E2 B2"), (48, "G2 D3")):
        for n in chord.split():
            piece.note(strings, at, 14, n, 0.06, room=0.7)
    piece.finish("five_more_minutes", hall=4.0, loudness=0.6)


def the_seventh_chair():
    """Bleak Halls: a slow waltz for four players who are waiting for three more."""
    order = "A2:C4,E4 D3:F3,A3 E3:G#3,B3 A2:C4,E4 F2:A3,C4 D3:F3,A3 B2:D4,F4 E3:G#3,B3".split()
    piece = Piece(len(order) * 6, 80, 14)
    for bar, chord in enumerate(order * 2):
        low, high = chord.split(":")
        piece.note(fiddle, bar * 3, 2.6, low, 0.13, side=-0.5, room=0.5)
        for k in (1, 2):
            for side, n in zip((-0.2, 0.3), high.split(",")):
                piece.note(fiddle, bar * 3 + k, 0.7, n, 0.06, side=side, room=0.5)
    song = "E5:2 C5:1 A4:2 F4:1 G#4:1 B4:1 E5:1 C5:3 A4:1 C5:1 F5:1 D5:2 A4:1 F5:1 D5:1 B4:1 G#4:2 -:1 "
    piece.melody(fiddle, 0, song, 0.15, side=0.5, room=0.5)
    piece.melody(flute, 24, song, 0.09, side=0.5, room=0.6)
    piece.finish("the_seventh_chair", hall=3.2)


# Each hero has a tune: the eight notes as that hero would whistle them. Beats in a bar, beats a minute; for each bar the low note and
# the two above it; who plays, how loudly, and what.
TUNES = {
    "shepherd": (3, 104, "G2:D4,G4 D3:D4,F#4 E2:B3,G4 C3:C4,E4 G2:D4,G4 A2:C4,E4 D3:A3,F#4 G2:B3,G4", flute, 0.15,
                 "D5:2 B4:1 A4:1 F#4:1 A4:1 G4:1 A4:1 B4:1 E5:2 C5:1 D5:2 B4:1 A4:1 C5:1 E4:1 F#4:1 A4:1 F#4:1 G4:3"),
    # four feet, one nose, no doubts
    "dog": (4, 138, "G2:B3,D4 D2:A3,C4 G2:B3,D4 C3:C4,E4 A2:C4,E4 D2:C4,F#4 G2:B3,D4 D2:A3,C4", bassoon, 0.30,
            "D3:1 B2:0.5 A2:0.5 F#2:1 A2:0.5 G2:0.5 A2:1 B2:1 D3:2 G3:0.5 G3:0.5 F#3:1 D3:1 E3:1 C3:1 E3:1 G3:2 C3:0.5 E3:0.5 A3:1 E3:1 C3:1 F#3:0.5 F#3:0.5 D3:1 A2:2 B2:1 D3:0.5 B2:0.5 G2:2 -:4"),
    # a waltz that counts its own steps, for the ninth time
    "measurer": (3, 116, "E2:G3,B3 B2:F#3,D4 C3:G3,E4 G2:G3,D4 A2:A3,E4 E2:G3,B3 B2:F#3,D#4 E2:G3,B3", bell, 0.16,
                 "B5:2 G5:1 F#5:1 D5:1 F#5:1 E5:1 F#5:1 G5:1 B5:3 C6:1 B5:1 A5:1 G5:2 E5:1 F#5:1 D#5:1 F#5:1 E5:3"),
    # three notes at a time, then she listens
    "huntress": (4, 92, "E2:G3,B3 D3:F#3,A3 C3:E3,G3 D3:F#3,A3 E2:G3,B3 A2:C4,E4 B2:D#4,F#4 E2:G3,B3", flute, 0.13,
                 "D4:1 B3:1 E4:1 -:1 A4:1 F#4:1 A4:1 -:1 G4:1 E4:1 G4:1 -:1 A4:1 B4:1 D5:1 -:1 B4:1 G4:1 E4:1 -:1 C5:1 A4:1 E5:1 -:1 D#5:1 B4:1 F#4:1 -:1 E4:3 -:1"),
    # a shovel keeps time
    "digger": (4, 100, "D2:A3,D4 D2:A3,D4 G2:Bb3,D4 D2:A3,D4 F2:A3,C4 C3:G3,E4 A2:A3,C#4 D2:A3,D4", bassoon, 0.28,
               "D3:1.5 D3:0.5 F3:1 A3:1 D3:1.5 D3:0.5 A2:2 G3:1 Bb2:1 D3:1 G3:1 F3:1 E3:1 D3:2 A3:1.5 F3:0.5 C3:2 E3:1 G3:1 E3:1 C3:1 C#3:1 E3:1 A2:2 D3:3 -:1"),
    # something bright that would rather not be looked at
    "fae": (3, 132, "B2:D4,F#4 G2:D4,G4 E3:E4,G4 F#2:C#4,F#4 B2:D4,F#4 E3:E4,G4 F#2:C#4,A#4 B2:D4,F#4", bell, 0.14,
            "F#5:1 D5:1 C#5:1 B4:2 D5:1 E5:1 G5:1 B5:1 A#5:2 F#5:1 B5:1 F#5:1 D5:1 G5:1 E5:1 B4:1 C#5:1 E5:1 F#5:1 B4:3"),
    # an attack, at last; or is it?
    "defender": (4, 120, "C3:E4,G4 G2:D4,G4 A2:C4,E4 F2:C4,F4 C3:E4,G4 F2:A3,C4 G2:B3,D4 C3:E4,G4", horn, 0.17,
                 "G4:1 G4:0.5 G4:0.5 C5:2 B4:1 G4:1 D4:2 C5:1 A4:1 E4:1 A4:1 A4:1 C5:1 F4:2 E5:1.5 D5:0.5 C5:2 A4:1 C5:1 F4:1 A4:1 B4:1 D5:1 G4:2 C5:3 -:1"),
    # enter the Dark, from the left
    "actor": (4, 84, "C3:Eb4,G4 Ab2:C4,Eb4 F2:Ab3,C4 G2:B3,D4 C3:Eb4,G4 F2:Ab3,C4 G2:B3,F4 C3:Eb4,G4", fiddle, 0.15,
              "G4:3 Eb4:1 C5:3 Ab4:1 F4:2 Ab4:2 G4:1 F4:1 D4:1 B3:1 Eb5:3 C5:1 Ab4:2 C5:1 F4:1 D5:2 B4:1 G4:1 C5:4"),
    # what stone remembers
    "priestess": (4, 66, "A2:C4,E4 F2:A3,C4 C3:G3,E4 G2:B3,D4 A2:C4,E4 D3:A3,F4 E3:G#3,B3 A2:C4,E4", strings, 0.16,
                  "E5:4 C5:2 A4:2 G4:4 B4:2 D5:2 C5:4 F5:2 D5:2 B4:4 A4:4"),
    # one chord is missing
    "bard": (4, 108, "G2:B3,D4 C3:E4,G4 A2:C4,E4 D3:F#4,A4 G2:B3,D4 E2:G3,B3 A2:C4,E4 D3:-,-", string, 0.48,
             "D5:1 B4:0.5 A4:0.5 G4:2 E5:1 C5:1 G4:1 C5:1 A4:1 C5:0.5 B4:0.5 A4:1 E4:1 F#4:1 A4:1 D5:2 B4:1 D5:1 G5:2 E5:1 B4:1 G4:2 C5:1 E5:1 A4:1 C5:1 F#4:1 A4:1 -:2"),
}


def second_voice(song, bars, beats):
    """Below each note of a song the next one of its bar's chord, a third away or more."""
    at, voice = 0, []
    for part in song.split():
        name, length = part.split(":")
        if name != "-":
            low, high = bars[int(at // beats) % len(bars)].split(":")
            tones = [pitch(n) * 2.0 ** k for n in [low, *high.split(",")] if n != "-" for k in range(-2, 5)]
            voice.append((at, float(length), max(f for f in tones if f < pitch(name) * 2 ** (-2.5 / 12))))
        at += float(length)
    return voice


def tune(name):
    """Alone the first time; the second time with chords that are held, and with a second voice."""
    beats, speed, bars, player, loud, song = TUNES[name]
    bars = bars.split()
    piece = Piece(beats * len(bars) * 2, speed, len(name) + beats)
    for bar, chord in enumerate(bars * 2):
        low, high = chord.split(":")
        piece.note(string, bar * beats, beats - 0.3, low, 0.29, side=-0.2, room=0.3)
        for k in range(1, beats):
            for n in high.split(","):
                if n != "-":
                    piece.note(string, bar * beats + k, 0.8, n, 0.11, side=0.0, room=0.3)
    piece.melody(player, 0, song, loud, side=0.2, room=0.4)
    again = beats * len(bars)
    piece.melody(player, again, song, loud, side=0.2, room=0.4)
    for at, length, below in second_voice(song, bars, beats):
        piece.note(player, again + at, length, below, loud * 0.45, side=-0.25, room=0.45)
    for bar, chord in enumerate(bars):
        for k, n in enumerate(n for n in chord.split(":")[1].split(",") if n != "-"):
            piece.note(strings, again + bar * beats, beats, n, 0.05, side=(-0.5, 0.5)[k], room=0.5)
    piece.finish("theme_of_the_" + name, hall=1.7)


PIECES = [under_the_mountain, road_through_the_fields, under_three_moons, by_the_fire, sharp_teeth, larger_than_the_lamp, everybody_has_a_part, lost_property, supper_is_ready, five_more_minutes, the_seventh_chair]


def make():
    for piece in PIECES:
        piece()
    for name in TUNES:
        tune(name)
