"""Panels, buttons, bars and pointers: dark oak with copper fittings, and parchment for what is read.

Panels and buttons are made to be stretched: the README says how wide their borders are.
"""
import numpy as np
from files import save, save_sheet
from palette import INK, tone
from texture import noise, paint, stamp


def rings(width, height, layers, inside, round_=2):
    """Nested frames from the outside in: each a ramp and its tones for the lit sides and for the sides in shadow."""
    y, x = np.mgrid[0:height, 0:width]
    near = np.minimum(np.minimum(x, width - 1 - x), np.minimum(y, height - 1 - y))
    lit = np.where(np.minimum(x, y) <= np.minimum(width - 1 - x, height - 1 - y), True, False)
    picture = paint(inside, "dirt") if isinstance(inside, np.ndarray) and inside.ndim == 2 else inside.copy()
    for k, (ramp, high, low) in enumerate(layers):
        picture[(near == k) & lit] = (*tone(ramp, high), 255)
        picture[(near == k) & ~lit] = (*tone(ramp, low), 255)
    corner = np.minimum(x, width - 1 - x) + np.minimum(y, height - 1 - y)
    picture[corner < round_] = 0
    picture[(corner == round_) & (near <= 1)] = (*tone(layers[0][0], 0), 255)
    return picture


def field(width, height, ramp, steps, grain=0.0, seed=1):
    """A calm surface; `grain` lets the second tone through here and there."""
    size = 64
    hills = noise(size, 8, seed, 2)[:height, :width] if max(width, height) <= size else np.zeros((height, width))
    return paint(np.where(hills < grain, steps[1], steps[0]), ramp)


def studs(picture, at, ramp="gold"):
    """Small nails in the corners."""
    h, w = picture.shape[:2]
    for x in (at, w - at - 3):
        for y in (at, h - at - 3):
            stamp(picture, ["hhm", "hms", "mss"], x, y, {"h": (*tone(ramp, 5), 255), "m": (*tone(ramp, 4), 255), "s": (*tone(ramp, 2), 255)}, wrap=False)


def panel():
    wood = field(48, 48, "dirt", (1, 1))
    picture = rings(48, 48, [("copper", 0, 0), ("copper", 4, 2), ("copper", 3, 1), ("wood", 0, 0), ("wood", 3, 2), ("wood", 2, 1), ("wood", 0, 1)], wood)
    studs(picture, 3)
    return picture


def dark_panel():
    return rings(32, 32, [("black", 0, 0), ("black", 1, 3), ("black", 0, 2)], field(32, 32, "black", (1, 1)))


def parchment():
    sheet = field(48, 48, "linen", (5, 5))
    picture = rings(48, 48, [("dirt", 1, 1), ("linen", 4, 2), ("linen", 4, 3), ("linen", 5, 4)], sheet, round_=3)
    return picture


def page():
    """A whole sheet for what is read: fibres, stains, and a rim that many thumbs have darkened."""
    height, width = 280, 480
    y, x = np.mgrid[0:height, 0:width]
    near = np.minimum(np.minimum(x, width - 1 - x), np.minimum(y, height - 1 - y))
    cloud = np.tile(noise(256, 10, 31, 3), (2, 2))[:height, :width]
    steps = np.where(near + 26 * (cloud - 0.5) < 9, 4, 5)
    steps = np.where(near + 18 * (cloud - 0.5) < 2, 3, steps)
    picture = paint(steps, "linen")
    between = (np.array(tone("linen", 4), int) + 2 * np.array(tone("linen", 5), int)) // 3
    rng = np.random.default_rng(32)
    for _ in range(150):                                                    # fibres
        fx, fy, length, slope = rng.integers(8, width - 40), rng.integers(8, height - 8), int(rng.integers(5, 22)), rng.uniform(-0.25, 0.25)
        for k in range(length):
            row = int(fy + slope * k)
            if 4 < row < height - 4 and steps[row, fx + k] == 5:
                picture[row, fx + k, :3] = between
    ragged = near < np.where(cloud > 0.66, 1, 0)
    picture[near == 0] = (*tone("dirt", 1), 255)
    picture[ragged & (near == 0)] = 0
    return picture


