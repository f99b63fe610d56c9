"""What spells and abilities leave on the field: pictures that lie, stand or float, made from the signs of the emblems."""
import numpy as np
import emblems
from effects import recoloured, template
from animations import clip, write
from files import over, save_sheet
from palette import tone
from props import HEARTH, flame, shot
from solid import ball, block, cone, limb, turn
from texture import paint

SIZE = {"small": 32, "tall": 64, "wide": 96}


FRAMES = 8

# What lies on the ground, seen at an angle as the ground is
LYING = {"ward_arcane_undertow", "ward_arcane_eddy_1", "ward_arcane_eddy_2", "ward_defensive", "ward_holy", "ward_poison", "seismic_rift", "crevice", "rift", "rift_pulse",
         "nova", "mire", "ripple_pulse"}
TURNING = {"ward_arcane_undertow", "ward_arcane_eddy_1", "ward_arcane_eddy_2", "mire", "leech", "nova", "blink"}


def at(size, sign, part=0.0, name=""):
    """A sign, drawn as finely on a larger picture. `part` of its round has passed: it turns, flickers or glows."""
    kept = emblems.X, emblems.Y, emblems.FAR, emblems.WAY
    y, x = (np.mgrid[0:size, 0:size] - (size - 1) / 2) * 31 / size
    around = 2 * np.pi * part
    if name in LYING:
        y = y / 0.6
    if name in TURNING:
        x, y = x * np.cos(around) - y * np.sin(around), x * np.sin(around) + y * np.cos(around)
    emblems.X, emblems.Y = x, y
    emblems.FAR, emblems.WAY = np.hypot(emblems.X, emblems.Y), np.arctan2(-emblems.Y, emblems.X)
    try:
        return sign() * (1 + 0.14 * np.sin(around) * (name not in TURNING))
    finally:
        emblems.X, emblems.Y, emblems.FAR, emblems.WAY = kept


def shining(sign, ramp, strength=1.0):
    """Without an edge: light has none."""
    picture = np.zeros((*sign.shape, 4), np.uint8)
    for least, step, alpha in ((0.12, 3, 70), (0.35, 4, 130), (0.7, 5, 190), (1.05, 6, 235)):
        picture[sign >= least] = (*tone(ramp, step), int(alpha * strength))
    return picture


def minister(part):
    """A tall robe without a face, between two spread wings, above the ground."""
    lift = 9 + 1.2 * np.sin(2 * np.pi * part)
    bodies = [cone((0, 0, lift), (0, 0, lift + 24), 8.5, 3.6, "linen", flat=0.7, group="robe", paint=lambda x, y, z: 0.1 * np.sin(np.arctan2(x, y) * 11)), ball((0, 0, lift + 24), (4.6, 3.4, 3.0), "linen", group="shoulders"),
              ball((0, 0.6, lift + 29.5), (3.8, 3.6, 4.4), "linen", group="hood", bias=0.06), ball((0, 2.6, lift + 29.0), (2.4, 2.0, 3.0), "black", group="face", bias=-0.2)]
    for s in (1, -1):
        for k in range(6):
            tip = np.array([(14 + 2.2 * k) * s, -2, lift + 34 - 5.2 * k + 2.2 * np.sin(2 * np.pi * part + 0.4)])
            bodies.append(cone((3.5 * s, -2.4, lift + 23 - 0.8 * k), tip, 2.0, 0.7, "gold", flat=0.4, group="wing%d%d" % (s, k), bias=0.12 - 0.03 * k))
        bodies += limb((5.0 * s, 0.6, lift + 22), (4.2 * s, 5.0, lift + 15), 1.6, 1.2, "linen", group="arm%d" % s)
    return shot(bodies + limb((0, 6, lift + 4), (0, 6, lift + 21), 0.8, 0.8, "gold", group="sword", bias=0.2) + limb((-3, 6, lift + 18), (3, 6, lift + 18), 0.7, 0.7, "gold", group="sword", bias=0.2), 64, 64, foot=(32, 9), shadow=(8, 4))


