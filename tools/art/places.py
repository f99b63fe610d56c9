"""What stands in the far places: old lamps, lost property, a theatre, a kitchen under a moon."""
import numpy as np
from files import over, save, save_sheet
from palette import tone
from props import add_glow, bed, flame, save_prop, shot
from solid import ball, block, cone, limb, turn
from texture import noise


def old_lamp(tall=13):
    """Cold, then eight burning frames: a small lamp on a post of stone."""
    frames = []
    for f in range(-1, 8):
        top = tall + 3
        bodies = [cone((0, 0, 0), (0, 0, tall), 4.4, 3.0, "rock", group="post"), ball((0, 0, 0.6), (6.4, 5.0, 1.8), "rock", group="foot"),
                  block((0, 0, tall + 0.8), (9, 7, 1.6), "rock", group="plate", bias=0.08)]
        bodies += [block((x, y, top + 3.4), (1.1, 1.1, 7.4), "copper", group="bar", bias=0.05) for x in (-3.4, 3.4) for y in (-2.6, 2.6)]
        bodies += [cone((0, 0, top + 7), (0, 0, top + 10.4), 5.2, 0.8, "copper", group="roof", bias=0.08)]
        if f < 0:
            bodies.append(cone((0, 0, top), (0, 0, top + 2.0), 1.4, 0.8, "ash", group="wick", bias=-0.1))
        picture = shot(bodies, 32, 64, foot=(16, 10), shadow=(9, 5))
        if f >= 0:
            lit = 10 + (top + 1) * 0.85
            add_glow(picture, 16, 64 - lit - 2, 15, "fire", 76)
            picture = over(picture, flame(32, 64, (16, int(lit)), f, size=0.5))
        frames.append(picture)
    return frames


def shelf(kind):
    """Three boards full of what somebody has left behind."""
    rng = np.random.default_rng(40 + kind)
    bodies = [block((0, -3, 17), (28, 2, 34), "wood", group="back", bias=-0.2)] + [block((x, 0, 17), (2, 8, 34), "wood", group="side", bias=0.04) for x in (-13.6, 13.6)]
    for row, z in enumerate((1, 12, 23, 33.4)):
        bodies.append(block((0, 0, z), (28, 8, 1.6), "wood", group="board", bias=0.08))
        if row == 3:
            continue
        for k, x in enumerate(np.linspace(-9.5, 9.5, 4)):
            ramp = ("red", "teal", "straw", "violet", "blue", "linen", "copper")[int(rng.integers(7))]
            what, at = int(rng.integers(4)), np.array([x, 1.4, z + 1])
            if what == 0:                                                   # a glove
                bodies += [ball(at + (0, 0, 2.2), (1.9, 1.3, 2.2), ramp, group="g%d%d" % (row, k))] + [limb(at + (d, 0, 3.4), at + (d * 1.5, 0, 6.2), 0.6, 0.5, ramp, group="g%d%d" % (row, k))[0] for d in (-1.2, 0, 1.2)]
            elif what == 1:                                                 # a hat
                bodies += [cone(at, at + (0, 0, 0.9), 3.0, 3.0, ramp, group="h%d%d" % (row, k)), cone(at + (0, 0, 0.9), at + (0, 0, 4.2), 1.9, 1.6, ramp, group="h%d%d" % (row, k), bias=0.05)]
            elif what == 2:                                                 # an umbrella, shut
                bodies += limb(at, at + (0.8, 0, 8.4), 0.5, 0.5, "wood", group="u%d%d" % (row, k)) + [cone(at + (0, 0, 1.6), at + (0.6, 0, 7.4), 1.5, 0.6, ramp, group="u%d%d" % (row, k))]
            else:                                                           # keys in a bowl
                bodies += [cone(at, at + (0, 0, 2.2), 1.6, 2.8, "clay", group="b%d%d" % (row, k)), ball(at + (0, 0, 2.6), (2.2, 1.6, 1.2), "gold", group="k%d%d" % (row, k), gloss=0.4)]
    return shot(bodies, 32, 64, foot=(16, 9), shadow=(14, 5))


