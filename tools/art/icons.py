"""Pictures of skills and of the buttons around the screen."""
import numpy as np
import held
import interface
import items
from files import over, save
from items import fist
from palette import INK, tone
from props import flame
from solid import ball, block, cone, limb, turn
from texture import paint, stamp


def tile(ramp, size=32, rim="gold"):
    """The ground of an icon: a sunken field with a thin metal rim and rounded corners."""
    y, x = np.mgrid[0:size, 0:size]
    near = np.minimum(np.minimum(x, size - 1 - x), np.minimum(y, size - 1 - y))
    corner = np.minimum(x, size - 1 - x) + np.minimum(y, size - 1 - y)
    light = np.hypot(x - size * 0.42, y - size * 0.36) / size
    steps = np.where(light < 0.27, 3, np.where(light < 0.48, 2, 1))
    steps = np.where((near == 2) & ((y < size / 2) | (x < 3)), 0, steps)
    picture = paint(steps, ramp)
    metal = np.where((x + y) < size - 3, 4, 2)
    picture = np.where((near == 1)[..., None], paint(metal, rim), picture)
    picture[(near == 0) | ((corner == 2) & (near == 1))] = (*tone(rim, 0), 255)
    picture[corner < 2] = 0
    return picture


def skull():
    return [ball((0, 0, 2.6), (7.8, 7.0, 7.2), "bone", group="skull"), block((0, 2.4, -5.2), (7.6, 6, 5.4), "bone", group="jaw", bias=-0.02)] + [ball((3.3 * s, 6.2, 1.0), (2.3, 1.6, 2.5), "black", group="eye%d" % s, bias=-0.45) for s in (1, -1)] \
        + [cone((0, 6.6, -1.8), (0, 6.9, -0.2), 1.3, 0.2, "black", group="nose", bias=-0.45)] + [block((x, 5.6, -5.8), (0.7, 0.8, 3.4), "black", group="tooth%d" % x, bias=-0.35) for x in (-2, 0, 2)]


def tent():
    bodies = []
    for s in (1, -1):
        tilt = turn(y=s * 54)
        bodies.append(block(np.array([s * 5.0, 0, -0.4]) + np.zeros(3), (16.4, 13, 1.4), "clay", rotation=tilt, group="canvas%d" % s, bias=0.06 if s < 0 else -0.05))
    bodies += [cone((0, 3.0, -7.2), (0, 3.0, 5.6), 6.4, 0.3, "black", flat=0.3, group="dark", bias=-0.35)] + limb((-2.2, 6, 8.4), (0.6, 6, 4.6), 0.7, 0.7, "wood", group="pole") + limb((2.2, 6, 8.4), (-0.6, 6, 4.6), 0.7, 0.7, "wood", group="pole")
    return bodies


def heart():
    return [ball((-3.7, 0, 2.4), (5.2, 3.6, 5.0), "red", gloss=0.45, group="heart"), ball((3.7, 0, 2.4), (5.2, 3.6, 5.0), "red", group="heart"), cone((0, 0, 1.6), (0, 0, -9.4), 8.0, 0.4, "red", flat=0.42, group="heart")] \
        + [block((0, 3.6, -0.4), (15, 1.6, 4.2), "linen", rotation=turn(y=-28), group="bandage", bias=0.08), block((0, 4.4, -0.4), (4.4, 1.2, 3.0), "skin", rotation=turn(y=-28), group="pad")]


def padlock():
    return items.ring_of(4.4, 1.3, "steel", centre=(0, 0, 3.4), start=0, end=np.pi, count=12, bias=0.05) + [block((0, 0, -3), (14, 6, 10.4), "gold", group="lock"), ball((0, 3.2, -2.0), (1.9, 0.8, 1.9), "black", group="hole", bias=-0.4), block((0, 3.4, -4.4), (1.6, 0.8, 4.0), "black", group="hole", bias=-0.4)] \
        + limb((-4.3, 0, 1.0), (-4.3, 0, 4.0), 1.3, 1.3, "steel", group="hoop") + limb((4.3, 0, 1.0), (4.3, 0, 4.0), 1.3, 1.3, "steel", group="hoop")


