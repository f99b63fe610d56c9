"""Things that stand about: in caves, outdoors and in houses.

The lowest 32 pixels of a picture are the tile on which the thing stands, and its pivot is the middle of that tile.
"""
import numpy as np
from files import over, save, save_sheet
from ground import TILE
from palette import INK, tone
from solid import ball, block, colours, cone, limb, look, turn
from texture import noise, paint

PITCH = 32


def shot(bodies, width=TILE, height=TILE, heading=0, foot=None, glow=None, folds=2.0, shade=(0.24, 0.58), shadow=None):
    """A picture of bodies that stand in the middle of their tile, with a soft shadow on the ground."""
    foot = foot or (width / 2, 9)
    picture = colours(look(bodies, width, height, foot, heading=heading, pitch=PITCH, shade=shade), folds=folds)
    if shadow:
        rx, ry = shadow
        y, x = np.mgrid[0:height, 0:width] + 0.5
        dark = ((x - foot[0] - 1.5) / rx) ** 2 + ((y - (height - foot[1]) - 0.5) / ry) ** 2 <= 1
        under = np.zeros((height, width, 4), np.uint8)
        under[dark] = (*INK, 90)
        picture = over(under, picture)
    if glow:
        add_glow(picture, *glow)
    return picture


def add_glow(picture, x, y, radius, ramp, strength=70):
    """A soft light around a point, behind what is drawn already."""
    h, w = picture.shape[:2]
    yy, xx = np.mgrid[0:h, 0:w] + 0.5
    ring = np.hypot(xx - x, (yy - y)) / radius
    light = np.zeros_like(picture)
    light[..., :3] = tone(ramp, 4)
    light[..., 3] = np.select([ring < 0.45, ring < 0.75, ring < 1], [strength, strength * 0.55, strength * 0.25], 0)
    light[light[..., 3] == 0] = 0
    picture[...] = over(light, picture)


def save_prop(path, frames, columns=8):
    frames = frames if isinstance(frames, list) else [frames]
    if len(frames) == 1:
        save(path, frames[0], pivot=(frames[0].shape[1] / 2, TILE / 2))
    else:
        save_sheet(path, frames, columns, pivot=(frames[0].shape[1] / 2, TILE / 2))


# --- caves -----------------------------------------------------------------------------------------------------------

def spike(x, y, height, radius, seed, ramp="cave"):
    """A stalagmite: rings of dripped stone, each a little thinner."""
    rng = np.random.default_rng(seed)
    bodies, z, r = [ball((x, y, 0.5), (radius * 1.25, radius * 1.1, 1.8), ramp)], 0.0, radius
    lean = rng.uniform(-0.06, 0.06)
    while z < height:
        step = rng.uniform(2.6, 4.2)
        thinner = max(0.35, radius * max(0, 1 - (z + step) / (height + 2)) ** 0.8)
        bodies.append(cone((x + lean * z, y, z), (x + lean * (z + step), y, z + step), r, thinner * 0.86, ramp, bias=rng.uniform(-0.05, 0.06)))
        z, r = z + step, thinner
    return bodies


def mushroom(x, y, height, cap, ramp="glow", stem="bone", lean=0.0):
    top = np.array([x + lean, y, height])
    bodies = limb((x, y, 0.5), top, 1.0 + cap * 0.12, 0.8 + cap * 0.08, stem, group="stem%d%d" % (x, y), bias=-0.08)
    bodies += [ball(top, (cap, cap, cap * 0.78), ramp, cuts=[((0, 0, -1), 0.1)], group="cap%d%d" % (x, y), bias=0.10)]
    bodies += [ball(top + (dx * cap, dy * cap, dz * cap), cap * 0.17, ramp, bias=0.5, group="cap%d%d" % (x, y)) for dx, dy, dz in ((-0.35, 0.62, 0.42), (0.42, 0.62, 0.30), (0.05, 0.30, 0.68))]
    return bodies


def crystal(x, y, height, radius, tilt, ramp):
    """A six-sided shaft with a pointed end."""
    lean = turn(y=tilt[0], x=tilt[1])
    bodies = []
    for k in range(3):
        bodies.append(block(np.array([x, y, 0]) + lean @ np.array([0, 0, height * 0.42]), (radius * 1.0, radius * 1.75, height * 0.84), ramp,
                            rotation=lean @ turn(z=k * 60 + 15), group="c%d%d" % (x, y), gloss=0.3))
    bodies.append(cone(np.array([x, y, 0]) + lean @ np.array([0, 0, height * 0.83]), np.array([x, y, 0]) + lean @ np.array([0, 0, height * 1.12]), radius * 1.0, 0.2, ramp,
                       group="c%d%d" % (x, y), bias=0.12))
    return bodies


RUNES = ["..#..#..", ".#.##.#.", "..#..#..", "...##...", "........", ".#....#.", ".##..##.", "..####..", "...##...", "..#..#..", "........", "..####..", ".#....#.", "...##..."]


