"""Cave rock: the faces that look at the viewer, the tops that end in darkness, and what hides unseen rooms."""
import numpy as np
from files import save, save_sheet
from ground import CASES, FIELD, TILE, reach
from palette import INK, tone
from texture import bevel, noise, paint, quiet, stones


def face(ramp, seed, moss=None):
    """A rock face two tiles high and four wide. It repeats sideways."""
    height = 2 * TILE
    ids, gaps = stones(FIELD, height, 11, 5, seed, jitter=0.9, gap=1.5, stretch=0.62)
    steps = bevel(ids, gaps, [2, 3, 3], seed)
    steps = np.where(gaps, 1, steps)
    y = np.arange(height)[:, None] + 5 * noise(FIELD, 12, seed + 1)[:height]
    steps = steps + (y < 14) - (y > 50)                                     # light falls on its shoulders, not on its foot
    lip = np.arange(height)[:, None] - 1.5 * noise(FIELD, 16, seed + 2)[:height]
    steps = np.where(lip < 1, 5, np.where(lip < 2, 4, steps))
    picture = paint(np.clip(quiet(steps), 1, 5), ramp)
    if moss:
        hang = 5 + 14 * np.maximum(0, noise(FIELD, 10, seed + 5)[:1] - 0.45)
        damp = np.arange(height)[:, None] < hang * (noise(FIELD, 24, seed + 6)[:height] > 0.35)
        picture = np.where((damp & (hang > 6))[..., None], paint(np.clip(steps, 2, 5), moss), picture)
    return picture


def faces(ramp, seed, moss=None):
    """Frames: the place in the row (0 to 3), plus 4 for the lower tile, plus 8 if the rock ends on the left, plus 16 on the right."""
    whole = face(ramp, seed, moss)
    frames = []
    for ends in range(4):
        for row in range(2):
            for column in range(4):
                tile = whole[row * TILE:(row + 1) * TILE, column * TILE:(column + 1) * TILE].copy()
                rng = np.random.default_rng(seed + 40 + column + 4 * row)
                x = np.arange(TILE)[None, :]
                bulge = np.interp(np.arange(2 * TILE), np.linspace(0, 2 * TILE, 9), np.random.default_rng(seed + 9).uniform(1, 4.5, 9))[row * TILE:(row + 1) * TILE]
                for bit, away in ((1, x), (2, TILE - 1 - x)):
                    if ends & bit:
                        far = away - np.floor(bulge)[:, None]
                        tile[(far == 1) | (far == 2)] = (*tone(ramp, 4 if bit == 1 else 2), 255)
                        tile[far == 0] = (*tone(ramp, 0), 255)
                        tile[far < 0] = 0
                if row == 1:                                                # its foot: rubble and a dark line
                    foot = TILE - 1 - rng.integers(0, 2, TILE)
                    for c in range(TILE):
                        if tile[TILE - 3, c, 3]:
                            tile[foot[c], c] = (*tone(ramp, 0), 255)
                            tile[foot[c] + 1:, c] = 0
                frames.append(tile)
    return frames


def tops(ramp, seed):
    """The rock seen from above, for the 47 cases of neighbours that are not rock tops. Only its rim is lit."""
    frames = []
    for variant in range(2):
        for case, mask in enumerate(CASES):
            far = -reach(mask, 0, seed + 100 * variant + case, ragged=0.0, rounding=6.0)
            crumble = noise(TILE, 8, seed + 7 * case + variant) * 3.2
            cut = np.zeros((TILE, TILE), bool)
            if mask & (1 | 4 | 64):                                         # except in front, the floor shows through its ragged rim
                side = -reach(mask & (4 | 64 | 1), 0, seed + case, ragged=0.0, rounding=6.0)
                cut = side < 0.7 + crumble * 0.9
            bank = np.floor(far - crumble + 0.8)
            steps = np.select([bank < 2, bank < 4, bank < 7, bank < 11], [4, 3, 2, 1], 0)
            picture = paint(steps, ramp)
            picture[steps == 0] = (*INK, 255)
            picture[far < 1.3] = (*tone(ramp, 5), 255)
            near = np.zeros_like(cut)
            for dy, dx in ((0, 1), (1, 0), (1, 1), (0, 2), (2, 0)):         # the lit rim along what was cut away
                near[dy:, dx:] |= cut[:TILE - dy, :TILE - dx]
                near[:TILE - dy, :TILE - dx] |= cut[dy:, dx:]
            picture[near & ~cut] = (*tone(ramp, 4), 255)
            picture[cut] = 0
            frames.append(picture)
    return frames


def shade(seed):
    """Shadows on the floor beside rock: long below it and to its right, hardly any elsewhere."""
    frames = []
    y, x = np.mgrid[0:TILE, 0:TILE] + 0.5
    for mask in CASES:
        dark = np.zeros((TILE, TILE))
        for bit, away, length in ((1, y, 15), (64, x, 10), (4, TILE - x, 4), (16, TILE - y, 3)):
            if mask & bit:
                dark = np.maximum(dark, 1 - away / length)
        for bit, cx, cy, length in ((128, 0, 0, 12), (2, TILE, 0, 9), (32, 0, TILE, 6), (8, TILE, TILE, 3)):
            if mask & bit:
                dark = np.maximum(dark, 1 - np.hypot(x - cx, y - cy) / length)
        picture = np.zeros((TILE, TILE, 4), np.uint8)
        picture[..., :3] = INK
        picture[..., 3] = np.select([dark > 0.66, dark > 0.33, dark > 0.02], [120, 80, 40], 0)
        picture[picture[..., 3] == 0] = 0
        frames.append(picture)
    return frames


def veil(colour, size, rim):
    """A tile of darkness that reaches softly over its neighbours, so that no cell shows a hard edge when others are gone."""
    y, x = np.mgrid[0:size, 0:size] + 0.5
    middle = size / 2
    beyond = np.hypot(np.maximum(np.abs(x - middle) - TILE / 2, 0), np.maximum(np.abs(y - middle) - TILE / 2, 0))
    cover = np.clip(1 - beyond / rim, 0, 1)
    picture = np.zeros((size, size, 4), np.uint8)
    picture[..., :3] = colour
    picture[..., 3] = np.floor(cover * 5 + 0.3).clip(0, 5) / 5 * 255
    picture[picture[..., 3] == 0] = 0
    return picture


def lifting(colour, size=48, rim=16, half_way=0.6):
    """As a veil, for many that fade side by side. Where neighbours cover each other they are together as dark as one alone:
    otherwise a lattice is seen. That is exact when they have faded to `half_way`, and nearly so before and after."""
    away = np.abs(np.arange(size) + 0.5 - size / 2)
    share = np.clip((size / 2 - away) / rim, 0, 1)
    cover = (1 - (1 - half_way) ** np.outer(share, share)) / half_way
    picture = np.zeros((size, size, 4), np.uint8)
    picture[..., :3] = colour
    picture[..., 3] = np.round(cover * 255)
    return picture


def make():
    save_sheet("Tiles/rock_face", faces("cave", 41), 8)
    save_sheet("Tiles/rock_face_moss", faces("cave", 42, "leaf"), 8)
    save_sheet("Tiles/rock_top", tops("cave", 43), 16)
    save_sheet("Tiles/shade", shade(44), 16)
    dark = (0, 0, 0)                            # no light falls on it, so that nobody sees where a map ends
    save("Tiles/ceiling", veil(dark, 48, 8))
    save("Tiles/fog", veil(dark, 56, 12))
    save("Tiles/fog_lifting", lifting(dark))
    save("Tiles/fog_white", lifting((226, 234, 238), 64, 32, 0.8))