def lens():
    return limb((5.2, 0, -5.6), (10.6, 0, -11.2), 1.5, 1.9, "wood", group="handle") + [cone((-1.4, -0.6, 1.6), (-1.4, 0.2, 1.6), 6.6, 6.6, "ice", group="glass", bias=0.0), ball((-3.4, 1.2, 4.0), (2.0, 0.5, 1.4), "ice", group="shine", bias=0.5)] + items.ring_of(6.9, 1.2, "gold", centre=(-1.4, 0.6, 1.6), count=20)


def scales():
    bodies = limb((0, 0, -9), (0, 0, 9), 1.0, 1.0, "gold", group="post") + limb((-8.6, 0, 5.4), (8.6, 0, 8.0), 0.9, 0.9, "gold", group="beam") + [cone((0, 0, -10.6), (0, 0, -8.6), 5.2, 3.4, "gold", group="foot"), ball((0, 0, 9.8), 1.5, "gold", group="knob", bias=0.1)]
    for x, top, load in ((-8.6, 5.4, "red"), (8.6, 8.0, "ash")):
        bodies += [limb((x + dx, 0, top - 7.6), (x, 0, top), 0.36, 0.36, "gold", group="chain")[0] for dx in (-3.4, 3.4)]
        bodies += [ball((x, 0, top - 7.6), (4.4, 4.0, 2.6), "gold", cuts=[((0, 0, 1), 0.05)], group="pan%d" % x), ball((x, 0.6, top - 7.0), (2.2, 2.0, 1.9), load, group="load%d" % x, gloss=0.3)]
    return bodies


def flask():
    return [cone((0, 0, -9.4), (0, 0, 1.6), 8.4, 2.5, "slime", gloss=0.4, group="glass"), cone((0, 0, 1.4), (0, 0, 7.0), 2.4, 2.3, "ice", group="neck"), cone((0, 0, 6.4), (0, 0, 8.0), 3.3, 3.3, "ice", group="lip", bias=0.08)] + [ball((x, 5, z), r, "slime", group="bubble%d" % k, bias=0.38) for k, (x, z, r) in enumerate(((-2.6, -6, 1.5), (2.0, -4.4, 1.1), (-0.4, -2.0, 0.9)))] \
        + [ball((x, 0, z), r, "slime", group="steam%d" % k, bias=0.1) for k, (x, z, r) in enumerate(((1.6, 10.0, 1.5), (-1.8, 11.4, 1.1)))]


def winged_boot():
    bodies = [cone((-1, 0, -5), (-1, 0, 8), 3.7, 4.2, "wood", group="leg"), ball((1.6, 0, -6), (6.0, 3.6, 3.4), "wood", group="foot", bias=0.06), block((1.4, 0, -9), (12, 6, 1.6), "black", group="sole"), cone((-1, 0, 7), (-1, 0, 9.2), 4.8, 4.8, "gold", group="cuff")]
    return bodies + [ball((-6.4 - 0.7 * k, 2.8, 2.6 + 2.5 * k), (4.9 - 0.4 * k, 1.0, 1.5), "linen", rotation=turn(y=28 + 8 * k), group="feather%d" % k, bias=0.12) for k in range(4)]