def ice_block(part):
    glint = lambda x, y, z: np.where(np.abs((x + z) * 1.6 - 3.4 * np.cos(np.pi * part)) < 0.22, 0.22, 0)
    return shot([block((0, 0, 13), (24, 19, 26), "ice", group="ice", gloss=0.3, paint=glint), block((-9, 8, 4), (8, 7, 8), "ice", group="chip", bias=0.06), ball((7, 9.6, 18), (3, 1, 3), "ice", group="bubble", bias=0.14)], 32, 48, foot=(16, 10), shadow=(14, 7))


def hourglass(part):
    sand = (part * 6) % 6
    bodies = [block((0, 0, z), (18, 14, 3), "wood", group="plate%d" % z) for z in (7, 35)] + limb((-7, 3, 8), (-7, 3, 34), 1.0, 1.0, "wood", group="post") + limb((7, 3, 8), (7, 3, 34), 1.0, 1.0, "wood", group="post")
    bodies += [cone((0, 0, 9), (0, 0, 21), 6.4, 1.2, "ice", group="lower", gloss=0.3), cone((0, 0, 21), (0, 0, 33), 1.2, 6.4, "ice", group="upper", gloss=0.3),
               cone((0, 3.4, 9), (0, 3.4, 12 + sand), 4.4, 0.6, "gold", group="heap", bias=0.1), cone((0, 3.4, 23), (0, 3.4, 31 - sand), 1.0, 4.2 - 0.4 * sand, "gold", group="rest", bias=0.1)]
    return shot(bodies, 32, 64, foot=(16, 10), shadow=(10, 5))


def grown(bodies, size):
    return [body.placed(np.eye(3) * size, np.zeros(3)) for body in bodies]


def bats(part):
    """Three that flutter, each in its own beat."""
    bodies = []
    for k, (x, y, z) in enumerate(((-9, 0, 14), (7, -3, 23), (10, 4, 8))):
        beat = np.sin(2 * np.pi * (part * 2 + k / 3))
        bodies += [ball((x, y, z), (1.9, 1.9, 2.3), "fur", group="bat%d" % k), ball((x + 0.9, y + 1, z + 2.2), 1.5, "fur", group="bat%d" % k, bias=0.1)]
        for s in (1, -1):
            bodies += [cone((x + 1.2 * s, y, z + 0.6), (x + 7 * s, y, z + 1 + 4 * beat), 2.2, 0.5, "ash", flat=0.3, group="wing%d%d" % (k, s), bias=-0.2)]
    return shot(grown(bodies, 1.5), 64, 64, foot=(32, 9))


def rats(part):
    """Three that run one behind the other."""
    bodies = []
    for k, (x, y) in enumerate(((-11, 1), (2, -5), (8, 5))):
        hop = abs(np.sin(2 * np.pi * (part * 2 + k / 3)))
        bodies += [ball((x, y, 2.6 + hop), (4.2, 2.2, 2.2), "fur", group="rat%d" % k), ball((x + 4.2, y, 3.2 + hop), (2.2, 1.7, 1.6), "fur", group="rat%d" % k, bias=0.1),
                   ball((x + 3.2, y - 1, 5 + hop), 1.0, "skin", group="ear%d" % k)] + limb((x - 4, y, 2.4), (x - 9, y, 3 + 2 * hop), 0.6, 0.4, "skin", group="tail%d" % k)
    return shot(grown(bodies, 1.5), 64, 48, foot=(32, 15), shadow=(22, 6))


