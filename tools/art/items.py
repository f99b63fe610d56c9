"""Pictures of what one can carry: 32 by 32 pixels, on nothing, named after the item."""
import numpy as np
import held
from files import save, save_sheet
from palette import tone
from props import flame
from solid import ball, block, colours, cone, limb, look, turn

SIDEWAYS = turn(y=45) @ turn(z=90)          # what stands upright with its edge towards y lies from lower left to upper right


def picture(bodies, scale=1.0, move=(0, 0), rotation=None, pitch=14, heading=0, size=32, folds=2.0):
    matrix = (rotation if rotation is not None else np.eye(3)) * scale
    return colours(look([b.placed(matrix, np.zeros(3)) for b in bodies], size, size, (size / 2 + move[0], size / 2 + move[1]), heading=heading, pitch=pitch, shade=(0.24, 0.60)), folds=folds)


def weapon(bodies, scale=1.0, shift=0.0):
    """`shift` moves it along its length until it lies in the middle."""
    return picture(bodies, scale, (-shift * 0.707, -shift * 0.707), SIDEWAYS, pitch=4)


def ring_of(radius, thick, ramp, count=18, centre=(0, 0, 0), flat=1.0, start=0.0, end=2 * np.pi, **more):
    """A hoop that faces the viewer."""
    points = [np.array(centre) + (radius * np.cos(a), 0, radius * flat * np.sin(a)) for a in np.linspace(start, end, count + 1)]
    return [part for a, b in zip(points, points[1:]) for part in limb(a, b, thick, thick, ramp, group="hoop", **more)]


def gem(ramp, size=5.0, centre=(0, 0, 0), cut="brilliant"):
    c = np.array(centre, float)
    facets = lambda x, y, z: 0.13 * np.sign(np.sin(np.arctan2(y, x) * 4 + 0.6))
    if cut == "tall":
        return [cone(c, c + (0, 0, size * 1.15), size * 0.8, size * 0.28, ramp, paint=facets, gloss=0.5, group="gem"), cone(c, c - (0, 0, size * 1.15), size * 0.8, size * 0.28, ramp, paint=facets, group="gem", bias=-0.08)]
    return [cone(c, c + (0, 0, size * 0.55), size, size * 0.58, ramp, paint=facets, gloss=0.5, group="gem", bias=0.10), cone(c, c - (0, 0, size * 1.1), size, 0.2, ramp, paint=facets, group="gem", bias=-0.02)]


def ring(metal, stone):
    return ring_of(6.4, 1.35, metal, flat=0.95, centre=(0, 0, -2.2)) + [block((0, 0, 5.0), (4.4, 3, 2.2), metal, group="setting", bias=0.08)] + gem(stone, 3.4, (0, 0, 7.8))


def necklace(metal, stone, beads=False):
    if beads:
        points = [(8.6 * np.cos(a), 0, 9.0 * np.sin(a) + 1) for a in np.linspace(0.75 * np.pi, 2.25 * np.pi, 13)]
        chain = [ball(p, 1.9, metal, group="bead%d" % k, gloss=0.4) for k, p in enumerate(points)]
    else:
        chain = ring_of(8.8, 0.85, metal, centre=(0, 0, 2.0), start=0.78 * np.pi, end=2.22 * np.pi, count=16)
    return chain + [ball((0, 0.6, -8.2), (3.4, 1.6, 3.8), "gold" if metal != "gold" else "copper", group="setting")] + [ball((0, 2.0, -8.2), (2.2, 1.4, 2.6), stone, gloss=0.7, group="stone", bias=0.06)]


def potion(liquid, shape="round"):
    if shape == "round":
        glass = [ball((0, 0, -3.5), 8.0, liquid, gloss=0.55, group="belly"), ball((0, 0.2, 0.8), (6.4, 6.4, 1.4), liquid, group="surface", bias=0.22)]
    elif shape == "tall":
        glass = [cone((0, 0, -11), (0, 0, 3), 5.2, 5.2, liquid, gloss=0.55, group="belly"), ball((0, 0, 3), (5.2, 5.2, 2.2), liquid, group="belly", bias=0.1)]
    else:
        glass = [cone((0, 0, -11), (0, 0, 4), 8.6, 2.6, liquid, gloss=0.55, group="belly")]
    return glass + [cone((0, 0, 3.4), (0, 0, 8.2), 2.7, 2.5, "ice", group="neck", bias=-0.05), cone((0, 0, 7.6), (0, 0, 9.0), 3.5, 3.5, "ice", group="lip", bias=0.08), cone((0, 0, 8.6), (0, 0, 12.0), 2.3, 2.6, "wood", group="cork", bias=0.05)]


def book(cover, mark="gold"):
    pages = lambda x, y, z: np.where((z * 5) % 1 < 0.3, -0.12, 0.02)
    return [block((0, 0, 0), (16, 5.4, 20), cover, group="cover"), block((1.4, 0, -0.4), (15, 4.0, 20.4), "linen", paint=pages, group="pages", bias=0.06), block((-7.4, 0, 0), (2.0, 5.9, 20.2), cover, group="spine", bias=-0.08),
            block((0.6, 2.8, 0), (9, 0.6, 12), mark, group="plate", bias=-0.05), block((0.6, 3.1, 0), (6.4, 0.6, 9.4), cover, group="inner"), ball((0.6, 3.5, 0), (2.0, 0.8, 2.4), mark, group="sign", bias=0.12)]