def eye(ramp="green", open_=True):
    picture = np.zeros((32, 32, 4), np.uint8)
    y, x = np.mgrid[0:32, 0:32] + 0.5
    lid = np.maximum(0, 1 - ((x - 16) / 12.5) ** 2) ** 0.75
    inside = (np.abs(y - 16) < 7.2 * lid) & (lid > 0)
    if not open_:
        inside &= y > 15
    picture[inside] = (*tone("bone", 5), 255)
    picture[inside & (y < 16 - 7.2 * lid + 2.4)] = (*tone("bone", 3), 255)
    if open_:
        ring = np.hypot(x - 16, y - 16)
        for radius, colour in ((6.0, tone(ramp, 1)), (5.2, tone(ramp, 3)), (3.8, tone(ramp, 4)), (2.6, INK)):
            picture[inside & (ring < radius)] = (*colour, 255)
        picture[13:15, 13:15] = (*tone("linen", 6), 255)
    else:
        picture[inside] = (*tone("skin", 3), 255)
    edge = ~inside & (np.roll(inside, 1, 0) | np.roll(inside, -1, 0) | np.roll(inside, 1, 1) | np.roll(inside, -1, 1))
    picture[edge] = (*INK, 255)
    for k in range(5):                                                      # lashes
        cx = 7 + k * 4.5
        top = int(16 - 7.2 * max(0, 1 - ((cx - 16) / 12.5) ** 2) ** 0.75) if open_ else 24
        for t in range(3):
            picture[top - 1 - t if open_ else top + t - 1, int(cx + (k - 2) * 0.35 * t)] = (*INK, 255)
    return picture


def hooded():
    """A face in the shadow of a hood, of which only the eyes show."""
    bodies = [ball((0, 0, 1), (8.6, 7.6, 9.8), "violet", group="hood", bias=-0.08), cone((0, -1, 7), (1.5, -3, 12.6), 4.6, 0.4, "violet", group="hood"), ball((0, 4.6, -0.6), (5.6, 4.6, 6.8), "black", group="dark", bias=-0.55), ball((0, -1, -9.5), (11, 6, 4.4), "violet", group="shoulders", bias=-0.1)]
    picture = items.picture(bodies, 1.1, (0, 1))
    for x in (12, 18):
        picture[15, x:x + 2] = (*tone("gold", 5), 255)
        picture[16, x:x + 2] = (*tone("gold", 4), 255)
    return picture


def star(ramp="gold"):
    y, x = np.mgrid[0:32, 0:32] + 0.5
    a, r = np.arctan2(x - 16, 16.6 - y), np.hypot(x - 16, y - 16.6)
    part = np.abs(((a / (2 * np.pi) * 5 + 0.5) % 1) - 0.5) * 2
    edge = 12.4 * 0.44 / (0.44 + (1 - 0.44) * part) * (1 - 0.02 * part)
    inside = r < edge
    left = ((a / (2 * np.pi) * 5 + 0.5) % 1) < 0.5
    steps = np.where(left, 5, 3) + (r < 3)
    picture = paint(np.where(inside, steps, -1), ramp)
    rim = ~inside & (np.roll(inside, 1, 0) | np.roll(inside, -1, 0) | np.roll(inside, 1, 1) | np.roll(inside, -1, 1))
    picture[rim] = (*tone(ramp, 0), 255)
    return picture


def chart():
    """A folded map with a way to a cross."""
    folds = lambda x, y, z: np.where((x * 1.5 + 10) % 1 < 0.5, 0.05, -0.07)
    picture = items.picture([block((0, 0, 0), (22, 1.4, 17), "linen", paint=folds, group="map")], 1.1)
    for x, y in ((8, 20), (10, 19), (12, 17), (13, 15), (15, 14), (17, 15), (19, 15)):
        picture[y, x:x + 1] = (*tone("red", 2), 255)
    stamp(picture, ["x x", " x ", "x x"], 21, 12, {"x": (*tone("red", 3), 255)}, wrap=False)
    stamp(picture, [" g ", "ggg", " t "], 8, 11, {"g": (*tone("leaf", 3), 255), "t": (*tone("wood", 2), 255)}, wrap=False)
    stamp(picture, ["  m  ", " mmm ", "mmmmm"], 15, 19, {"m": (*tone("rock", 3), 255)}, wrap=False)
    return picture


def cog():
    teeth = [block((np.cos(a) * 8.4, 0, np.sin(a) * 8.4), (4.4, 4, 4.0), "steel", rotation=turn(y=-np.degrees(a)), group="cog") for a in np.arange(0, 2 * np.pi, np.pi / 4)]
    return teeth + [cone((0, -1.6, 0), (0, 1.6, 0), 8.0, 8.0, "steel", group="cog"), cone((0, 1, 0), (0, 2.2, 0), 3.3, 3.3, "black", group="hole", bias=-0.35)]


