"""Houses: whole ones to set down, and the tiles of walls and roofs to build others."""
import numpy as np
from files import over, save, save_sheet
from ground import TILE
from palette import INK, tone
from props import save_prop, shot
from solid import block, cone, limb, turn
from texture import noise, paint


def _rows(across, down, deep=0.20):
    """Tones for shingles on a slope: rounded lower edges, soft joints, and darker towards the eaves."""
    def tones(x, y, z):
        row = np.floor((y + 1) * down / 2)
        along = ((x + 1) * across / 2 + 0.5 * (row % 2)) % 1
        into = ((y + 1) * down / 2) % 1
        odd = np.sin(row * 12.9898 + np.floor((x + 1) * across / 2 + 0.5 * (row % 2)) * 78.233) * 43758.5453 % 1
        edge = 1 - deep - 0.24 * np.abs(along - 0.5) ** 2 * 4               # each one hangs lowest in its middle
        return np.where(into > edge, -0.2, np.where(into < 0.22, 0.07, 0)) - np.where(along < 0.08, 0.05, 0) + 0.10 * (odd - 0.5) - 0.07 * (y + 1)
    return tones


def house(width, depth, wall, roof, door_at, windows, chimney=None, thatch=False, inn=False):
    """A timbered house seen from the front. `width` in pixels; the door stands on the ground line."""
    high, over_, slope = 48, 6, 40
    bodies = [block((0, -depth / 2, high / 2), (width, depth, high), wall, group="wall", bias=0.08),
              block((0, -depth / 2, 4), (width + 2, depth + 2, 8), "rock", group="base", paint=lambda x, y, z: 0.14 * np.sign(np.sin(x * width / 5 + np.floor(z * 2) * 2)) * (np.abs(np.sin(x * width / 10)) > 0.2) - 0.06)]
    beams = [(-width / 2 + 1.5, 3.4), (width / 2 - 1.5, 3.4)] + [(x, 3.0) for x in np.linspace(-width / 2, width / 2, int(width / 26) + 2)[1:-1]]
    for x, w in beams:
        if abs(x - door_at) > 9:
            bodies.append(block((x, 0.4, high / 2 + 3), (w, 2, high - 6), "wood", group="beam", bias=-0.12))
    for z in (9.2, high - 1.8):
        bodies.append(block((0, 0.5, z), (width, 2, 3), "wood", group="beam", bias=-0.10))
    # door
    bodies += [block((door_at, 0.8, 16.5), (17, 2.6, 33), "wood", group="frame", bias=-0.22), block((door_at, 1.8, 15.6), (13, 1.6, 31), "clay", group="door", paint=lambda x, y, z: np.where((x * 2.5) % 1 < 0.2, -0.16, 0)),
               block((door_at + 4.4, 2.9, 14), (1.5, 1, 1.5), "gold", group="knob", bias=0.2), block((door_at, 3, 0.8), (17, 6, 1.6), "rock", group="step", bias=0.1)]
    # roof: two slopes over a ridge that runs from side to side
    for side, group in ((1, "front"), (-1, "back")):
        tilt = turn(x=-side * slope)
        half = depth / 2 + over_
        long = half / np.cos(np.radians(slope))
        middle = np.array([0, -depth / 2 + side * half / 2, high + 1 + half / 2 * np.tan(np.radians(slope)) - over_ * np.tan(np.radians(slope))])
        rows = _rows(width / 9, long / 6.5) if not thatch else (lambda x, y, z: 0.11 * np.sin(x * width * 1.1 + 3 * np.sin(y * 9)) - np.where(((y + 1) * 2.5) % 1 > 0.88, 0.2, 0))
        bodies.append(block(middle, (width + 2 * over_, long, 3.4), roof, rotation=tilt, group="roof" + group, paint=rows, bias=-0.13 if side > 0 else -0.2))
    ridge = high + 1 + (depth / 2) * np.tan(np.radians(slope)) + 2.0
    bodies += limb((-width / 2 - over_, -depth / 2, ridge), (width / 2 + over_, -depth / 2, ridge), 2.2, 2.2, roof, group="ridge", bias=-0.02)
    if chimney is not None:
        bodies += [block((chimney, -depth / 2 - 4, ridge + 3), (10, 9, 18), "rock", group="chimney", paint=lambda x, y, z: 0.12 * np.sign(np.sin(x * 5 + np.floor(z * 3) * 2.0)) - 0.04), block((chimney, -depth / 2 - 4, ridge + 12.5), (12, 11, 2.4), "rock", group="rim", bias=0.1)]
    if inn:
        bodies += limb((width / 2 - 6, 2, 39), (width / 2 - 6, 11, 39), 0.9, 0.9, "steel", group="arm") + [block((width / 2 - 6, 10, 32), (11, 1.4, 9), "wood", group="sign", bias=0.12), cone((width / 2 - 6, 11.2, 29.6), (width / 2 - 6, 11.2, 34.4), 2.0, 2.2, "gold", group="mug", bias=0.1)]
    w, h = int(np.ceil((width + 2 * over_ + 6) / 32) * 32), int(np.ceil((ridge + 20 + depth / 2) / 32) * 32)
    picture = shot(bodies, w, h, foot=(w / 2, 16))
    for x in windows:
        over(picture, window(), int(w / 2 + x - 7.5), h - 46)
    return picture