def boulders(part):
    """Three that tumble as they fall."""
    bodies = []
    for k, (x, z, wide) in enumerate(((-8, 12, 11), (6, 24, 12), (9, 7, 8))):
        roll = turn(x=90 * part + 40 * k, y=25 * k, z=30)
        bodies += [block((x, 0, z), (wide, wide * 0.9, wide * 0.8), "rock", rotation=roll, group="rock%d" % k), ball((x, 0, z), wide * 0.56, "rock", group="rock%d" % k)]
    return shot(bodies, 48, 48, foot=(24, 8))


def grasp(part):
    """A hand of earth closes round somebody."""
    shut = 2.2 * np.sin(np.pi * part)
    bodies = [ball((0, -6, 1), (13, 6, 2.5), "earth", group="mound"), ball((0, 9, 0), (12, 4, 2.2), "earth", group="mound front")]
    for k, (x, y, high) in enumerate(((-12, 0, 17), (-7, -7, 22), (1, -9, 23), (9, -6, 20), (12, 4, 14))):
        knuckle = np.array([x * 1.08, y, high * 0.6])
        bodies += limb((x, y, 0), knuckle, 3.2, 2.6, "earth", group="finger%d" % k) + limb(knuckle, (x * 0.62 - np.sign(x) * shut, y * 0.6, high), 2.6, 1.3, "earth", group="finger%d" % k, bias=0.05)
    return shot(bodies, 48, 48, foot=(24, 12))


def dark_arms(part):
    """Arms of shadow that rise from the ground and sway."""
    bodies = [ball((0, 0, 0), (12, 8, 1.2), "black", group="pool")]
    for k in range(5):
        way = 2 * np.pi * k / 5 + 0.4
        foot, sway = np.array([9 * np.cos(way), 6 * np.sin(way), 0]), 2 * np.sin(2 * np.pi * (part + k / 5))
        bend = foot * 1.2 + (sway, 0, 11)
        tip = foot * 0.3 + (sway * 1.6, 0, 20 + 2 * (k % 2))
        bodies += limb(foot, bend, 2.3, 1.8, "violet", group="arm%d" % k, bias=-0.35) + limb(bend, tip, 1.8, 0.6, "violet", group="arm%d" % k, bias=-0.25)
    return shot(bodies, 48, 48, foot=(24, 12))


def ice_spikes(part):
    """They stand round the place from which they have broken."""
    bodies = [ball((0, 0, 0), (12, 7, 1.4), "ice", group="rime", bias=-0.1)]
    for k in range(9):
        way = 2 * np.pi * k / 9 + 0.3
        out = np.array([10 * np.cos(way), 6.5 * np.sin(way), 0])
        bodies += [cone(out, out * 1.35 + (0, 0, 13 + 5 * np.sin(k * 2.1)), 2.5, 0.2, "ice", group="spike%d" % k, gloss=0.3, bias=0.05 * np.sin(2 * np.pi * part + k))]
    return shot(bodies, 48, 48, foot=(24, 12))


def force_wall(part):
    """A tall wave of air that bends what lies behind it, brightest at its rim."""
    y, x = np.mgrid[0:64, 0:32] + 0.5
    along = (y - 32) / 30
    bow = 9 + 13 * np.sqrt(np.clip(1 - along ** 2, 0, 1))
    behind = bow - x
    ripple = 0.5 + 0.5 * np.sin(behind * 0.9 - 2 * np.pi * part)
    heat = np.where((np.abs(along) < 1) & (behind > -1), np.exp(-np.clip(behind, 0, None) / 5) * (0.75 + 0.5 * ripple) * (1 - along ** 4), 0)
    return shining(heat * 1.25, "ice")


