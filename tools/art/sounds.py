"""The short sounds of the game. Folders are named after the banks that play them."""
import numpy as np
from synth import add, fading, filtered, mixed, noise, pressed, tone, write


# --- feet ------------------------------------------------------------------------------------------------------------

def step(heel, toe, apart=0.055, strength=0.55, seconds=0.26):
    """A foot comes down on its heel and rolls over its toes."""
    return mixed(seconds, (0, 1, heel), (apart, strength, toe))


def thud(seed, pitch=85, half=0.018, dull=500):
    rng = np.random.default_rng(seed)
    body = fading(tone(pitch * rng.uniform(0.9, 1.12), 0.16, glide=pitch * 0.6), 0.002, half)
    return body + 0.5 * fading(filtered(noise(0.16, seed), 60, dull), 0.002, half * 0.8)


def grains(seed, count, low, high, seconds=0.15, half=0.045):
    """Many tiny stones that shift under a sole."""
    rng = np.random.default_rng(seed)
    out = np.zeros(int(seconds * 22050))
    for _ in range(count):
        at, size = int(rng.beta(1.2, 3.0) * len(out) * 0.9), int(rng.uniform(20, 90))
        grain = rng.uniform(-1, 1, size) * np.exp(-np.arange(size) / (size / 4)) * rng.uniform(0.3, 1)
        out[at:at + size] += grain[:len(out) - at]
    return fading(filtered(out, low, high), 0.001, half)


def on_dirt(n):
    return step(add(0.35 * thud(n, 118, 0.020, 900), 1.6 * grains(n, 44, 400, 2600)), add(thud(n + 50, 140, 0.012, 1100) * 0.25, 1.3 * grains(n + 9, 36, 500, 3000)))


def on_gravel(n):
    return step(add(grains(n, 60, 900, 5200, 0.2), 0.25 * thud(n, 100, 0.014)), grains(n + 30, 50, 1200, 6500, 0.18), 0.07, 0.8, 0.3)


def on_grass(n):
    swish = lambda k, s: fading(filtered(noise(0.2, k), 1400, 6000) * (1 + 0.7 * filtered(noise(0.2, k + 5), 20, 90) * 8), 0.02, 0.035)
    return step(add(0.8 * swish(n, 0), 0.5 * thud(n, 75, 0.016, 350)), swish(n + 70, 1), 0.06, 0.7, 0.28)


def on_stone(n):
    rng = np.random.default_rng(n)
    click = lambda k, p: fading(filtered(noise(0.14, k), 350, 5000, peaks=((p, 60, 7), (p * 2.3, 120, 4))), 0.0008, 0.010)
    pitch = rng.uniform(880, 1180)
    return step(add(click(n, pitch), 0.35 * thud(n, 130, 0.012, 500)), click(n + 20, pitch * 1.22), 0.048, 0.5, 0.22)


def on_wood(n):
    rng = np.random.default_rng(n)
    pitch = rng.uniform(165, 215)
    knock = lambda k, p: fading(filtered(noise(0.2, k), 90, 2400, peaks=((p, 12, 26), (p * 2.7, 25, 12), (p * 4.9, 60, 4))), 0.001, 0.022)
    return step(knock(n, pitch), knock(n + 20, pitch * 1.3), 0.055, 0.4, 0.28)


def on_carpet(n):
    brush = lambda k: fading(filtered(noise(0.16, k), 350, 1900), 0.012, 0.026)
    return step(add(0.3 * thud(n, 84, 0.018, 300), 1.5 * brush(n)), add(0.2 * thud(n + 9, 100, 0.012, 380), brush(n + 30)), 0.06, 0.6, 0.24)


def in_water(n):
    rng = np.random.default_rng(n)
    splash = fading(filtered(noise(0.34, n), 450, 4200) * (1 + 5 * filtered(noise(0.34, n + 3), 15, 60)), 0.012, 0.06)
    drops = [(rng.uniform(0.03, 0.2), rng.uniform(0.15, 0.4), fading(tone(p, 0.07, glide=p * rng.uniform(1.4, 2.0)), 0.004, 0.012)) for p in rng.uniform(380, 1100, 7)]
    return mixed(0.42, (0, 0.8, splash), *drops)


# --- things ----------------------------------------------------------------------------------------------------------

def metal(pitch, seed=0, seconds=0.5, half=0.07, partials=(1, 2.76, 5.4, 8.93), bright=0.6):
    """A struck piece of metal."""
    rng = np.random.default_rng(seed)
    return sum(bright ** k * fading(tone(pitch * p * rng.uniform(0.995, 1.005), seconds), 0.0006, half / (1 + 0.45 * k)) for k, p in enumerate(partials) if pitch * p < 10000)


def coins(seed, count, spread=0.35):
    rng = np.random.default_rng(seed)
    return mixed(spread + 0.35, *[(rng.uniform(0, spread) if k else 0, rng.uniform(0.35, 1), metal(rng.uniform(2300, 3900), seed + k, 0.3, 0.035)) for k in range(count)])


def creak(seed, seconds, start, end):
    """Old hinges: many small slips, their pitch wandering."""
    rng = np.random.default_rng(seed)
    t = np.arange(int(seconds * 22050)) / 22050
    rate = np.interp(t, np.linspace(0, seconds, 7), np.linspace(start, end, 7) * rng.uniform(0.8, 1.25, 7))
    phase = np.cumsum(rate) / 22050
    slips = np.diff(np.floor(phase), prepend=0) * rng.uniform(0.5, 1, len(t))
    return filtered(slips, 300, 3800, peaks=((620, 50, 9), (1480, 90, 7), (2350, 150, 4))) * np.sin(np.pi * t / seconds) ** 0.6


def knock(seed, pitch, half=0.03):
    return fading(filtered(noise(0.35, seed), 50, 2500, peaks=((pitch, 8, 40), (pitch * 2.4, 24, 14))), 0.001, half)


def swish(seed, low, high, seconds=0.22, peak=0.45):
    t = np.linspace(0, 1, int(seconds * 22050))
    shape = np.where(t < peak, (t / peak) ** 2, ((1 - t) / (1 - peak)) ** 1.6)
    return filtered(noise(seconds, seed), low, high)[:len(t)] * shape


def bells(pitches, gap, half=0.16, seconds=0.9, soft=0.45):
    return mixed(gap * len(pitches) + seconds, *[(k * gap, 1 - 0.04 * k, metal(p, k, seconds, half, (1, 2.0, 3.01, 4.2), soft)) for k, p in enumerate(pitches)])


def horn(pitch, seconds, seed=0):
    t = np.arange(int(seconds * 22050)) / 22050
    body = tone(pitch, seconds, (1, 0.7, 0.5, 0.33, 0.2, 0.12, 0.06), vibrato=0.004)
    shape = np.minimum(1, t / 0.06) * np.minimum(1, np.maximum(0, seconds - t) / 0.12)
    return body * shape


