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
    """A plucked string: a burst of noise that runs around in a loop and loses its edge with each turn."""
    period = int(round(RATE / f))
    rng = np.random.default_rng(seed)
    turn = rng.uniform(-1, 1, period)
    for _ in range(int(2 + 6 * soft)):
        turn = (turn + np.roll(turn, 1)) / 2
    turn /= np.abs(turn).max()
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
    piece.finish("road_through_the_fields", hall=1.6)


def make():
    under_the_mountain()
    road_through_the_fields()