def hand():
    bodies = items.gloves("skin")[2:]
    return [cone((0, 0, -10), (0, 0, -3), 3.6, 3.8, "skin", flat=0.6, group="palm")] + bodies


def camp():
    picture = items.picture(tent(), 1.0, (-2.5, 2.5), pitch=18)
    return over(picture, flame(32, 32, (25, 5), 1, size=0.8))


def comets(ramp, core, *ways):
    """Balls of magic with their tails; a way is where one starts, where it is, and its size."""
    bodies = []
    for k, (start, end, size) in enumerate(ways):
        start, end = np.array([start[0], 0, start[1]], float), np.array([end[0], 0, end[1]], float)
        bodies += [cone(start, end, 0.3, size * 0.8, ramp, group="tail%d" % k, bias=-0.12), ball(end, size, ramp, group="ball%d" % k, bias=0.1), ball(end + (0, size, 0), size * 0.62, core, group="core%d" % k, bias=0.5)]
    return bodies


def paw():
    return [ball((0, 0, -3.4), (6.4, 3, 5.2), "clay", group="pad")] + [ball((x, 0, z), (2.5, 2, 3.1), "clay", group="toe%d" % k) for k, (x, z) in enumerate(((-7.4, 2.6), (-2.7, 6.4), (2.7, 6.4), (7.4, 2.6)))] \
        + [cone((x, 0.6, z + 2.2), (x * 1.12, 0.6, z + 6.0), 1.0, 0.1, "bone", group="claw%d" % k, bias=0.2) for k, (x, z) in enumerate(((-7.4, 2.6), (-2.7, 6.4), (2.7, 6.4), (7.4, 2.6)))]


def mark():
    """Rings to aim at, and an arrow in the middle of them."""
    return [cone((0, -0.6 * k, 0), (0, 0.6 - 0.6 * k, 0), r, r, ramp, group="ring%d" % k, bias=0.05) for k, (r, ramp) in enumerate(((3.0, "red"), (6.4, "linen"), (9.8, "red")))] \
        + limb((0, 2.5, 0), (8.6, 6, 8.6), 0.7, 0.7, "wood", group="arrow", bias=0.1) + [ball((8.6, 6, 8.6), (2.8, 0.8, 1.5), "gold", rotation=turn(y=-45), group="feather", bias=0.2)]


def jaws():
    teeth = [cone((x, 3.4, 4.0 * s), (x, 3.4, 0.8 * s), 1.1, 0.2, "bone", group="tooth", bias=0.25) for x in (-4, -0.6, 2.8, 6) for s in (1, -1)]
    return [ball((0, 0, 6.6 * s), (9, 4, 3.4), "dirt", rotation=turn(y=-9 * s), group="jaw%d" % s) for s in (1, -1)] + [ball((-3, -1.5, 0), (7, 2, 5.4), "wine", group="throat", bias=-0.25)] + teeth


def dart():
    """Thrown from the left, with a drop of poison on its point."""
    return limb((-9, 0, 7), (3.4, 0, -2.6), 0.8, 0.8, "wood", group="shaft") + [cone((3, 0, -2.3), (8.6, 0, -6.7), 1.9, 0.2, "steel", group="point"), ball((8.4, 1.6, -9.4), (1.8, 1.4, 2.3), "slime", gloss=0.4, group="drop", bias=0.2)] \
        + [ball((-8.6 + s, 0, 7.4 + s), (3.4, 0.8, 1.3), "red", rotation=turn(y=38), group="feather%d" % s, bias=0.1) for s in (1, -1)]


def stars_around(picture, ramp="gold"):
    """What one sees after a blow to the head."""
    for x, y in ((6, 10), (11, 5), (20, 5), (25, 10)):
        stamp(picture, [" s ", "sss", " s "], x - 1, y - 1, {"s": (*tone(ramp, 5), 255)}, wrap=False)
    return picture