def crackle(seconds, seed):
    """A small fire that burns in a circle: its end leads back to its beginning."""
    rng = np.random.default_rng(seed)
    size = int(seconds * 22050)
    out = np.zeros(size)
    for _ in range(int(seconds * 13)):
        at, length = rng.integers(0, size), int(rng.uniform(60, 420))
        snap = rng.uniform(-1, 1, length) * np.exp(-np.arange(length) / (length / 5)) * rng.uniform(0.1, 1) ** 2
        np.add.at(out, (at + np.arange(length)) % size, snap)
    spectrum = np.fft.rfft(rng.uniform(-1, 1, size))
    f = np.maximum(np.fft.rfftfreq(size, 1 / 22050), 1)
    roar = np.fft.irfft(spectrum / np.sqrt(1 + (f / 260) ** 4) / np.sqrt(1 + (60 / f) ** 4), size)
    return out + 0.10 * roar / np.abs(roar).max() * (1 + 0.3 * np.sin(2 * np.pi * np.arange(size) / size * 3))


def voice(pitch, seed, vowel=(600, 1100)):
    """A syllable without words, for letters that appear."""
    rng = np.random.default_rng(seed)
    source = tone(pitch * rng.uniform(0.97, 1.05), 0.09, tuple(0.9 ** k for k in range(14)), glide=pitch * 0.94)
    return fading(filtered(source, 90, 3200, peaks=((vowel[0], 90, 7), (vowel[1], 130, 5))), 0.012, 0.03)


def cry(pitch, seconds, glide, vowel, half=0.12):
    """A shout without words, or the last breath of somebody who falls."""
    source = tone(pitch, seconds, tuple(0.88 ** k for k in range(18)), glide=pitch * glide, vibrato=0.012) + 0.12 * noise(seconds, int(pitch))[:int(seconds * 22050)]
    return fading(filtered(source, 90, 3600, peaks=((vowel[0], 100, 8), (vowel[1], 150, 6))), 0.03, half)


def flutter(seed, seconds, beats, low, high):
    """Soft wings, so many times a second."""
    t = np.arange(int(seconds * 22050)) / 22050
    return filtered(noise(seconds, seed), low, high)[:len(t)] * np.maximum(0, np.sin(2 * np.pi * beats * t)) ** 1.5 * np.sin(np.pi * t / seconds)


def snore(seed, seconds):
    t = np.arange(int(seconds * 22050)) / 22050
    rattle = np.maximum(0, np.sin(2 * np.pi * (21 + 5 * t / seconds) * t)) ** 3
    return filtered(noise(seconds, seed), 90, 1500, peaks=((260, 60, 8), (700, 120, 4)))[:len(t)] * (0.25 + rattle) * np.sin(np.pi * t / seconds) ** 1.3