GLASS = "lake"              # nothing else of a house has this colour: so one knows what shines at night


def window():
    """Four panes in a white frame over a sill."""
    picture = np.zeros((18, 15, 4), np.uint8)
    picture[0:16, 1:14] = (*tone("wood", 1), 255)
    picture[1:15, 2:13] = (*tone("linen", 5), 255)
    y, x = np.mgrid[0:5, 0:4]
    pane = paint(np.where(x + y < 2, 6, np.where(x + y < 4, 5, 4)), GLASS)
    for top in (2, 8):
        for left in (3, 8):
            picture[top:top + 5, left:left + 4] = pane
    picture[15] = (*tone("wood", 5), 255)
    picture[16] = (*tone("wood", 2), 255)
    picture[17, 1:14] = (*tone("black", 0), 60)
    return picture


def wall_tiles():
    """Plaster and timber for house fronts: upper row left end, middle, right end, window; lower row the same on a stone base, with a doorway last."""
    frames = []
    grain = noise(TILE, 8, 91, 2)
    for row in range(2):
        for kind in range(4):
            steps = np.where(grain > 0.75, 3, 4)
            picture = paint(steps, "linen")
            beam = lambda x0, x1, y0, y1: _beam(picture, x0, x1, y0, y1)
            beam(0, TILE, 0, 4) if row == 0 else beam(0, TILE, 17, 20)
            if kind == 0:
                beam(0, 4, 0, TILE)
            if kind == 2:
                beam(TILE - 4, TILE, 0, TILE)
            if kind == 1:
                beam(14, 18, 0, TILE)
            if row:
                yy, xx = np.mgrid[0:12, 0:TILE]
                brick = (yy % 6 == 5) | ((xx + 5 * (yy // 6)) % 11 == 0)
                picture[20:] = paint(np.where(brick, 1, np.where(yy % 6 == 0, 4, 3)), "rock")
            if kind == 3 and row == 0:
                picture[9:27, 8:24] = paint(np.full((18, 16), 2), "wood")
                picture[11:25, 10:22] = paint(np.where(np.add.outer(np.arange(14), np.arange(12)) < 11, 5, 4), "gold")
                picture[11:25, 15:17] = picture[17:19, 10:22] = (*tone("wood", 2), 255)
                picture[27, 7:25] = (*tone("wood", 5), 255)
            if kind == 3 and row == 1:
                picture[:, 6:26] = paint(np.full((TILE, 20), 2), "wood")
                picture[:, 8:24] = (*INK, 255)
            frames.append(picture)
    return frames


def _beam(picture, x0, x1, y0, y1):
    part = np.full((y1 - y0, x1 - x0), 3)
    if y1 - y0 > x1 - x0:
        part[:, 0], part[:, -1] = 4, 1
    else:
        part[0], part[-1] = 4, 1
    picture[y0:y1, x0:x1] = paint(part, "wood")


def hall_tiles(paper, rail, panel):
    """Walls of finer houses, in the order of the others: paper with a pattern, below it a rail and panels."""
    frames = []
    y, x = np.mgrid[0:TILE, 0:TILE]
    for row in range(2):
        for kind in range(4):
            mark = (np.abs((x - 8) % 16 - 8) + np.abs((y - 8) % 16 - 8))
            picture = paint(np.where(mark == 5, 4, np.where(mark < 2, 5, np.where(x % 16 == 0, 2, 3))), paper)
            if row == 0:
                picture[:6] = paint(np.array([1, 5, 4, 3, 2, 1])[y[:6]], rail)
            else:
                picture[9:] = paint(np.where((x[9:] % 16 < 2) | (y[9:] > 29), 2, np.where((x[9:] % 16 == 2) | (y[9:] == 14), 1, np.where((x[9:] % 16 == 15) | (y[9:] == 28), 4, 3))), panel)
                picture[9:13] = paint(np.array([5, 4, 3, 1])[y[9:13] - 9], rail)
                picture[30:] = paint(np.where(y[30:] == 30, 3, 1), panel)
            for end, edge, inner in ((0, 0, 3), (2, TILE - 1, TILE - 4)):
                if kind == end:
                    low, high = sorted((edge, inner))
                    picture[:, low:high + 1] = paint(np.array([4, 3, 2, 1])[x[:, :4]], panel)
            frames.append(picture)
    return frames


def kitchen_tiles():
    """Plaster above, black from the smoke, and glazed tiles below, some of them blue."""
    frames, grain = [], noise(TILE, 8, 92, 2)
    y, x = np.mgrid[0:TILE, 0:TILE]
    square = (x // 8 + y // 8 * 3) % 7 == 2
    gap = (x % 8 == 0) | (y % 8 == 0)
    glazed = np.where(gap, 2, np.where((x % 8 == 1) | (y % 8 == 1), 5, 4))
    for row in range(2):
        for kind in range(4):
            if row == 0:
                picture = paint(np.where(grain + y / 60 > 0.95, 4, np.where(grain + y / 40 > 0.5, 3, 2)), "linen")
                _beam(picture, 0, TILE, 0, 4)
                _beam(picture, 0, TILE, 28, 32)
            else:
                picture = paint(glazed, "ash")
                picture[square & ~gap] = paint(np.where((x % 8 == 1) | (y % 8 == 1), 4, 3), "blue")[square & ~gap]
                picture[26:] = paint(np.where((x[26:] % 11 == 0) | (y[26:] == 26), 1, 3), "rock")
            if kind in (0, 2):
                _beam(picture, *((0, 4) if kind == 0 else (TILE - 4, TILE)), 0, TILE)
            frames.append(picture)
    return frames


def door():
    """A door in its frame, two tiles high: closed, ajar, open."""
    frames = []
    for angle in (0, 40, 80):
        frame = [block((x, 0, 17), (4, 5, 34), "wood", group="post", bias=-0.12) for x in (-12, 12)] + [block((0, 0, 34), (28, 5, 4), "wood", group="lintel", bias=-0.05), block((0, -2, 16), (20, 1, 32), "black", group="dark", bias=-0.4)]
        leaf = [block((0, 0, 16), (20, 2.4, 32), "clay", group="leaf", bias=-0.06, paint=lambda x, y, z: np.where((x * 2.5) % 1 < 0.16, -0.16, 0))]
        leaf += [block((0, 1.4, z), (20, 1, 2.6), "steel", group="band", bias=-0.05) for z in (6, 26)] + [block((7, 1.8, 15), (2, 1.6, 2.6), "gold", group="knob", bias=0.15)]
        swing, hinge = turn(z=angle), np.array([-10.0, 0, 0])
        frames.append(shot(frame + [b.placed(swing, hinge - swing @ hinge + (0, 1.0, 0)) for b in leaf], 32, 64, foot=(16, 8)))
    return frames


def gate():
    """Iron bars between two posts of stone: down, and drawn up."""
    frames = []
    for foot in (1, 24):
        frame = [block((x, 0, 17), (4, 6, 34), "stonely", group="post", bias=-0.08) for x in (-13, 13)]
        frame += [block((0, 0, 34), (30, 6, 5), "stonely", group="lintel")]
        bars = [block((x, 0, (foot + 32) / 2), (1.7, 1.7, 32 - foot), "steel", group=f"bar {x}", bias=-0.05) for x in (-8, -4, 0, 4, 8)]
        bars += [block((0, 0.6, z), (21, 1.6, 1.8), "steel", group=f"rung {z}", bias=0.04) for z in (9, 20, 29) if z > foot]
        frames.append(shot(frame + bars, 32, 64, foot=(16, 8)))
    return frames


def side_gate():
    """A gate in a wall that runs towards the viewer: a pier on each side of the road, and the leaf that stands open."""
    stones = lambda x, y, z: 0.08 * np.sign(np.sin(x * 5 + np.floor(z * 4) * 2)) - np.where((z * 4) % 1 < 0.12, 0.14, 0)
    bodies = []
    for y in (-44, 104):                                                    # the ground reaches back in half of what is seen of it
        bodies += [block((0, y, 2), (21, 18, 4), "rock", group=f"foot{y}"), block((0, y, 19), (16, 14, 34), "stonely", group=f"pier{y}", paint=stones), block((0, y, 37), (20, 17, 3.4), "stonely", group=f"cap{y}", bias=0.04),
                   cone((0, y, 38), (0, y, 45), 5.4, 0.6, "copper", group=f"tip{y}", bias=0.05)]
    bodies += [block((x, -37, 15), (1.8, 1.8, 28 - abs(x + 20) * 0.3), "steel", group=f"bar{x}") for x in range(-32, -8, 4)] + [block((-20, -36, z), (25, 1.8, 2), "steel", group=f"rung{z}", bias=0.06) for z in (5, 16, 25)]
    return shot(bodies, 96, 160, foot=(48, 80))


def awning_tiles():
    """Striped cloth over a stall, seen from above: ridge, slope and fringe, each with left end, middle and right end. Pale, for scenes to dye."""
    frames = []
    y, x = np.mgrid[0:TILE, 0:TILE]
    for row in range(3):
        for column in range(3):
            light = np.where(x // 8 % 2, 0.62, 0.95) - 0.05 * np.cos((x % 8 - 3.5) / 8 * 2 * np.pi)
            if row == 0:
                light = np.where(y < 3, light - 0.16, light + np.where(y < 5, 0.05, 0))
            if row == 2:
                light = light - np.where((y >= 20) & (y < 22), 0.22, 0) - np.where(y >= 22, 0.08, 0)
            seam = ((column == 0) & (x < 2)) | ((column == 2) & (x > TILE - 3))
            picture = np.zeros((TILE, TILE, 4), np.uint8)
            picture[..., :3] = (np.clip(np.where(seam, light - 0.2, light), 0, 1) * 12).round()[..., None] / 12 * 255
            picture[..., 3] = 255
            if row == 2:                                                    # each stripe ends in a round tongue
                tongue = 26 + 4 * np.sqrt(np.clip(1 - ((x % 8 - 3.5) / 4) ** 2, 0, 1))
                picture[y > tongue] = 0
                picture[(y <= tongue) & (y + 1.4 > tongue)] = (*INK, 255)
            frames.append(picture)
    return frames


def make():
    save_prop("Outdoor/house_1", house(104, 56, "linen", "clay", -18, (21, 41), chimney=30))
    save_prop("Outdoor/house_2", house(84, 52, "linen", "straw", 14, (-31, -10), thatch=True))
    save_prop("Outdoor/inn", house(148, 64, "linen", "wine", 0, (-61, -37, 37), chimney=-48, inn=True))
    save_sheet("Tiles/house_wall", wall_tiles(), 4)
    save_sheet("Tiles/theatre_wall", hall_tiles("wine", "gold", "wood"), 4)
    save_sheet("Tiles/office_wall", hall_tiles("blue", "steel", "wood"), 4)
    save_sheet("Tiles/kitchen_wall", kitchen_tiles(), 4)
    save_sheet("Tiles/awning", awning_tiles(), 3)
    save_prop("Props/door", door(), 3)
    save_prop("Props/gate", gate(), 2)
    save("Props/side_gate", side_gate(), pivot=(48, 80))