def seats():
    """Two theatre seats, and the same with somebody's dust on them."""
    frames = []
    for ramp in ("red", "wine"):
        bodies = []
        for x in (-7.4, 7.4):
            bodies += [block((x, 0, 5), (11.6, 9, 4), ramp, group="seat%d" % x, bias=0.06), block((x, -5, 10.5), (11.6, 2.6, 15), ramp, group="back%d" % x), ball((x, -5, 18), (5.8, 1.6, 2.2), ramp, group="back%d" % x, bias=0.05)]
        bodies += [block((x, -0.6, 6), (2.2, 10, 9), "wood", group="arm", bias=0.08) for x in (-14, 0, 14)]
        frames.append(shot(bodies, 32, 48, foot=(16, 9), shadow=(14, 5)))
    return frames


def stove():
    """Eight frames: the fire behind its door flickers."""
    frames = []
    for f in range(8):
        bodies = [block((0, 0, 10), (24, 14, 20), "clay", group="body", bias=-0.03), block((0, 0, 20.6), (26, 16, 1.8), "steel", group="plate", bias=0.08), block((0, 7.4, 8), (11, 0.8, 8), "black", group="door"),
                  cone((8, -3, 21), (8, -3, 42), 2.4, 2.4, "steel", group="pipe"), cone((-4, 1, 21.4), (-4, 1, 28), 4.8, 5.6, "copper", group="pot", gloss=0.3), cone((-4, 1, 28), (-4, 1, 28.6), 5.0, 5.0, "straw", group="soup", bias=0.1)]
        picture = shot(bodies, 32, 64, foot=(16, 9), shadow=(14, 6))
        add_glow(picture, 16, 50, 13, "fire", 70 + int(18 * np.sin(f * np.pi / 4)))
        frames.append(over(picture, flame(32, 64, (16, 10), f, size=0.42)))
    return frames


def wardrobe():
    bodies = [block((0, 0, 17), (24, 10, 34), "wood", group="box"), block((0, 5.2, 17), (0.8, 0.8, 31), "black", group="gap"), block((0, 0, 35), (27, 12, 2), "wood", group="top", bias=0.1)]
    bodies += [ball((x, 5.8, 17), 1.0, "gold", group="knob", bias=0.2) for x in (-2.6, 2.6)] + [block((x, 5.1, z), (8.4, 0.7, 12), "wood", group="panel%d%d" % (x, z), bias=0.12) for x in (-6, 6) for z in (9, 25)]
    return shot(bodies, 32, 64, foot=(16, 9), shadow=(13, 6))


def open_wardrobe():
    """Its doors stand open, and there is something in it."""
    bodies = [block((0, -3, 17), (24, 3, 34), "black", group="inside", bias=-0.1), block((0, 0, 35), (27, 12, 2), "wood", group="top", bias=0.1), block((0, 0, 1), (25, 11, 2), "wood", group="floor", bias=0.06)]
    bodies += [block((x, 4, 17), (1.8, 12, 32), "wood", group="door%d" % x, bias=0.1) for x in (-12.6, 12.6)]
    bodies += [cone((x, 0, 12), (x, 0, 29), 3.0, 1.4, ramp, flat=0.6, group="coat%d" % x) for x, ramp in ((-6, "wine"), (0, "teal"), (6, "gold"))]
    return shot(bodies, 32, 64, foot=(16, 9), shadow=(15, 6))