def shadow_tide(part):
    """A front of darkness as high as the field, with torn fingers before it."""
    y, x = np.mgrid[0:192, 0:96] + 0.5
    front = 78 + 7 * np.sin(y * 0.11 + 2 * np.pi * part) + 5 * np.sin(y * 0.31 - 2 * np.pi * part) + 3 * np.sin(y * 0.71)
    behind = front - x
    ends = np.clip(np.minimum(y, 192 - y) / 26, 0, 1)
    picture = np.zeros((192, 96, 4), np.uint8)
    for least, most, ramp, step, alpha in ((0, 4, "violet", 4, 220), (4, 10, "violet", 2, 225), (10, 26, "violet", 1, 215), (26, 80, "black", 0, 190)):
        there = (behind >= least) & (behind < most)
        fade = ends * np.clip((80 - behind) / 45, 0, 1)
        picture[there] = np.dstack([np.full(y.shape, part_) for part_ in tone(ramp, step)] + [alpha * fade])[there].astype(np.uint8)
    return picture


def beams(ramp):
    """Light that falls on a place: wide above, and gone before it has an end."""
    def drawn(part):
        y, x = np.mgrid[0:64, 0:32] + 0.5
        height = (60 - y) / 60
        half = 8 + 4 * height
        rays = 0.55 + 0.45 * np.sin((x - 16) / half * 9 + 2 * np.pi * part)
        heat = np.where(height >= 0, np.clip(1.25 - np.abs(x - 16) / half, 0, 1) * rays * np.clip(1.5 * (1 - height), 0, 1), 0)
        foot = np.clip(1.3 - np.hypot((x - 16) / 11, (y - 57) / 5), 0, 1)
        return shining(np.maximum(heat, foot) * 1.1, ramp)
    return drawn


def mending(part):
    """Sparks rise round somebody out of a light on the floor."""
    y, x = np.mgrid[0:48, 0:48] + 0.5
    light = 1 - np.hypot((x - 24) / 22, (y - 37) / 9)
    picture = shining(np.clip(light, 0, 1) * 0.75, "glow", 0.8)
    for k in range(11):
        life = (part + k * 0.382) % 1
        way = k * 2.39996
        column, row = int(24 + (17 - 5 * life) * np.cos(way + life)), int(38 + 6 * np.sin(way) - 30 * life)
        size = 2 if 0.15 < life < 0.6 and k % 3 else 1
        colour = (*tone("glow", 6 if life < 0.6 else 5), 255 if life < 0.75 else 140)
        for d in range(-size + 1, size):
            picture[np.clip(row + d, 0, 47), column] = picture[np.clip(row, 0, 47), column + d] = colour
    return picture


def lightning(width, height, forks, thick, seed):
    """Another way down at every moment, white within; thinner ones leave it and end in the air."""
    def drawn(part):
        rng = np.random.default_rng(seed + int(part * FRAMES))
        y, x = np.mgrid[0:height, 0:width] + 0.5
        light = np.zeros((height, width))

        def strike(at, goal, thick, left):
            count = max(2, int(np.hypot(*(goal - at)) / 9))
            for k in range(count):
                to = at + (goal - at) / (count - k) + rng.uniform(-6, 6, 2) * (k < count - 1) * (1, 0.4)
                along = np.clip(((x - at[0]) * (to[0] - at[0]) + (y - at[1]) * (to[1] - at[1])) / max(((to - at) ** 2).sum(), 0.1), 0, 1)
                np.maximum(light, thick - np.hypot(x - at[0] - along * (to[0] - at[0]), y - at[1] - along * (to[1] - at[1])), out=light)
                at = to
                if left and rng.random() < 0.4:
                    strike(at, at + (rng.choice([-1, 1]) * rng.uniform(9, 22), rng.uniform(8, 24)), thick * 0.62, 0)

        for k in range(forks):
            strike(np.array([width / 2 + rng.uniform(-10, 10), 1]), np.array([width / 2 + (k - (forks - 1) / 2) * 9, height - 9]), thick, 1)
        picture = np.zeros((height, width, 4), np.uint8)
        for least, step, alpha in ((0.05, 4, 70), (0.3, 5, 150), (0.52, 6, 255)):
            picture[light > least * thick] = (*tone("gold", step), alpha)
        picture[light > 0.76 * thick] = 255
        return picture
    return drawn


