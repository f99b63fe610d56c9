"""What combatants are heard to do. The game plays these by their place in the bank: the number before the name."""
from music import flute, string
from music import RATE as FINE
from sounds import NOTE, bells, cry, grains, horn, in_water, knock, metal, swish, thud
from synth import add, fading, filtered, mixed, noise, tone, write

SHOUT = (700, 1200)

DEEDS = [
    ("charge", lambda: mixed(0.7, (0, 0.6, thud(1, 100)), (0.12, 0.7, thud(2, 96)), (0.22, 0.8, thud(3, 92)), (0.1, 1, swish(4, 300, 3200, 0.5, 0.7)))),
    ("whirl", lambda: mixed(0.6, *[(0.11 * k, 0.8, swish(5 + k, 900, 6000, 0.2)) for k in range(3)])),
    ("shield", lambda: mixed(0.6, (0, 1, thud(9, 90, 0.04, 900)), (0, 0.5, metal(420, 9, 0.5, 0.06)))),
    ("rush", lambda: swish(10, 200, 4200, 0.45, 0.35)),
    ("cry", lambda: cry(430, 0.5, 1.45, SHOUT)),
    ("wave", lambda: mixed(0.9, (0, 1, fading(tone(70, 0.7, (1, 0.5), glide=38), 0.005, 0.14)), (0, 0.5, swish(11, 80, 900, 0.7, 0.15)))),
    ("dive", lambda: mixed(0.8, (0, 0.9, grains(12, 90, 300, 2600, 0.5, 0.12)), (0.05, 0.9, thud(12, 70, 0.05)))),
    ("spit", lambda: mixed(0.6, (0, 0.8, fading(tone(170, 0.25, (1, 0.6, 0.4), glide=90), 0.02, 0.06)), (0.12, 0.9, in_water(13)))),
    ("hop", lambda: fading(tone(180, 0.3, (1, 0.3), glide=420), 0.01, 0.07)),
    ("roar", lambda: cry(120, 0.9, 0.7, (500, 900), 0.3)),
    ("taunt", lambda: mixed(0.7, (0, 1, cry(300, 0.2, 1.25, SHOUT)), (0.24, 1, cry(360, 0.3, 0.7, SHOUT)))),
    ("bite", lambda: mixed(0.4, (0, 0.8, knock(14, 520, 0.012)), (0.05, 1, knock(15, 320, 0.02)), (0.05, 0.5, grains(15, 20, 600, 3000)))),
    ("scurry", lambda: mixed(0.7, *[(0.05 * k, 0.7, grains(16 + k, 12, 900, 5000, 0.08, 0.02)) for k in range(10)])),
    ("hatch", lambda: mixed(0.7, (0, 0.8, knock(26, 900, 0.01)), (0.14, 0.9, knock(27, 760, 0.012)), (0.3, 1, grains(28, 60, 800, 6000, 0.3, 0.06)))),
    ("howl", lambda: mixed(1.4, (0, 1, cry(280, 0.6, 1.8, (600, 900), 0.5)), (0.45, 0.9, cry(520, 0.9, 0.75, (600, 900), 0.4)))),
    ("spark", lambda: bells([NOTE("E", 6), NOTE("B", 6)], 0.05, 0.1, 0.5)),
    ("parry", lambda: mixed(0.7, (0, 0.5, swish(29, 1800, 8000, 0.12)), (0.06, 1, metal(1250, 29, 0.6, 0.1)), (0.06, 0.4, fading(filtered(noise(0.1, 30), 2500, 9000), 0.001, 0.01)))),
]


def tune(play, notes, beat=0.16):
    """Notes by name and length in beats."""
    parts, at = [], 0
    for k, (name, octave, beats) in enumerate(notes):
        parts.append((at, 0.8, play(NOTE(name, octave), beats * beat, k)))
        at += beats * beat
    return mixed(at + 1, *parts, rate=FINE)


SONGS = [
    ("lute", lambda: tune(lambda f, s, k: string(f, s + 0.5, k), [("D", 4, 1), ("F#", 4, 1), ("A", 4, 1), ("D", 5, 3)])),
    ("flute", lambda: tune(flute, [("G", 5, 1), ("A", 5, 1), ("B", 5, 2), ("D", 6, 1), ("B", 5, 3)])),
    ("tabor", lambda: mixed(1.6, *[(t, s, thud(40 + i, 120, 0.05, 900)) for i, (t, s) in enumerate(((0, 1), (0.3, 0.6), (0.45, 0.6), (0.6, 1), (0.9, 0.6), (1.05, 0.6), (1.2, 1)))])),
    ("trumpet", lambda: mixed(1.6, (0, 0.8, horn(NOTE("G", 4), 0.2)), (0.22, 0.8, horn(NOTE("Eb", 4), 0.2)), (0.44, 1, horn(NOTE("C", 4), 0.9)))),
    ("shawm", lambda: mixed(1.5, *[(t, 0.8, filtered(horn(NOTE(n, 5), d), 500, 5000)) for t, n, d in ((0, "D", 0.2), (0.22, "G", 0.2), (0.44, "A", 0.2), (0.66, "B", 0.6))])),
]


def make():
    for place, (name, sound) in enumerate(DEEDS):
        write(f"abilitySounds/{place:02}_{name}", sound(), 0.7)
    for place, (name, sound) in enumerate(SONGS):
        made = sound()
        write(f"musicSounds/{place}_{name}", made, 0.3 if name in ("flute", "trumpet", "shawm") else 0.7, FINE if name in ("lute", "flute") else 22050)