def cry(picture, ramp):
    """Rings of sound that leave a mouth to the right."""
    y, x = np.mgrid[0:32, 0:32] + 0.5
    away, angle = np.hypot(x - 14, y - 16), np.abs(np.arctan2(y - 16, x - 14))
    for radius, step in ((9, 5), (12, 4), (15, 3)):
        picture[(np.abs(away - radius) < 0.75) & (angle < 0.75)] = (*tone(ramp, step), 255)
    return picture


def streaks(picture):
    """Whatever it is, it comes from the left in a hurry."""
    for y, start, end in ((9, 3, 11), (14, 3, 8), (19, 3, 12), (24, 3, 7)):
        for x in range(start, end):
            if not picture[y, x, 3]:
                picture[y, x] = (*tone("glow", 3 + (x > (start + end) / 2)), 255)
    return picture


def gashes(count=3, length=9.5):
    """Cuts that bleed."""
    return [cone((x - length / 2, 2, length), (x + length / 2, 2, -length), 1.5, 0.2, "red", flat=0.4, group="cut%d" % k, bias=0.1) for k, x in enumerate((np.arange(count) - (count - 1) / 2) * 6.4)]


small = lambda bodies, scale=1.0, move=(0, 0), **more: items.picture(bodies, scale, move, **more)
SKILLS = {      # name: ground, picture
    "HandToHandWeapons": ("wine", lambda: small(fist(), 0.95, (0, 1))),
    "Awareness": ("teal", eye),
    "Evasion": ("blue", lambda: small(winged_boot(), 0.95, (2, 0))),
    "OneHandedWeapons": ("wine", lambda: items.weapon(held.sword(length=18, width=2.6), 0.9, 7.4)),
    "TwoHandedWeapons": ("wine", lambda: items.weapon(held.axe(length=20, both=True), 0.92, 8.4)),
    "RangedWeapons": ("wine", lambda: small(held.bow(5, True), 0.92, (0, 0), rotation=turn(y=0) @ turn(z=-90), pitch=4)),
    "MonsterLore": ("violet", lambda: small(skull(), 0.95, (0, 1))),
    "Survival": ("leaf", camp),
    "FirstAid": ("green", lambda: small(heart(), 0.95, (0, 1))),
    "Music": ("copper", lambda: small(items.lute(), 0.88, (-1, -1), rotation=turn(y=34))),
    "Disarm": ("rock", lambda: small(padlock(), 1.0, (0, -1))),
    "Stealth": ("black", hooded),
    "Identify": ("teal", lambda: small(lens(), 0.92, (-1.5, 2.5))),
    "Barter": ("copper", lambda: small(scales(), 0.88)),
    "Brew": ("violet", lambda: small(flask(), 0.95, (0, -1))),
    # abilities
    "Slam": ("wine", lambda: items.weapon(held.mace(), 1.15, 8.4)),
    "StunningBlow": ("wine", lambda: stars_around(small(fist(), 0.8, (0, -3)))),
    "ShieldBash": ("wine", lambda: small(held.buckler(), 1.4)),
    "Backstab": ("black", lambda: items.weapon(held.sword(length=12, width=2.2), 1.05, 4.6)),
    "Takedown": ("wine", lambda: small(paw(), 0.95)),
    "Pinpoint": ("teal", lambda: small(mark(), 0.95)),
    "Parry": ("blue", lambda: over(items.weapon(held.sword(length=18, width=2.2), 0.85, 7.4), items.weapon(held.sword(length=18, width=2.2), 0.85, 7.4)[:, ::-1])),
    "Hurry": ("blue", lambda: small(items.boots(), 0.85)),
    "Growl": ("clay", lambda: cry(small(jaws(), 0.8, (-5, 0)), "ember")),
    "Shriek": ("violet", lambda: cry(over(np.zeros((32, 32, 4), np.uint8), _creature("bat"), -3, 3), "fur")),
    "Mitosis": ("leaf", lambda: over(over(np.zeros((32, 32, 4), np.uint8), _creature("slime"), -5, -3), _creature("slime"), 5, 3)),
    "SummonCompanions": ("leaf", lambda: over(over(np.zeros((32, 32, 4), np.uint8), _creature("rat"), -4, -5), _creature("rat"), 4, 4)),
    "Strike": ("ember", lambda: stars_around(items.weapon(held.sword(length=18, width=2.6), 0.85, 7.4)[::-1], "fire")),
    "Clash": ("wine", lambda: streaks(items.weapon(held.axe(length=18), 0.85, 7.4))),
    "Batter": ("wine", lambda: streaks(small(fist(), 0.8, (3, 0)))),
    "CrushingBlow": ("ember", lambda: over(small(held.buckler(), 1.15, (2, 1)), small(gashes(2, 8), 0.9))),
    "DisorientingStrike": ("violet", lambda: stars_around(eye("violet"))),
    "Gouge": ("wine", lambda: small(gashes(), 0.95)),
    "Hamstring": ("wine", lambda: small(items.boots() + gashes(1, 7), 0.85)),
    "Wallop": ("ember", lambda: cry(items.weapon(held.mace(), 0.9, 6.4), "fire")),
    "Resolve": ("blue", lambda: small(items.helmet(), 0.9)),
    "Audacity": ("ember", lambda: small(items.helmet("gold"), 0.9)),
    "Focus": ("violet", lambda: small(items.orb(), 0.95)),
    "Inspire": ("copper", lambda: cry(small(items.flute(), 0.8, (-3, 0)), "gold")),
    "ManaShield": ("violet", lambda: small(held.buckler("ice", "violet"), 1.4)),
    # spells
    "MagicMissile": ("blue", lambda: small(comets("violet", "ice", ((-11, -9), (5, 5), 4.4)))),
    "SeekingMissile": ("blue", lambda: small(comets("violet", "ice", ((-11, -8), (7, -5), 3.0), ((-11, -8), (4, 3), 3.0), ((-11, -8), (-5, 7), 3.0)))),
    "PoisonDart": ("leaf", lambda: small(dart(), 0.95)),
    "Heal": ("teal", lambda: small([block((0, 0, 0), (5.6, 4, 17), "glow", group="cross"), block((0, 0, 0), (17, 4, 5.6), "glow", group="cross")], 0.95)),
    "FireBall": ("ember", lambda: small(comets("ember", "fire", ((11, 10), (-3, -3), 7.4), ((3, 12), (-2, 2), 4.4), ((12, 2), (3, -3), 4.4)))),
    # some more that the game names itself
    "SummonVermin": ("leaf", lambda: _creature("rat")), "SummonMonster": ("violet", lambda: _creature("slime")),
}