def button(width, height, kind):
    """Normal, under the pointer, pressed, switched off."""
    steps = {"normal": (2, 3, 1), "hover": (3, 4, 2), "pressed": (1, 1, 2), "off": (1, 2, 1)}[kind]
    ramp = "black" if kind == "off" else "wood"
    metal = "black" if kind == "off" else "copper"
    shine = 1 if kind == "hover" else 0
    picture = rings(width, height, [(metal, 0, 0), (metal, 3 + shine, 2 + shine), (ramp, steps[1], steps[2]), (ramp, *( (steps[0],) * 2))], paint(np.full((height, width), steps[0]), ramp))
    if kind != "pressed":
        picture[height - 4, 3:width - 3] = (*tone(ramp, steps[2]), 255)
    return picture


def slot(kind):
    """A place for an item: empty, under the pointer, chosen, locked."""
    rim = {"empty": ("wood", 1, 3), "hover": ("copper", 3, 4), "chosen": ("gold", 4, 5), "locked": ("black", 1, 2)}[kind]
    return rings(36, 36, [("black", 0, 0), rim, ("black", 0, 1)], field(36, 36, "black", (1, 1)) if kind != "chosen" else field(36, 36, "dirt", (1, 1)))


# What things are made of, in the order in which the game counts: a rim of that colour lies around them.
MATERIALS = ("linen bone skin wood steel ice gold rock bone wood wine umber ember dirt leaf teal violet straw red glow gold steel").split()


def frame(ramp, is_enchanted=False):
    """Around an item. What is enchanted glows inside."""
    glow = ("violet", 5, 4) if is_enchanted else ("black", 0, 1)
    return rings(36, 36, [("black", 0, 0), (ramp, 4, 3) if ramp != "wood" else ("wood", 1, 3), glow], field(36, 36, "black", (1, 1)))


# In the corner of a slot: unique, honed, fine, exquisite, superior
QUALITIES = [("gold", 3), ("steel", 1), ("steel", 2), ("steel", 3), ("gold", 1)]


def quality(ramp, dots):
    """The first is a whole frame, the others are small diamonds."""
    if dots == 3 and ramp == "gold":
        return rings(36, 36, [("black", 0, 0), ("gold", 5, 4), ("gold", 3, 2)], field(36, 36, "black", (1, 1)))
    picture = np.zeros((36, 36, 4), np.uint8)
    for i in range(dots):
        stamp(picture, [" k  ", "khk ", "hmsk", "ksk ", " k  "], 4 + 5 * i, 26, {"k": (*INK, 255), "h": (*tone(ramp, 6), 255), "m": (*tone(ramp, 5), 255), "s": (*tone(ramp, 3), 255)}, wrap=False)
    return picture


def bar(ramp, width=16, height=8):
    """The filling of a bar, to be stretched sideways."""
    steps = np.repeat(np.array([5, 4, 4, 3, 3, 3, 2, 2])[:height, None], width, axis=1)
    return paint(steps, ramp)


def bar_frame():
    return rings(24, 12, [("copper", 0, 0), ("copper", 4, 2)], paint(np.full((12, 24), 0), "black"), round_=1)


def arrow(direction, ramp="copper", size=12):
    pattern = ["            ", "            ", "            ", " hhhhhhhhhh ", " hmmmmmmmms ", "  hmmmmmms  ", "   hmmmms   ", "    hmms    ", "     hs     ", "            ", "            ", "            "]
    picture = np.zeros((size, size, 4), np.uint8)
    stamp(picture, pattern, 0, 0, {"h": (*tone(ramp, 5), 255), "m": (*tone(ramp, 4), 255), "s": (*tone(ramp, 2), 255)}, wrap=False)
    full = picture[..., 3] > 0
    edge = ~full & (np.roll(full, 1, 0) | np.roll(full, -1, 0) | np.roll(full, 1, 1) | np.roll(full, -1, 1))
    picture[edge] = (*tone(ramp, 0), 255)
    return np.ascontiguousarray({"down": picture, "up": picture[::-1], "right": np.rot90(picture, 1), "left": np.rot90(picture, -1)}[direction])