def scroll(seal="red"):
    lines = lambda x, y, z: np.where((np.abs((z * 3.2) % 1 - 0.5) < 0.13) & (np.abs(x) < 0.78), -0.28, 0)
    return [block((0, 0, 0), (14, 1, 17), "linen", paint=lines, group="sheet", bias=0.05)] + limb((-8.2, 0.6, 8.8), (8.2, 0.6, 8.8), 2.0, 2.0, "linen", group="roll", bias=0.08) + limb((-8.2, 0.6, -8.8), (8.2, 0.6, -8.8), 2.0, 2.0, "linen", group="roll2", bias=-0.02) \
        + [ball((4.6, 1.6, -5.4), (2.3, 1, 2.3), seal, group="seal", bias=0.05)]


def armour(ramp, trim):
    plates = lambda x, y, z: np.where(np.abs((z * 3) % 1 - 0.5) < 0.12, -0.14, 0)
    bodies = [cone((0, 0, -9), (0, 0, 1), 6.6, 8.4, ramp, flat=0.7, paint=plates, group="chest"), ball((0, 0, 2.0), (8.6, 6.0, 5.4), ramp, group="chest", bias=0.03), cone((0, 0, 5.0), (0, 0, 8.0), 4.4, 4.0, "black", group="neck"), cone((0, 0, -10), (0, 0, -7.6), 7.4, 7.2, trim, flat=0.75, group="belt")]
    return bodies + [ball((9.2 * s, 0, 4.0), (3.9, 4.0, 3.6), trim, group="shoulder%d" % s, bias=0.04) for s in (1, -1)]


def helmet(ramp="steel"):
    return [ball((0, 0, 0.5), (8.2, 8.2, 9.2), ramp, gloss=0.25, cuts=[((0, 0, -1), 0.42)], group="dome"), cone((0, 0, -8), (0, 0, -2), 8.2, 8.4, ramp, group="dome", bias=-0.06), block((0, 7.6, -3.6), (10, 3, 3.2), "black", group="slit", bias=-0.3),
            block((0, 8.4, -2.4), (2.0, 2.4, 12), ramp, group="nose", bias=0.14), cone((0, 0, -1.6), (0, 0, 0.4), 8.9, 8.9, "gold", group="band"), ball((0, 0, 10.0), 1.5, "gold", group="knob", bias=0.1)]


def boots(ramp="wood"):
    pair = []
    for x, y, g in ((-4.8, -2, "a"), (4.4, 2, "b")):
        pair += [cone((x, y, -6), (x, y, 7), 3.6, 4.0, ramp, group="leg" + g), ball((x + 1.6, y + 1, -6.4), (5.0, 4.0, 3.4), ramp, group="foot" + g, bias=0.05), block((x + 1.6, y + 1, -9.2), (9.6, 6.6, 1.6), "black", group="sole" + g), cone((x, y, 6), (x, y, 8.4), 4.5, 4.5, "linen", group="cuff" + g, bias=-0.05)]
    return pair


def gloves(ramp="wood"):
    bodies = [cone((0, 0, -10), (0, 0, -3), 5.4, 4.2, ramp, flat=0.6, group="cuff", bias=-0.04), cone((0, 0, -6), (0, 0, -4.4), 4.9, 4.7, "gold", flat=0.62, group="band"), ball((0, 0, 0), (5.2, 3.0, 4.8), ramp, group="palm")]
    for k, (x, high) in enumerate(((-3.7, 7.6), (-1.2, 9.4), (1.3, 9.0), (3.7, 7.0))):
        bodies += limb((x, 0, 2.0), (x * 1.12, 0.2, high), 1.5, 1.25, ramp, group="finger%d" % k)
    return bodies + limb((4.4, 0.4, -1.6), (8.0, 1.0, 3.0), 1.7, 1.3, ramp, group="thumb")


def belt():
    return ring_of(9.2, 1.9, "wood", flat=0.66, centre=(0, 0, 0)) + [block((0, 2.6, -6.2), (7, 1.6, 6), "gold", group="buckle", bias=0.08), block((0, 3.2, -6.2), (4, 1.4, 3), "wood", group="hole", bias=-0.18)]


def cloak(ramp="blue"):
    folds = lambda x, y, z: 0.15 * np.sin(np.arctan2(x, y) * 11)
    return [cone((0, 0, -11), (0, 0, 6), 10.4, 4.8, ramp, flat=0.6, paint=folds, group="cloak"), ball((0, 0, 6.6), (5.4, 3.8, 2.6), ramp, group="collar", bias=0.08), ball((0, 3.8, 5.0), 1.6, "gold", group="clasp", bias=0.15)]


def quiver():
    bodies = [cone((0, 0, -10), (0, 0, 6), 3.8, 4.6, "wood", group="case"), cone((0, 0, 4.8), (0, 0, 7.0), 5.0, 5.0, "gold", group="rim", bias=-0.04), cone((0, 0, -6), (0, 0, -4), 4.4, 4.5, "gold", group="band", bias=-0.08)]
    for k, (x, y) in enumerate(((-2.4, 0), (0.2, 1), (2.6, -0.4))):
        bodies += limb((x, y, 6), (x * 1.25, y, 12.4), 0.5, 0.5, "straw", group="arrow%d" % k) + [ball((x * 1.25, y, 12), (1.5, 0.6, 2.4), ("red", "linen", "red")[k], group="feather%d" % k, bias=0.08)]
    return bodies