def _creature(name):
    import beasts
    bodies, eyes = getattr(beasts, name)("stand", 0.0)
    return beasts.picture_of(bodies, eyes, 34, foot=(16, 9))


def chevrons(ramp):
    """On to the next one."""
    picture = np.zeros((32, 32, 4), np.uint8)
    y, x = np.mgrid[0:32, 0:32] - 15.5
    for way in (-4.5, 4.5):
        shape = np.abs(x - way + np.abs(y) * 0.8 - 3.5)
        for width, step in ((4.4, 0), (3.0, 3), (1.2, 5)):
            picture[(shape < width) & (np.abs(y) < 9.5 + (step == 0))] = (*tone(ramp, step), 255)
    return picture


def two_ways():
    """An arrow to the left, and one back."""
    picture = np.zeros((32, 32, 4), np.uint8)
    y, x = np.mgrid[0:32, 0:32] - 15.5
    for way in (-1, 1):
        along, across = x * way, np.abs(y - way * 5.5)
        head, shaft = (along > 3) & (across + along < 12.5), (along > -11) & (along <= 3)
        for grown, step in ((1.3, 0), (0, 4)):
            picture[(head & (across < 7 + grown)) | (shaft & (across < 1.6 + grown) & (along > -10 - grown)) if grown else (head & (across + along < 11)) | (shaft & (across < 1.6))] = (*tone("copper", step), 255)
    return picture