def toggle(on):
    picture = rings(16, 16, [("copper", 0, 0), ("copper", 4, 2), ("black", 0, 1)], paint(np.full((16, 16), 1), "black"))
    if on:
        stamp(picture, ["       gg", "      ggs", "gg   ggs ", "sgg ggs  ", " sgggs   ", "  sgs    "], 3, 5, {"g": (*tone("gold", 5), 255), "s": (*tone("gold", 3), 255)}, wrap=False)
    return picture


def knob():
    y, x = np.mgrid[0:16, 0:16] + 0.5
    r = np.hypot(x - 8, y - 8)
    steps = np.where(r < 7.2, np.select([r > 6.2, np.hypot(x - 6, y - 5.6) < 2.2, np.hypot(x - 6.6, y - 6.4) < 4.6], [0, 6, 5], 3), -1)
    return paint(steps, "gold")


def groove(vertical=False):
    picture = rings(24, 8, [("black", 0, 0), ("black", 1, 3)], paint(np.full((8, 24), 1), "black"), round_=1)
    return np.ascontiguousarray(np.rot90(picture)) if vertical else picture


POINTERS = {
    "pointer": ((1, 1), ["kk              ", "kwk             ", "kwwk            ", "kwwwk           ", "kwwwwk          ", "kwwwwwk         ", "kwwwwwwk        ", "kwwwwwwwk       ", "kwwwwwwwwk      ",
                         "kwwwwwwwwwk     ", "kwwwwwwgkkk     ", "kwwgkwwgk       ", "kwgk kwwgk      ", "kgk  kwwgk      ", "kk    kwwgk     ", "       kkk      "]),
}


