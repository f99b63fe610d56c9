"""The ground: seamless fields of four by four tiles, and fringes with which one ground runs over its neighbour.

A tile's name tells the game how steps sound on it: tdi dirt, tgrav gravel, tgras grass, tst stone, tw wood, tc carpet,
w water. So nothing else in the game may begin like that.
"""
import sys
from pathlib import Path

import numpy as np

sys.path.append(str(Path(__file__).resolve().parents[1]))
from edges import CASES
from files import save_moving_tile, save_sheet
from palette import tone
from texture import bevel, noise, paint, quiet, scatter, stamp, stones

TILE, FIELD = 32, 128


def pebbles(steps, seed, count, legend, apart=12):
    shapes = ([" hh ", "hmml", "mlls", " ss "], ["hm", "ms"], ["hhm", "mls"], [" hm ", "hmls", " ss "], ["hm ", "mls"])
    for i, (x, y) in enumerate(scatter(FIELD, count, seed, apart)):
        stamp(steps, shapes[i % len(shapes)], x, y, legend)


def patches(seed, low, cells=6, levels=(0.40, 0.66)):
    """Loose patches of three neighbouring tones with crumbling edges."""
    hills = noise(FIELD, cells, seed, 2) + 0.16 * (noise(FIELD, 32, seed + 50, 2) - 0.5)
    return quiet(low + np.digitize(hills, levels), 2)


def dirt(seed, ramp, pebble=20):
    steps = patches(seed, 2)
    for i, (x, y) in enumerate(scatter(FIELD, 90, seed + 1, 7)):           # small dents: dark above, light below
        here = int(steps[y, x])
        stamp(steps, (["dd", "ll"], ["ddd", " ll"], ["d"], ["dd"], [" d", "dl"], ["l"])[i % 6], x, y, {"d": max(1, here - 1), "l": min(4, here + 1)})
    pebbles(steps, seed + 2, pebble, {"h": 6, "m": 5, "l": 4, "s": 1})
    return paint(steps, ramp)


def gravel(seed, ramp):
    ids, gaps = stones(FIELD, FIELD, 21, 21, seed, jitter=0.95, gap=1.2)
    steps = bevel(ids, gaps, [2, 3, 3, 4], seed, dark=0)
    steps = np.where(gaps, np.where(noise(FIELD, 16, seed + 1) > 0.5, 2, 1), np.clip(steps, 2, 5))
    return paint(quiet(steps), ramp)


def grass(seed, ramp="turf"):
    steps = patches(seed, 2, 5, (0.36, 0.68))
    tufts = (["l l", "mlm", " d "], ["l  ", "ml ", " dm"], [" l", "lm", "d "], ["l l l", "mmlmm", " ddd "], ["m m", " m "], ["m", "d"], ["m  ", " m ", " d "])
    for i, (x, y) in enumerate(scatter(FIELD, 210, seed + 1, 6)):
        here = int(steps[y, x])
        bright = i % 4 == 0
        stamp(steps, tufts[(i * 5) % len(tufts)], x, y, {"l": 5 if bright else here + 1, "m": 4 if bright else here + 1, "d": max(1, here - 1)})
    return paint(steps, ramp)


def slabs(seed, ramp, across, down, jitter, cracks=14, gap=1.7):
    ids, gaps = stones(FIELD, FIELD, across, down, seed, jitter, gap)
    steps = bevel(ids, gaps, [3, 3, 4], seed)
    wear = noise(FIELD, 12, seed + 4, 2)
    steps = np.where((wear > 0.70) & ~gaps, steps - 1, steps)
    steps = np.where(gaps, 2, np.clip(quiet(steps), 3, 4))              # calmer than whoever walks on it
    for i, (x, y) in enumerate(scatter(FIELD, cracks, seed + 2, 18)):
        stamp(steps, (["c  ", " cc", "  c"], ["  c", " c ", "cc "], ["cc", " c"])[i % 3], x, y, {"c": 2})
    return paint(steps, ramp)