def arrows(blunt=False):
    bodies = []
    for k, (x, ramp) in enumerate(((-4.6, "red"), (0, "linen"), (4.6, "red"))):
        bodies += limb((x * 0.7, -k, -9), (x, -k, 8), 0.7, 0.7, "straw", group="shaft%d" % k) + [ball((x * 1.04, -k, 9.6), (2.1, 2.1, 2.6), "wood", group="tip%d" % k) if blunt else cone((x, -k, 7.6), (x * 1.08, -k, 12.6), 1.9, 0.2, "steel", group="tip%d" % k, bias=0.06)]
        bodies += [block((x * 0.7 + side * 1.2, -k, -9), (1.6, 0.7, 5), ramp, rotation=turn(y=side * 14), group="feather%d" % k, bias=0.05 * side) for side in (-1, 1)]
    return bodies + [cone((0, -1, -1.6), (0, -1, 0.4), 5.4, 5.4, "wood", flat=0.6, group="string")]


def flute():
    holes = [ball((0, 1.9, z), (0.8, 0.6, 0.9), "black", group="hole%d" % k, bias=-0.3) for k, z in enumerate((-8, -5, -2, 1, 6))]
    return [cone((0, 0, -12), (0, 0, 11), 2.1, 1.8, "wood", group="flute")] + [cone((0, 0, z), (0, 0, z + 1.4), 2.5, 2.5, "gold", group="band%d" % z, bias=0.05) for z in (-12, 3, 10)] + holes


def tabor():
    cords = [limb((x, 8.6 - abs(x) * 0.3, -6), (x + 2.2, 8.2 - abs(x) * 0.3, 3), 0.5, 0.5, "linen", group="cord%d" % x, bias=0.1)[0] for x in (-7, -3, 1, 5)]
    rims = [cone((0, 0, z), (0, 0, z + 1.6), 9.6, 9.6, "gold", group="rim%d" % z, bias=0.04) for z in (-7, 3)]
    return [cone((0, 0, -7), (0, 0, 4), 9, 9, "red", group="drum"), cone((0, 0, 4), (0, 0, 5), 8.6, 8.6, "linen", group="skin", bias=0.08)] + rims + cords + limb((-2, 0, 6.4), (9, 2, 11), 0.9, 0.8, "wood", group="stick") + [ball((-2.6, 0, 6.4), 1.7, "wood", group="knob")]


def trumpet():
    return [cone((0, 0, -5), (0, 0, 12), 1.3, 1.1, "gold", group="tube"), cone((0, 0, -12), (0, 0, -5), 6.0, 1.5, "gold", group="bell", bias=0.04), cone((0, 0, -12.3), (0, 0, -11.6), 4.8, 4.8, "black", group="mouth"),
            cone((0, 0, 11), (0, 0, 13), 2.2, 1.4, "copper", group="lip")] + [block((3.4, 0, 1), (5, 0.8, 7), "red", group="cloth", bias=-0.04)]


def shawm():
    holes = [ball((0, 2.3, z), (0.8, 0.6, 0.9), "black", group="hole%d" % k, bias=-0.3) for k, z in enumerate((-3, 0, 3, 6))]
    return [cone((0, 0, -6), (0, 0, 10), 2.5, 1.6, "wood", group="pipe"), cone((0, 0, -12), (0, 0, -6), 5.4, 2.6, "wood", group="bell", bias=0.05), cone((0, 0, -6.6), (0, 0, -5.4), 3.1, 3.1, "copper", group="band"),
            cone((0, 0, 10), (0, 0, 13.4), 0.8, 0.6, "straw", group="reed", bias=0.1)] + holes


def bread(old=False):
    ramp = "straw" if not old else "dirt"
    bodies = [ball((0, 0, 0), (11, 6.4, 6.4), ramp, group="loaf", bias=-0.10)] + [ball((x, 3.2, 4.4), (1.0, 2.6, 2.4), "linen", rotation=turn(y=24), group="cut%d" % k, bias=0.04) for k, x in enumerate((-5, 0, 5))]
    if old:
        bodies += [ball((x, 4.6, z), (r, 1.2, r * 0.8), "slime", group="mould%d" % k, bias=-0.12) for k, (x, z, r) in enumerate(((-6.5, 1.4, 2.4), (2.4, -1.2, 3.0), (7.0, 2.0, 1.8)))]
    return bodies


def cheese():
    holes = [ball((x, 4.6, z), (1.3, 0.8, 1.2), "copper", group="hole%d" % k, bias=-0.1) for k, (x, z) in enumerate(((-4, -2.4), (1.6, -4), (4.6, -1), (-0.6, 0.4)))]
    return [block((0, 0, -2), (17, 9, 8.4), "gold", group="cheese", bias=-0.02), block((0, 0, 2.8), (17, 9, 1.6), "copper", group="rind", bias=0.05)] + holes


def apple():
    return [ball((-1.8, 0, -1.4), (7.0, 7.0, 7.6), "red", gloss=0.4, group="apple"), ball((2.0, 0, -1.4), (7.0, 7.0, 7.6), "red", group="apple")] + limb((0, 0, 5.6), (1.2, 0, 9.6), 0.8, 0.7, "wood", group="stalk") + [ball((4.4, 0.5, 8.6), (3.4, 0.9, 1.6), "leaf", rotation=turn(y=-20), group="leaf", bias=0.08)]


def spikes(ramp, *crystals):
    """Six-sided, each from its foot to its tip."""
    facets = lambda x, y, z: 0.16 * np.sign(np.sin(np.arctan2(y, x) * 3 + 0.5))
    bodies = []
    for k, (foot, tip, wide) in enumerate(crystals):
        foot, tip = np.array(foot, float), np.array(tip, float)
        neck = foot + (tip - foot) * 0.72
        bodies += [cone(foot, neck, wide, wide * 0.92, ramp, paint=facets, gloss=0.4, group="crystal%d" % k), cone(neck, tip, wide * 0.92, 0.3, ramp, paint=facets, gloss=0.4, group="crystal%d" % k, bias=0.12)]
    return bodies