def pillar(ramp, band):
    """A round shaft with grooves between a broad foot and a broad head."""
    grooves = lambda x, y, z: 0.09 * np.sign(np.sin(np.arctan2(y, x) * 9))
    bodies = [cone((0, 0, 0), (0, 0, 3.4), 9.6, 9.2, ramp, group="foot", bias=-0.06), cone((0, 0, 3.4), (0, 0, 6), 7.8, 6.6, band, group="ring"), cone((0, 0, 6), (0, 0, 37), 6.2, 5.4, ramp, paint=grooves, group="shaft"),
              cone((0, 0, 36), (0, 0, 39), 5.6, 7.4, band, group="neck", bias=-0.04), cone((0, 0, 39), (0, 0, 42), 8.0, 8.0, ramp, group="head", bias=-0.1)]
    return shot(bodies, 32, 64, foot=(16, 11), shadow=(12, 6))


def stool():
    """Low and broad, so that it is seen on both sides of whoever sits on it."""
    legs = [part for x, y in ((-7, 4), (7, 4)) for part in limb((x * 1.25, y, 0), (x, y, 6), 1.1, 1.0, "wood", group="leg%d" % x, bias=-0.1)]
    return shot(legs + [cone((0, 0, 5.6), (0, 0, 7.8), 9.2, 9.2, "wood", flat=0.8, group="seat", bias=0.05)], 32, 32, foot=(16, 5), shadow=(12, 4))


def hat_stand():
    """A hat lies upside down on a stool, with a few coins in it."""
    legs = [part for x, y in ((-6, 4), (6, 4)) for part in limb((x * 1.25, y, 0), (x, y, 6), 1.1, 1.0, "wood", group="leg%d" % x, bias=-0.1)]
    hat = [cone((0, 0, 7.4), (0, 0, 19), 5.4, 4.7, "blue", group="crown", bias=-0.08), cone((0, 0, 14), (0, 0, 16.4), 5.2, 5.1, "gold", group="band"),
           cone((0, 0, 19), (0, 0, 19.8), 7.4, 7.8, "blue", group="brim", bias=-0.02), cone((0, 0, 19.7), (0, 0, 19.9), 4.6, 4.6, "black", group="inside")]
    coins = [ball((x, y, 20.2), (1.5, 1.3, 0.8), "gold", group="coin%d" % x, gloss=0.6, bias=0.2) for x, y in ((-2, 0), (1, -1), (2, 1))]
    return shot(legs + [cone((0, 0, 5.6), (0, 0, 7.4), 8.4, 8.4, "wood", flat=0.8, group="seat", bias=0.05)] + hat + coins, 32, 48, foot=(16, 7), shadow=(11, 4))


def screen():
    """To undress behind: three painted leaves in wooden frames, folded like a fan."""
    picture = np.zeros((48, 32, 4), np.uint8)
    for leaf, (left, ramp, lean) in enumerate(((2, "bone", -1), (11, "linen", 1), (20, "bone", -1))):
        for column in range(10):
            drop = int(round((column if lean > 0 else 9 - column) * 0.35))
            top, foot = 8 + drop, 41 + drop
            picture[top:foot + 1, left + column] = (*tone(ramp, 5 if lean < 0 else 4), 255)
            frame = slice(top, foot) if column in (0, 9) else [top, top + 1, foot - 9, foot - 1, foot]
            picture[frame, left + column] = (*tone("clay", 3 if column == 9 else 4 if column == 0 else 2), 255)
            picture[top, left + column] = (*tone("clay", 5), 255)
            picture[[top - 1, foot + 1], left + column] = (*tone("clay", 0), 255)
            if 0 < column < 9:                                              # a branch grows across all three
                twig = top + 20 - leaf * 5 - column // 2 - (column * 7 + leaf * 3) % 2
                picture[twig, left + column] = (*tone("wood", 2), 255)
                if (column + leaf) % 3 == 1:
                    picture[twig - 2:twig, left + column] = (*tone("red", 4), 255)
                    picture[twig - 1, left + column - 1] = (*tone("red", 5), 255)
                    picture[twig + 2, left + column] = (*tone("leaf", 4), 255)
    picture[8:42, 1] = picture[8:42, 30] = (*tone("clay", 0), 255)
    under = np.zeros_like(picture)
    under[40:46, 3:32] = (*tone("black", 0), 80)
    return over(under, picture)