def paving(seed, ramp):
    """Square stones in courses, for towns and old halls."""
    rng = np.random.default_rng(seed)
    steps = np.full((FIELD, FIELD), 1)
    for row in range(8):
        x = 8 * (row % 2)
        left = x
        while left < x + FIELD:
            width = min(int(rng.choice([16, 16, 20, 12])), x + FIELD - left)
            if x + FIELD - left - width < 10:
                width = x + FIELD - left
            own = int(rng.choice([3, 3, 4]))
            for yy in range(15):
                for xx in range(width - 1):
                    corner = (yy in (0, 14)) and (xx in (0, width - 2))
                    t = own + (yy == 0 or xx == 0) - (yy == 14 or xx == width - 2)
                    if not corner:
                        steps[row * 16 + yy, (left + xx) % FIELD] = t
            left += width
    wear = noise(FIELD, 16, seed + 4, 2)
    steps = np.where((wear > 0.72) & (steps > 2), steps - 1, steps)
    return paint(np.clip(steps, 2, 4), ramp)


def planks(seed, ramp="wood"):
    rng = np.random.default_rng(seed)
    steps = np.zeros((FIELD, FIELD), int)
    for row in range(16):
        own = int(rng.choice([3, 3, 4]))
        steps[row * 8:row * 8 + 8] = own
        steps[row * 8] = own + 1
        steps[row * 8 + 7] = 1
        for _ in range(5):                                                  # the grain
            x, y, length = rng.integers(0, FIELD), rng.integers(2, 6), rng.integers(6, 20)
            steps[row * 8 + y, np.arange(x, x + length) % FIELD] = own - 1
        for x in ((row * 41) % FIELD, (row * 41 + 64) % FIELD):             # joints with their nails
            steps[row * 8:row * 8 + 7, x] = 1
            steps[row * 8 + 2, (x + 2) % FIELD] = steps[row * 8 + 2, (x - 2) % FIELD] = 1
    return paint(steps, ramp)


def carpet(seed, ramp="wine", trim="gold"):
    """Tiles for a carpet of any shape: where it ends, in the order of all edges."""
    frames = []
    y, x = np.mgrid[0:TILE, 0:TILE]
    weave = np.where((x + y) % 16 == 0, 4, np.where((x - y) % 16 == 0, 4, 3))
    weave = np.where(((x % 16) - 8) ** 2 + ((y % 16) - 8) ** 2 <= 2, 5, weave)
    north, east, south, west = y, TILE - 1 - x, TILE - 1 - y, x
    for ends in CASES:
        far = np.full((TILE, TILE), 99)
        for bit, away in ((1, north), (4, east), (16, south), (64, west), (2, np.maximum(north, east)), (8, np.maximum(south, east)), (32, np.maximum(south, west)), (128, np.maximum(north, west))):
            if ends & bit:
                far = np.minimum(far, away)
        picture = paint(np.where(far < 10, 2, weave), ramp)
        gold = paint(np.where((x + y) % 4 < 2, 4, 3), trim)
        picture = np.where(((far == 5) | (far == 6))[..., None], gold, picture)
        picture = np.where((far == 2)[..., None], paint(np.full((TILE, TILE), 1), ramp), picture)
        fringe = (far == 1) | ((far == 0) & ((x + y) % 2 == 0))
        picture = np.where(fringe[..., None], paint(np.full((TILE, TILE), 5), "linen"), picture)
        picture[(far == 0) & ((x + y) % 2 == 1)] = 0
        frames.append(picture)
    return frames


def cut(field):
    """The sixteen tiles of a field, row by row from its upper left corner."""
    return [field[r * TILE:(r + 1) * TILE, c * TILE:(c + 1) * TILE] for r in range(4) for c in range(4)]


GROUNDS = {
    "tdi_cave": lambda: dirt(11, "soil"),
    "tdi_path": lambda: dirt(12, "earth", 26),
    "tdi_track": lambda: dirt(18, "trodden", 26),
    "tgrav": lambda: gravel(13, "scree"),
    "tgras": lambda: grass(14),
    "tst_cave": lambda: slabs(15, "scree", 5, 6, 0.85),
    "tst_paving": lambda: paving(16, "stonely"),
    "tw": lambda: planks(17),
}