NOTE = lambda name, octave: 440 * 2 ** (({"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}[name[0]] + name.count("#") - name.count("b")) / 12 + octave - 4)


def chord(names, octave):
    return [NOTE(n, octave + (k > 0 and "CDEFGAB".index(n[0]) < "CDEFGAB".index(names[0][0]))) for k, n in enumerate(names)]


SOUNDS = {
    # interface
    "menuSounds/click": (0.5, lambda: knock(1, 900, 0.008) + 0.3 * knock(2, 1900, 0.004)),
    "menuSounds/hover": (0.9, lambda: knock(3, 1500, 0.004)),
    "menuSounds/open": (0.6, lambda: mixed(0.4, (0, 0.5, swish(4, 500, 3500, 0.2)), (0.06, 0.5, knock(5, 260, 0.02)), (0.12, 0.25, metal(1250, 1, 0.25, 0.04)))),
    "menuSounds/close": (0.6, lambda: mixed(0.35, (0, 0.4, swish(6, 400, 2600, 0.16)), (0.09, 0.8, knock(7, 190, 0.022)))),
    "menuSounds/confirm": (0.6, lambda: bells([NOTE("G", 5), NOTE("D", 6)], 0.07, 0.08, 0.4)),
    "menuSounds/refuse": (0.6, lambda: mixed(0.4, (0, 1, fading(tone(196, 0.16, (1, 0.6, 0.4)), 0.004, 0.05)), (0.12, 1, fading(tone(147, 0.25, (1, 0.6, 0.4)), 0.004, 0.06)))),
    "menuSounds/alert": (0.6, lambda: bells(chord(("D", "A"), 5), 0.11, 0.14, 0.6)),
    "menuSounds/quest": (0.7, lambda: bells(chord(("D", "F", "A"), 5) + [NOTE("D", 6)], 0.10, 0.2, 0.9)),
    "menuSounds/level_up": (0.75, lambda: bells(chord(("G", "B", "D"), 4) + chord(("G", "B", "D"), 5) + [NOTE("G", 6)], 0.075, 0.24, 1.1)),
    "menuSounds/quest_step": (0.55, lambda: bells([NOTE("A", 5), NOTE("D", 6)], 0.09, 0.16, 0.6)),
    "menuSounds/quest_done": (0.75, lambda: mixed(2.0, (0, 1, bells(chord(("D", "F#", "A"), 5) + [NOTE("D", 6), NOTE("F#", 6)], 0.09, 0.3, 1.3)), (0.3, 0.5, bells(chord(("D", "F#", "A"), 4), 0.01, 0.5, 1.5)))),
    "menuSounds/learned": (0.2, lambda: bells([NOTE("A", 5), NOTE("C#", 6)], 0.06, 0.16, 0.7)),
    "menuSounds/achievement": (0.75, lambda: mixed(2.2, *[(t, 0.7, horn(NOTE(n, o), d)) for t, n, o, d in ((0, "D", 4, 0.16), (0.16, "A", 4, 0.9), (0.16, "F#", 4, 0.9), (0.16, "D", 4, 0.9))], (0.2, 0.6, bells(chord(("D", "F#", "A"), 5), 0.1, 0.3, 1.2)))),
    "menuSounds/joined": (0.65, lambda: bells(chord(("C", "E", "G"), 5), 0.10, 0.2, 0.8)),
    "paperSounds/page_1": (0.25, lambda: swish(11, 1200, 7000, 0.3, 0.6)), "paperSounds/page_2": (0.25, lambda: mixed(0.4, (0, 1, swish(12, 900, 6000, 0.2, 0.3)), (0.14, 0.8, swish(13, 1500, 8000, 0.18, 0.5)))),
    "dialogueSounds/voice_man": (0.5, lambda: voice(125, 1, (520, 1000))), "dialogueSounds/voice_woman": (0.5, lambda: voice(215, 2, (640, 1350))), "dialogueSounds/voice_old": (0.5, lambda: voice(98, 3, (430, 850))), "dialogueSounds/voice_child": (0.5, lambda: voice(300, 4, (720, 1700))),
    "dialogueSounds/voice_dog": (0.5, lambda: add(voice(178, 5, (820, 1500)), 0.25 * fading(filtered(noise(0.09, 400), 300, 1600), 0.01, 0.02))), "dialogueSounds/voice_fae": (0.45, lambda: add(voice(410, 6, (900, 2700)), 0.12 * metal(2460, 401, 0.12, 0.03))),
    "dialogueSounds/voice_young": (0.5, lambda: voice(168, 7, (620, 1280))), "dialogueSounds/voice_digger": (0.5, lambda: add(voice(84, 8, (380, 900)), 0.3 * grains(402, 20, 200, 1400, 0.09, 0.03))),
    # doors, chests, treasure
    "exitSounds/door_open": (0.7, lambda: mixed(1.0, (0, 0.5, metal(640, 1, 0.2, 0.02)), (0.02, 0.5, knock(21, 310, 0.015)), (0.1, 1.1, creak(22, 0.75, 34, 85)))),
    "exitSounds/door_close": (0.8, lambda: mixed(0.7, (0, 0.6, creak(23, 0.22, 80, 40)), (0.2, 1.2, knock(24, 95, 0.05)), (0.24, 0.35, metal(700, 2, 0.2, 0.02)))),
    "exitSounds/passage": (0.6, lambda: mixed(1.1, (0, 0.7, swish(25, 120, 900, 0.9, 0.35)), (0, 0.5, on_stone(3)), (0.32, 0.4, on_stone(4)), (0.62, 0.28, on_stone(5)))),
    "exitSounds/unlock": (0.7, lambda: mixed(0.5, (0, 0.5, metal(1500, 3, 0.1, 0.012)), (0.09, 0.6, metal(1150, 4, 0.1, 0.014)), (0.2, 1.0, knock(26, 420, 0.018)))),
    "exitSounds/locked": (0.6, lambda: mixed(0.4, *[(0.075 * k, 0.9, add(knock(27 + k, 260, 0.014), 0.3 * metal(900, k, 0.1, 0.01))) for k in range(3)])),
    "chestOpen/chest_open": (0.7, lambda: mixed(0.9, (0, 0.6, metal(800, 5, 0.2, 0.02)), (0.05, 0.9, creak(31, 0.42, 48, 110)), (0.46, 0.7, knock(32, 180, 0.03)))),
    "chestClose/chest_close": (0.75, lambda: mixed(0.5, (0, 0.4, creak(33, 0.15, 90, 50)), (0.12, 1.1, knock(34, 140, 0.035)), (0.15, 0.3, metal(850, 6, 0.2, 0.02)))),
    "treasureSounds/treasure": (0.65, lambda: mixed(1.3, (0, 0.35, coins(41, 7, 0.25)), (0.05, 1, bells(chord(("C", "E", "G"), 6) + [NOTE("C", 7)], 0.06, 0.14, 0.7)))),
    "treasureSounds/coins_1": (0.6, lambda: coins(42, 6)), "treasureSounds/coins_2": (0.6, lambda: coins(43, 11, 0.5)), "treasureSounds/gem": (0.55, lambda: bells([NOTE("E", 7), NOTE("B", 7)], 0.05, 0.08, 0.4)),
    "treasureSounds/cloth": (0.5, lambda: swish(44, 300, 2600, 0.25, 0.3)), "treasureSounds/leather": (0.5, lambda: mixed(0.35, (0, 0.7, swish(45, 200, 1500, 0.2, 0.3)), (0.08, 0.6, knock(46, 170, 0.014)))), "treasureSounds/wood": (0.6, lambda: knock(47, 330, 0.02)), "treasureSounds/metal": (0.6, lambda: metal(980, 7, 0.6, 0.07)),
    "treasureSounds/glass": (0.5, lambda: metal(2500, 8, 0.4, 0.05, (1, 1.52, 2.3), 0.5)),
    # blows
    "slashFleshHitSound/slash_1": (0.75, lambda: pressed(mixed(0.45, (0, 0.7, swish(51, 1500, 8000, 0.16, 0.5)), (0.08, 0.9, fading(filtered(noise(0.2, 52), 200, 2600), 0.001, 0.03))), 2.5)), "slashFleshHitSound/slash_2": (0.75, lambda: pressed(mixed(0.45, (0, 0.7, swish(53, 1200, 7000, 0.14, 0.5)), (0.07, 1, fading(filtered(noise(0.2, 54), 150, 2200), 0.001, 0.034))), 2.5)),
    "pierceFleshHitSound/pierce_1": (0.95, lambda: pressed(mixed(0.3, (0, 0.5, swish(55, 2000, 9000, 0.07, 0.7)), (0.05, 1, thud(55, 150, 0.016, 1800))), 2.5)),
    "pierceFleshHitSound/pierce_2": (0.95, lambda: pressed(mixed(0.3, (0, 0.5, swish(251, 1800, 8500, 0.08, 0.7)), (0.055, 1, thud(252, 135, 0.018, 1600))), 2.5)),
    "bluntFleshHitSound/blunt_1": (0.95, lambda: pressed(thud(56, 78, 0.034, 900) + 0.25 * thud(57, 190, 0.01, 2400), 2.5)), "bluntFleshHitSound/blunt_2": (0.95, lambda: pressed(thud(58, 92, 0.030, 1000) + 0.25 * thud(59, 170, 0.01, 2200), 2.5)),
    "acidHitSound/acid_1": (0.4, lambda: mixed(0.7, (0, 0.7, in_water(201)), (0.04, 0.8, fading(filtered(noise(0.6, 202), 3000, 9000), 0.02, 0.1)))),
    "acidHitSound/acid_2": (0.4, lambda: mixed(0.7, (0, 0.6, in_water(253)), (0.02, 0.9, fading(filtered(noise(0.6, 254), 2600, 8000), 0.015, 0.12)))),
    "acidHitSound/web": (0.6, lambda: mixed(0.5, (0, 0.9, swish(255, 900, 5200, 0.22, 0.3)), (0.12, 0.6, thud(256, 150, 0.02, 900)))),
    "genericFleshHitSound/bite_1": (0.95, lambda: pressed(mixed(0.3, (0, 1, knock(203, 700, 0.008)), (0.03, 1, thud(204, 140, 0.018, 1400))), 2.5)), "genericFleshHitSound/bite_2": (0.95, lambda: pressed(mixed(0.3, (0, 1, knock(205, 820, 0.007)), (0.025, 1, thud(206, 160, 0.016, 1500))), 2.5)),
    "genericBigFleshHitSound/bite_1": (0.95, lambda: pressed(mixed(0.5, (0, 0.8, knock(207, 420, 0.014)), (0.03, 1.2, thud(208, 62, 0.05, 800))), 2.5)),
    "mySwing/swing_1": (0.2, lambda: swish(211, 600, 4200, 0.24, 0.6)), "mySwing/swing_2": (0.2, lambda: swish(212, 500, 3600, 0.27, 0.55)), "myBigSwing/swing_1": (0.28, lambda: swish(213, 120, 1600, 0.42, 0.6)),
    "tauntSound/man_1": (0.6, lambda: cry(150, 0.42, 1.5, (650, 1080))), "tauntSound/man_2": (0.6, lambda: cry(135, 0.5, 1.25, (500, 900))),
    "tauntSound/woman_1": (0.55, lambda: cry(260, 0.4, 1.45, (780, 1350))), "tauntSound/woman_2": (0.55, lambda: cry(240, 0.46, 1.3, (620, 1250))),
    "deathSound/man_1": (0.65, lambda: cry(165, 0.65, 0.55, (560, 980), 0.2)), "femaleDeathSound/woman_1": (0.6, lambda: cry(300, 0.6, 0.6, (700, 1300), 0.18)),
    "hitSounds/stone": (0.8, lambda: mixed(0.4, (0, 1, on_stone(61)), (0, 0.5, metal(1400, 9, 0.3, 0.03)))), "hitSounds/wood": (0.8, lambda: knock(62, 210, 0.03)), "hitSounds/metal": (0.8, lambda: add(metal(720, 10, 0.8, 0.1), knock(63, 300, 0.01))), "breakSounds/wood": (0.85, lambda: mixed(0.8, *[(t, s, knock(64 + k, p, 0.02)) for k, (t, s, p) in enumerate(((0, 1, 180), (0.05, 0.8, 420), (0.11, 0.6, 300), (0.2, 0.4, 520), (0.31, 0.3, 380)))])),
    "breakSounds/glass": (0.4, lambda: mixed(0.9, *[(t, s, metal(p, k, 0.35, 0.035, (1, 1.6, 2.4), 0.5)) for k, (t, s, p) in enumerate(((0, 1, 2600), (0.03, 0.8, 3500), (0.08, 0.7, 2100), (0.15, 0.5, 3900), (0.26, 0.4, 3100), (0.38, 0.3, 4300)))])),
    "breakSounds/stone": (0.85, lambda: mixed(0.8, (0, 1, on_stone(257)), (0, 0.8, thud(258, 90, 0.04, 900)), (0.06, 0.9, grains(259, 90, 300, 3000, 0.6, 0.14)))),
    "missSounds/miss_1": (0.5, lambda: swish(71, 700, 5000, 0.2)), "missSounds/miss_2": (0.5, lambda: swish(72, 500, 4000, 0.24)), "arrowSounds/shot_1": (0.35, lambda: mixed(0.5, (0, 0.8, fading(tone(165, 0.3, (1, 0.6, 0.4, 0.2), glide=140), 0.001, 0.03)), (0.01, 0.7, swish(73, 1500, 8000, 0.22, 0.2)))),
    "wingFlaps/flap_1": (0.45, lambda: swish(74, 120, 1300, 0.15, 0.35)), "wingFlaps/flap_2": (0.45, lambda: swish(75, 140, 1500, 0.13, 0.35)),
    "trapSounds/glass": (0.4, lambda: mixed(0.8, (0, 0.8, fading(filtered(noise(0.2, 220), 2500, 9500), 0.001, 0.03)), *[(0.03 + 0.05 * k, 0.5, metal(p, k, 0.4, 0.05, (1, 1.52, 2.3), 0.5)) for k, p in enumerate((2900, 3700, 2300, 4300, 3300))])),
    "trapSounds/stones": (0.9, lambda: mixed(1.2, (0, 0.5, knock(221, 900, 0.01)), *[(0.12 + 0.11 * k, s, add(thud(222 + k, p, 0.04, 900), 0.4 * grains(232 + k, 30, 300, 2600, 0.3, 0.08))) for k, (s, p) in enumerate(((1, 80), (0.8, 95), (0.9, 70), (0.5, 120)))])),
    "trapSounds/dart": (0.7, lambda: mixed(0.5, (0, 0.7, metal(1700, 12, 0.15, 0.012)), (0.03, 0.8, swish(241, 1800, 9000, 0.16, 0.25)), (0.15, 0.8, knock(242, 300, 0.015)))),
    "trapSounds/flash": (0.3, lambda: mixed(1.1, (0, 0.9, bells([NOTE("E", 7)], 0.05, 0.2, 0.8)), (0, 0.6, swish(243, 1500, 9500, 0.7, 0.08)))),
    "trapSounds/disarmed": (0.6, lambda: mixed(0.5, (0, 0.6, metal(1300, 13, 0.1, 0.014)), (0.12, 0.9, knock(244, 380, 0.016)))),
    "battleAlerts/battle": (0.8, lambda: mixed(1.9, (0, 0.8, horn(NOTE("D", 3), 0.35)), (0.3, 1, horn(NOTE("A", 3), 1.3)), (0.3, 0.7, horn(NOTE("D", 4), 1.3)), (0, 0.9, thud(76, 60, 0.1, 200)), (0.3, 0.9, thud(77, 60, 0.1, 200)))),
    "battleAlerts/victory": (0.8, lambda: mixed(3.8, *[(0.4 + t, 0.8, horn(NOTE(n, o), d)) for t, n, o, d in ((0, "G", 3, 0.2), (0.2, "G", 3, 0.2), (0.4, "G", 3, 0.2), (0.6, "D", 4, 0.7), (1.3, "C", 4, 0.3), (1.6, "D", 4, 0.3), (1.9, "G", 4, 1.4), (1.9, "B", 3, 1.4), (1.9, "D", 4, 1.4), (0.6, "B", 3, 0.7), (0.6, "G", 3, 0.7))])),
    "battleAlerts/defeat": (0.8, lambda: mixed(3.6, *[(t, 0.8, horn(NOTE(n, o), d)) for t, n, o, d in ((0, "A", 3, 0.5), (0.5, "G", 3, 0.5), (1.0, "F", 3, 0.7), (1.7, "D", 3, 1.7), (1.7, "A", 2, 1.7), (1.7, "F", 3, 1.7))], (1.7, 0.9, thud(78, 52, 0.16, 200)))),
    "alertSounds/spotted": (0.7, lambda: mixed(0.8, (0, 0.8, fading(tone(NOTE("E", 4), 0.5, (1, 0.5, 0.3)), 0.003, 0.1)), (0.09, 1, fading(tone(NOTE("Bb", 4), 0.6, (1, 0.5, 0.3), vibrato=0.01), 0.003, 0.14)))), "alertSounds/lost": (0.6, lambda: mixed(0.8, (0, 0.8, fading(tone(NOTE("A", 4), 0.4, (1, 0.4)), 0.004, 0.08)), (0.12, 0.8, fading(tone(NOTE("E", 4), 0.6, (1, 0.4)), 0.004, 0.12)))),
    # fire, earth, magic, food
    "campSounds/light": (0.7, lambda: mixed(0.9, (0, 0.6, swish(81, 200, 2400, 0.6, 0.2)), (0, 0.5, crackle(0.8, 82)))), "campSounds/put_out": (0.6, lambda: fading(filtered(noise(0.8, 83), 2200, 9000), 0.01, 0.12)),
    "diggingDirt/dig_1": (0.7, lambda: mixed(0.5, (0, 1, thud(84, 110, 0.02, 1500)), (0.02, 0.9, grains(85, 70, 500, 4000, 0.35, 0.09)))), "diggingDirt/dig_2": (0.7, lambda: mixed(0.5, (0, 1, thud(86, 98, 0.02, 1300)), (0.02, 0.9, grains(87, 80, 450, 3600, 0.38, 0.1)))),
    "spellSounds/missile": (0.6, lambda: mixed(0.9, *[(0.07 * k, 0.55, fading(tone(p, 0.45, (1, 0.3, 0.1), glide=p * 0.45), 0.01, 0.09)) for k, p in enumerate((1480, 1760, 1320))], (0, 0.35, swish(90, 1800, 8000, 0.6, 0.3)))),
    "spellSounds/cast": (0.65, lambda: mixed(1.2, *[(0.05 * k, 0.5, fading(tone(p, 0.8, (1, 0.2), glide=p * 1.5), 0.08, 0.12)) for k, p in enumerate((330, 415, 494, 659))], (0, 0.25, swish(91, 1500, 7000, 0.9, 0.7)))), "spellSounds/heal": (0.6, lambda: bells(chord(("F", "A", "C"), 5) + chord(("F", "A"), 6), 0.09, 0.3, 1.2, 0.3)),
    "spellSounds/dark": (0.7, lambda: mixed(1.4, (0, 1, fading(tone(150, 1.1, (1, 0.7, 0.4, 0.2), glide=62, vibrato=0.02), 0.06, 0.22)), (0, 0.7, fading(tone(159, 1.1, (1, 0.5), glide=65), 0.06, 0.22)), (0.05, 0.25, swish(261, 200, 1500, 0.9, 0.3)))),
    "spellSounds/swarm": (0.6, lambda: mixed(1.4, (0, 1, flutter(406, 1.3, 31, 400, 3500)), (0, 0.7, fading(tone(205, 1.2, (1, 0.8, 0.6, 0.5, 0.4), vibrato=0.05), 0.2, 0.3)), (0.05, 0.5, fading(tone(231, 1.2, (1, 0.8, 0.6, 0.5), vibrato=0.07), 0.2, 0.3)))),
    "spellSounds/bind": (0.65, lambda: mixed(1.1, *[(0.08 * k, 0.8, add(metal(700 - 50 * k, 407 + k, 0.3, 0.03), knock(414 + k, 300, 0.014))) for k in range(6)], (0.5, 1, thud(421, 84, 0.05, 700)))),
    "spellSounds/hex": (0.6, lambda: mixed(1.3, (0, 1, fading(tone(440, 1.1, (1, 0.5, 0.25), glide=207, vibrato=0.03), 0.04, 0.22)), (0.08, 0.9, fading(tone(622, 1.0, (1, 0.4), glide=293, vibrato=0.03), 0.04, 0.2)))),
    "spellSounds/command": (0.6, lambda: mixed(1.0, (0, 0.8, horn(NOTE("A", 3), 0.16)), (0.16, 1, horn(NOTE("E", 4), 0.5)), (0.1, 0.25, swish(422, 1200, 6000, 0.6)))),
    "spellSounds/guard": (0.55, lambda: mixed(1.2, (0, 0.6, thud(423, 110, 0.03, 900)), (0.02, 0.9, bells([NOTE("D", 5), NOTE("A", 5)], 0.03, 0.3, 1.0)))),
    "spellSounds/shield": (0.6, lambda: mixed(1.3, *[(0.03 * k, 0.5, fading(tone(NOTE(n, 4), 1.0, (1, 0.3, 0.15)), 0.05, 0.2)) for k, n in enumerate(("D", "A", "E"))], (0.02, 0.35, metal(1180, 262, 0.9, 0.16)))),
    "spellSounds/thunder": (0.4, lambda: mixed(1.9, (0, 1, fading(filtered(noise(0.3, 263), 700, 7000), 0.001, 0.03)), (0.02, 1.3, fading(filtered(noise(1.8, 264), 30, 320) * (1 + 3 * filtered(noise(1.8, 265), 3, 14)), 0.01, 0.3)))),
    "spellSounds/earth": (0.8, lambda: mixed(1.0, (0, 1, thud(266, 62, 0.07, 500)), (0.03, 0.9, grains(267, 110, 200, 2200, 0.8, 0.2)))),
    "spellSounds/blink": (0.55, lambda: mixed(0.6, (0, 0.7, fading(tone(420, 0.3, (1, 0.3), glide=2300), 0.02, 0.07)), (0.06, 0.5, swish(268, 1500, 8000, 0.3, 0.2)))),
    "spellSounds/wind": (0.6, lambda: mixed(1.5, (0, 1, swish(269, 250, 2200, 1.4, 0.45)), (0.1, 0.4, fading(tone(640, 1.1, (1,), glide=480, vibrato=0.03), 0.3, 0.2)))),
    "spellSounds/holy": (0.6, lambda: mixed(1.9, (0, 1, bells(chord(("C", "G"), 5) + chord(("C", "E", "G"), 6), 0.05, 0.4, 1.5, 0.3)), (0, 0.35, fading(tone(NOTE("C", 4), 1.6, (1, 0.4, 0.2)), 0.3, 0.35)))),
    "spellSounds/mana": (0.55, lambda: mixed(1.2, *[(0.045 * k, 0.5, fading(tone(p, 0.5, (1, 0.2), vibrato=0.012), 0.01, 0.1)) for k, p in enumerate((880, 1175, 988, 1319, 1175, 1568))])),
    "spellSounds/summon": (0.7, lambda: mixed(1.7, (0, 1, fading(tone(82, 1.3, (1, 0.6, 0.4, 0.3), glide=165), 0.25, 0.3)), (0.35, 0.6, bells(chord(("E", "B"), 4) + chord(("E",), 5), 0.08, 0.3, 1.0)), (0.1, 0.3, swish(270, 400, 3000, 1.1, 0.7)))),
    "curseSounds/curse": (0.75, lambda: mixed(3.2, (0, 1, fading(tone(61, 3.0, (1, 0.8, 0.5, 0.3, 0.2), vibrato=0.01), 0.2, 0.8)), (0, 1, fading(tone(64.7, 3.0, (1, 0.8, 0.5, 0.3, 0.2)), 0.2, 0.8)), (0.2, 0.4, fading(tone(311, 2.6, (1, 0.3), glide=294, vibrato=0.03), 0.5, 0.5)))),
    "foodSounds/brew": (0.6, lambda: mixed(1.6, *[(0.13 * k, 0.8, fading(tone(p, 0.12, (1, 0.3), glide=p * 1.7), 0.01, 0.03)) for k, p in enumerate((180, 240, 205, 290, 190, 260, 310, 220, 270, 200))], (0, 0.35, fading(filtered(noise(1.5, 271), 400, 2400), 0.2, 0.5)))),
    "fireHitSound/throw": (0.6, lambda: swish(102, 150, 2200, 0.55, 0.25)),
    "fireHitSound/fire": (0.8, lambda: mixed(0.9, (0, 1, fading(filtered(noise(0.8, 92), 60, 1400), 0.02, 0.11)), (0, 0.5, crackle(0.7, 93)))), "iceHitSound/ice": (0.6, lambda: mixed(0.9, *[(0.03 * k, 0.6, metal(p, k, 0.5, 0.06, (1, 1.6, 2.4), 0.5)) for k, p in enumerate((3100, 2600, 3600, 2200))])),
    "foodSounds/eat": (0.6, lambda: mixed(0.7, *[(0.17 * k, 0.9, add(grains(94 + k, 34, 500, 3200, 0.14, 0.03), 0.3 * thud(94 + k, 130, 0.012, 600))) for k in range(3)])), "foodSounds/drink": (0.6, lambda: mixed(0.8, *[(0.2 * k, 0.9, fading(tone(210 + 30 * k, 0.14, (1, 0.3), glide=420 + 30 * k), 0.02, 0.04)) for k in range(3)])),
    # what is heard around the party (by day, at night, in caves)
    "ambience/bird_1": (0.35, lambda: mixed(0.9, *[(t, 0.8, fading(tone(p, 0.09, glide=g), 0.008, 0.03)) for t, p, g in ((0, 3100, 3900), (0.13, 3800, 3000), (0.27, 3100, 3900), (0.42, 3300, 4200), (0.6, 4100, 2900))])),
    "ambience/bird_2": (0.35, lambda: mixed(1.0, *[(0.09 * k, 0.8 - 0.05 * k, fading(tone(2500 + 60 * (k % 3), 0.06, glide=3000), 0.005, 0.02)) for k in range(9)])),
    "ambience/bird_3": (0.35, lambda: mixed(1.1, (0, 0.9, fading(tone(2050, 0.26, vibrato=0.01, glide=2250), 0.03, 0.09)), (0.33, 0.9, fading(tone(1680, 0.4, vibrato=0.01), 0.03, 0.12)))),
    "ambience/bird_4": (0.3, lambda: mixed(0.7, *[(0.17 * k, 0.8, fading(tone(4700, 0.07, glide=3600), 0.004, 0.02)) for k in range(3)])),
    "ambience/cricket_1": (0.22, lambda: mixed(1.4, *[(0.42 * j + 0.028 * k, 0.7, fading(tone(4350, 0.02), 0.004, 0.006)) for j in range(3) for k in range(5)])),
    "ambience/cricket_2": (0.2, lambda: mixed(1.6, *[(0.031 * k, 0.7, fading(tone(5150, 0.02), 0.004, 0.007)) for k in range(42)])),
    "ambience/owl": (0.4, lambda: mixed(2.2, (0, 0.7, fading(tone(395, 0.22, (1, 0.15), glide=410), 0.04, 0.08)), (0.55, 0.9, fading(tone(405, 0.5, (1, 0.15), glide=380, vibrato=0.02), 0.05, 0.2)), (1.15, 0.7, fading(tone(398, 0.7, (1, 0.15), glide=365, vibrato=0.03), 0.05, 0.25)))),
    "ambience/drop_1": (0.4, lambda: mixed(1.4, *[(t, s, fading(tone(1150, 0.12, glide=1900), 0.002, 0.02)) for t, s in ((0, 1), (0.21, 0.3), (0.43, 0.12), (0.66, 0.05))])),
    "ambience/drop_2": (0.4, lambda: mixed(1.4, *[(t, s, fading(tone(860, 0.14, glide=1500), 0.002, 0.024)) for t, s in ((0, 1), (0.26, 0.3), (0.5, 0.12))])),
    "ambience/dog_far": (0.5, lambda: filtered(mixed(1.3, *[(t, 1, cry(p, 0.14, 0.7, (700, 1200), 0.04)) for t, p in ((0, 300), (0.24, 315), (0.9, 290))]), 200, 1100)),
    "ambience/hammer_far": (0.5, lambda: filtered(mixed(2.4, *[(0.55 * k, 1 - 0.2 * (k % 2), metal(1050, 275 + k, 0.5, 0.07)) for k in range(4)]), 300, 1800)),
    "ambience/pebbles": (0.35, lambda: mixed(1.2, *[(t, s, knock(272 + k, p, 0.008)) for k, (t, s, p) in enumerate(((0, 1, 900), (0.16, 0.7, 1200), (0.27, 0.5, 1000), (0.35, 0.35, 1400), (0.41, 0.2, 1250)))])),
    # creatures
    "creatures/sheep_1": (0.6, lambda: fading(filtered(tone(330, 0.7, tuple(0.86 ** k for k in range(14)), glide=290, vibrato=0.06), 200, 3200, peaks=((700, 90, 7), (1500, 140, 5))), 0.04, 0.22)),
    "creatures/cow_1": (0.7, lambda: fading(filtered(tone(150, 1.3, tuple(0.9 ** k for k in range(16)), glide=118, vibrato=0.01), 80, 1800, peaks=((420, 90, 8), (900, 140, 4))), 0.14, 0.4)),
    "creatures/milk_1": (0.5, lambda: mixed(0.9, *[(0.28 * k, 0.8, add(fading(filtered(noise(0.2, 246 + k), 1500, 6000), 0.02, 0.04), 0.3 * metal(700 + 90 * k, k, 0.2, 0.03))) for k in range(3)])),
    "creatures/dog_1": (0.7, lambda: mixed(0.5, *[(t, 1, cry(p, 0.14, 0.7, (900, 1500), 0.04)) for t, p in ((0, 330), (0.2, 350))])), "creatures/dog_2": (0.6, lambda: cry(520, 0.5, 0.55, (1000, 1700), 0.16)),
    # what lives below and in the dark: a voice, and how it ends
    "creatures/rat_1": (0.35, lambda: mixed(0.4, (0, 1, fading(tone(2100, 0.09, (1, 0.3), glide=2700), 0.01, 0.03)), (0.12, 0.8, fading(tone(2500, 0.13, (1, 0.3), glide=1800), 0.01, 0.04)))), "creatures/rat_2": (0.25, lambda: fading(tone(2700, 0.22, (1, 0.4), glide=1700, vibrato=0.03), 0.01, 0.06)),
    "creatures/rat_dies": (0.4, lambda: fading(tone(2900, 0.5, (1, 0.5, 0.2), glide=900, vibrato=0.05), 0.01, 0.12)),
    "creatures/critter_1": (0.3, lambda: mixed(0.4, *[(0.07 * k, 1 - 0.15 * k, fading(tone(3300 - 200 * k, 0.05, (1, 0.2), glide=2500), 0.004, 0.014)) for k in range(4)])),
    "creatures/critter_dies": (0.3, lambda: fading(tone(3100, 0.24, (1, 0.3), glide=1500), 0.01, 0.06)),
    "creatures/bat_1": (0.4, lambda: mixed(0.35, *[(0.06 * k, 0.8, fading(tone(4600 + 300 * k, 0.05, glide=3800), 0.004, 0.012)) for k in range(4)])), "creatures/bat_2": (0.35, lambda: mixed(0.4, *[(0.045 * k, 0.7, fading(tone(5200 - 250 * k, 0.04, glide=4100), 0.003, 0.01)) for k in range(7)])),
    "creatures/bat_dies": (0.45, lambda: mixed(0.7, (0, 0.8, fading(tone(5000, 0.4, (1, 0.3), glide=1700, vibrato=0.06), 0.01, 0.1)), *[(0.1 + 0.08 * k, 0.6, swish(280 + k, 150, 1500, 0.1)) for k in range(5)])),
    "creatures/beetle_1": (0.5, lambda: mixed(0.5, *[(0.032 * k, 0.7, knock(96 + k, 1300, 0.005)) for k in range(9)])), "creatures/beetle_2": (0.5, lambda: mixed(0.6, *[(0.05 * k + 0.02 * (k % 2), 0.7, knock(290 + k, 980, 0.006)) for k in range(8)])),
    "creatures/beetle_dies": (0.6, lambda: mixed(0.7, (0, 1, knock(300, 620, 0.014)), (0.03, 0.9, grains(301, 60, 900, 5000, 0.3, 0.05)), *[(0.25 + 0.07 * k, 0.5 - 0.09 * k, knock(302 + k, 1300, 0.005)) for k in range(5)])),
    "creatures/spider_1": (0.45, lambda: mixed(0.7, (0, 0.9, fading(filtered(noise(0.5, 310), 2600, 7500) * (1 + 6 * filtered(noise(0.5, 311), 20, 60)), 0.06, 0.12)), *[(0.3 + 0.035 * k, 0.5, knock(312 + k, 1900, 0.004)) for k in range(8)])),
    "creatures/spider_dies": (0.5, lambda: mixed(0.9, (0, 1, fading(filtered(noise(0.8, 320), 1800, 6500), 0.01, 0.16)), *[(0.05 + 0.06 * k * (1 + 0.15 * k), 0.6, knock(321 + k, 1500, 0.005)) for k in range(8)])),
    "creatures/slime_1": (0.6, lambda: mixed(0.5, (0, 1, fading(tone(120, 0.3, (1, 0.5, 0.3), glide=260), 0.03, 0.06)), (0.05, 0.5, in_water(95)))), "creatures/slime_2": (0.6, lambda: mixed(0.6, (0, 1, fading(tone(240, 0.34, (1, 0.5, 0.3), glide=105), 0.03, 0.07)), (0.12, 0.5, in_water(330)))),
    "creatures/slime_dies": (0.7, lambda: mixed(0.9, (0, 1, fading(tone(210, 0.5, (1, 0.6, 0.3), glide=48), 0.01, 0.1)), (0, 0.9, in_water(331)), (0.16, 0.7, in_water(332)), (0.34, 0.4, in_water(333)))),
    "creatures/cube_1": (0.7, lambda: mixed(1.0, (0, 1, fading(tone(58, 0.8, (1, 0.8, 0.5, 0.3), glide=96, vibrato=0.09), 0.1, 0.2)), (0.2, 0.35, in_water(334)))),
    "creatures/cube_dies": (0.75, lambda: mixed(1.3, (0, 1, fading(tone(104, 1.0, (1, 0.8, 0.5, 0.3), glide=34, vibrato=0.06), 0.02, 0.24)), *[(0.1 + 0.13 * k, 0.6, in_water(335 + k)) for k in range(5)])),
    "creatures/dough_1": (0.5, lambda: mixed(0.5, (0, 1, fading(tone(330, 0.18, (1, 0.4), glide=620), 0.02, 0.05)), (0.2, 0.8, fading(tone(520, 0.2, (1, 0.4), glide=300), 0.02, 0.05)))),
    "creatures/dough_dies": (0.6, lambda: mixed(0.8, (0, 1, fading(tone(640, 0.6, (1, 0.5, 0.2), glide=110), 0.01, 0.14)), (0.4, 0.9, thud(340, 80, 0.04, 600)))),
    "creatures/skeleton_1": (0.55, lambda: mixed(0.7, *[(0.055 * k + 0.03 * (k % 3), 0.9, knock(350 + k, p, 0.009)) for k, p in enumerate((620, 940, 740, 1180, 680, 880, 1040))])),
    "creatures/skeleton_dies": (0.7, lambda: mixed(1.3, *[(0.9 * (k / 16) ** 1.4, 1 - 0.04 * k, knock(360 + k, 480 + 97 * (k * 7 % 9), 0.012)) for k in range(16)])),
    "creatures/knight_1": (0.6, lambda: mixed(1.0, (0, 0.8, metal(310, 370, 0.6, 0.06)), (0.09, 0.6, metal(455, 371, 0.5, 0.05)), (0.1, 0.9, cry(78, 0.7, 0.85, (340, 700), 0.2)))),
    "creatures/knight_dies": (0.75, lambda: mixed(1.7, *[(t, s, metal(p, 372 + k, 0.9, 0.1)) for k, (t, s, p) in enumerate(((0, 0.7, 480), (0.25, 0.8, 330), (0.38, 0.7, 560), (0.62, 1, 240), (0.8, 0.5, 700), (0.93, 0.35, 620)))], (0.6, 1, thud(378, 62, 0.08, 400)))),
    "creatures/zombie_1": (0.6, lambda: cry(88, 0.9, 0.82, (480, 820), 0.3)), "creatures/zombie_dies": (0.65, lambda: mixed(1.5, (0, 1, cry(104, 1.1, 0.5, (520, 800), 0.35)), (0.95, 0.8, thud(380, 66, 0.05, 500)))),
    "creatures/banshee_1": (0.5, lambda: mixed(1.6, (0, 1, cry(560, 1.3, 1.45, (900, 2300), 0.5)), (0.15, 0.5, cry(571, 1.2, 1.5, (800, 2100), 0.45)))),
    "creatures/banshee_dies": (0.55, lambda: mixed(2.0, (0, 1, cry(1060, 1.8, 0.28, (1000, 2500), 0.5)), (0.1, 0.5, cry(1085, 1.7, 0.26, (900, 2200), 0.5)))),
    "creatures/ghast_1": (0.55, lambda: mixed(1.5, *[(0.36 * k, 1 - 0.15 * k, swish(381 + k, 500 + 150 * k, 2600 + 500 * k, 0.5, 0.3)) for k in range(3)], (0, 0.45, fading(tone(62, 1.4, (1, 0.7, 0.3), glide=55, vibrato=0.02), 0.3, 0.5)))),
    "creatures/ghast_dies": (0.65, lambda: mixed(1.9, *[(0.08 * k, 0.7, cry(p, 1.5, 0.45, (480, 1100), 0.5)) for k, p in enumerate((220, 277, 330))], (0.1, 0.8, swish(382, 250, 2400, 1.6, 0.2)))),
    "creatures/moth_1": (0.4, lambda: flutter(383, 0.6, 27, 250, 2200)), "creatures/moth_dies": (0.45, lambda: mixed(1.0, (0, 1, fading(flutter(384, 0.9, 22, 250, 2200), 0.01, 0.2)), (0.1, 0.3, fading(tone(1500, 0.5, glide=700, vibrato=0.04), 0.03, 0.12)))),
    "creatures/great_moth_1": (0.7, lambda: mixed(1.5, (0, 1, flutter(385, 1.3, 9, 60, 900)), (0.1, 0.5, fading(tone(73, 1.2, (1, 0.7, 0.5, 0.3), vibrato=0.03), 0.3, 0.4)))),
    "creatures/great_moth_dies": (0.8, lambda: mixed(2.8, (0, 1, fading(flutter(386, 2.4, 7, 60, 1100), 0.01, 0.7)), (0, 0.8, fading(tone(220, 2.2, (1, 0.7, 0.5, 0.3), glide=42, vibrato=0.04), 0.1, 0.5)), (2.0, 1, thud(387, 48, 0.12, 300)))),
    "creatures/owl_1": (0.5, lambda: mixed(1.1, (0, 0.8, fading(tone(410, 0.2, (1, 0.15), glide=430), 0.03, 0.07)), (0.34, 1, fading(tone(420, 0.6, (1, 0.15), glide=375, vibrato=0.03), 0.04, 0.2)))),
    "creatures/owl_dies": (0.5, lambda: cry(1250, 0.8, 0.5, (1500, 2800), 0.2)),
    "creatures/feeder_1": (0.6, lambda: mixed(1.0, (0, 1, fading(tone(92, 0.7, (1, 0.7, 0.4, 0.2), glide=54, vibrato=0.05), 0.04, 0.2)), (0.1, 0.8, in_water(410)), (0.45, 0.9, knock(411, 180, 0.02)))),
    "creatures/feeder_dies": (0.7, lambda: mixed(1.7, (0, 1, fading(tone(150, 1.2, (1, 0.7, 0.4, 0.2), glide=38, vibrato=0.08), 0.02, 0.35)), *[(0.2 + 0.16 * k, 0.8 - 0.1 * k, in_water(412 + k)) for k in range(6)])),
    "creatures/eye_1": (0.55, lambda: mixed(1.0, (0, 1, fading(tone(196, 0.8, (1, 0.2, 0.5, 0.1, 0.3), vibrato=0.06), 0.15, 0.2)), (0.1, 0.4, in_water(388)))),
    "creatures/eye_dies": (0.65, lambda: mixed(1.4, (0, 1, fading(tone(392, 1.1, (1, 0.2, 0.5, 0.1, 0.3), glide=70, vibrato=0.1), 0.02, 0.25)), (0.7, 1, in_water(389)))),
    "creatures/ember_1": (0.5, lambda: mixed(0.8, (0, 1, swish(390, 200, 2600, 0.6, 0.3)), (0, 0.7, crackle(0.7, 391)))), "creatures/ember_dies": (0.5, lambda: mixed(1.2, (0, 1, fading(filtered(noise(1.1, 392), 2400, 8500), 0.02, 0.18)), (0, 0.6, crackle(0.9, 393)))),
    "creatures/glare_1": (0.35, lambda: mixed(1.1, *[(0.05 * k, 0.6, fading(tone(p, 0.8, (1, 0.2), vibrato=0.012), 0.1, 0.16)) for k, p in enumerate((1760, 1865, 2637))])), "creatures/glare_dies": (0.4, lambda: bells([3136, 2489, 1976, 1568, 1245], 0.07, 0.12, 0.7)),
    "creatures/snorer_1": (0.6, lambda: snore(394, 1.1)), "creatures/snorer_dies": (0.65, lambda: mixed(1.6, (0, 1, snore(395, 0.5)), (0.5, 1, cry(96, 0.9, 0.6, (420, 900), 0.25)))),
    "creatures/glove_1": (0.5, lambda: mixed(0.6, *[(t, 0.9, knock(396 + k, 210 + 30 * k, 0.012)) for k, t in enumerate((0, 0.08, 0.16, 0.24))])), "creatures/glove_dies": (0.55, lambda: mixed(0.7, (0, 0.8, swish(397, 200, 1500, 0.3, 0.3)), (0.25, 1, thud(398, 100, 0.03, 700)))),
    "soundFXBank/Earthquake_1": (0.8, lambda: mixed(2.8, (0, 1, fading(filtered(noise(2.7, 141), 25, 150), 0.3, 0.7)), (0.5, 0.4, grains(142, 90, 200, 1400, 1.9, 0.6)),
                                                    (0.7, 0.5, thud(143, 60, 0.1, 300)), (1.1, 0.4, thud(144, 75, 0.08, 400)))),
    "soundFXBank/lever": (0.7, lambda: mixed(0.6, (0, 0.8, knock(97, 240, 0.02)), (0.08, 0.7, creak(98, 0.25, 60, 90)), (0.33, 1, knock(99, 150, 0.03)))), "soundFXBank/Stone_Activation_1": (0.7, lambda: mixed(2.4, (0, 1, thud(131, 55, 0.12, 260)), (0.05, 0.8, bells(chord(("D", "A"), 3) + chord(("D", "F", "A"), 4), 0.12, 0.5, 1.8, 0.4)))),
    "soundFXBank/identified": (0.5, lambda: mixed(1.3, (0, 0.35, swish(403, 1500, 7000, 0.5, 0.6)), (0.25, 1, bells([NOTE("A", 5), NOTE("E", 6)], 0.07, 0.2, 0.9)))),
    "soundFXBank/glow": (0.5, lambda: mixed(1.9, *[(0.09 * k, 0.6, fading(tone(NOTE(n, o), 1.5, (1, 0.25, 0.1)), 0.3, 0.25)) for k, (n, o) in enumerate((("D", 4), ("A", 4), ("F#", 5)))], (0.3, 0.2, swish(404, 2000, 8000, 1.1)))),
    "soundFXBank/coins": (0.6, lambda: coins(405, 9, 0.4)),
    # Each lamp of the old road has one of the eight notes that call the dog
    **{f"soundFXBank/note_{k + 1}": (0.6, lambda n=n, o=o: add(0.5 * fading(tone(NOTE(n, o), 2.4, (1, 0.12), vibrato=0.006), 0.08, 0.5), bells([NOTE(n, o)], 0.1, 0.5, 2.4)))
       for k, (n, o) in enumerate((("D", 5), ("B", 4), ("A", 4), ("F#", 4), ("A", 4), ("G", 4), ("A", 4), ("B", 4)))},
    "soundFXBank/hide": (0.45, lambda: swish(100, 200, 1800, 0.4, 0.3)), "soundFXBank/show": (0.45, lambda: swish(101, 400, 2800, 0.3, 0.6)),
}

# The game plays each ground at a volume of its own: here they become equally loud. How loud, and how much they are pressed.
STEPS = {
    "footstepsDirt": (on_dirt, 0.95, 3.2), "footstepsGrit": (on_gravel, 0.85, 1.5), "footstepsGrass": (on_grass, 0.9, 1), "footstepsStone": (on_stone, 0.32, 1),
    "footstepsWood": (on_wood, 0.2, 1), "footstepsCarpet": (on_carpet, 0.17, 1), "footstepsWater": (in_water, 0.055, 1),
}


def rain(seed, low, high):
    """Five seconds that begin as they end, so that it can go on for ever."""
    sound = filtered(noise(6, seed), low, high) + 0.5 * grains(seed + 1, 500, low, high, 6, 1000)
    length = len(sound) * 5 // 6
    share = np.linspace(0, 1, len(sound) - length)
    sound[:len(share)] = sound[:len(share)] * share + sound[length:] * (1 - share)
    return sound[:length]


def make():
    for bank, (sound, loudness, press) in STEPS.items():
        for n in range(4):
            write(f"{bank}/step_{n + 1}", pressed(sound(100 * n + 7), press), loudness)
    for name, (loudness, sound) in SOUNDS.items():
        write(name, sound(), loudness)
    write("ambience/campfire", crackle(6.0, 111), 0.6, closed=True)
    for name, low, high, loudness in (("rain", 350, 2600, 0.4), ("rain_on_roof", 120, 1400, 0.6), ("water", 250, 1100, 0.6)):
        write("ambience/" + name, rain(121, low, high), loudness, closed=True)