# Each has a colour and an outline of its own.
ORES = {
    "iron": lambda: [block(centre, sizes, "clay", rotation=turn(*lie), group="stone%d" % k, bias=-0.2 + 0.05 * (k % 2)) for k, (centre, sizes, lie) in enumerate((
        ((-4, 0, -3), (12, 10, 13), (12, 8, 28)), ((6, 1, -5), (10, 9, 9), (18, -14, 20)), ((2.4, -1, 4), (10, 9, 8), (10, 16, 40)), ((-8, 4, -8), (6, 5, 4), (10, 5, 10))))]
        + [part for k, (a, b) in enumerate((((-8, 2), (-4, -1)), ((-4, -1), (-3, -5)), ((4, -3), (8, -5)), ((1, 5.4), (5, 3.4)))) for part in limb((a[0], 7.4, a[1]), (b[0], 7.4, b[1]), 0.9, 0.7, "steel", group="vein%d" % k, gloss=0.5, bias=0.15)],
    "silver": lambda: [ball((0, 0, -8), (8.4, 6, 3.6), "rock", group="foot")] + [part for k, (x, z, out) in enumerate(((-8, 3, -11.4), (-4, 8, -6), (0.6, 10, 1.4), (5, 7, 7), (8, 1, 11.6)))
        for part in limb((x * 0.25, 1, -8), (x * 0.8, 1, z - 5), 2.5, 2.0, "ash", group="branch%d" % k, gloss=0.5, bias=0.1) + limb((x * 0.8, 1, z - 5), (out, 1, z), 2.0, 1.3, "ash", group="branch%d" % k, gloss=0.5, bias=0.16)],
    "corundum": lambda: [ball((0, 0, -8.6), (10, 7, 3.4), "dirt", group="foot"), ball((-5, 4, -9), (4.6, 3, 2.8), "dirt", group="foot2")] + spikes("red", ((-4, 1, -8), (-8.4, 1, 5), 3.6), ((4.6, 1, -8), (9.4, 1, 3), 3.2), ((0, 2, -8), (0.6, 2, 11), 4.6)),
    "elder": lambda: [cone((0, 0, -11), (1.4, 0, 7), 7.6, 5.2, "teal", flat=0.7, group="stone", bias=-0.06), ball((1.4, 0, 7), (5.2, 3.7, 4.4), "teal", group="stone", bias=0.04)]
        + [part for k, (a, b) in enumerate((((-2.6, -6), (-2.0, 4)), ((-2.2, 1), (3.4, 5)), ((-2.4, -3), (3.2, 0.6)), ((3.2, 0.6), (3.0, -6)))) for part in limb((a[0], 5.4, a[1]), (b[0], 4.6, b[1]), 0.75, 0.75, "glow", group="rune%d" % k, bias=0.3)],
    "slag": lambda: [ball((x, y, z), r, "black", group="lump%d" % k, gloss=0.6, bias=0.12) for k, (x, y, z, r) in enumerate(((0, 0, -4, (10, 8, 7)), (-4, 1, 2.6, (5.4, 5, 5)), (5, 2, -1, (5, 5, 5.4))))]
        + [ball((x, 7, z), (r, 1.4, r), "violet", group="hole%d" % k, bias=0.25, gloss=0.5) for k, (x, z, r) in enumerate(((-5, -4, 2.4), (1.6, -1, 1.6), (4, -6, 2.0), (-3, 3.6, 1.5)))],
    "manatite": lambda: spikes("blue", ((-3, 0, -6), (-11, 0, 1.5), 2.9), ((3, 0, -6), (11, 0, 0), 2.9), ((-1.6, 1, -7), (-5.0, 1, 9), 3.3), ((2, 2, -7), (4.6, 2, 7), 3.5), ((0, 4, -9), (-0.6, 4, -0.6), 3.2)),
}


# Spell books: cover, and the sign on it, in its own colour
SPELL_BOOKS = {
    "apprentice": ("violet", "gold", ("...#...", "...#...", ".#####.", "..###..", ".##.##.", ".#...#.")),
    "bonds": ("green", "linen", ("###....", "#.#....", "#.###..", "###.#..", "..#.###", "..###.#", "....###")),
    "calls": ("copper", "linen", (".#...#.", ".#.#.#.", "...#...", "..###..", ".#####.", ".##.##.")),
    "clarity": ("linen", "blue", ("..###..", ".#...#.", "#..#..#", "#.###.#", "#..#..#", ".#...#.", "..###..")),
    "currents": ("black", "gold", ("....##.", "...##..", "..##...", ".#####.", "...##..", "..##...", ".##....")),
    "embers": ("red", "fire", ("...#...", "..##...", "..###..", ".####.#", ".##.###", ".#...##", "..###..")),
    "frost": ("ice", "blue", ("...#...", ".#.#.#.", "..###..", "#######", "..###..", ".#.#.#.", "...#...")),
    "lamps": ("gold", "wine", ("..###..", "..#.#..", ".#####.", ".#.#.#.", ".#.#.#.", ".#####.", "..###..")),
    "roads": ("dirt", "straw", ("...##..", "..##...", ".##....", ".###...", "..####.", "...####", "..####.")),
    "stones": ("ash", "black", ("..###..", ".#...#.", ".#...#.", "..###..", "##.#.##", "#..#..#", "#######")),
    "wards": ("blue", "ash", ("#######", "#..#..#", "#..#..#", "#######", "#..#..#", ".#.#.#.", "..###..")),
    "ways": ("teal", "gold", ("...#...", "..###..", ".#.#.#.", "...#...", ".#.#.#.", "..###..", "...#...")),
}