def marker(text_rows, ramp):
    """A sign over somebody's head, in a bubble."""
    picture = np.zeros((32, 32, 4), np.uint8)
    y, x = np.mgrid[0:32, 0:32] + 0.5
    bubble = (((x - 16) / 7.5) ** 2 + ((y - 14) / 8.0) ** 2 < 1) | ((y > 20) & (y < 27) & (np.abs(x - 16) < (27 - y) * 0.5))     # narrower than a head
    picture[bubble] = (*tone("linen", 5), 255)
    picture[bubble & (((x - 15) / 7.5) ** 2 + ((y - 13) / 8.0) ** 2 > 0.94)] = (*tone("linen", 3), 255)
    edge = ~bubble & (np.roll(bubble, 1, 0) | np.roll(bubble, -1, 0) | np.roll(bubble, 1, 1) | np.roll(bubble, -1, 1))
    picture[edge] = (*tone("dirt", 0), 255)
    w = max(map(len, text_rows))
    stamp(picture, text_rows, 16 - w // 2, 14 - len(text_rows) // 2, {"x": (*tone(ramp, 3), 255), "o": (*tone(ramp, 1), 255)}, wrap=False)
    return picture


MARKERS = {
    "Attention1": (["x  x  x", "o  o  o"], "blue"),                      # has something to talk about
    "Attention2": ([" xxx ", " xxx ", " xxx ", " xxx ", "  x  ", "  x  ", "     ", " xxx ", " ooo "], "red"),          # has seen you
    "Attention3": ([" xxxx ", "xx  xx", "    xx", "   xx ", "  xx  ", "  xx  ", "      ", "  xx  ", "  oo  "], "dirt"),  # has lost you
    "Attention4": (["x    x", " x  x ", "      ", "xxxxxx", "x x xx", "oooooo"], "violet"),     # is afraid of you
    "QuestMarker": (["   x   ", "   x   ", "  xxx  ", "xxxxxxx", " xxxxx ", " xxxxx ", "xx   xx", "o     o"], "copper"),
}


def frame_corners(size, ramp="gold"):
    """Four corners: golden ones around what the pad stands on, pale ones around what is chosen."""
    picture = np.zeros((size, size, 4), np.uint8)
    arm = size // 4
    for k, step in ((0, 0), (1, 5), (2, 4), (3, 0)):
        for a in range(k, arm + (k in (1, 2))):
            for x, y in ((k, a), (a, k)):
                for fx in (x, size - 1 - x):
                    for fy in (y, size - 1 - y):
                        picture[fy, fx] = (*tone(ramp, step), 255)
    return picture


def cross():
    """Here it cannot be done."""
    y, x = np.mgrid[0:32, 0:32] - 15.5
    across = np.minimum(np.abs(x - y), np.abs(x + y))
    reach = np.maximum(np.abs(x), np.abs(y))
    picture = np.zeros((32, 32, 4), np.uint8)
    for width, length, step in ((5, 11, 0), (3.5, 10, 3), (1.5, 9, 5)):
        picture[(across < width) & (reach < length)] = (*tone("red", step), 255)
    return picture


def dot():
    """A step of a trail; white, to be coloured."""
    y, x = np.mgrid[0:8, 0:8] - 3.5
    picture = np.zeros((8, 8, 4), np.uint8)
    picture[x * x + y * y < 14] = (255, 255, 255, 160)
    picture[x * x + y * y < 7] = 255
    return picture


def cone():
    """From a point upwards, two tiles long; white, to be coloured. Its rim is stronger than its inside."""
    y, x = np.mgrid[0:64, 0:64]
    x, y = x - 31.5, 63.5 - y
    far, beside = np.hypot(x, y), np.abs(np.degrees(np.arctan2(x, y)))
    picture = np.zeros((64, 64, 4), np.uint8)
    for strength, inset in ((255, 0), (110, 2)):
        picture[(far < 64 - inset) & (beside < 24) & ((24 - beside) * far > inset * 57)] = (255, 255, 255, strength)
    return picture


def circle():
    """Turns around what a tutorial speaks of: a ring with four gaps."""
    y, x = np.mgrid[0:32, 0:32] - 15.5
    far, gap = np.hypot(x, y), np.minimum(np.abs(x - y), np.abs(x + y)) < 2.5
    picture = np.zeros((32, 32, 4), np.uint8)
    for inner, outer, colour in ((10.6, 15.6, tone("gold", 0)), (11.6, 14.6, tone("gold", 5)), (13.6, 14.6, tone("gold", 6))):
        picture[(far > inner) & (far < outer) & ~gap] = (*colour, 255)
    return picture


def pad_hint(lit):
    """What a lesson asks for on a pad: its stick, or one of the four buttons."""
    picture = np.zeros((32, 32, 4), np.uint8)
    y, x = np.mgrid[0:32, 0:32] + 0.5
    places = {"stick": (16, 16)} if lit == "stick" else {"south": (16, 25), "north": (16, 7), "west": (7, 16), "east": (25, 16)}
    for name, (left, top) in places.items():
        far = np.hypot(x - left, y - top)
        radius, ramp = (15, "copper") if lit == "stick" else (6, "gold" if name == lit else "black")
        picture[far < radius] = (*tone(ramp, 0), 255)
        picture[far < radius - 1] = (*tone(ramp, 4 if name == lit else 2), 255)
        if lit == "stick":
            picture[far < 10] = (*tone("black", 1), 255)
            picture[np.hypot(x - 18, y - 13) < 7] = (*tone("gold", 4), 255)
    return picture


def disc(size, radius, ramp, steps, shade=None):
    """Round, lit from the upper left; `shade` cuts a crescent out of it."""
    y, x = np.mgrid[0:size, 0:size] + 0.5
    c = size / 2
    r, light = np.hypot(x - c, y - c), np.hypot(x - c + radius * 0.4, y - c + radius * 0.4)
    tones = np.select([r > radius - 1, light < radius * 0.55, light < radius], [steps[0], steps[1], steps[2]], steps[3])
    if shade:
        tones = np.where((np.hypot(x - c - shade, y - c - shade / 3) < radius * 0.85) & (r < radius - 1), steps[0] + 1, tones)
    return paint(np.where(r < radius, tones, -1), ramp)


def clock_face():
    """Sky above, earth below; sun and moons go round on it."""
    y, x = np.mgrid[0:64, 0:64] + 0.5
    r = np.hypot(x - 32, y - 32)
    rim = disc(64, 31.5, "copper", (0, 4, 3, 2))
    sky, earth = paint(np.where(y < 20, 2, 1), "blue"), paint(np.where(y > 44, 1, 2), "dirt")
    inside = np.where((y < 32)[..., None], sky, earth)
    inside[(y > 31) & (y < 33)] = (*tone("copper", 3), 255)
    rim[r < 28] = inside[r < 28]
    rim[(r >= 27) & (r < 28)] = (*tone("copper", 0), 255)
    return rim


# What goes round on the clock
SKY = {"sun": ("gold", 7, (0, 6, 5, 4), None), "moon_Tethrys": ("ice", 6, (0, 6, 5, 4), 2), "moon_Gammon": ("ember", 6, (0, 6, 5, 4), 2), "moon_Miala": ("violet", 6, (0, 6, 5, 4), 2)}


def crowned(moon, ramp):
    """At its highest: rays all round."""
    y, x = np.mgrid[0:16, 0:16] + 0.5
    r, way = np.hypot(x - 8, y - 8), np.arctan2(y - 8, x - 8)
    moon[(r >= 6.2) & (r < 8.4) & (np.cos(8 * way) > 0.1)] = (*tone("gold", 6), 255)
    return moon


def notes():
    """One that rises over whoever plays."""
    rows = ["....####", "....#..#", "....#..#", "....#..#", ".####.##", "####.###", ".##..##."]
    lit = np.array([[c == "#" for c in row] for row in rows])
    picture = np.zeros((*lit.shape, 4), np.uint8)
    picture[lit] = (*tone("gold", 6), 255)
    return picture


def clock():
    save("Interface/clock", clock_face())
    for name, (ramp, radius, steps, shade) in SKY.items():
        save("Interface/" + name, disc(16, radius, ramp, steps, shade))
    for name, (ramp, radius, steps, shade) in list(SKY.items())[1:]:
        save("Interface/" + name + "_low", disc(16, radius, ramp, (0, 3, 2, 1), shade))
        save("Interface/" + name + "_high", crowned(disc(16, radius - 0.5, ramp, steps), ramp))
        save("Interface/" + name.replace("moon", "gem"), disc(10, 5, ramp, (0, 6, 5, 3)))
    save("Effects/note", notes())
    drop = np.zeros((24, 6, 4), np.uint8)
    for y in range(24):
        drop[y, 5 - y // 5] = (*tone("ice", 5), 60 + 6 * y)
    save("Effects/raindrop", drop)
    leak = np.zeros((9, 3, 4), np.uint8)                    # from a ceiling: no wind blows there
    leak[:, 1] = [(*tone("ice", 5), 25 * y) for y in range(9)]
    leak[6:8, ::2] = [[(*tone("ice", 4), alpha)] * 2 for alpha in (60, 140)]
    save("Effects/cave_drop", leak)


def plate(size, steps):
    """What the thumb rests on: a dark dish with a copper rim."""
    y, x = np.mgrid[0:size, 0:size] + 0.5
    far, lit = np.hypot(x - size / 2, y - size / 2), x + y < size
    picture = paint(np.where(far < size / 2 - 3, steps[0], -1), "black")
    for inner, ramp, high, low in ((3, "copper", 2, 1), (2, "copper", 4, 2), (1, "copper", 0, 0)):
        ring = (far < size / 2 - inner + 1) & (far >= size / 2 - inner)
        picture[ring & lit], picture[ring & ~lit] = (*tone(ramp, high), 255), (*tone(ramp, low), 255)
    return picture


def wheel():
    """Eight fields around a hub."""
    picture = plate(112, (1,))
    y, x = np.mgrid[0:112, 0:112] - 55.5
    far, turn = np.hypot(x, y), (np.degrees(np.arctan2(x, y)) + 22.5) % 45
    beside = np.minimum(turn, 45 - turn) * far / 57.3
    picture[(beside < 0.8) & (far > 20) & (far < 52)] = (*tone("copper", 1), 255)
    for inner, outer, step in ((17, 20, 0), (18, 19, 3)):
        picture[(far >= inner) & (far < outer)] = (*tone("copper", step), 255)
    picture[..., 3] = np.where(picture[..., 3] > 0, 235, 0)
    return picture


def sector():
    """Lights up the uppermost field of the wheel."""
    y, x = np.mgrid[0:112, 0:112] - 55.5
    far, turn = np.hypot(x, y), np.abs(np.degrees(np.arctan2(x, -y)))
    picture = np.zeros((112, 112, 4), np.uint8)
    inside = (far > 21) & (far < 51) & ((22.5 - turn) * far / 57.3 > 1.5)
    core = (far > 23) & (far < 49) & ((22.5 - turn) * far / 57.3 > 3.5)
    picture[inside], picture[core] = (*tone("gold", 5), 255), (*tone("gold", 3), 110)
    return picture


# ---- Signs on the map. They are seen small, so each of their pixels is two wide.

MAP_SIGNS = [
    # the leader, another hero, a door
    ("red", ["    mmmm    ", "   mhhmmm   ", "  mhwwwwmm  ", "  mhwwwwms  ", "  mmwwwwms  ", "  mmmmmmms  ", "   mmmmms   ", "   smmmss   ", "    mms     ", "    sms     ", "     s      "]),
    ("blue", ["            ", "    mmm     ", "   mhhmm    ", "   mhwwm    ", "   mmwws    ", "   mmmms    ", "    mss     ", "    ms      ", "     s      "]),
    ("wood", ["   hhhhh    ", "  hmmmmms   ", "  hmsmsms   ", "  hmsmsms   ", "  hmsmsms   ", "  hmsmwms   ", "  hmsmsms   ", "  hmsmsms   ", "  hmsmsms   "]),
    # ways out: into the open, into the rock, up, down
    ("gold", ["            ", "      h     ", "      hh    ", "  hhhhhmh   ", "  mmmmmmmh  ", "  mmmmmmms  ", "  sssssms   ", "      ms    ", "      s     "]),
    ("gold", ["   hhhhh    ", "  hmmmmmh   ", " hmkkkkkmh  ", " mmkkkkkmm  ", " mkkkkkkkm  ", " mkkkkkkkm  ", " skkkkkkks  ", " skkkkkkks  ", " skkkkkkks  "]),
    ("gold", ["     h      ", "    hhm     ", "   hhmmm    ", "  hhmmmms   ", " hhmmmmmss  ", "   hmmms    ", "   hmmms    ", "   hmmms    ", "   sssss    "]),
    ("gold", ["   hhhhh    ", "   hmmms    ", "   hmmms    ", "   hmmms    ", " hhmmmmmss  ", "  hmmmmms   ", "   mmmms    ", "    mms     ", "     s      "]),
    # what was found: a container; a plant that is growing, one that is ripe; a vein that is spent, one that is full
    ("copper", ["            ", "  hhhhhhh   ", " hmmmmmmms  ", " mmmmwmmms  ", " kkkkwkkkk  ", " hmmmwmmms  ", " mmmmmmmms  ", " sssssssss  "]),
    ("leaf", ["            ", "            ", "  hh    h   ", "  hmm  hm   ", "   mmmhm    ", "    mms     ", "     m      ", "     s      ", "     s      "]),
    ("leaf", ["    www     ", "   wwwww    ", "   wwhww    ", "    www     ", "  h  m   h  ", "  hm m  hm  ", "   mmmmmm   ", "     m      ", "     s      "]),
    ("steel", ["            ", "            ", "    sss     ", "   smmmss   ", "  smmmmmss  ", "  smmsmmss  ", "  ssssssss  "]),
    ("ice", ["            ", "    hhh     ", "   hhmms    ", "  hhmmmss   ", "  hmmmmss   ", "   mmmss    ", "    mss     ", "     s      "]),
    # it grows back
    ("leaf", ["            ", "            ", "            ", "            ", "            ", "            ", "            ", "            ", "         hh ", "        h  m", "        m  m", "         mm "]),
    # where the party is to go
    ("red", ["  khhhhh    ", "  kmmmmmhh  ", "  kmmmmmmms ", "  kmmmmms   ", "  kssss     ", "  k         ", "  k         ", "  k         ", "  k         ", "  k         ", " kkk        "]),
]


def map_sign(ramp, pattern):
    picture = np.zeros((16, 16, 4), np.uint8)
    colours = {"h": tone(ramp, 6), "m": tone(ramp, 4), "s": tone(ramp, 2), "w": tone("linen", 6), "k": INK}
    stamp(picture, pattern, 2, (16 - len(pattern)) // 2, {sign: (*colour, 255) for sign, colour in colours.items()}, wrap=False)
    full = picture[..., 3] > 0
    edge = ~full & (np.roll(full, 1, 0) | np.roll(full, -1, 0) | np.roll(full, 1, 1) | np.roll(full, -1, 1))
    picture[edge] = (*INK, 255)
    return picture.repeat(2, 0).repeat(2, 1)


def make():
    save_sheet("Interface/map", [map_sign(*sign) for sign in MAP_SIGNS], 7)
    clock()
    save("Interface/stick", plate(80, (1,)))
    save("Interface/stick_knob", disc(36, 17, "copper", (0, 4, 3, 2)))
    save("Interface/wheel", wheel())
    save("Interface/wheel_sector", sector())
    save("Interface/panel", panel())
    save("Interface/panel_dark", dark_panel())
    save("Interface/parchment", parchment())
    save("Interface/page", page())
    save("Interface/scroll_paper", parchment()[:, 8:40])        # of a scroll: it goes on at both sides
    save_sheet("Interface/button", [button(48, 24, k) for k in ("normal", "hover", "pressed", "off")], 4)
    save_sheet("Interface/button_square", [button(24, 24, k) for k in ("normal", "hover", "pressed", "off")], 4)
    save_sheet("Interface/slot", [slot(k) for k in ("empty", "hover", "chosen", "locked")], 4)
    save("Interface/empty", np.zeros((32, 32, 4), np.uint8))
    save_sheet("Interface/frame", [frame(ramp) for ramp in MATERIALS], 11)
    save_sheet("Interface/frame_enchanted", [frame(ramp, True) for ramp in MATERIALS], 11)
    save_sheet("Interface/quality", [quality(*mark) for mark in QUALITIES], 5)
    save_sheet("Interface/toggle", [toggle(False), toggle(True)], 2)
    save_sheet("Interface/arrow", [arrow(d) for d in ("down", "up", "left", "right")], 4)
    save("Interface/slider", groove())
    save("Interface/slider_knob", knob())
    save("Interface/scroll_bar", groove(vertical=True))
    save("Interface/scroll_handle", button(8, 24, "normal"))
    save("Interface/bar_frame", bar_frame())
    for name, ramp in (("health", "red"), ("mana", "blue"), ("experience", "gold")):
        save("Interface/bar_" + name, bar(ramp))
    for name, (tip, rows) in POINTERS.items():
        picture = np.zeros((16, 16, 4), np.uint8)
        stamp(picture, rows, 0, 0, {"k": (*INK, 255), "w": (*tone("linen", 6), 255), "g": (*tone("linen", 4), 255)}, wrap=False)
        save("Interface/" + name, picture, pivot=(tip[0] - 1, 16 - tip[1] + 1))
    save("Interface/focus", frame_corners(32))
    save("Interface/focus_board", frame_corners(54))
    save("Interface/chosen", frame_corners(32, "linen"))
    save("Interface/cross", cross())
    save("Interface/dot", dot())
    save("Interface/circle", circle())
    for what in ("stick", "south", "north"):
        save("Interface/pad_" + what, pad_hint(what))
    save("Interface/cone", cone(), pivot=(32, 0))
    for name, (rows, ramp) in MARKERS.items():
        save("Interface/" + name, marker(rows, ramp))