def menhir():
    """A summoning stone, and the runes that glow on it while it is awake."""
    stone = [cone((0, 0, 0), (0, 0, 27), 8.6, 6.2, "rock", flat=0.55), ball((0, 0, 27), (6.2, 3.4, 3.2), "rock"), ball((0, 0, 0.6), (10, 6.4, 2), "rock")]
    picture = shot(stone + boulder(-9, 4, (3, 2.6, 2.4), 320, "rock") + boulder(9, 3, (2.4, 2.2, 2), 321, "rock"), 32, 48, shadow=(13, 6))
    glow = np.zeros_like(picture)
    for y, row in enumerate(RUNES):
        for x, sign in enumerate(row):
            if sign == "#":
                glow[17 + y, 12 + x] = (*tone("ice", 5 if (x + y) % 3 else 4), 255)
    add_glow(glow, 16, 24, 14, "ice", 60)
    return picture, glow


def obelisk():
    """An old stone with a line on it, worn by fingers."""
    picture = shot([block((0, 0, 3), (17, 11, 6), "cave"), cone((0, 0, 5), (0, 0, 32), 6.4, 4.4, "stonely", flat=0.6), cone((0, 0, 32), (0, 0, 38), 4.4, 0.6, "stonely", flat=0.6)],
                   32, 64, shadow=(12, 6))
    for y, width in ((27, 5), (31, 4), (35, 5), (39, 3)):
        for x in range(16 - width // 2 - 1, 16 + width // 2 + 1):
            if (x * 7 + y) % 4:
                picture[y, x] = (*tone("gold", 4), 255)
    return picture


def sentinel():
    """A guardian of stone with its wings closed, and with its wings open."""
    body = [block((0, 0, 2.4), (16, 11, 5), "cave"), cone((0, 0, 4), (0, 0, 20), 6.2, 3.6, "stonely", flat=0.7), ball((0, -0.6, 24.5), (3.4, 3, 3.8), "stonely"),
            *limb((-3.4, -2, 17), (0, -4.4, 12), 1.6, 1.2, "stonely"), *limb((3.4, -2, 17), (0, -4.4, 12), 1.6, 1.2, "stonely")]
    closed = [cone((side * 3, 2.6, 21), (side * 6.4, 2.6, 5), 3.6, 1.4, "ash", flat=0.4) for side in (-1, 1)]
    spread = [cone((side * 3, 2.8, 18), (side * reach, 3, height), 2.6, 0.9, "ash", flat=0.5)
              for side in (-1, 1) for reach, height in ((20, 33), (21, 26), (18, 19), (13, 13))]
    return [shot(body + closed, 64, 64, shadow=(12, 6)), shot(body + spread, 64, 64, shadow=(14, 6), glow=(32, 34, 26, "ice", 55))]


def leak():
    """Light that comes out of the ground, to be coloured by its place."""
    picture = np.zeros((64, 32, 4), np.uint8)
    add_glow(picture, 16, 48, 15, "ash", 70)
    for seed in range(9):
        x, foot, top = 5 + seed * 22 % 23, 52 - seed % 3 * 3, 14 + seed * 13 % 24
        for y in range(top, foot):
            picture[y, x] = (*tone("ash", 6), int(210 * ((y - top) / (foot - top)) ** 1.4))
    return picture


def boulder(x, y, radii, seed, ramp="rock"):
    rng = np.random.default_rng(seed)
    radii = np.array(radii, float)
    bodies = [ball((x, y, radii[2] * 0.6), radii, ramp)]
    for _ in range(9):
        way = rng.normal(size=3); way /= np.linalg.norm(way); way[2] = abs(way[2])
        bodies.append(block(np.array([x, y, radii[2] * 0.55]) + way * radii * 0.42, radii * rng.uniform(0.9, 1.25), ramp,
                            rotation=turn(*rng.uniform(0, 90, 3)), group="stone", bias=rng.uniform(-0.05, 0.05)))
    return bodies


HEARTH = ((0, 0, 15, 4.6), (-3.2, 0, 10, 3.2), (3.1, 0, 11, 3.0), (0.5, 0, 8, 4.8))


def flame(width, height, foot, frame, frames=8, size=1.0, tongues=HEARTH):
    """Tongues of fire that lick upwards, each with its place, length and half width; their tones go from red at the rim to nearly white inside."""
    y, x = np.mgrid[0:height, 0:width] + 0.5
    turn_ = 2 * np.pi * frame / frames
    heat = np.full((height, width), -1.0)
    for k, (side, rise, tall, wide) in enumerate(tongues):
        up = height - foot[1] - rise - y
        phase = turn_ + k * 2.1
        tall = size * tall * (0.88 + 0.16 * np.sin(phase * (1 + k % 2)) )
        wide = size * wide
        part = np.clip(up / tall, 0, 1)
        centre = foot[0] + size * side * (1 - 0.5 * part) + part * part * 1.9 * size * np.sin(phase + 3.0 * part)
        half = wide * np.sin(np.pi * np.clip(part * 0.86 + 0.14, 0, 1)) ** 0.8 * (1 - part) ** 0.35
        inside = 1 - np.abs(x - centre) / np.maximum(half, 0.01)
        heat = np.maximum(heat, np.where((up > -0.5) & (up < tall), inside * (1 - 0.55 * part), -1))
    steps = np.select([heat > 0.66, heat > 0.46, heat > 0.26, heat > 0.10, heat > 0.0], [6, 5, 4, 3, 2], -1)
    picture = paint(steps, "fire")
    for k in range(3):                                                      # sparks
        life = (frame / frames + k / 3) % 1
        sx, sy = int(foot[0] + size * 5 * np.sin(k * 2.6 + life * 3)), int(height - foot[1] - size * (9 + life * 13))
        if 0 <= sy < height and 0 <= sx < width and life < 0.85:
            picture[sy, sx] = (*tone("fire", 5 if life < 0.4 else 3), 255)
    return picture


def campfire():
    """Eight burning frames, then the cold hearth."""
    frames = []
    for f in range(9):
        lit = f < 8
        logs = []
        for k in range(5):
            a = np.radians(k * 72 + 20)
            logs += limb((7.0 * np.cos(a), 6.2 * np.sin(a), 1.2), (1.0 * np.cos(a), 1.0 * np.sin(a), 4.2), 1.5, 1.2, "ember" if lit else "black", group="log%d" % k, bias=0.05)
        ring = [ball((10.0 * np.cos(a), 8.2 * np.sin(a), 1.0), (2.5, 2.2, 2.0), "rock", group="s%d" % k, bias=0.08 * (k % 2)) for k, a in enumerate(np.arange(0, 2 * np.pi, np.pi / 5))]
        ash = [ball((0, 0, 0), (8, 7, 0.8), "ember" if lit else "ash", bias=0.1 if lit else -0.25, group="ash")]
        picture = shot(ash + logs + ring, 32, 48, foot=(16, 10), shadow=(13, 7))
        if lit:
            picture = over(picture, flame(32, 48, (16, 11), f, size=1.25))
            front = shot([b for b in ring if b.centre[1] > 4], 32, 48, foot=(16, 10))
            picture = over(picture, front)
        frames.append(picture)
    return frames


def torch():
    """A torch on a wall: eight burning frames, then one put out. Hangs in the middle of its tile."""
    frames = []
    for f in range(9):
        bodies = limb((0, 0, 4), (0, 2.6, 13), 1.0, 1.5, "wood") + [cone((0, 2.4, 12), (0, 3.0, 15), 2.1, 2.6, "steel"), block((0, -0.5, 7.5), (4, 1.2, 5), "steel", group="bracket")]
        picture = shot(bodies, 32, 48, foot=(16, 10))
        if f < 8:
            add_glow(picture, 16, 19, 13, "fire", 60)
            picture = over(picture, flame(32, 48, (16, 24), f, size=0.72))
        frames.append(picture)
    return frames


def standing_torch():
    """Stuck in the ground of a battle, and no higher than whoever steps in front of it."""
    frames = []
    for f in range(8):
        picture = shot(limb((0, 0, 0), (0, 0, 7), 0.9, 1.2, "wood") + [cone((0, 0, 6), (0, 0, 9), 1.7, 2.2, "steel")], 32, 32, foot=(16, 5), shadow=(5, 3))
        add_glow(picture, 16, 15, 11, "fire", 60)
        frames.append(over(picture, flame(32, 32, (16, 14), f, size=0.55)))
    return frames


def barrel():
    staves = lambda x, y, z: 0.10 * np.sign(np.sin(np.arctan2(y, x) * 11)) - 0.03
    bodies = [cone((0, 0, 0), (0, 0, 8), 6.4, 7.8, "wood", paint=staves), cone((0, 0, 8), (0, 0, 16), 7.8, 6.4, "wood", paint=staves),
              cone((0, 0, 16), (0, 0, 16.4), 5.6, 5.6, "wood", bias=0.12, group="lid")]
    bodies += [cone((0, 0, z), (0, 0, z + 1.7), r, r, "steel", group="hoop", bias=-0.08) for z, r in ((1.6, 7.2), (12.8, 7.5))]
    return shot(bodies, foot=(16, 7), shadow=(9, 5))


def crate():
    bodies = [block((0, 0, 7.5), (15, 13, 15), "wood", group="box", bias=-0.08)]
    for x in (-6.6, 6.6):
        bodies += [block((x, 6.4, 7.5), (2.6, 1.6, 15.4), "wood", group="frame", bias=0.08), block((x, 0, 15), (2.6, 14, 1.2), "wood", group="frame", bias=0.05)]
    for z in (1.4, 13.8):
        bodies.append(block((0, 6.5, z), (15.8, 1.7, 2.6), "wood", group="frame", bias=0.10))
    for y in (-5.4, 5.4):
        bodies.append(block((0, y, 15), (15.8, 2.4, 1.3), "wood", group="frame", bias=0.07))
    bodies += limb((-5.5, 6.8, 2.6), (5.5, 6.8, 12.6), 1.0, 1.0, "wood", group="brace", bias=0.08)
    return shot(bodies, foot=(16, 8), shadow=(10, 6))


def chest(wood="wood", metal="gold"):
    """Closed, three steps of opening with treasure inside, and open but empty."""
    frames = []
    for lift, full in ((0, True), (30, True), (70, True), (112, True), (112, False)):
        bodies = [block((0, 0, 4), (17, 11, 8), wood, group="box", bias=-0.06)]
        bodies += [block((x, 0, 4), (2.0, 11.8, 8.4), metal, group="band", bias=-0.05) for x in (-6.2, 6.2)]
        if lift:
            bodies += [block((0, 0, 8), (14.4, 8.6, 0.8), "black", group="inside")]
            if full:
                bodies += [ball((x, y, 8.2), (2.4, 2.0, 1.3), "gold", group="gold%d" % k, bias=0.12) for k, (x, y) in enumerate(((-4, -1), (0, -2), (4, -1), (-2, 1.6), (2.4, 1.6)))]
                bodies += [ball((4.4, 1.4, 9.2), 1.2, "red", gloss=0.6, group="gem"), ball((-4.6, 1.2, 9.0), 1.1, "teal", gloss=0.6, group="gem")]
        hinge = np.array([0, -5.5, 8.0])
        swing = turn(x=lift)
        lid = [block((0, 5.5, 1.6), (17, 11, 3.4), wood, group="lid", bias=0.02), block((0, 5.5, 3.6), (17, 7.6, 2.0), wood, group="lid", bias=0.08)]
        lid += [block((x, 5.5, 2.4), (2.0, 11.6, 5.2), metal, group="lidband", bias=0.04) for x in (-6.2, 6.2)]
        lid += [block((0, 11.2, 0.6), (3.4, 1.4, 4.0), metal, group="lock", bias=0.14)]
        lid += [block((0, 5.5, -0.2), (14.0, 8.6, 0.8), "black", group="lining", bias=0.05)]
        bodies += [b.placed(swing, hinge) for b in lid]
        frames.append(shot(bodies, 32, 32, foot=(16, 8), shadow=(11, 6)))
    return frames


def ladder():
    """A ladder up to a bright hole: the way out of a cave."""
    bodies = []
    for x in (-4.6, 4.6):
        bodies += limb((x, 3.4, 0), (x, -1.6, 46), 1.1, 1.1, "wood", group="pole")
    for k in range(9):
        z = 3 + k * 5
        bodies += limb((-4.6, 3.6 - z * 0.109, z), (4.6, 3.6 - z * 0.109, z), 0.8, 0.8, "wood", group="rung", bias=0.08)
    return shot(bodies, 32, 64, foot=(16, 8))


def cave_mouth(inner="black"):
    """An opening in a rock face, two tiles high: the way to another area. Laid over the face."""
    w, h = 48, 64
    y, x = np.mgrid[0:h, 0:w] + 0.5
    rough = noise(64, 12, 71)[:h, :w] * 3.0
    arch = np.where(y > 30, np.abs(x - 24) / 15.5, np.hypot((x - 24) / 15.5, (y - 30) / 20))
    edge = (1 - arch) * 15 + rough - 1.2
    steps = np.select([edge > 5.5, edge > 3.5, edge > 1.8, edge > 0.0], [0, 1, 2, 5], -1)
    picture = paint(steps, "cave")
    deep = edge > 5.5
    picture[deep] = (*(INK if inner == "black" else tone(inner, 5)), 255)
    if inner != "black":                                                    # daylight falls in
        for limit, step in ((12.0, 6), (9.0, 5)):
            picture[edge > limit] = (*tone(inner, step), 255)
        spill = (y > 54) & (np.abs(x - 24) < 15)
        picture[spill & deep] = (*tone(inner, 4), 255)
    picture[(y > h - 1)] = 0
    return picture


# --- outdoors --------------------------------------------------------------------------------------------------------

def foliage(centre, radii, ramp, seed, leaf=2.6, count=230, group="crown", bias=0.0):
    """A crown: many small tufts on the skin of a big ball. Each is lit by where it sits, a little also by its own form."""
    rng = np.random.default_rng(seed)
    centre, radii = np.array(centre, float), np.array(radii, float)
    lumps = [(rng.normal(size=3), rng.uniform(0.05, 0.16)) for _ in range(9)]
    lumps = [(way / np.linalg.norm(way), high) for way, high in lumps]
    bodies = [ball(centre, radii * 0.88, ramp, bias=-0.30 + bias, group=group)]
    for k in range(count):
        z = 1 - 2 * (k + 0.5) / count
        a = k * 2.39996 + rng.uniform(-0.2, 0.2)
        way = np.array([np.cos(a) * (1 - z * z) ** 0.5, np.sin(a) * (1 - z * z) ** 0.5, z])
        if way[1] < -0.6 and way[2] < 0.3:
            continue
        out = sum(high * max(0, way @ lump) ** 5 for lump, high in lumps)
        size = leaf * rng.uniform(0.7, 1.25)
        lit = 0.27 * (-0.55 * way[0] + 0.25 * way[1] + 0.85 * way[2]) + 1.1 * (out - 0.08) + rng.uniform(-0.07, 0.07)
        bodies.append(ball(centre + way * radii * (0.9 + out), (size * 1.15, size, size * 0.8), ramp, bias=lit - 0.14 + bias, group=group, contrast=0.62))
    return bodies


def trunk(height, radius, seed, ramp="wood"):
    rng = np.random.default_rng(seed)
    bark = lambda x, y, z: 0.12 * np.sign(np.sin(np.arctan2(y, x) * 7 + z * 2.0)) - 0.08
    bodies = [cone((0, 0, 0), (0, 0, 5), radius * 1.5, radius * 1.05, ramp, paint=bark), cone((0, 0, 5), (0.5, 0, height), radius * 1.05, radius * 0.8, ramp, paint=bark)]
    for k in range(5):
        a = k * 1.26 + rng.uniform(-0.2, 0.2)
        bodies += limb((np.cos(a) * radius, np.sin(a) * radius, 1.6), (np.cos(a) * radius * 2.3, np.sin(a) * radius * 2.0, 0.2), 1.7, 0.8, ramp)
    bodies += limb((0, 0, height * 0.7), (-radius * 2.2, 1, height * 1.02), radius * 0.55, 0.9, ramp) + limb((0, 0, height * 0.75), (radius * 2.4, 0, height * 1.05), radius * 0.5, 0.9, ramp)
    return bodies


def tree(kind, seed):
    """Trunk and crown apart, in frames of one size, so that one can walk between them and the crown can fade."""
    w, h, foot = 80, 112, (40, 12)
    if kind == "pine":
        stem = trunk(24, 2.8, seed, "wood")
        crown = []
        for k, (z, r) in enumerate(((26, 19), (38, 16), (50, 12.5), (61, 9), (71, 5.5))):
            for j in range(13 - k):
                a = j * 2 * np.pi / (13 - k) + k * 0.3
                if np.sin(a) > -0.75:
                    crown.append(cone((np.cos(a) * r * 0.30, np.sin(a) * r * 0.30, z + 9), (np.cos(a) * r, np.sin(a) * r, z - 2), 4.8 - 0.4 * k, 0.7, "pine", group="b%d%d" % (k, j), bias=0.06 * (j % 2) + 0.02 * k))
            crown.append(cone((0, 0, z - 1), (0, 0, z + 14), r * 0.8, r * 0.25, "pine", group="in%d" % k, bias=-0.18))
        crown.append(cone((0, 0, 74), (0, 0, 88), 3.6, 0.2, "pine", group="tip", bias=0.05))
        return shot(stem, w, h, foot=foot, shadow=(15, 7)), shot(crown, w, h, foot=foot)
    stem = trunk(34, 4.2, seed, "wood" if kind != "birch" else "bone")
    ramp = {"oak": "leaf", "birch": "green", "autumn": "autumn"}[kind]
    crown = []
    for k, (centre, radii) in enumerate({"oak": (((-13, -2, 47), (19, 16, 17)), ((14, -3, 49), (18, 16, 17)), ((1, 1, 59), (20, 17, 18))),      # wide, of three
                                         "birch": (((0, 0, 53), (17, 15, 28)),),                                                                 # tall and narrow
                                         "autumn": (((-6, 0, 54), (22, 18, 20)), ((13, -1, 45), (15, 14, 14)))}[kind]):                          # lopsided
        crown += foliage(centre, radii, ramp, seed + k, leaf=3.4, count=260 if kind == "birch" else 170, group="crown%d" % k)
    return shot(stem, w, h, foot=foot, shadow=(20, 8)), shot(crown, w, h, foot=foot, folds=3.0)


def woods():
    """Crowns to cover a hill with, in their shade: no two are alike, and each stands a little off the middle of its tile."""
    rng, frames = np.random.default_rng(12), []
    for k in range(16):
        aside, up = rng.integers(-12, 13, 2)
        if k % 8 == 5:
            frames.append(np.roll(np.pad(tree("pine", k)[1], ((0, 0), (8, 8), (0, 0))), (-up, aside), (0, 1)))
            continue
        young, ramp, crown = k % 4 == 3, "green" if k % 4 == 1 else "leaf", []
        size = rng.uniform(0.62, 0.75) if young else rng.uniform(0.85, 1.12)
        for j in range(2 if young else 3):
            way = j * 2.1 + rng.uniform(0, 2)
            centre = (size * 12 * np.cos(way), 3 * np.sin(way) - 2, 46 + 7 * np.sin(way))
            crown += foliage(centre, tuple(size * rng.uniform((15, 15, 14), (20, 15.1, 18))), ramp, 200 + 7 * k + j, leaf=3.2, count=150, group="crown%d" % j)
        frames.append(shot(crown, 96, 112, foot=(48 + aside, 12 + up), folds=3.0))
    return frames


def dead_tree(seed):
    rng = np.random.default_rng(seed)
    bodies = trunk(30, 3.6, seed, "black")

    def grow(start, way, length, radius, depth):
        end = start + way * length
        bodies.extend(limb(start, end, radius, radius * 0.65, "black", group="d%d" % depth, bias=0.06))
        if depth:
            for sign in (-1, 1):
                turned = way + np.array([sign * rng.uniform(0.5, 0.9), rng.uniform(-0.3, 0.3), rng.uniform(-0.1, 0.35)])
                grow(end, turned / np.linalg.norm(turned), length * rng.uniform(0.62, 0.8), radius * 0.65, depth - 1)
    grow(np.array([0.5, 0, 28.0]), np.array([0.05, 0, 1.0]), 15, 2.9, 3)
    return shot(bodies, 80, 112, foot=(40, 12), shadow=(14, 6))


def bushes():
    frames = []
    for k, (ramp, berries) in enumerate((("leaf", None), ("leaf", "red"), ("green", None), ("leaf", "linen"))):
        bodies = foliage((0, 0, 7.5), (11 - k % 2, 9, 8), ramp, 90 + k, leaf=2.0, count=120)
        if berries:
            rng = np.random.default_rng(k)
            for j in range(9):
                a, z = rng.uniform(0.2, 2.9), rng.uniform(0.1, 0.8)
                bodies.append(ball((11 * np.cos(a) * (1 - z * z) ** 0.5 * 1.05, 9 * np.sin(a) * (1 - z * z) ** 0.5 * 1.25 + 1.5, 8 + 8.4 * z), 1.15, berries, bias=0.2, group="berry%d" % j))
        frames.append(shot(bodies, 32, 32, foot=(16, 8), shadow=(12, 6), folds=3.0))
    return frames


def flowers():
    """Small plants for the ground, on a map of their own above the grass."""
    frames = []
    for k, (petal, heart) in enumerate((("linen", "gold"), ("red", "gold"), ("blue", "linen"), ("gold", "red"), ("violet", "gold"), (None, None), (None, None), (None, None))):
        picture = np.zeros((TILE, TILE, 4), np.uint8)
        rng = np.random.default_rng(200 + k)
        for _ in range(5 if petal else 4):
            x, y = int(rng.integers(3, TILE - 6)), int(rng.integers(6, TILE - 6))
            green = lambda s: (*tone("turf", s), 255)
            if petal:
                picture[y + 2:y + 5, x + 1] = green(5)
                picture[y + 4, x] = picture[y + 3, x + 2] = green(6)
                picture[y + 5, x:x + 3] = green(1)
                for dx, dy, s in ((1, 0, 5), (0, 1, 5), (2, 1, 4), (1, 2, 3)):
                    picture[y + dy, x + dx] = (*tone(petal, s), 255)
                picture[y + 1, x + 1] = (*tone(heart, 4), 255)
            else:                                                           # tall grass
                for dx, tall, bend in ((0, 4, -1), (1, 6, 0), (3, 7, 1), (4, 4, 1), (2, 3, 0)):
                    for t in range(tall):
                        picture[y + 4 - t, min(TILE - 1, x + dx + (bend if t >= tall - 2 else 0))] = green(6 if t == tall - 1 else 5 if t > 1 else 3)
        frames.append(picture)
    return frames


def rocks(ramp="rock"):
    frames = [shot(boulder(0, 0, r, 300 + k, ramp), 32, 32, foot=(16, 9), shadow=(r[0] + 3, r[1] * 0.62 + 1)) for k, r in enumerate(((9, 7, 7), (7, 6, 5), (10, 8, 10)))]
    small = boulder(-6, 2, (4, 3.5, 3.4), 310, ramp) + boulder(4, -2, (5, 4, 4.4), 311, ramp) + boulder(6, 5, (2.6, 2.2, 2), 312, ramp)
    return frames + [shot(small, 32, 32, foot=(16, 10), shadow=(11, 5))]


def fence():
    """The number adds up where the fence goes on: north 1, east 2, south 4, west 8; 16 is a gate, 17 the open gate."""
    frames = []
    for sides in range(16):
        bodies = [block((0, 0, 7), (3.4, 3.4, 14), "wood", group="post"), cone((0, 0, 14), (0, 0, 16), 2.2, 0.6, "wood", bias=0.1, group="post")]
        for bit, dx, dy in ((1, 0, -1), (2, 1, 0), (4, 0, 1), (8, -1, 0)):
            if sides & bit:
                for z in (5, 10.4):
                    # seen from above, a tile is deeper than it looks from here
                    reach = 16.5 if dx else 16.5 / np.sin(np.radians(PITCH))
                    bodies.append(block((dx * reach / 2, dy * reach / 2, z), (reach if dx else 1.6, reach if dy else 1.6, 2.3), "wood", group="rail%d%d" % (bit, z), bias=0.05))
        frames.append(shot(bodies, 32, 32, foot=(16, 12)))
    for open_ in (0, 68):
        gate = [block((0, 0, z), (24, 1.6, 2.3), "wood", group="bar", bias=0.08) for z in (4, 8, 12)] + limb((-11, 0.9, 3), (11, 0.9, 12), 1.0, 1.0, "wood", group="brace")
        swing, hinge = turn(z=open_), np.array([-12.0, 0, 0])
        gate = [b.placed(swing, hinge - swing @ hinge) for b in gate]
        posts = [block((x, 0, 8), (3.2, 3.2, 16), "wood", group="post", bias=-0.04) for x in (-13.2, 13.2)]
        frames.append(shot(gate + posts, 32, 32, foot=(16, 14)))
    return frames


def well():
    stones_ = lambda x, y, z: 0.16 * np.sign(np.sin(np.arctan2(y, x) * 8 + np.floor(z * 3) * 1.6)) * (np.abs((z * 3) % 1 - 0.5) < 0.42) - 0.10
    bodies = [cone((0, 0, 0), (0, 0, 11), 12, 11.4, "rock", paint=stones_, group="wall"), cone((0, 0, 11), (0, 0, 12.4), 12.6, 12.6, "rock", group="rim", bias=0.12),
              cone((0, 0, 12.3), (0, 0, 12.7), 9.2, 9.2, "black", group="hole", bias=-0.3), ball((1, 1, 12.6), (5, 4, 0.3), "water", group="water", bias=0.1)]
    for x in (-11, 11):
        bodies += [block((x, 0, 22), (2.4, 2.4, 26), "wood", group="post")]
    bodies += limb((-11, 0, 28), (11, 0, 28), 1.3, 1.3, "wood", group="beam") + limb((0, 0, 28), (0, 0, 20), 0.5, 0.5, "linen", group="rope")
    bodies += [cone((0, 0, 15.5), (0, 0, 20), 2.2, 2.9, "wood", group="bucket", bias=0.08)]
    for sign in (1, -1):
        tilt = turn(x=-sign * 38)
        bodies += [block(np.array([0, 0, 38.0]) + tilt @ np.array([0, sign * 5.2, -0.6]), (29, 10.8, 1.6), "clay", rotation=tilt, group="roof%d" % sign, bias=0.05)]
    return shot(bodies, 48, 64, foot=(24, 12), shadow=(15, 8))


def signpost():
    bodies = [block((0, 0, 11), (2.8, 2.8, 22), "wood", group="post"), block((1, 2, 17.5), (17, 1.6, 5.4), "wood", group="board", bias=0.14), block((-1, 2, 10.6), (14, 1.6, 4.6), "wood", group="board2", bias=0.08)]
    picture = shot(bodies, 32, 48, foot=(16, 9), shadow=(6, 3.5))
    return picture


def notice_board():
    """Two posts under a small roof; somebody keeps count on it, with pins."""
    posts = [block((x, 0, 12), (2.6, 2.6, 24), "wood", group="post") for x in (-11, 11)]
    board = [block((0, 1, 15), (21, 1.6, 13), "wood", group="board", bias=0.1), block((0, 0, 25.4), (29, 8, 2), "clay", group="roof", bias=0.05)]
    sheets = [block((x, 2.1, z), (w, 0.6, h), "linen", group=f"sheet{x}", bias=0.16) for x, z, w, h in ((-6, 15.5, 5.4, 7.4), (0.6, 17, 5, 5), (6.6, 14.6, 4.4, 7))]
    return shot(posts + board + sheets, 32, 48, foot=(16, 9), shadow=(13, 3.5))


def haystack():
    return shot(foliage((0, 0, 6), (11, 9, 10), "straw", 77, leaf=1.5, count=200), 32, 32, foot=(16, 8), shadow=(12, 6), folds=2.5)


def table():
    top = [block((0, 0, 9), (26, 14, 2), "wood", group="top", bias=0.08)]
    legs = [block((x, y, 4), (2.4, 2.4, 8), "wood", group="leg", bias=-0.05) for x in (-10.5, 10.5) for y in (-5, 5)]
    mug = [cone((-6, 1, 10), (-6, 1, 13.4), 1.7, 1.7, "copper", group="mug"), ball((5, 0, 10.8), (3.4, 2.2, 1.7), "clay", group="bread", bias=0.08)]
    return shot(top + legs + mug, 32, 32, foot=(16, 8), shadow=(14, 6))


def kettle():
    """A kettle on three legs over its fire: eight frames."""
    legs = [b for a in (90, 210, 330) for b in limb((8.5 * np.cos(np.radians(a)), 6.5 * np.sin(np.radians(a)), 0), (0, 0, 27), 0.9, 0.8, "black", group="leg%d" % a)]
    pot = [ball((0, 0, 12), (8.4, 7.4, 6.8), "steel", cuts=[((0, 0, 1), 0.45)], group="pot", bias=-0.12), cone((0, 0, 14.6), (0, 0, 16), 7.7, 7.9, "steel", flat=0.9, group="rim", bias=0.1),
           ball((0, 0, 15.4), (6.4, 5.6, 0.9), "green", group="brew", bias=0.14), ball((2.2, 0.8, 16.4), 1.1, "green", group="bubble", bias=0.3)]
    logs = [b for k in range(3) for b in limb((7 * np.cos(k * 2.1), 5 * np.sin(k * 2.1), 1), (0, 0, 2.6), 1.3, 1.0, "ember", group="log%d" % k)]
    frames = []
    for f in range(8):
        back = shot(logs, 32, 48, foot=(16, 9), shadow=(12, 6))
        add_glow(back, 16, 37, 15, "fire", 70)
        frames.append(over(over(back, flame(32, 48, (16, 10), f, size=0.8)), shot(legs + pot, 32, 48, foot=(16, 9))))
    return frames


def mirror():
    """A wardrobe mirror in a gilded frame."""
    bodies = [block((0, 0, 17), (17, 2.4, 32), "gold", group="frame", bias=-0.05), block((0, 1.4, 17.5), (12.6, 1.0, 27), "ice", group="glass", bias=0.05, gloss=0.4),
              ball((0, 0.6, 34), (4.4, 1.6, 2.6), "gold", group="crest", bias=0.12), block((0, 0, 1), (19, 7, 2.4), "gold", group="foot")]
    bodies += limb((-4.6, 2.1, 9), (3.4, 2.1, 27), 0.7, 0.4, "linen", group="gleam", bias=0.35)
    return shot(bodies, 32, 64, foot=(16, 10), shadow=(11, 5))


def anvil():
    bodies = [cone((0, 0, 0), (0, 0, 8), 6.4, 5.8, "wood", group="block"), block((0, 0, 9), (8, 5, 2.4), "steel", group="foot", bias=-0.1), block((0, 0, 11.4), (5, 4, 3), "steel", group="waist", bias=-0.12),
              block((-1, 0, 14), (13, 6, 3), "steel", group="face", bias=0.06)]
    bodies += limb((5, 0, 14.2), (10.6, 0, 14.6), 1.7, 0.5, "steel", group="horn", bias=0.04)
    return shot(bodies, foot=(16, 7), shadow=(9, 5))


def bed(sleeper=False):
    bodies = [block((0, 0, 3.5), (16, 30, 5), "wood", group="frame"), block((0, 3.5, 6.5), (14.6, 22, 3), "wine", group="blanket", bias=0.05), block((0, -8, 6.4), (14, 8, 2.6), "linen", group="sheet", bias=0.05),
              ball((0, -10.6, 8.2), (5.6, 3.2, 1.8), "linen", group="pillow", bias=0.12), block((0, -15.4, 7), (17, 2, 13), "wood", group="head", bias=0.08)]
    if sleeper:
        bodies += [ball((0, 3, 8.4), (5.4, 10, 3.2), "wine", group="blanket", bias=0.08), ball((0, -9, 10), (3.4, 3.4, 3.0), "skin", group="face", bias=0.2), ball((0, -10.6, 11), (3.8, 3.0, 2.8), "dirt", group="hair", bias=0.18)]
    return shot(bodies, 32, 48, foot=(16, 16))


def make():
    save_prop("Cave/stalagmite", [shot(spike(0, 0, 24, 5, 1) + spike(-7, 3, 12, 3.4, 2), 32, 48, shadow=(11, 5)), shot(spike(0, 0, 17, 5.4, 3) + spike(7, 2, 10, 3, 4), 32, 48, shadow=(11, 5)),
                                  shot(spike(-3, 0, 30, 5.6, 5) + spike(6, 3, 15, 3.6, 6) + spike(-9, 4, 8, 2.4, 7), 32, 48, shadow=(13, 6)), shot(spike(0, 0, 10, 4, 8) + spike(6, -1, 6, 2.6, 9), 32, 48, shadow=(9, 4))], 4)
    glows = []
    for f in range(4):
        pulse = 62 + int(26 * np.sin(f * np.pi / 2))
        for group in ((mushroom(0, 0, 11, 6.4) + mushroom(-8, 4, 6, 3.6) + mushroom(7, 5, 4.4, 2.8),), (mushroom(-4, 0, 8, 5, lean=-1) + mushroom(5, 2, 12, 4.4, lean=1.4),)):
            glows.append(shot(group[0], 32, 32, foot=(16, 8), glow=(16, 17, 15, "glow", pulse)))
    save_prop("Cave/mushroom_glow", glows[0::2] + glows[1::2], 4)
    save_prop("Cave/mushroom", [shot(mushroom(0, 0, 9, 6, "red") + mushroom(7, 4, 5, 3, "red"), 32, 32, foot=(16, 8), shadow=(9, 4)), shot(mushroom(-4, 1, 7, 4.6, "copper") + mushroom(5, 0, 10, 5, "copper"), 32, 32, foot=(16, 8), shadow=(9, 4))], 2)
    crystals = []
    for ramp in ("ice", "violet", "teal"):
        bodies = crystal(0, 0, 21, 3.4, (4, 4), ramp) + crystal(-6, 2, 13, 2.7, (-24, 5), ramp) + crystal(6, 3, 14, 2.6, (22, -6), ramp) + crystal(1, 6, 8, 2.2, (8, -25), ramp)
        crystals.append(shot(bodies, 32, 48, foot=(16, 10), glow=(16, 32, 15, ramp, 55), shade=(0.34, 0.66)))
    save_prop("Cave/crystal", crystals, 3)
    save_prop("Cave/rocks", rocks("cave"), 4)
    for path, picture in zip(("Props/summoning_stone", "Props/summoning_stone_runes"), menhir()):
        save_prop(path, picture)
    save_prop("Props/obelisk", obelisk())
    save_prop("Props/sentinel", sentinel(), 2)
    save_prop("Props/leak", leak())
    save_prop("Cave/ladder", ladder())
    save("Cave/exit", cave_mouth(), pivot=(24, 16))
    save("Cave/exit_daylight", cave_mouth("ice"), pivot=(24, 16))
    save_prop("Props/campfire", campfire(), 9)
    save_prop("Props/torch", torch(), 9)
    save_prop("Props/standing_torch", standing_torch())
    save_prop("Props/barrel", barrel())
    save_prop("Props/crate", crate())
    save_prop("Props/chest", chest(), 5)
    save_prop("Props/chest_iron", chest("steel", "copper"), 5)
    save_prop("Props/table", table())
    save_prop("Props/bed", bed())
    save_prop("Props/bed_taken", bed(sleeper=True))
    save_prop("Props/kettle", kettle(), 8)
    save_prop("Props/mirror", mirror())
    save_prop("Props/anvil", anvil())
    for kind, seed in (("oak", 1), ("birch", 2), ("autumn", 3), ("pine", 4)):
        stem, crown = tree(kind, seed)
        save_prop(f"Outdoor/tree_{kind}_trunk", stem)
        save_prop(f"Outdoor/tree_{kind}_crown", crown)
    save_prop("Outdoor/tree_dead", dead_tree(5))
    save_prop("Outdoor/woods", woods(), 8)
    save_prop("Outdoor/bush", bushes(), 4)
    save_sheet("Outdoor/flowers", flowers(), 8)
    save_prop("Outdoor/rocks", rocks(), 4)
    save_prop("Outdoor/fence", fence(), 6)
    save_prop("Outdoor/well", well())
    save_prop("Outdoor/signpost", signpost())
    save_prop("Outdoor/notice_board", notice_board())
    save_prop("Outdoor/haystack", haystack())