# --- fringes ---------------------------------------------------------------------------------------------------------

def reach(mask, depth, seed, ragged=2.0, rounding=5.0):
    """How far inside the neighbouring ground each pixel of a cell lies: positive where that ground covers it."""
    rng = np.random.default_rng(seed)
    y, x = np.mgrid[0:TILE, 0:TILE] + 0.5
    wave = lambda: np.interp(np.arange(TILE) + 0.5, np.linspace(0, TILE, 9), np.concatenate([[0], rng.uniform(-ragged, ragged, 7), [0]]))
    sides = {1: (y, wave()[None, :]), 4: (TILE - x, wave()[:, None]), 16: (TILE - y, wave()[None, :]), 64: (x, wave()[:, None])}
    inside = np.full((TILE, TILE), -99.0)
    over = {bit: depth + w - away for bit, (away, w) in sides.items()}
    for bit in sides:
        if mask & bit:
            inside = np.maximum(inside, over[bit])
    for a, b in ((1, 4), (4, 16), (16, 64), (64, 1)):                       # round the corner between two sides
        if mask & a and mask & b:
            p, q = over[a] + rounding, over[b] + rounding
            inside = np.maximum(inside, np.where((p > 0) & (q > 0), np.hypot(p, q) - rounding, -99))
    for corner, cx, cy in ((2, TILE, 0), (8, TILE, TILE), (32, 0, TILE), (128, 0, 0)):
        if mask & corner:
            bump = rng.uniform(-0.6, 0.6)
            inside = np.maximum(inside, depth + bump - np.hypot(x - cx, y - cy))
    return inside


