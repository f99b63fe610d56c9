"""Things that are worked, watched out for or harvested: levers, jars, traps, plants, veins of ore."""
import numpy as np
from files import save
from palette import INK, tone
from props import boulder, foliage, mushroom, save_prop, shot
from solid import ball, block, cone, limb, turn


def lever():
    """Off and on: a handle in a block of stone."""
    base = [block((0, 0, 2.2), (15, 8, 4.4), "rock", group="base"), block((0, 0.4, 4.5), (10, 2.2, 0.6), "black", group="slot")]
    arm = lambda x: limb((0, 0, 4), (x, 0, 15), 1.2, 1.0, "steel", group="arm", bias=0.05) + [ball((x, 0, 15.6), 2.3, "red", group="knob", gloss=0.5)]
    return [shot(base + arm(x), 32, 32, foot=(16, 8), shadow=(10, 5)) for x in (-7, 7)]


def jar(light="gold"):
    """An hour of daylight in glass, whole, cracked and broken."""
    body = [cone((0, 0, 0.5), (0, 0, 8), 5.0, 6.2, light, gloss=0.5, group="glass", bias=0.16), ball((0, 0, 8), (6.2, 6.2, 4.2), light, gloss=0.6, group="glass", bias=0.2),
            cone((0, 0, 11), (0, 0, 13.4), 3.2, 3.0, "ice", group="neck"), cone((0, 0, 13), (0, 0, 16), 2.6, 3.0, "wood", group="cork")]
    whole = shot(body, 32, 32, foot=(16, 8), glow=(16, 17, 15, light, 80), shadow=(8, 4))
    cracked = shot([*body, *limb((-3, 6.6, 4), (1.5, 6.9, 8), 0.5, 0.5, "black", group="crack"), *limb((1.5, 6.9, 8), (-1, 6, 11), 0.5, 0.4, "black", group="crack")], 32, 32, foot=(16, 8), glow=(16, 17, 15, "violet", 80), shadow=(8, 4))
    rng = np.random.default_rng(4)
    shards = [block((7.5 * np.cos(a), 5.5 * np.sin(a), 0.9), (3.4, 1.2, 2.6), "ice", rotation=turn(*rng.uniform(0, 90, 3)), group="shard%d" % k, gloss=0.4) for k, a in enumerate(np.arange(0, 6.2, 0.8))]
    broken = shot([ball((0, 0, 0), (6, 4.6, 0.8), light, group="pool", bias=0.3), cone((0, 0, 0.4), (0, 0, 3.4), 3.6, 4.2, "ice", group="foot", bias=0.05), *shards], 32, 32, foot=(16, 9), glow=(16, 23, 14, light, 90))
    return [whole, cracked, broken]


def opera_glasses():
    """On a stand, looking to the left and to the right."""
    def look_to(side):
        tube = lambda y: [cone((-3 * side, y, 20), (6 * side, y, 20.6), 2.0, 2.9, "black", group="tube%d" % y, gloss=0.5), cone((6 * side, y, 20.6), (6.8 * side, y, 20.7), 3.1, 3.1, "gold", group="rim%d" % y, bias=0.1)]
        return [cone((0, 0, 0), (0, 0, 1.6), 5.4, 4.6, "gold", group="foot"), *limb((0, 0, 1), (0, 0, 18), 0.9, 0.9, "gold", group="stand"), *tube(-3), *tube(3)]
    return [shot(look_to(side), 32, 48, foot=(16, 9), shadow=(7, 4)) for side in (-1, 1)]


def ladles():
    """A rack beside a stove."""
    rack = limb((-9, 0, 0), (-9, 0, 25), 1.0, 1.0, "wood", group="left") + limb((9, 0, 0), (9, 0, 25), 1.0, 1.0, "wood", group="right") + limb((-11, 0, 24), (11, 0, 24), 1.0, 1.0, "wood", group="bar", bias=0.05)
    hung = [part for x in (-5, 0, 5) for part in limb((x, 1.6, 22), (x, 1.6, 12), 0.6, 0.6, "steel", group="handle%d" % x) + [ball((x, 2.2, 10), (2.4, 2, 2.2), "steel", group="bowl%d" % x, gloss=0.5)]]
    return [shot(rack + more, 32, 48, foot=(16, 9), shadow=(11, 3)) for more in (hung, [])]