LORE_BOOKS = {
    "slime": ("teal", "slime", ("...#...", "..###..", ".#####.", "###.###", "#######", ".#####.")),
    "vermin": ("dirt", "linen", ("##...##", "##...##", ".#####.", ".#.#.#.", ".#####.", "..###..")),
}


PALE = {"linen", "ice", "gold", "ash"}      # what is written on these is dark


def spell_book(cover, ink, sign):
    drawn = picture([part for part in book(cover) if part.group not in ("plate", "inner", "sign")], 1.1, heading=14)
    drawn[[7, 24], 13:23] = drawn[7:25, [13, 22]] = (*tone(ink, 3), 255)
    for y, line in enumerate(sign, 13 if len(sign) < 7 else 12):
        for x, dot in enumerate(line, 14):
            if dot == "#":
                drawn[y, x] = (*tone(ink, 1 if cover in PALE else 6 if y < 15 else 5), 255)
                drawn[y + 1, x, :3] = drawn[y + 1, x, :3] * 0.78
    return drawn


def coins(metal="gold"):
    bodies = []
    for k, (x, y, n) in enumerate(((-5.4, 0, 4), (4.6, -1.6, 6), (1.0, 5.4, 2))):
        for z in range(n):
            bodies.append(cone((x + 0.5 * (z % 2), y, -8 + z * 2.3), (x + 0.5 * (z % 2), y, -6.2 + z * 2.3), 4.9, 4.9, metal, group="coin%d%d" % (k, z), bias=0.03 * (z % 2)))
    return bodies


def key(metal="gold"):
    return ring_of(3.7, 1.2, metal, centre=(0, 0, 7.4), count=12) + limb((0, 0, 3.4), (0, 0, -10), 1.15, 1.15, metal, group="shaft") + [block((2.4, 0, z), (4.4, 1.8, 1.7), metal, group="bit%d" % k) for k, z in enumerate((-8.8, -5.6))]


def lute():
    return [ball((0, 0, -5.4), (7.0, 3.4, 6.8), "wood", group="belly", bias=-0.02), ball((0, 0, 0), (4.6, 3.0, 4.6), "wood", group="belly", bias=-0.02), ball((0, 3.0, -4.6), (2.3, 0.9, 2.3), "black", group="hole", bias=-0.25), block((0, 1.4, 7), (2.6, 2.0, 12), "dirt", group="neck", bias=-0.05),
            block((0, 0.6, 13.6), (4.4, 2, 4), "dirt", group="head"), block((0, 3.4, -9.0), (5.6, 1, 1.2), "black", group="bridge")] + [limb((x, 3.6, -9), (x * 0.6, 3.4, 12), 0.26, 0.26, "linen", group="string", bias=0.2)[0] for x in (-1.1, 1.1)]


def satchel():
    return [ball((0, 0, -3), (10, 5, 8), "wood", group="bag", bias=-0.05), block((0, 3.0, 0.6), (17, 5, 7.6), "clay", group="flap", bias=-0.02), block((0, 5.9, -3.4), (3, 1, 3.6), "gold", group="clasp", bias=0.1)] + ring_of(8, 1.0, "clay", centre=(0, -2, 3), start=0.1, end=np.pi - 0.1)


def herb():
    bodies = []
    for k, (lean, high) in enumerate(((-34, 12), (-12, 16), (14, 15), (36, 11))):
        way = turn(y=lean) @ np.array([0, 0, 1.0])
        base = np.array([0, 0, -9.0])
        bodies += limb(base, base + way * high, 0.7, 0.5, "leaf", group="stem%d" % k)
        for j in range(3):
            bodies.append(ball(base + way * (high * (0.5 + 0.22 * j)) + np.array([(-1) ** j * 1.9, 0.4, 0]), (2.4, 0.9, 1.4), "green", rotation=turn(y=lean + (-1) ** j * 30), group="leaf%d%d" % (k, j), bias=0.04 * j))
    return bodies + [cone((0, 0, -7.6), (0, 0, -5.4), 2.3, 2.3, "linen", group="string")]


def orb():
    swirl = lambda x, y, z: 0.13 * np.sin(5 * x + 4 * np.sin(3 * z))
    return [ball((0, 0, 2), 8.4, "violet", gloss=0.7, paint=swirl, group="orb"), cone((0, 0, -11), (0, 0, -5.4), 6.4, 4.4, "gold", group="foot", bias=-0.05)]


def lantern():
    return [cone((0, 0, -10), (0, 0, -8), 6, 6, "steel", group="foot"), cone((0, 0, -8), (0, 0, 3), 4.6, 4.6, "fire", group="glass", bias=0.16), cone((0, 0, 3), (0, 0, 7), 6.2, 2.0, "steel", group="roof", bias=0.05)] + [block((x, 3.4, -2.5), (1.1, 1.1, 11), "steel", group="bar%d" % x, bias=-0.05) for x in (-4, 0, 4)] + ring_of(3.2, 0.8, "steel", centre=(0, 0, 9.4), count=12)


def charm():
    return ring_of(3, 0.8, "linen", centre=(0, 0, 9), count=12) + [ball((0, 0, 0), (6.2, 2.4, 7), "bone", group="bone"), ball((0, 2.0, 0.6), (2.6, 1.2, 3.2), "teal", gloss=0.6, group="eye", bias=0.05)] + [part for k, x in enumerate((-3.6, 0, 3.6)) for part in limb((x, 0, -5.6), (x * 1.2, 0, -10.8), 0.8, 0.5, ("red", "linen", "red")[k], group="fringe%d" % k)]