def fires(width, height, size, tongues, ramp="fire"):
    return lambda part: recoloured(flame(width, height, (width // 2, 8), int(part * FRAMES), size=size, tongues=tongues), "fire", ramp)


JET = ((0, 0, 34, 5.0), (-6, 1, 20, 4.4), (6, 1, 22, 4.4), (-11, 3, 11, 3.4), (11, 3, 10, 3.4), (0, -1, 14, 9))       # out of a crack


def fumes(part):
    """Heavy clouds that cover the floor and well up in turns; bubbles burst in them."""
    rng = np.random.default_rng(6)
    y, x = np.mgrid[0:64, 0:96] + 0.5
    high = np.full((64, 96), -1.0)
    for k in range(13):
        way, reach = k * 2.39996, np.sqrt((k + 0.5) / 13)
        column, row = 48 + 31 * reach * np.cos(way), 37 + 15 * reach * np.sin(way)
        wide = rng.uniform(12, 17) * (1 + 0.12 * np.sin(2 * np.pi * part + k * 1.7))
        far = np.hypot(x - column, (y - row) * 1.35) / wide
        lit = np.sqrt(np.clip(1 - far ** 2, 0, 1)) - 0.35 * (x - column) / wide * 0.7 - 0.5 * (y - row) / wide
        high = np.where(far < 1, np.maximum(high, lit), high)
    there = high > -0.9
    picture = paint(np.where(there, np.clip(np.floor(high * 3.4 + 1.6), 1, 5), -1).astype(int), "slime")
    picture[there, 3] = 165
    rim = there & ~(np.roll(there, 1, 0) & np.roll(there, -1, 0) & np.roll(there, 1, 1) & np.roll(there, -1, 1))
    picture[rim] = (*tone("slime", 1), 150)
    for k in range(9):
        age = (part + k / 9) % 1
        column, row, size = int(48 + 30 * np.cos(k * 2.4)), int(36 + 14 * np.sin(k * 2.4) - 7 * age), 1 + int(2.6 * age)
        ring = np.abs(np.hypot(x - column, y - row) - size) < 0.7
        picture[ring] = (*tone("slime", 6), 230 if age < 0.85 else 110)
    return picture


def thread(picture, start, end, sag, colour):
    """From one point to another, one pixel thick, hanging by `sag`."""
    count = int(max(abs(end[0] - start[0]), abs(end[1] - start[1]), 1))
    for k in range(count + 1):
        part = k / count
        x, y = start[0] + (end[0] - start[0]) * part, start[1] + (end[1] - start[1]) * part + 4 * sag * part * (1 - part)
        picture[int(round(y)), int(round(x))] = colour


def web(part):
    """Spun over somebody and fastened to the floor around; a glint runs along its threads."""
    middle = np.array([23.5, 25.0])
    ends = [np.array(end) for end in ((4, 34), (6, 20), (15, 10), (30, 8), (41, 17), (44, 32), (34, 41), (15, 42))]
    lines, shade = np.zeros((48, 48, 4), np.uint8), np.zeros((48, 48, 4), np.uint8)
    for k, end in enumerate(ends):
        after = ends[(k + 1) % len(ends)]
        for out in (0.28, 0.52, 0.78):
            a, b = middle + (end - middle) * out, middle + (after - middle) * (out - 0.03)
            inward = (middle - (a + b) / 2) * 0.16
            thread(lines, a, (a + b) / 2 + inward, 0, (*tone("linen", 5), 205))
            thread(lines, (a + b) / 2 + inward, b, 0, (*tone("linen", 5), 205))
    for k, end in enumerate(ends):
        thread(lines, middle, end, 0.5, (*tone("linen", 6), 225))
        glint = middle + (end - middle) * ((part + k * 0.37) % 1)
        lines[int(glint[1]), int(glint[0])] = (255, 255, 255, 255)
        lines[int(end[1]), int(end[0]) - 1:int(end[0]) + 2] = (*tone("linen", 4), 255)
    shade[1:][lines[:-1, :, 3] > 0] = (*tone("black", 0), 90)
    return over(shade, lines)


def cleft(width, height, seed, ramp, glow=None):
    """The ground has broken: a jagged gap with branches, its far wall in sight, crumbs at its rim, and perhaps something that glows in it."""
    rng = np.random.default_rng(seed)
    y, x = np.mgrid[0:height, 0:width] + 0.5
    gap = np.full((height, width), -9.0)

    def tear(at, way, length, wide):
        """Ever narrower, in sharp turns; branches leave at the turns."""
        steps = max(2, int(length / 7))
        for k in range(steps):
            bend = way + rng.uniform(-0.75, 0.75)
            to = at + np.array([np.cos(bend), np.sin(bend) * 0.6]) * length / steps
            along = np.clip(((x - at[0]) * (to[0] - at[0]) + (y - at[1]) * (to[1] - at[1])) / max(((to - at) ** 2).sum(), 0.1), 0, 1)
            thick = wide * (1 - (k + along) / steps) ** 0.7
            np.maximum(gap, thick - np.hypot(x - at[0] - along * (to[0] - at[0]), (y - at[1] - along * (to[1] - at[1])) * 1.25), out=gap)
            at = to
            if wide > 2 and k:
                tear(at, bend + rng.choice([-1, 1]) * rng.uniform(0.8, 1.3), length * rng.uniform(0.3, 0.5), wide * 0.5)

    middle = np.array([width / 2, height / 2])
    for way in (0.2, np.pi + 0.1):
        tear(middle, way, width * 0.47, 4.4)
    open_ = gap > 0
    crumbs = rng.integers((2, 2), (height - 2, width - 2), (60, 2))

    def drawn(part):
        picture = np.zeros((height, width, 4), np.uint8)
        picture[(gap > -1.6) & ~open_] = (*tone("black", 0), 70)
        lower = np.roll(open_, 1, 0) & ~open_
        picture[lower] = (*tone(ramp, 5), 230)                                      # light catches the near edge
        picture[open_] = (*tone("black", 0), 255)
        for deep, step in ((1, 3), (2, 2)):
            picture[open_ & ~np.roll(open_, deep, 0)] = (*tone(ramp, step), 255)      # the far wall
        if glow:
            heat = gap + 0.5 * np.sin(2 * np.pi * part + x * 0.35)
            for least, step in ((1.3, 2), (1.9, 3), (2.5, 4), (3.0, 5)):
                picture[open_ & np.roll(open_, 2, 0) & (heat > least)] = (*tone(glow, step), 255)
        for row, column in crumbs:
            if -5 < gap[row, column] < -1.5:
                picture[row, column] = (*tone(ramp, 4), 255)
                picture[row + 1, column] = (*tone("black", 0), 110)
        return picture

    return drawn


# These have a body. Where they stand in their pictures, from the lower left corner
BODIES = {"minister": (minister, (32, 16)), "ice_block": (ice_block, (16, 16)), "time": (hourglass, (16, 24)), "force_wall": (force_wall, (16, 32)),
          "swarm_bats": (bats, (32, 32)), "swarm_rats": (rats, (32, 20)), "rocks": (boulders, (24, 24)), "grasp": (grasp, (24, 18)), "embrace": (dark_arms, (24, 18)),
          "spikes": (ice_spikes, (24, 18)), "web": (web, (24, 24)),
          "seismic_rift": (cleft(96, 64, 8, "earth", "fire"), (48, 32)), "crevice": (cleft(64, 48, 2, "rock"), (32, 24)), "rift": (cleft(64, 48, 3, "violet", "violet"), (32, 24)), "shadow_tide": (shadow_tide, (48, 96)), "summon_beams": (beams("glow"), (16, 8)),
          "holy_light": (beams("gold"), (16, 8)), "bolt": (lightning(64, 160, 1, 4.2, 40), (32, 12)), "mending": (mending, (24, 21)), "shock": (lightning(48, 48, 2, 2.8, 61), (24, 16)), "ward_poison": (fumes, (48, 28)),
          "flame": (fires(32, 48, 1.8, HEARTH), (16, 16)), "mana_flame": (fires(32, 48, 1.8, HEARTH, "blue"), (16, 16)), "vent": (fires(64, 96, 1.6, JET), (32, 24))}


# Pictures that several parts of the game name. name: size, ramp, light, sign
MARKS = {
    "ward_arcane_undertow": ("wide", "lake", "#7090c0", lambda: emblems.most(emblems.waves(5), emblems.spiral(1) * 0.6)),
    "ward_arcane_eddy_1": ("wide", "violet", "#b090ff", lambda: emblems.spiral(3)), "ward_arcane_eddy_2": ("wide", "wine", "#c06080", lambda: emblems.spiral(3)[:, ::-1]),
    "ward_defensive": ("wide", "gold", "#ffd080", lambda: emblems.most(emblems.ring(12, 1.2), emblems.ring(9, 0.8), emblems.shield() * 0.45)),
    "ward_holy": ("wide", "gold", "#fff0b0", lambda: emblems.most(emblems.ring(13, 1.2), emblems.cross() * (emblems.FAR < 10) * 0.8, emblems.sun() * 0.5)),
    "ward_poison": ("wide", "slime", "#90e060", None),
    "seismic_rift": ("wide", "clay", "#c08050", None),
    "crevice": ("tall", "black", None, None), "rift": ("tall", "violet", "#b060ff", None),
    "rift_pulse": ("wide", "violet", "#b060ff", lambda: emblems.ring(11, 2)), "destabilize": ("tall", "red", "#ff6050", lambda: emblems.burst(9)),
    "web": ("tall", "linen", None, None), "ice_block": ("tall", "ice", "#b0e0ff", None),
    "bonds": ("tall", "clay", None, lambda: emblems.chain()), "grasp": ("tall", "earth", None, None),
    "holy_light": ("tall", "gold", "#fff0b0", None), "shadow_tide": ("wide", "violet", None, None),
    "nova": ("wide", "fire", "#ffd060", lambda: emblems.most(emblems.burst(14), emblems.ring(12, 1.2))),
    "vent": ("tall", "fire", "#ff8030", None), "rocks": ("tall", "rock", None, None),
    "spikes": ("tall", "ice", "#b0e0ff", None), "force_wall": ("tall", "ice", "#90c0ff", None), "bolt": ("tall", "gold", "#fff080", None), "shock": ("tall", "gold", "#fff080", None),
    "mending": ("tall", "glow", "#a0ffd0", None),
    "leech": ("tall", "red", "#ff5050", lambda: emblems.spiral(2)), "blink": ("tall", "ice", "#b090ff", lambda: emblems.most(emblems.ring(11, 1.4), emblems.ring(6, 1.2))),
    "time": ("tall", "gold", "#ffe090", None), "mire": ("tall", "lake", "#6070c0", lambda: emblems.spiral(2)), "analysis": ("tall", "gold", "#ffe090", lambda: emblems.most(emblems.eye(), emblems.ring(13, 0.9))),
    "enchanted": ("tall", "gold", "#ffe0a0", lambda: emblems.most(emblems.ring(11, 1), emblems.burst(8, 9))), "embrace": ("tall", "violet", "#8050c0", None),
    "swarm_bats": ("tall", "fur", None, None), "swarm_rats": ("tall", "fur", None, None),
    "ripple_pulse": ("tall", "ice", "#b0d0ff", lambda: emblems.most(emblems.ring(12, 1.4), emblems.ring(7, 1))),
    "summon_beams": ("small", "glow", "#a0ffd0", None),
    "minister": ("wide", "gold", "#fff0b0", None), "flame": ("tall", "fire", "#ff8030", None),
    "mana_flame": ("tall", "blue", "#6080ff", None),
}

# These vanish by themselves; those stand in the way for some rounds.
PASSING = {"ripple_pulse", "rift_pulse"}
SOLID = {"ice_block", "wander_wall"}

# These cover whom they meet; the others lie or stand behind.
ABOVE = {"web", "mending", "summon_beams", "swarm_bats", "rocks", "force_wall", "shadow_tide"}

# The auras of worn things
AURAS = {"emberglow": ("fire", "#ff9a40"), "frostbreath": ("ice", "#a0d0ff"), "dreadhum": ("wine", "#a04070"), "mothdust": ("ash", "#b8b0a8")}


def make():
    for name, (size, ramp, light, sign) in MARKS.items():
        parts = [k / FRAMES for k in range(FRAMES)]
        if name in BODIES:
            drawn, pivot = BODIES[name]
            save_sheet(f"Spells/{name}_1", [drawn(part) for part in parts], pivot=pivot)
        else:
            save_sheet(f"Spells/{name}_1", [shining(at(SIZE[size], sign, part, name), ramp) for part in parts])
        look = {"SpriteRenderer": {"sprite": f"Spells/{name}_1_0", "sortingLayer": "Characters", "sortingOrder": 900 if name in ABOVE else -900}, "FadeToNothing": {"enabled": False}, "Animator": {"controller": "Animations/spell"}}
        if name in PASSING:
            look["FadeToNothing"] = {"fadeSpeed": 1.5, "minimumFade": 0, "destroyOnFade": True}
        if light:
            look["PointLight"] = {"color": light, "intensity": 0.7, "range": 3}
        body = {"layer": "MinorObstructions", "components": {"BoxCollider": {"size": [0.9, 0.9]},
                "ObjectTimer": {"objectTimer": 2, "fadeToNothing": "./Look/Picture", "boxCollider2D": "."}}} if name in SOLID else {}
        template(f"{'Effects' if name == 'summon_beams' else 'Spells'}/{name}_1-1", {**body, "children": [{"name": "Look", **({"scale": [0.6, 0.22]} if name == "summon_beams" else {}), "children": [{"name": "Picture", "components": look}]}]})
    write("spell_clip", clip(range(FRAMES), 9, True, {}))
    write("spell", {"class": "AnimatorController", "states": [{"name": "Glow", "clip": "Animations/spell_clip"}]})
    save_sheet("Spells/puncture_effect_1", [shining(np.repeat(np.clip(1.4 - np.abs(np.arange(8) - 3.5) / 2.4, 0, 2)[:, None], 32, 1), "steel")], columns=1, pivot=(0, 4))
    template("Spells/puncture_effect_1-1", {"components": {"SpriteRenderer": {"sprite": "Spells/puncture_effect_1_0", "sortingLayer": "Characters"},
                                                           "FadeToNothing": {"fadeSpeed": 4, "minimumFade": 0, "destroyOnFade": True}}})
    for name, (ramp, light) in AURAS.items():
        save_sheet(f"Spells/aura_{name}_1", [shining(at(96, lambda: emblems.most(emblems.ring(12, 1.6), emblems.spiral(2) * 0.5), k / FRAMES, "ward_arcane_eddy_1"), ramp, 0.8) for k in range(FRAMES)])
        template(f"Auras/{name}_1-1", {"children": [{"name": "Look", "children": [{"name": "Picture", "components": {
            "SpriteRenderer": {"sprite": f"Spells/aura_{name}_1_0", "sortingLayer": "Characters", "sortingOrder": -900}, "FadeToNothing": {"enabled": False, "minimumFade": 0.25, "fadeSpeed": 1}, "Animator": {"controller": "Animations/spell"},
            "PointLight": {"color": light, "intensity": 0.5, "range": 2.5}}}]}]})