def hat():
    """Somebody has left it upside down, on purpose: with something in it, and empty."""
    felt = [cone((0, 0, 0), (0, 0, 5), 4.4, 5.6, "wine", group="crown"), cone((0, 0, 5), (0, 0, 5.8), 9.4, 9.8, "wine", group="brim", bias=0.08), cone((0, 0, 5.7), (0, 0, 5.9), 5.2, 5.2, "black", group="inside")]
    coins = [ball((x, y, 6.2), (1.5, 1.3, 0.8), "gold", group="coin%d" % k, gloss=0.6, bias=0.2) for k, (x, y) in enumerate(((-2.4, 0), (1.2, 1.6), (2.4, -1.4), (-0.4, -2)))]
    return [shot(felt + more, 32, 32, foot=(16, 9), shadow=(9, 4)) for more in (coins, [])]


def wire():
    """Stones that wait for somebody to stumble."""
    pegs = [part for x in (-12, 12) for part in limb((x, 0, 0), (x, 0, 6), 1.1, 0.8, "wood", group="peg%d" % x)]
    return shot(pegs + limb((-12, 0, 4), (12, 0, 4), 0.45, 0.45, "linen", group="wire", bias=0.1) + boulder(-9, -5, (4, 3.4, 3.4), 401) + boulder(8, -6, (5, 4, 4.4), 402) + boulder(0, -7, (3.2, 3, 2.6), 403), 32, 32, foot=(16, 11))


def plate():
    """A slab that is a little too clean, with holes around it."""
    holes = [ball((x, y, 0.4), (1.5, 1.2, 0.5), "black", group="hole") for x in (-11, 11) for y in (-6, 0, 6)]
    return shot([block((0, 0, 0.3), (17, 15, 1.4), "stonely", group="slab", bias=0.04), *holes], 32, 32, foot=(16, 15))


def danger():
    """A sign over what the party had better walk round."""
    y, x = np.mgrid[0:20, 0:20] + 0.5
    inside = np.minimum((18 - y) / 1.0, (y - 2) * 0.52 - np.abs(x - 10) + 0.4)
    picture = np.zeros((20, 20, 4), np.uint8)
    for least, ramp, step in ((0, "red", 0), (1, "fire", 5), (2.2, "fire", 4)):
        picture[inside > least] = (*tone(ramp, step), 255)
    mark = (np.abs(x - 10) < 1.1) & (((y > 7.5) & (y < 13)) | ((y > 14) & (y < 16)))
    picture[mark & (inside > 1)] = (*INK, 255)
    return picture


def beans():
    """Rows on poles: picked, half grown, nearly ripe, ripe."""
    frames = []
    for grown in (0.0, 0.45, 0.75, 1.0):
        bodies = [part for x in (-7, 0, 7) for part in limb((x, 0, 0), (x * 0.75, 0, 21), 0.8, 0.6, "wood", group="pole%d" % x)]
        for k, x in enumerate((-7, 0, 7)):
            if grown:
                bodies += foliage((x * 0.9, 0, 1 + 9 * grown), (3.6, 3.2, 9 * grown), "leaf", 410 + k, leaf=1.7, count=60, group="row%d" % k)
            if grown == 1:
                bodies += [cone((x * 0.9 + dx, 3.6, z), (x * 0.9 + dx, 3.9, z - 4.4), 0.8, 0.5, "green", group="pod%d%d" % (k, z), bias=0.3) for dx, z in ((-1.6, 9), (1.4, 14), (0, 18))]
        frames.append(shot(bodies, 32, 48, foot=(16, 9), shadow=(11, 4)))
    return frames


def herbs():
    """Healing herbs: cut, half grown, in bloom."""
    frames = []
    for size in (0.35, 0.7, 1.0):
        rng = np.random.default_rng(7)
        bodies = []
        for k, a in enumerate(np.arange(0, 6.2, 0.62)):
            tip = np.array([7 * np.cos(a), 4.5 * np.sin(a), 5 + 6 * rng.uniform(0.6, 1)]) * (size, size, size)
            bodies += [cone((0, 0, 0), tip, 1.0, 0.5, "grass", group="stem%d" % k), ball(tip, (2.2 * size, 1.6 * size, 1.3 * size), "leaf", group="leaf%d" % k, bias=0.1)]
            if size == 1 and k % 2 == 0:
                bodies.append(ball(tip + (0, 0.6, 1.6), 1.5, "wine", group="bloom%d" % k, bias=0.25))
        frames.append(shot(bodies, 32, 32, foot=(16, 10), shadow=(9 * size + 1, 4)))
    return frames