def scenery():
    """A tree for the stage: painted boards on a stand."""
    crown = [ball((x, 0, z), (r, 1.2, r * 0.9), "leaf", group="crown", bias=0.05 * (k % 2)) for k, (x, z, r) in enumerate(((0, 33, 8), (-7, 27, 7), (7, 27, 7), (0, 25, 8)))]
    fruit = [ball((x, 1.4, z), 1.5, "red", group="fruit%d" % x, bias=0.1) for x, z in ((-6, 29), (3, 34), (6, 25), (-2, 24))]
    return shot(crown + fruit + [block((0, 0, 11), (5, 2, 20), "wood", group="trunk"), block((0, 0, 1.2), (17, 10, 2.4), "wood", group="foot", bias=0.08)] + limb((0, -5, 2), (0, -1, 16), 0.9, 0.9, "wood", group="prop", bias=-0.1), 32, 64, foot=(16, 9), shadow=(12, 6))


def litter():
    """What lies about on floors, to be strewn: pages, feathers, flour with crumbs, petals. Two tiles of each."""
    frames = []
    for kind, ramp in enumerate(("linen", "linen", "ash", "ash", "bone", "bone", "wine", "red")):
        rng = np.random.default_rng(70 + kind)
        picture = np.zeros((32, 32, 4), np.uint8)
        y, x = np.mgrid[0:32, 0:32]
        for k in range((2, 3, 3, 2, 0, 0, 9, 7)[kind]):
            row, column, way = *rng.integers(5, 26, 2), rng.uniform(0, np.pi)
            if kind < 4:                                                    # apart from each other
                row, column = 7 + 9 * k + row % 3, 7 + (k * 11 + kind * 5 + column % 4) % 18
            u, v = (x - column) * np.cos(way) + (y - row) * np.sin(way), (y - row) * np.cos(way) - (x - column) * np.sin(way)
            there, ink = {0: ((np.abs(u) < 2.6) & (np.abs(v) < 3.4), (np.abs(v % 2) < 0.7) & (np.abs(u) < 1.6)), 1: (np.abs(v) < 1.3 * np.sqrt(np.clip(1 - (u / 4.4) ** 2, 0, 1)), np.abs(v) < 0.4),
                          3: (u ** 2 + (v * 1.7) ** 2 < 2.2, v > 0.3)}[kind // 2]
            picture[np.roll(there, 1, 0) & ~there & (picture[..., 3] == 0)] = (*tone("black", 0), 90)
            picture[there] = (*tone(ramp, 5), 255)
            picture[there & ink] = (*tone(ramp, 3), 255)
        if kind // 2 == 2:
            dust = noise(32, 4, 80 + kind) - np.hypot(x - 16, y - 16) / 19
            picture[dust > 0.12] = (*tone(ramp, 5), 60)
            picture[dust > 0.3] = (*tone(ramp, 6), 110)
            for row, column in rng.integers(6, 26, (7, 2)):
                picture[row, column:column + 2] = (*tone("straw", 3), 255)
        frames.append(picture)
    return frames


def plaque():
    """A tablet of stone with a sign and a few words."""
    picture = shot([block((0, 0, 2), (15, 8, 4), "rock", group="foot"), block((0, 0, 11), (18, 4, 15), "stonely", group="tablet", bias=0.05)], 32, 32, foot=(16, 8), shadow=(11, 4))
    for x, y in [(13, 8), (14, 7), (15, 7), (16, 7), (17, 8), (17, 9), (16, 10), (15, 10), (14, 10), (13, 9)] + [(x, y) for y in (13, 15) for x in range(10, 22) if (x * 5 + y) % 4]:
        picture[y, x] = (*tone("gold", 4), 255)
    return picture


def notch():
    """A narrow way between two rocks, full of white."""
    bodies = [ball((x, 0, 9), (6.4, 6, 15), "rock", group="rock%d" % x) for x in (-12, 12)] + [ball((x, 2, 3), (5, 5, 5), "rock", group="foot%d" % x) for x in (-13.5, 13.5)]
    picture = shot(bodies, 48, 48, foot=(24, 9), shadow=(20, 6))
    add_glow(picture, 24, 26, 18, "linen", 120)
    return picture


def trapdoor():
    """A frame of planks around a dark square, its lid thrown back, and the top of a ladder."""
    bodies = [block((0, 0, 0.6), (24, 21, 1.2), "black", group="hole", bias=-0.5)]
    bodies += [block((x, 0, 1.4), (3.6, 25, 2.6), "wood", group="side%d" % x, bias=0.05) for x in (-13, 13)] + [block((0, y, 1.4), (29, 3.6, 2.6), "wood", group="end%d" % y, bias=0.08) for y in (-12, 12)]
    bodies += [block((0, -14.5, 12), (25, 2, 22), "wood", group="lid", bias=-0.08, paint=lambda x, y, z: np.where((x * 2.5) % 1 < 0.14, -0.18, 0)), block((0, -13.2, 12), (25, 1, 2.2), "steel", group="band")]
    bodies += [b for x in (-4.4, 4.4) for b in limb((x, 4, 0), (x, -1, 11), 1.1, 1.1, "clay", group="pole%d" % x)] + [b for z, y in ((3.4, 2.6), (8.2, 0.4)) for b in limb((-4.4, y, z), (4.4, y, z), 0.9, 0.9, "clay", group="rung", bias=0.1)]
    return shot(bodies, 32, 64, foot=(16, 13))


def oven_mouth():
    """An arch of bricks, large enough to walk into, and embers behind it."""
    brick = lambda x, y, z: np.where(((z * 5) % 1 < 0.16) | ((x * 3 + 0.5 * np.floor(z * 5)) % 1 < 0.1), -0.16, 0)
    bodies = [block((0, 0, 18), (32, 6, 36), "clay", group="bricks", paint=brick), block((0, 3.2, 12), (18, 1, 22), "black", group="dark", bias=-0.5), cone((0, 2.6, 22), (0, 3.9, 22), 9.2, 9.2, "black", group="dark", bias=-0.5)]
    bodies += [block((11.4 * np.sin(a), 4.0, 22 + 11.4 * np.cos(a)), (4.4, 2.4, 5.0), "clay", rotation=turn(y=np.degrees(a)), group="arch%d" % (k % 2), bias=0.1) for k, a in enumerate(np.linspace(-1.5, 1.5, 9))]
    bodies += [ball((x, 4.2, 1.8), (2.6, 1.6, 1.8), "ember", group="ember%d" % (x % 2), bias=0.25) for x in (-7, -3, 1, 5)] + [block((0, 5, 0.8), (28, 6, 1.8), "stonely", group="hearth", bias=0.08)]
    picture = shot(bodies, 32, 64, foot=(16, 8))
    add_glow(picture, 16, 48, 15, "fire", 95)
    return picture


def standing_stones():
    """Two tall stones at the water, and between them the light of a moon that lies in it."""
    bodies = [b for x, tall in ((-12, 29), (12, 25)) for b in (cone((x, 0, 0), (x * 0.94, 0, tall), 5.4, 3.4, "stonely", flat=0.8, group="stone%d" % x), ball((x * 0.94, 0, tall), (3.4, 2.7, 2.4), "stonely", group="stone%d" % x))] + [ball((x, 2, 2), (4.6, 4, 2.6), "stonely", group="foot%d" % x) for x in (-15, 14)]
    picture = shot(bodies, 48, 48, foot=(24, 9), shadow=(20, 6))
    add_glow(picture, 24, 26, 13, "ice", 120)
    return picture


def dreaming_bed():
    """Its cover is turned back, and it is darker inside than it should be."""
    picture = bed()
    add_glow(picture, 16, picture.shape[0] - 20, 15, "lake", 110)
    return picture


def fat():
    """A pool on a kitchen floor, with bubbles."""
    bubbles = [ball((x, y, 0.9), (r, r * 0.8, r * 0.7), "gold", group="bubble%d" % k, gloss=0.7, bias=0.15) for k, (x, y, r) in enumerate(((-9, 1, 1.8), (-2, -4, 2.4), (5, 2, 1.6), (11, -2, 2), (1, 4, 1.3)))]
    return shot([ball((0, 0, 0), (19, 9, 0.9), "gold", group="pool"), ball((-9, -3, 0), (9, 7, 0.8), "gold", group="pool"), *bubbles], 48, 32, foot=(24, 14))


def glass_floor(across=5, down=3):
    """Panes in a frame, to look through at whatever lies below."""
    y, x = np.mgrid[0:down * 32, 0:across * 32]
    picture = np.zeros((*x.shape, 4), np.uint8)
    glint = ((x + y) % 64 < 5) | ((x + y) % 64 == 8)
    picture[glint] = (*tone("ice", 6), 44)
    bar = (x % 32 < 2) | (x % 32 > 29) | (y % 32 < 2) | (y % 32 > 29)
    rim = (x < 4) | (y < 4) | (x >= x.shape[1] - 4) | (y >= x.shape[0] - 4)
    picture[bar | rim] = (*tone("steel", 3), 255)
    picture[((x % 32 == 0) | (y % 32 == 0)) | (rim & ((x == 3) | (y == 3)))] = (*tone("steel", 5), 255)
    return picture


def vale_from_above(width=448, height=288):
    """The vale by night, from as far up as a moon: a river, woods, and the lamps of the old road."""
    land = noise(512, 6, 91, 4)[:height, :width]
    wood = noise(512, 40, 92, 2)[:height, :width]
    picture = np.zeros((height, width, 4), np.uint8)
    picture[...] = (*tone("pine", 1), 255)
    for least, step in ((0.46, 2), (0.66, 3)):
        picture[land + 0.18 * (wood - 0.5) > least] = (*tone("pine", step), 255)
    y, x = np.mgrid[0:height, 0:width]
    river = np.abs(y - height * (0.5 + 0.16 * np.sin(x / 52) + 0.05 * np.sin(x / 17))) < 3 + 2 * np.sin(x / 31)
    picture[river] = (*tone("blue", 2), 255)
    for k in range(9):
        away = np.hypot(x - 60 - 41 * k, y - int(height * 0.5 + 46 * np.cos(k * 0.9) - 12)) / (9 if k == 5 else 6)
        for reach, share in ((1, 0.2), (0.6, 0.3), (0.3, 1)):
            picture[away < reach, :3] = picture[away < reach, :3] * (1 - share) + np.array(tone("fire", 5)) * share
    return picture


def make():
    save_prop("Props/fat", fat())
    save("Props/glass_floor", glass_floor())
    save("Outdoor/vale_from_above", vale_from_above())
    save_prop("Props/old_lamp", old_lamp(), 9)
    save_prop("Props/lamp_post", old_lamp(20), 9)
    save_prop("Props/shelf", [shelf(k) for k in range(3)], 3)
    save_prop("Props/seats", seats(), 2)
    save_prop("Props/stove", stove(), 8)
    save_prop("Props/pillar", [pillar("stonely", "copper"), pillar("clay", "rock")], 2)
    save_prop("Props/screen", screen())
    save_prop("Props/stool", stool())
    save_prop("Props/hat_stand", hat_stand())
    save_prop("Props/scenery", scenery())
    save_sheet("Tiles/litter", litter(), 8)
    save_prop("Props/wardrobe", wardrobe())
    save_prop("Props/wardrobe_open", open_wardrobe())
    save_prop("Props/plaque", plaque())
    save_prop("Outdoor/notch", notch())
    save_prop("Outdoor/standing_stones", standing_stones())
    save_prop("Props/trapdoor", trapdoor())
    save_prop("Props/oven_mouth", oven_mouth())
    save_prop("Props/bed_dreaming", dreaming_bed())