def hourglass():
    plates = [cone((0, 0, z), (0, 0, z + 1.6), 7.2, 7.2, "wood", group="plate%d" % z) for z in (-11, 9)]
    glass = [cone((0, 0, 9), (0, 0, 0), 5.8, 1.0, "ice", group="upper"), cone((0, 0, -9.4), (0, 0, 0), 5.8, 1.0, "ice", group="lower", bias=0.05)]
    sand = [cone((0, 3.0, 4.6), (0, 3.0, 0.6), 3.0, 0.5, "gold", group="left"), cone((0, 3.4, -9.0), (0, 3.4, -4.0), 4.6, 0.6, "gold", group="run")]
    return plates + glass + sand + [part for x in (-6.2, 6.2) for part in limb((x, 0, -9.4), (x, 0, 9.4), 0.8, 0.8, "copper", group="post%d" % x)]


def crossed_swords():
    blade = items.weapon(held.sword(length=18, width=2.4), 0.9, 7.4)
    return over(blade, blade[:, ::-1])


def lattice(ramp="gold"):
    picture = np.zeros((32, 32, 4), np.uint8)
    for k in (4, 12, 20, 28):
        for shift, step in ((0, 5), (1, 2)):
            picture[k - 1 + shift, 3:30] = picture[3:30, k - 1 + shift] = (*tone(ramp, step), 255)
    return picture


def portal():
    """Somebody steps out of a ring of light."""
    y, x = np.mgrid[0:32, 0:32] - 15.5
    far = np.hypot(x / 0.72, y)
    picture = paint(np.select([far < 8, far < 10, far < 12, far < 13.5], [1, 5, 4, 2], -1), "violet")
    return over(picture, small([ball((0, 0, 4.6), (2.7, 2.4, 2.9), "linen", group="head"), cone((0, 0, -7), (0, 0, 2.4), 4.6, 2.2, "linen", group="body")], 1.0))


HUD = {
    "torch": lambda: items.weapon(held.torch_(), 1.05, 7.4), "torch_out": lambda: items.weapon(held.torch_(False), 1.05, 4.4),
    "search": lambda: small(lens(), 0.9, (-1.5, 2.5)), "camp": camp, "action": lambda: small(hand(), 0.95), "talent": star, "talent_waiting": lambda: star("black"), "map": chart, "goal": lambda: interface.map_sign(*interface.MAP_SIGNS[-1]), "goal_on": lambda: interface.map_sign("gold", interface.MAP_SIGNS[-1][1]),
    "stealth": lambda: eye("blue"), "stealth_on": hooded, "menu": lambda: small(cog(), 0.95), "lore": lambda: small(items.book("teal"), 0.9, heading=14),
    # in battles
    "skip": lambda: chevrons("copper"), "skip_on": lambda: chevrons("gold"), "delay": lambda: small(hourglass(), 0.95), "auto": crossed_swords, "turn": two_ways,
    "flee": lambda: small(winged_boot(), 0.95, (2, 0)), "grid": lattice, "summon": portal, "skills": lambda: small(items.book("wine"), 0.9, heading=14), "cancel": interface.cross, "hint": lambda: interface.marker(*interface.MARKERS["Attention3"]),
}


def make():
    for name, (ground, draw) in SKILLS.items():
        save("Abilities/" + name, _inside(tile(ground), draw()))
    save("Abilities/Blank", tile("black", rim="black"))
    for name, draw in HUD.items():
        plate = tile("dirt", 40, "copper")
        save("Interface/hud_" + name, over(plate, draw(), 4, 4))


def _inside(ground, picture):
    """The picture stays within the rim."""
    y, x = np.mgrid[0:32, 0:32]
    picture = picture.copy()
    picture[(x < 2) | (y < 2) | (x > 29) | (y > 29)] = 0
    return over(ground, picture)