def bucket(filling=None):
    return [cone((0, 0, -9), (0, 0, 4), 6.2, 8.2, "wood", group="pail", paint=lambda x, y, z: 0.09 * np.sign(np.sin(np.arctan2(y, x) * 9))), cone((0, 0, -5), (0, 0, -3), 7.3, 7.6, "steel", group="hoop"), ball((0, 0, 4.0), (6.9, 6.9, 0.6), filling or "water", group="inside", bias=0.2 if filling else -0.05)] + ring_of(8, 0.7, "steel", centre=(0, 0, 4), start=0.05, end=np.pi - 0.05)


def beans():
    return [part for x, lean in ((-5, 0.3), (0, 0), (5, -0.25)) for part in limb((x, 0, -8), (x + 8 * lean, 0, 7), 2.0, 1.6, "green", group="pod%d" % x, gloss=0.3)] + [ball((x, 1.8, z), 1.2, "green", group="pod%d" % x, bias=0.25) for x in (-5, 0, 5) for z in (-5, -1, 3)]


def tuft():
    curls = ((0, 0, 4.6), (-4, -1, 4), (4, -2, 4.2), (-2, 4, 3.8), (3, 4, 3.4), (0, -5, 3.4), (-6, 3, 2.6), (7, 2, 2.4))
    return [ball((x, 0, z), size, "linen", group="curl%d%d" % (x, z), bias=0.05) for x, z, size in curls]


def pencil():
    return [cone((0, 0, -11), (0, 0, 7), 2.3, 2.3, "red", group="wood"), cone((0, 0, 7), (0, 0, 11), 2.3, 0.8, "linen", group="point"), cone((0, 0, 10.4), (0, 0, 13), 0.9, 0.1, "wine", group="lead"), cone((0, 0, -13), (0, 0, -11), 2.4, 2.4, "gold", group="cap")]


def moon(string=True):
    """Nearly full. Somebody has tied it to a string."""
    seas = lambda x, y, z: np.where((x - 0.3) ** 2 + (z - 0.2) ** 2 < 0.09, -0.16, 0) + np.where((x + 0.35) ** 2 + (z + 0.4) ** 2 < 0.05, -0.14, 0)
    return [ball((0, 0, -1), 7.4, "straw", paint=seas, group="moon", bias=0.14)] + (limb((0, 0, 6), (2.6, 0, 13), 0.5, 0.5, "linen", group="string") if string else [])


def ticket():
    lines = lambda x, y, z: np.where((np.abs((z * 2.4) % 1 - 0.5) < 0.14) & (np.abs(x) < 0.7), -0.28, 0)
    return [block((0, 0, -1), (12, 1, 18), "gold", paint=lines, group="card"), ball((0, 1, 5.4), (1.5, 1, 1.5), "black", group="hole", bias=-0.2)] + ring_of(2.6, 0.5, "linen", centre=(0, 0.6, 8.6), count=10)


def eaten(drawn):
    """What moths have left of it."""
    drawn = drawn.copy()
    for x, y, r in ((11, 15, 1.6), (19, 20, 2.1), (14, 25, 1.5), (21, 12, 1.2), (9, 22, 1.2)):
        rows, columns = np.ogrid[:32, :32]
        drawn[(columns - x) ** 2 + (rows - y) ** 2 <= r * r] = 0
    return drawn


def shirt(ramp="linen"):
    return [cone((0, 0, -10), (0, 0, 5), 7.4, 6.8, ramp, flat=0.6, group="shirt"), ball((0, 0, 5), (6.8, 4.1, 2.6), ramp, group="shirt")] + [part for s in (1, -1) for part in limb((6.0 * s, 0, 4.6), (10.6 * s, 0, -3.0), 3.0, 2.6, ramp, group="sleeve%d" % s)] + [ball((0, 3.6, 5.2), (2.6, 1.6, 2.4), "dirt", group="neck", bias=-0.1)]


def outline(drawn, ramp):
    """Only the edge of a picture, all in one colour: what is missing."""
    solid = np.pad(drawn[..., 3] > 0, 1)
    inside = solid[:-2, 1:-1] & solid[2:, 1:-1] & solid[1:-1, :-2] & solid[1:-1, 2:]
    edge = np.zeros_like(drawn)
    edge[solid[1:-1, 1:-1] & ~inside] = (*tone(ramp, 5), 255)
    return edge


def pickaxe(metal):
    return weapon(held.pickaxe(metal), 1.2, 7.0)


def flame_sheet():
    """The first two are the fires of a camp: an ordinary and a magic one. Then potions."""
    fire = flame(32, 32, (16, 5), 1, size=1.55)
    cold = fire.copy()
    table = {tone("fire", s): tone("ice", s) for s in range(7)}
    for y, x in zip(*np.nonzero(fire[..., 3])):
        cold[y, x, :3] = table.get(tuple(fire[y, x, :3]), fire[y, x, :3])
    return [fire, cold] + [picture(potion(ramp, shape)) for ramp, shape in (("red", "round"), ("blue", "round"), ("slime", "tall"), ("violet", "cone"), ("gold", "tall"), ("teal", "cone"))]


def ladle():
    return limb((0, 0, -1), (0, 0, 11), 0.8, 0.7, "steel", group="handle") + [ball((1.4, 0, -4), (3.8, 3.2, 3.0), "steel", group="bowl", gloss=0.5), ball((1.4, 1.2, -2.6), (2.8, 2.6, 1.2), "black", group="inside")]