def drip_cap():
    """A mushroom as tall as a table that weeps into whatever is held under it; then it is dry."""
    drops = [ball((x, 6.6, z), (1.1, 1.0, 1.7), "ice", gloss=0.7, group="drop%d" % x, bias=0.2) for x, z in ((-5, 8.6), (1, 6.6), (6, 9.4))]
    return [shot(mushroom(0, 0, 16, 10.5, ramp) + more, 32, 48, foot=(16, 9), glow=glow, shadow=(9, 4)) for ramp, more, glow in (("glow", drops, (16, 24, 16, "glow", 80)), ("teal", [], None))]


def vein(ramp, part=1.0):
    """Ore in the rock, or a part of it that has grown back; without a ramp, what is left of it."""
    stone = boulder(0, 0, (11, 8, 9), 420) + boulder(-7, 4, (5, 4, 4), 421)
    specks = [ball((x, 7.2 - 0.05 * x * x, z), (1.9 * part, 1.4, 1.7 * part), ramp, gloss=0.7, group="ore%d" % k, bias=0.3) for k, (x, z) in enumerate(((-5, 7), (-1, 11), (3, 6.4), (6, 9), (-7, 3), (1, 3.4)))] if ramp else []
    return shot(stone + specks, 32, 32, foot=(16, 9), shadow=(13, 6))


def rubble():
    """It fills the passage; then it lies beside it."""
    heap = [body for x, y, r, seed in ((-8, -3, 8, 430), (7, -4, 9, 431), (0, 3, 9, 432), (-3, -6, 12, 433), (9, 5, 5, 434), (-11, 6, 5, 435)) for body in boulder(x, y, (r, r * 0.8, r * 0.95), seed, "cave")]
    return [shot(heap, 32, 48, foot=(16, 13)), shot(boulder(-12, 5, (3.4, 3, 2.8), 436, "cave") + boulder(12, -3, (3, 2.6, 2.4), 437, "cave") + boulder(10, 7, (2, 2, 1.6), 438, "cave"), 32, 48, foot=(16, 13))]


def straw_man():
    bodies = limb((0, 0, 0), (0, 0, 27), 1.2, 1.2, "wood", group="pole") + limb((-10, 0, 18), (10, 0, 18), 1.0, 1.0, "wood", group="arms")
    bodies += [ball((0, 0, 14), (5.6, 4.2, 7.4), "straw", group="body"), ball((0, 0.4, 25), (3.8, 3.6, 4), "linen", group="head", bias=0.05), cone((0, 0, 27), (0, 0, 28), 6.4, 6.0, "dirt", group="hat"), cone((0, 0, 28), (0, 0, 32), 3.8, 2.6, "dirt", group="hat", bias=0.06)]
    bodies += [ball((x, 0.4, 18), (2.4, 2.2, 2.2), "straw", group="hand%d" % x) for x in (-10, 10)]
    return shot(bodies, 32, 48, foot=(16, 9), shadow=(7, 4))


def make():
    save_prop("Props/lever", lever(), 2)
    save_prop("Props/jar", jar(), 3)
    save_prop("Props/straw_man", straw_man())
    save_prop("Props/opera_glasses", opera_glasses(), 2)
    save_prop("Props/ladles", ladles(), 2)
    save_prop("Props/hat", hat(), 2)
    save_prop("Props/trap_wire", wire())
    save("Props/trap_plate", plate(), pivot=(16, 15))
    save("Highlighters/danger", danger())
    save_prop("Outdoor/beans", beans(), 4)
    save_prop("Outdoor/herbs", herbs(), 3)
    save_prop("Cave/drip_cap", drip_cap(), 2)
    save_prop("Cave/vein", [vein("copper"), vein("ash"), vein("blue"), vein(None), vein("copper", 0.6), vein("blue", 0.6)], 6)
    save_prop("Cave/rubble", rubble(), 2)