def fringe(ramp, seed, depth, ragged, rim, blades=False, shadow=90):
    """Ground that reaches over its neighbours. `rim` are the tones from its edge inwards, the last one goes on."""
    frames = []
    for variant in range(2):
        for case, mask in enumerate(CASES):
            inside = reach(mask, depth, seed + 100 * variant + case, ragged)
            if blades and mask:
                rng = np.random.default_rng(seed + variant * 7 + case)
                tips = np.repeat(rng.uniform(-1.6, 2.2, TILE // 2), 2)[None, :]
                inside = np.where(inside > -3, inside + tips, inside)
            band = np.clip(np.floor(inside), 0, len(rim) - 1).astype(int)
            steps = np.where(inside > 0, np.array(rim)[band], -1)
            picture = paint(steps, ramp)
            covered = inside > 0
            dark = np.zeros_like(covered)                                   # it lies higher: a thin shadow
            dark[1:] |= covered[:-1]
            dark[:, 1:] |= covered[:, :-1]
            dark &= ~covered
            picture[dark] = (*tone("black", 0), shadow)
            frames.append(picture)
    return frames


def shore(seed, ramp, wet):
    """The bank around water. North of it one sees the bank's face, on the other sides only its edge and some foam."""
    frames = []
    y = np.arange(TILE)[:, None]
    for variant in range(2):
        for case, mask in enumerate(CASES):
            inside = reach(mask, 4.0, seed + 100 * variant + case, 1.4)
            land = inside > 0
            face = np.zeros_like(land)
            for drop in range(1, 7):
                face |= np.roll(land, drop, 0) & (y >= drop) & ~land & bool(mask & (1 | 2 | 128))
            steps = np.where(land, np.where(inside < 1.5, 5, np.where(inside < 2.6, 4, 3)), -1)
            picture = paint(steps, ramp)
            depth_of_face = sum((np.roll(land, d, 0) & (y >= d)).astype(int) for d in range(1, 7))
            rough = noise(TILE, 8, seed + case)
            picture = np.where((face & ~land)[..., None], paint(np.where(depth_of_face > 4, 3, 2) - (rough > 0.6), ramp), picture)
            solid = land | face
            near = (np.roll(solid, 1, 0) | np.roll(solid, -1, 0) | np.roll(solid, 1, 1) | np.roll(solid, -1, 1)) & ~solid
            near[0] &= solid[0] | (mask & 1 > 0); near[-1] &= (mask & 16 > 0); near[:, 0] &= (mask & 64 > 0) | solid[:, 1]; near[:, -1] &= (mask & 4 > 0) | solid[:, -2]
            picture[near] = (*tone(wet, 6), 200)
            wide = (np.roll(near, 1, 0) | np.roll(near, 1, 1) | np.roll(near, -1, 1)) & ~solid & ~near & (rough > 0.35)
            wide[0] = wide[:, 0] = wide[:, -1] = False
            picture[wide] = (*tone(wet, 5), 120)
            frames.append(picture)
    return frames


# --- water -----------------------------------------------------------------------------------------------------------

def water(ramp, seed):
    """Eight frames of moving water, then eight of what covers the legs of those who stand in it."""
    frames = []
    y, x = np.mgrid[0:TILE, 0:TILE] * (2 * np.pi / TILE)
    rng = np.random.default_rng(seed)
    glints = [(int(rng.integers(0, TILE)), 2 + 6 * i, int(rng.integers(4, 8)), rng.random() * 2 * np.pi) for i in range(5)]
    for f in range(8):
        turn = 2 * np.pi * f / 8
        waves = np.sin(x + 2 * y + 0.9 * np.sin(2 * x + turn)) + np.sin(2 * x - 3 * y + 1.1 * np.sin(y * 2 - turn) + 1.3)
        steps = np.where(np.abs(waves) < 0.11, 3, 2)
        for gx, gy, length, phase in glints:
            bright = np.sin(turn + phase)
            if bright < -0.3:
                continue
            drift, grow = int(round(1.6 * np.cos(turn + phase))), length - (bright < 0.4) * 2
            for k in range(grow):
                steps[gy, (gx + drift + k) % TILE] = 5 if bright > 0.6 and 0 < k < grow - 1 else 4
        frames.append(paint(steps, ramp))
    for f in range(8):
        turn = 2 * np.pi * f / 8
        picture = np.zeros((TILE, TILE, 4), np.uint8)
        for x in range(TILE):
            line = 20 + int(round(0.8 * np.sin(turn + x * 2 * np.pi / 16)))
            inside = abs(x - 15.5) < 13
            if inside:
                picture[line, x] = (*tone(ramp, 5), 210)
                picture[line + 1, x] = (*tone(ramp, 4), 210)
                picture[line + 2:, x] = (*tone(ramp, 3), 190)
        for x in range(TILE):                                               # rounded, so that no square shows around the legs
            away = abs(x - 15.5) / 13
            if away < 1:
                bottom = 22 + int(9 * (1 - away ** 2) ** 0.5)
                picture[bottom:, x] = 0
        frames.append(picture)
    return frames


def make():
    for name, field in GROUNDS.items():
        save_sheet("Tiles/" + name, cut(field()), 4)
    save_sheet("Tiles/tc", carpet(18), 8)
    save_sheet("Tiles/tc_blue", carpet(19, "blue", "ash"), 8)
    save_sheet("Tiles/fringe_grass", fringe("turf", 21, 5.0, 1.8, [5, 4, 3, 3], blades=True), 16)
    save_sheet("Tiles/fringe_path", fringe("earth", 22, 3.5, 1.6, [4, 4, 3], shadow=40), 16)
    save_sheet("Tiles/fringe_dirt", fringe("soil", 23, 4.0, 2.0, [5, 4, 3], shadow=70), 16)
    save_sheet("Tiles/fringe_gravel", fringe("scree", 24, 3.0, 2.4, [4, 3, 4, 3], shadow=70), 16)
    save_sheet("Tiles/fringe_stone", fringe("rock", 25, 3.0, 1.4, [4, 4, 3], shadow=90), 16)
    save_sheet("Tiles/shore_cave", shore(26, "soil", "water"), 16)
    save_sheet("Tiles/shore_lake", shore(27, "earth", "lake"), 16)
    save_sheet("Tiles/water", water("water", 31) + water("lake", 32), 16)
    for first in (0, 16):
        save_moving_tile(f"Tiles/water_{first}", [f"Tiles/water_{first + k}" for k in range(8)], 6)