def fist():
    knuckles = [part for k, x in enumerate((-5.0, -1.7, 1.6, 4.9)) for part in limb((x, 3.4, 3.6), (x, 4.6, -1.6), 2.1, 1.9, "skin", group="finger%d" % k)]
    return [block((0, -0.5, 1), (12.6, 7, 8.6), "skin", group="hand", bias=-0.06), cone((0.4, 0, -12), (0.4, 0, -3.4), 4.9, 4.5, "linen", group="wrap", paint=lambda x, y, z: np.where((z * 3) % 1 < 0.2, -0.2, 0))] + knuckles + limb((-6.0, 4.4, -3.4), (2.6, 6.4, -3.0), 1.9, 1.7, "skin", group="thumb", bias=0.05)


def teeth():
    return [part for up in (1, -1) for part in limb((-9, 0, 8.6 * up), (9, 0, 8.6 * up), 2.7, 2.7, "wine", group="gum%d" % up)
            + [cone((x, 1, 7.4 * up), (x, 1, 1.2 * up), 2.3, 0.5, "bone", gloss=0.4, group="tooth%d %d" % (x, up)) for x in (-7.8, -2.6, 2.6, 7.8)]]


ITEMS = {
    "bare_hands_1": lambda: picture(fist(), 1.05, (0, 2)), "teeth_1": lambda: picture(teeth(), 1.05),
    "long_sword_1": lambda: weapon(held.sword(length=20, width=2.4), 1.0, 8.5), "dagger_1": lambda: weapon(held.sword(length=12, width=2.2, hilt="copper"), 1.1, 4.8),
    "hand_axe_1": lambda: weapon(held.axe(length=16), 1.15, 7.4), "great_axe_1": lambda: weapon(held.axe(length=22, both=True), 1.05, 9.6), "mace_1": lambda: weapon(held.mace(), 1.3, 7.6),
    "shepherds_crook_1": lambda: weapon(held.crook(), 1.0, 3.0), "staff_1": lambda: weapon(held.staff(), 1.0, 4.6), "short_bow_1": lambda: picture(held.bow(), 1.25, (2.5, -1), turn(y=24) @ turn(z=-90), pitch=4),
    "pickaxe_iron_1": lambda: pickaxe("steel"), "pickaxe_silver_1": lambda: pickaxe("ash"), "pickaxe_corundum_1": lambda: pickaxe("red"),
    "pickaxe_iron_outline": lambda: outline(pickaxe("steel"), "steel"), "pickaxe_silver_outline": lambda: outline(pickaxe("ash"), "ash"), "pickaxe_corundum_outline": lambda: outline(pickaxe("red"), "red"),
    "shovel_1": lambda: weapon(held.shovel(), 1.25, 6.6), "torch_1": lambda: weapon(held.torch_(), 1.25, 8.4),
    "wooden_buckler_1": lambda: picture(held.buckler(), 1.9), "steel_shield_1": lambda: picture(held.buckler("blue", "gold"), 1.9), "quiver_1": lambda: picture(quiver(), 1.05, rotation=turn(y=28)),
    "leather_armor_1": lambda: picture(armour("wood", "clay"), 1.05, (0, 0.5)), "chain_armor_1": lambda: picture(armour("steel", "gold"), 1.05, (0, 0.5)), "helmet_1": lambda: picture(helmet(), 1.15, (0, -0.5)), "leather_cap_1": lambda: picture(helmet("wood"), 1.15, (0, -0.5)),
    "boots_1": lambda: picture(boots(), 1.15, (-1, 0)), "gloves_1": lambda: picture(gloves(), 1.12), "belt_1": lambda: picture(belt(), 1.15, (0, 1)), "cloak_1": lambda: picture(cloak(), 1.08, (0, 1)), "shirt_1": lambda: picture(shirt(), 1.0, (0, 1)),
    "ring_1": lambda: picture(ring("gold", "red"), 1.15, (0, -1)), "ring_2": lambda: picture(ring("ash", "blue"), 1.15, (0, -1)), "ring_3": lambda: picture(ring("copper", "green"), 1.15, (0, -1)), "ring_4": lambda: picture(ring("black", "violet"), 1.15, (0, -1)),
    "necklace_1": lambda: picture(necklace("gold", "teal"), 1.08, (0, 1.5)), "necklace_2": lambda: picture(necklace("ash", "red"), 1.08, (0, 1.5)), "necklace_3": lambda: picture(necklace("bone", "violet", True), 1.08, (0, 1.5)),
    "healing_1": lambda: picture(potion("red"), 1.05), "mana_1": lambda: picture(potion("blue"), 1.05), "antidote_1": lambda: picture(potion("slime", "tall"), 1.05), "tonic_1": lambda: picture(potion("violet", "cone"), 1.05),
    "bread_loaf_1": lambda: picture(bread(), 1.15, pitch=26), "moldy_bread_1": lambda: picture(bread(True), 1.15, pitch=26), "cheese_1": lambda: picture(cheese(), 1.2, pitch=26, heading=-18), "apple_1": lambda: picture(apple(), 1.15),
    "amethyst_1": lambda: picture(gem("violet", 8.4), 1.15, (0, 2)), "emerald_1": lambda: picture(gem("green", 8.0, cut="tall"), 1.1), "sapphire_1": lambda: picture(gem("blue", 8.4), 1.15, (0, 2)), "ruby_1": lambda: picture(gem("red", 8.4), 1.15, (0, 2)), "diamond_1": lambda: picture(gem("ice", 8.4), 1.15, (0, 2)),
    "book_1": lambda: picture(book("wine"), 1.1, heading=14),
    "recipe_1": lambda: picture(scroll(), 1.12), "note_1": lambda: picture(scroll("blue"), 1.12), "iron_ore_1": lambda: picture(ORES["iron"](), 1.15, (0, 1)), "silver_ore_1": lambda: picture(ORES["silver"](), 1.1, (0, 2)), "corundum_ore_1": lambda: picture(ORES["corundum"](), 1.1),
    "moonstones_1": lambda: picture(gem("ice", 4.6, (-5.4, 0, -3)) + gem("teal", 4.2, (5.2, 1, -4)) + gem("violet", 4.6, (0, -1, 5)), 1.15), "gold_1": lambda: picture(coins(), 1.12, pitch=30), "key_1": lambda: picture(key(), 1.2, (0, 0), turn(y=45), pitch=4), "lute_1": lambda: picture(lute(), 1.1, (-1, -1), turn(y=34)),
    "satchel_1": lambda: picture(satchel(), 1.12), "herb_1": lambda: picture(herb(), 1.2, (0, 1)), "orb_1": lambda: picture(orb(), 1.1), "lantern_1": lambda: picture(lantern(), 1.12), "charm_1": lambda: picture(charm(), 1.15), "bucket_1": lambda: picture(bucket(), 1.08, (0, -1), pitch=26), "milk_bucket_1": lambda: picture(bucket("linen"), 1.08, (0, -1), pitch=26),
    "fleece_1": lambda: picture(cloak("linen"), 1.08, (0, 1)), "glow_sap_1": lambda: picture(bucket("glow"), 1.08, (0, -1), pitch=26), "beans_1": lambda: picture(beans(), 1.15), "lamb_follow_1": lambda: picture(tuft(), 1.2),
    "gel_bucket_1": lambda: picture(bucket("slime"), 1.08, (0, -1), pitch=26), "arrows_1": lambda: picture(arrows(), 1.0, rotation=turn(y=38)), "blunt_arrows_1": lambda: picture(arrows(True), 1.0, rotation=turn(y=38)), "flute_1": lambda: picture(flute(), 1.1, rotation=turn(y=48)),
    "tabor_1": lambda: picture(tabor(), 1.05, (-1, 0), pitch=26), "trumpet_1": lambda: picture(trumpet(), 1.1, rotation=turn(y=48)), "shawm_1": lambda: picture(shawm(), 1.1, rotation=turn(y=48)),
    "elder_stone_1": lambda: picture(ORES["elder"](), 1.15, (0, 1)), "manatite_1": lambda: picture(ORES["manatite"](), 1.1, (0, 1)), "codex_1": lambda: picture(book("black", "ice"), 1.1, heading=14), "moldy_book_1": lambda: picture(book("dirt", "slime"), 1.1, heading=14),
    "spear_1": lambda: weapon(held.spear(), 0.72, 0), "rolling_pin_1": lambda: weapon(held.rolling_pin(), 1.3, 9.6), "umbrella_1": lambda: weapon(held.umbrella(), 1.25, 10.6), "baton_1": lambda: weapon(held.baton(), 1.4, 8.6),
    "stage_hook_1": lambda: weapon(held.crook("wine"), 1.0, 3.0), "lullaby_1": lambda: weapon(held.staff("ice"), 1.0, 4.6), "red_pencil_1": lambda: weapon(pencil(), 1.1), "moon_on_a_string_1": lambda: picture(moon(), 1.15, (-1, 1)),
    "claim_ticket_1": lambda: picture(ticket(), 1.1, rotation=turn(y=-14)), "moth_eaten_cloak_1": lambda: eaten(picture(cloak("ash"), 1.08, (0, 1))), "knee_book_1": lambda: picture(book("green", "linen"), 1.1, heading=14),
    "ladle_1": lambda: picture(ladle(), 1.1, (0, 0), rotation=turn(y=38)),
    **{f"spellbook_{name}_1": lambda look=look: spell_book(*look) for name, look in SPELL_BOOKS.items()},
    **{f"lore_{name}_1": lambda look=look: spell_book(*look) for name, look in LORE_BOOKS.items()},
    **{f"{name}_locket_1": lambda look=look: picture(necklace(*look), 1.08, (0, 1.5)) for name, look in {"ember": ("copper", "fire"), "frost": ("ash", "ice"), "humming": ("black", "wine")}.items()},
    "gold_necklace_1": lambda: picture(necklace("gold", "red"), 1.08, (0, 1.5)),
    "duskfang_1": lambda: weapon(held.sword("violet", length=12, width=2.2, hilt="black"), 1.1, 4.8), "vermis_1": lambda: weapon(held.sword("teal", length=20, width=2.4, hilt="copper"), 1.0, 8.5),
    "abbermantus_1": lambda: weapon(held.axe("violet", length=22, both=True), 1.05, 9.6), "planar_slag_1": lambda: picture(ORES["slag"](), 1.1, (0, 1)),
    "wayfarer_boots_1": lambda: picture(boots("teal"), 1.15, (-1, 0)), "wayfarer_gloves_1": lambda: picture(gloves("teal"), 1.12), "wayfarer_cap_1": lambda: picture(helmet("teal"), 1.15, (0, -0.5)),
    "blank_item": lambda: np.zeros((32, 32, 4), np.uint8),
}


def make():
    for name, draw in ITEMS.items():
        save("Items/" + name, draw())
    save_sheet("Items/item_potions_sheet_atlas1", flame_sheet(), 8)
    save("Effects/little_moon_1", picture(moon(False), 0.5, size=12))
    save("Effects/table_lantern_1", picture(lantern(), 0.5, size=16))
